/*
 * Keeps one level per equipment type in a dictionary created on first use, where AddEquipment only
 * enters new types and SetEquipment only changes existing ones; a call that doesn't fit logs an
 * error and changes nothing.
 */
using Krelo.Data;
using Krelo.Profile;

namespace Krelo.Combat;

/// <summary>Levels of the equipment that a hero wears in a match.</summary>
public sealed class EquipmentController
{
    Dictionary<EquipmentType, int>? _equipmentDict;

    public Dictionary<EquipmentType, int> EquipmentDict => _equipmentDict ??= [];

    public bool IsContain(EquipmentType type) => EquipmentDict.ContainsKey(type);

    public void AddEquipment(EquipmentType type, int level)
    {
        if (!EquipmentDict.TryAdd(type, level)) Log.Error("Equipment is exist");
    }

    [PublicApi] public void SetEquipment(EquipmentType type, int level)
    {
        if (IsContain(type)) EquipmentDict[type] = level;
        else Log.Error("Equipment is not exist");
    }

    /// <summary>
    /// Filling the same controller twice logs four errors and keeps the first levels.
    /// </summary>
    public void AddEquipment(DataPlayerInGamePlay data)
    {
        AddEquipment(EquipmentType.Weapon, data.w);
        AddEquipment(EquipmentType.Armor, data.a);
        AddEquipment(EquipmentType.Ring, data.r);
        AddEquipment(EquipmentType.Amulet, data.v);
    }
}
