namespace Krelo.Balance;

/// <summary>A hero on his way up, the first of the five. Levels count from 0.</summary>
sealed class Warrior(ObjectDataManager data)
{
    public int Level;
    public double Exp;
    /// <summary>Levels of weapon, armour, ring and amulet.</summary>
    public int[] Gear = new int[4];
    /// <summary>Levels of the learned nodes of the skill tree.</summary>
    public Dictionary<int, int> Skills = new() { [0] = 0 };
    /// <summary>What two charms add, by <see cref="Gain"/>.</summary>
    public double[] Worn = new double[8];
    /// <summary>Those charms, each followed by its level.</summary>
    public int[] Charms = [];

    public Kit Kit => new(Level + 1, (int)Round(Gear.Average()), [.. Skills.SelectMany(skill => new[] { 100 * skill.Key, skill.Value })], Charms);

    public Skill SkillOf(int node) => data.skillCollection.GetSkill(data.GetSkillData(0, node).typeName);

    /// <summary>A learned passive; otherwise one that gives nothing.</summary>
    public DataSkillLevel Passive(SkillTypeName name)
    {
        int node = data.GetSkillsConnection(0).listSkills.FindIndex(skill => skill.typeName == name);
        return Skills.TryGetValue(node, out int level) ? SkillOf(node).DataLevel[level] : nothing;
    }

    static readonly DataSkillLevel nothing = new();

    public Shape Now
    {
        get
        {
            var own = data.GetHeroDataLevel(0, Level);
            var gear = Array.ConvertAll(Gear, level => data.equipmentCollection.GetDataLevel(level)!);
            double With(Gain gain, double share = 0) => 1 + share + Worn[(int)gain];
            double damage = (own.Attack + gear[0].Attack) * With(Gain.Damage, Passive(SkillTypeName.BasicAttackNV1).AttackPer);
            var magic = Passive(SkillTypeName.MagicDamage);
            double extra = magic.rateChange * magic.enumPassivePer * damage;
            var spells = from skill in Skills let of = SkillOf(skill.Key) where of.Type == SkillType.Active let level = of.DataLevel[skill.Value]
                         select new Spell(level.timeCoolDown, level.Attack > 0 ? level.Attack + extra : Habits.CompanionBlows * damage);
            var steal = Passive(SkillTypeName.LifeSteal);
            return new(damage, (own.Def + gear[1].Defend) * With(Gain.Defence, Passive(SkillTypeName.Defend).DefPer),
                (own.HpMax + gear[2].Hp) * With(Gain.Health, Passive(SkillTypeName.Health).HeathPer), (own.Crit + gear[3].Critical) * With(Gain.Crit),
                own.CritRate + Passive(SkillTypeName.CriticalRate).enumPassive + Worn[(int)Gain.CritRate],
                own.SpeedAttack * With(Gain.Speed, Passive(SkillTypeName.AttackSpeed).attackSpeed), steal.rateChange * steal.enumPassivePer,
                Passive(SkillTypeName.AddGoldDrop).enumPassivePer + Worn[(int)Gain.Gold], [.. spells]);
        }
    }
}

/// <summary>What a hero takes along, as a match asks for it: skills and charms stand in pairs with their levels.</summary>
sealed record Kit(int Level, int Gear, int[] Skills, int[] Charms);

/// <summary>A hero's numbers in a match.</summary>
/// <param name="Steal">Share of his damage that heals him.</param>
/// <param name="Gold">Extra gold, as a share.</param>
sealed record Shape(double Damage, double Defence, double Health, double Crit, double CritRate, double Speed, double Steal, double Gold, Spell[] Spells)
{
    public double Strength => Sqrt(Damage * (1 + CritRate * (Crit - 1)) * Speed * Health);
}

readonly record struct Spell(double Pause, double Damage);
