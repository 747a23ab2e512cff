/*
 * Describes the heroes' gear: how each piece looks and what each upgrade level gives and costs.
 * EquipmentCollection is the way in: weapons and armor are found by hero id, while one ring and
 * one amulet serve all heroes. Looks belong to a piece and are picked by position in its own list;
 * stats and prices sit in a separate list of rows by level. An index past the end of a list is
 * logged and answered with a substitute or null.
 */
namespace Krelo.Data;

public enum EquipmentType { None, Weapon, Armor, Ring, Amulet }

/// <summary>One look of a piece of equipment: its icon, and its skin for the hero's figure.</summary>
public class EquipmentLink
{
    public string _icon = "";
    public string _spine = "";

    public string Icon => _icon;
    public string Spine => _spine;
}

/// <summary>The looks of a piece of equipment as it is upgraded.</summary>
public class Equipment
{
    public List<EquipmentLink> _listEquipmentLink = [];

    public List<EquipmentLink> ListEquipmentLink => _listEquipmentLink;

    /// <summary>
    /// An id past the last look logs an error and gives an empty name, whereas GetLinkSpine falls
    /// back to an existing look.
    /// </summary>
    public string GetLinkIcon(int iconId)
    {
        if (iconId < _listEquipmentLink.Count) return _listEquipmentLink[iconId].Icon;
        Log.Error("Equip link icon is not exist: " + iconId);
        return "";
    }

    /// <summary>
    /// Falls back to the last look: with three looks, id 5 gives the skin at index 2. The fallback
    /// needs at least one look in the list.
    /// </summary>
    [PublicApi] public string GetLinkSpine(int spineId)
    {
        if (spineId < _listEquipmentLink.Count) return _listEquipmentLink[spineId].Spine;
        Log.Error("Equip link spine is not exist: " + spineId);
        return _listEquipmentLink[^1].Spine;
    }
}

/// <summary>Stats and upgrade price of an equipment level. A row applies to all four pieces; each uses its own column.</summary>
public class EquipmentDataLevel
{
    public int _iconId;
    public float _hp, _attack, _defend, _speed, _attackSpeed, _critical, _criticalRate;
    public int _priceGold, _priceSoul;

    public EquipmentDataLevel() { }

    /// <summary>
    /// Speed, attack speed and critical rate are not parameters and stay 0 until set through their
    /// properties. Note that hp comes after attack and defend here, unlike in the fields.
    /// </summary>
    public EquipmentDataLevel(int iconId, float attack, float defend, float hp, float critical, int priceGold, int priceSoul)
    {
        _iconId = iconId;
        _attack = attack;
        _defend = defend;
        _hp = hp;
        _critical = critical;
        _priceGold = priceGold;
        _priceSoul = priceSoul;
    }

    public int IconId { get => _iconId; set => _iconId = value; }
    public float Hp { get => _hp; set => _hp = value; }
    public float Attack { get => _attack; set => _attack = value; }
    public float Defend { get => _defend; set => _defend = value; }
    public float Speed { get => _speed; set => _speed = value; }
    public float AttackSpeed { get => _attackSpeed; set => _attackSpeed = value; }
    public float Critical { get => _critical; set => _critical = value; }
    public float CriticalRate { get => _criticalRate; set => _criticalRate = value; }
    public int PriceGold { get => _priceGold; set => _priceGold = value; }
    public int PriceSoul { get => _priceSoul; set => _priceSoul = value; }
}

/// <summary>All equipment of the heroes.</summary>
public class EquipmentCollection
{
    public Equipment _ring = new(), _armulet = new();
    /// <summary>By hero id.</summary>
    public List<Equipment> _listWeapon = [], _listArmor = [];
    /// <summary>
    /// Null until rows are assigned or ListEquipmentDataLevel is first read, which stores an empty
    /// list here. GetDataLevel treats null and empty alike.
    /// </summary>
    public List<EquipmentDataLevel>? _listEquipmentDataLevel;

    public Equipment Ring => _ring;
    public Equipment Armulet => _armulet;
    [PublicApi] public List<Equipment> ListWeapon => _listWeapon;
    [PublicApi] public List<Equipment> ListArmor => _listArmor;
    public List<EquipmentDataLevel> ListEquipmentDataLevel => _listEquipmentDataLevel ??= [];

    public Equipment? GetWeapon(int heroId) => Of(_listWeapon, heroId, "Weapon");
    public Equipment? GetArmor(int heroId) => Of(_listArmor, heroId, "Armor");

    static Equipment? Of(List<Equipment> pieces, int heroId, string what)
    {
        if (heroId < pieces.Count) return pieces[heroId];
        Log.Error($"Can't find {what} of hero Id: {heroId}");
        return null;
    }

    /// <summary>
    /// Levels count from 0. A level past the table gets the last row and a warning: with 10 rows,
    /// level 12 gives row 9. Without rows the result is null.
    /// </summary>
    public EquipmentDataLevel? GetDataLevel(int level)
    {
        if (_listEquipmentDataLevel is not { Count: > 0 } rows)
        {
            Log.Error("Equip data is not exist: " + level);
            return null;
        }
        if (level < rows.Count) return rows[level];
        Log.Warning("Equip data is not exist: " + level);
        return rows[^1];
    }
}
