using Krelo.Data;
using Krelo.Profile;

namespace Krelo.HeroRooms;

/// <summary>One of the four equipment pieces of the selected hero: its level, its stat value, and the price of the next level.</summary>
public sealed class EquipmentStat
{
    EquipmentStat(EquipmentType type) => Type = type;

    /// <summary>Weapon, armour, ring, amulet.</summary>
    public static IReadOnlyList<EquipmentStat> All { get; } = [new(EquipmentType.Weapon), new(EquipmentType.Armor), new(EquipmentType.Ring),
        new(EquipmentType.Amulet)];

    public EquipmentType Type { get; }

    static GameManager Hub => GameManager.Instance;
    static EquipmentCollection Table => ObjectDataManager.Instance.equipmentCollection;

    DataItemEUEquip? Piece => Hub.currentDataPlayer is not { } record ? null : Type switch
    {
        EquipmentType.Weapon => record.itemWeapon,
        EquipmentType.Armor => record.itemArmor,
        EquipmentType.Ring => record.itemRing,
        _ => record.itemVong,
    };

    /// <summary>Level, counted from 0. Setting it updates the hero's record and the slot's record, but doesn't save them.</summary>
    public int Level
    {
        get => Piece?.level ?? 0;
        set
        {
            if (Piece is not { } piece) return;
            int level = piece.level = Math.Clamp(value, 0, UtilityGame.MAX_EQUIPMENT_LEVEL);
            var slot = Hub.GetCurrDataPlayerCreated();
            switch (Type)
            {
                case EquipmentType.Weapon: slot.LvWeapon = level; break;
                case EquipmentType.Armor: slot.LvArmor = level; break;
                case EquipmentType.Ring: slot.LvRing = level; break;
                default: slot.LvVong = level; break;
            }
        }
    }

    public int LevelNext => Math.Min(Level + 1, UtilityGame.MAX_EQUIPMENT_LEVEL);
    public bool IsFinished => Level >= UtilityGame.MAX_EQUIPMENT_LEVEL;
    /// <summary>Appearance of the piece, 0 to 4.</summary>
    public int Look => Table.GetDataLevel(Level)?.IconId ?? 0;

    public float Value => ValueAt(Level);
    public float ValueNext => ValueAt(LevelNext);

    float ValueAt(int level) => Table.GetDataLevel(level) is not { } row ? 0 : Type switch
    {
        EquipmentType.Weapon => row.Attack,
        EquipmentType.Armor => row.Defend,
        EquipmentType.Ring => row.Hp,
        _ => row.Critical,
    };

    /// <summary>Price of the next level; 0 if it can't be paid in this currency.</summary>
    public int PriceIn(TypeResourcesValue coin) =>
        Table.GetDataLevel(Level) is not { } row ? 0 : coin == TypeResourcesValue.Gold ? row.PriceGold : coin == TypeResourcesValue.Soul ? row.PriceSoul : 0;

    public bool CanPay(TypeResourcesValue coin) =>
        PriceIn(coin) is > 0 and var price && ResourcesUtil.Instance.CheckResource(TypeResources.Resources, (int)coin, price);

    /// <summary>The next level is allowed: a piece can't exceed the level of its hero.</summary>
    public bool IsHeroReady => Level < Hub.HeroLv.Lv;

    /// <summary>The next level is allowed and affordable in gold: lights the red dot. Souls don't count, so that the dot doesn't urge the player to spend
    /// them.</summary>
    public bool CanUpgradeWithGold => !IsFinished && IsHeroReady && CanPay(TypeResourcesValue.Gold);

    public bool CanUpdate => !IsFinished && IsHeroReady && (CanPay(TypeResourcesValue.Soul) || CanPay(TypeResourcesValue.Gold));

    /// <summary>Pays for the next level, raises the piece and saves both. Returns false and changes nothing if the level isn't allowed or affordable.</summary>
    public bool Raise(TypeResourcesValue coin)
    {
        if (IsFinished || !IsHeroReady || !CanPay(coin)) return false;
        ResourcesUtil.Instance.SubResource(TypeResources.Resources, (int)coin, PriceIn(coin), save: false);
        Level++;
        Hub.SaveDataToLocal();                             // one save for the level and its price
        GameCounter.Instance.AddUpgradeItemTime(Type, 1);
        return true;
    }
}
