using Krelo.Data;

namespace Krelo.Profile;

/// <summary>Overview of one of the player's heroes, as needed for the list of heroes. Progress is stored in its <see cref="DataPlayer"/>.</summary>
public sealed partial class DataCreatePlayerInfo
{
    /// <summary>Permanent slot id of the hero, which is part of the key of its play record.</summary>
    public int indexCreate;
    /// <summary>Hero id, 0 to 4.</summary>
    public int idPlayer;
    public int _lvPlayer;
    public string? namePlayer;
    public float _expPlayer;
    public int _lvWeapon, _lvArmor, _lvRing, _lvVong;
    /// <summary>Equipped charms in the format of older versions.</summary>
    public List<int>? _idAccessory = [-1, -1];
    public List<int>? _idAccessoryNew;
    public int activeSkinId;
    public bool isActiveSkin;
    [NonSerialized] public DataPlayer? _dataPlayer;

    public DataCreatePlayerInfo() { }

    public DataCreatePlayerInfo(int slotId, int heroId, string heroName)
    {
        indexCreate = slotId;
        idPlayer = heroId;
        namePlayer = heroName;
    }

    public int LvPlayer { get => _lvPlayer; set => _lvPlayer = value; }
    public string? Name { get => namePlayer; set => namePlayer = value; }
    public float ExpPlayer { get => _expPlayer; set => _expPlayer = value; }
    public int LvWeapon { get => _lvWeapon; set => _lvWeapon = value; }
    public int LvArmor { get => _lvArmor; set => _lvArmor = value; }
    public int LvRing { get => _lvRing; set => _lvRing = value; }
    public int LvVong { get => _lvVong; set => _lvVong = value; }
    public DataPlayer? dataPlayer { get => _dataPlayer; set => _dataPlayer = value; }

    /// <summary>Equipped charms as inventory ids; -1 for an empty slot.</summary>
    public List<int> IdAccessory
    {
        get => _idAccessoryNew is { Count: > 0 } worn ? worn : _idAccessoryNew = _idAccessory is { Count: > 0 } old ? [.. old] : [-1, -1];
        set => _idAccessoryNew = value;
    }

    /// <summary>A copy of <see cref="IdAccessory"/> for backups.</summary>
    public List<int> IdAccessoryBackup
    {
        get => [.. IdAccessory];
        set => _idAccessoryNew = value is { Count: > 0 } ? [.. value] : [-1, -1];
    }
}

/// <summary>A piece of a hero's equipment.</summary>
public sealed partial class DataItemEUEquip
{
    public EquipmentType typeItem;
    public int id;
    public int level;

    [PublicApi] public void SetInfoItem(EquipmentType typeItem, int heroId, int level)
    {
        this.typeItem = typeItem;
        id = heroId;
        this.level = level;
    }
}
