using Krelo.Data;

namespace Krelo.Modes;

/// <summary>A preset hero for a trial or for the tutorial match.</summary>
public sealed class DataPlayerObj
{
    const int HighestLevel = 149;

    public int heroId;
    public int heroLevel;
    public int weaponLevel, armorLevel, ringLevel, amuletLevel;
    public string heroName = "";
    public int skinId = -1;
    /// <summary>Pairs of numbers: the skill's index times 100, and its level.</summary>
    public List<int> listSkills = [];
    /// <summary>Pairs of numbers: an accessory, and its level.</summary>
    public List<int> listAccessories = [];

    [PublicApi] public void SetEquipmentLevel(EquipmentType type, int level)
    {
        level = Math.Clamp(level, 0, HighestLevel);
        switch (type)
        {
            case EquipmentType.Weapon: weaponLevel = level; break;
            case EquipmentType.Armor: armorLevel = level; break;
            case EquipmentType.Ring: ringLevel = level; break;
            case EquipmentType.Amulet: amuletLevel = level; break;
        }
    }

    [PublicApi] public int GetEquipmentLevel(EquipmentType type) => type switch
    {
        EquipmentType.Weapon => weaponLevel,
        EquipmentType.Armor => armorLevel,
        EquipmentType.Ring => ringLevel,
        EquipmentType.Amulet => amuletLevel,
        _ => 0,
    };
}
