namespace Krelo.Balance;

/// <summary>State of the simulated player's hero, hero 0 of the game. Levels count from 0.</summary>
sealed class SimulatedHero(ObjectDataManager data)
{
    public int Level;
    public double Exp;
    /// <summary>Levels of weapon, armour, ring and amulet.</summary>
    public int[] Gear = new int[4];
    /// <summary>Level of each learned node of the skill tree.</summary>
    public Dictionary<int, int> Skills = new() { [0] = 0 };
    /// <summary>Sum of the bonuses of the worn charms, by <see cref="Gain"/>.</summary>
    public double[] Worn = new double[8];
    /// <summary>Ids of the worn charms, each followed by its level.</summary>
    public int[] Charms = [];

    public Kit Kit => new(Level + 1, (int)Round(Gear.Average()), [.. Skills.SelectMany(skill => new[] { 100 * skill.Key, skill.Value })], Charms);

    public Skill SkillOf(int node) => data.skillCollection.GetSkill(data.GetSkillData(0, node).typeName);

    /// <summary>Values of a passive skill at its level; all zero if it isn't learned.</summary>
    public DataSkillLevel Passive(SkillTypeName name)
    {
        int node = data.GetSkillsConnection(0).listSkills.FindIndex(skill => skill.typeName == name);
        return Skills.TryGetValue(node, out int level) ? SkillOf(node).DataLevel[level] : nothing;
    }

    static readonly DataSkillLevel nothing = new();

    /// <summary>Stats of the hero in a match, with everything applied.</summary>
    public HeroStats Now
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
                         select new Spell(level.timeCoolDown, level.Attack > 0 ? level.Attack + extra : Assumptions.CompanionHits * damage);
            var steal = Passive(SkillTypeName.LifeSteal);
            return new(damage, (own.Def + gear[1].Defend) * With(Gain.Defence, Passive(SkillTypeName.Defend).DefPer),
                (own.HpMax + gear[2].Hp) * With(Gain.Health, Passive(SkillTypeName.Health).HeathPer), (own.Crit + gear[3].Critical) * With(Gain.Crit),
                own.CritRate + Passive(SkillTypeName.CriticalRate).enumPassive + Worn[(int)Gain.CritRate],
                own.SpeedAttack * With(Gain.Speed, Passive(SkillTypeName.AttackSpeed).attackSpeed), steal.rateChange * steal.enumPassivePer,
                Passive(SkillTypeName.AddGoldDrop).enumPassivePer + Worn[(int)Gain.Gold], [.. spells]);
        }
    }
}

/// <summary>Equipment and skills of a hero in the format of a match: ids of skills and charms, each followed by its level.</summary>
sealed record Kit(int Level, int Gear, int[] Skills, int[] Charms);

/// <summary>Stats of a hero in a match.</summary>
/// <param name="Steal">Share of the damage dealt that heals the hero.</param>
/// <param name="Gold">Bonus on gold, as a share.</param>
sealed record HeroStats(double Damage, double Defence, double Health, double Crit, double CritRate, double Speed, double Steal, double Gold, Spell[] Spells)
{
    public double Strength => Sqrt(Damage * (1 + CritRate * (Crit - 1)) * Speed * Health);
}

/// <summary>An active skill: cooldown in seconds, and damage.</summary>
readonly record struct Spell(double Cooldown, double Damage);
