using Krelo.Data;

namespace Krelo.Combat;

/// <summary>A learned skill in a match.</summary>
public sealed class SkillDataInGame(int skillIndex, int skillId, SkillTypeName typeName, DataSkillLevel data)
{
    int _skillIndex = skillIndex, _skillId = skillId, _level;
    SkillTypeName _typeName = typeName;
    DataSkillLevel _dataLevel = data;
    SkillActive? _skill;
    double _usedTime;

    public int SkillIndex { get => _skillIndex; set => _skillIndex = value; }
    public int SkillId { get => _skillId; set => _skillId = value; }
    public int Level { get => _level; set => _level = value; }
    public SkillTypeName TypeName { get => _typeName; set => _typeName = value; }
    public DataSkillLevel DataLevel { get => _dataLevel; set => _dataLevel = value; }
    /// <summary>Null for passive skills.</summary>
    public SkillActive? SkillBase { get => _skill; set => _skill = value; }
    /// <summary>Game time of the last use.</summary>
    public double UsedTime { get => _usedTime; set => _usedTime = value; }

    public override string ToString() => $"[{SkillIndex} {SkillId} {TypeName}]";
}

/// <summary>Probability and strength of a passive effect.</summary>
public readonly struct SkillPassEquip(float rate, float value, float valuePer)
{
    readonly float _rate = rate, _value = value, _valuePercent = valuePer;

    public SkillPassEquip(DataSkillLevel row) : this(row.rateChange, row.enumPassive, row.enumPassivePer) { }

    public float Rate => _rate;
    public float Value => _value;
    public float ValuePercent => _valuePercent;
}

/// <summary>Damage of a skill, handed from the skill to the objects that deal it.</summary>
public class SkillDamageMagic
{
    public float MagicDamage;
}

/// <summary>Colour of a skill's afterimages in one costume.</summary>
public sealed class GhostEffectBySkin
{
    public string skin = "";
    public int skinId;
    public Engine.Colour color = new(1, 1, 1, 1);
}
