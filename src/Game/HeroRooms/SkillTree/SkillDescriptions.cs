/*
 * Turns a skill node into one multi-line text that merges its current level with the next one.
 * GetDescription asks Facts for the lines of both levels, pairs them by text key and lets
 * Fact.Format write each pair as a single line. Facts joins three sources in display order:
 * strength stats, lines tied to one skill type, then timing. The localized text is looked up only
 * in Format, so key and values stay comparable until then. Nothing is cached here: the selected
 * hero, the tables and the localized texts are read on each call.
 */
using Krelo.Combat;
using Krelo.Data;
using Krelo.Skills;

namespace Krelo.HeroRooms;

/// <summary>Builds the description of a skill: a sentence, then a line for each stat, with its change at the next level.</summary>
public static class SkillDescriptions
{
    /// <summary>
    /// Durations and stun times taken from here don't depend on the level row, so both levels give
    /// equal values and such a line shows no arrow.
    /// </summary>
    static ObjectDataManager Tables => ObjectDataManager.Instance;

    public static string GetDescription(this SkillPlayer node)
    {
        var skill = node.SkillBase;
        // The sentence depends on the hero selected in GameManager, not on anything stored in the
        // node.
        string words = HeroUi.DescriptionOf(Profile.GameManager.Instance.selectedHeroId, skill);
        if (node.IsLock) return words;
        // At level 0 this list is empty, so the next level's values appear plain. With Attack 10
        // now and 12 at the next level, both lists hold the same key and the line reads "10 → 12".
        var now = node.Lv > 0 ? Facts(skill, node.GetDataSkillCurrentLevel()) : [];
        // At the maximum level this list is empty, so Find returns null below and Format writes
        // the current values without an arrow.
        var next = node.Lv < UtilityGame.MAX_SKILL_LEVEL ? Facts(skill, node.GetDataSkillNextLevel()) : [];
        // Pairing goes by key, not by position, because a stat may be filled at only one of the
        // two levels. Current lines keep their order; lines that first appear at the next level
        // follow them, without an arrow.
        var lines = now.Select(fact => fact.Format(next.Find(other => other.Key == fact.Key)))
            .Concat(next.Where(fact => !now.Exists(other => other.Key == fact.Key)).Select(fact => fact.Format()));
        return string.Join('\n', [words, .. lines]);
    }

    /// <summary>A line of the description: a text key and its values.</summary>
    sealed record Fact(string Key, object[] Values)
    {
        /// <param name="next">The same line for the next level; values that change are written as "now → then".</param>
        public string Format(Fact? next = null) => UtilityGame.Format(Localize.GetLocalizedString(Key),
            next == null ? Values : [.. Values.Zip(next.Values, (now, then) => now.Equals(then) ? now : $"{now} → {then}")]);
    }

    static Fact Line(string key, params object[] values) => new(key, values);
    /// <summary>
    /// A missing row gives an empty list instead of failing. The result is a real list because
    /// GetDescription searches it repeatedly with Find and Exists.
    /// </summary>
    static List<Fact> Facts(Skill skill, DataSkillLevel? row) => row == null ? [] : [.. StrengthFacts(skill, row), .. SpecificFacts(skill, row), .. TimeFacts(skill, row)];

    /// <summary>
    /// G7 limits the text to seven significant digits, which keeps most float noise from a product
    /// such as value * 100 out of sight.
    /// </summary>
    static string Number(float value) => Numerals.Decimal(value, "G7");
    static string Share(float value) => Number(value * 100);

    /// <summary>Value of a passive skill, from whichever of the two columns is filled.</summary>
    public static string GetInfoEnumPass(DataSkillLevel row, bool isPercent = false) =>
        row.enumPassive > 0 ? isPercent ? Share(row.enumPassive) : Number(row.enumPassive) : row.enumPassivePer > 0 ? Share(row.enumPassivePer) : "";

    /// <summary>
    /// A column that is zero or negative produces no line, apart from the beam damage, which is
    /// yielded unconditionally. Flat and percentage columns are tested separately, so a row that
    /// fills both gives two lines.
    /// </summary>
    static IEnumerable<Fact> StrengthFacts(Skill skill, DataSkillLevel row)
    {
        // The skill type is tested before the type name, so a passive skill takes this wording
        // whatever its name. For UltraTechnology the bonus is added to a base of 1: AttackPer 0.5
        // shows 150, and 0 still shows 100.
        if (skill.Type == SkillType.Passive)
        {
            if (row.Attack > 0) yield return Line("skill_description_atk", Number(row.Attack));
            if (row.AttackPer > 0) yield return Line("skill_description_atk_percent", Share(row.AttackPer));
        }
        else if (skill.TypeName == SkillTypeName.UltraTechnology) yield return Line("beam_damage", Share(1 + row.AttackPer));
        else if (skill.TypeName is SkillTypeName.BlackHole or SkillTypeName.WindSpirit)
        {
            if (row.Attack > 0) yield return Line("damage_per_second", Number(row.Attack));
            if (row.AttackPer > 0) yield return Line("damage_per_second", Number(row.AttackPer));
        }
        else
        {
            if (row.Attack > 0) yield return Line("skill_description_damage", Number(row.Attack));
            if (row.AttackPer > 0) yield return Line("skill_description_damage_percent", Share(row.AttackPer));
        }
        // From here on the lines apply to every skill type, whichever attack branch ran above.
        if (row.Heath > 0) yield return Line("skill_description_hp", Number(row.Heath));
        if (row.HeathPer > 0) yield return Line("skill_description_hp_percent", Share(row.HeathPer));
        if (row.Def > 0) yield return Line("skill_description_def", Number(row.Def));
        if (row.DefPer > 0) yield return Line("skill_description_def_percent", Share(row.DefPer));
        if (row.attackSpeed > 0) yield return Line("skill_description_attack_speed", Share(row.attackSpeed));
    }

    /// <summary>Lines for stats that only this kind of skill has.</summary>
    static IEnumerable<Fact> SpecificFacts(Skill skill, DataSkillLevel row) => skill.TypeName switch
    {
        SkillTypeName.AddExpRecieve => [Line("skill_description_gain_exp", GetInfoEnumPass(row))],
        SkillTypeName.AddGoldDrop => [Line("skill_description_gain_gold", GetInfoEnumPass(row))],
        SkillTypeName.MagicArmor => [Line("skill_description_magic_armor", Share(row.rateChange), GetInfoEnumPass(row))],
        SkillTypeName.LifeSteal => [Line("skill_description_life_steal", Share(row.rateChange), GetInfoEnumPass(row))],
        SkillTypeName.MagicDamage => [Line("skill_description_magic_damage", Share(row.rateChange), GetInfoEnumPass(row))],
        SkillTypeName.MoveSpeed => [Line("skill_description_move_speed", GetInfoEnumPass(row))],
        SkillTypeName.CriticalRate => [Line("skill_description_critical_rate", GetInfoEnumPass(row, isPercent: true))],
        SkillTypeName.Desolator => [Line("skill_description_desolator", Share(row.rateChange), GetInfoEnumPass(row))],
        SkillTypeName.BoostBonus => [Line("skill_description_boost_bonus", GetInfoEnumPass(row))],
        SkillTypeName.SpikeArmor => [Line("chance_percent", Share(row.rateChange)), Line("skill_description_damage_percent", GetInfoEnumPass(row))],
        SkillTypeName.UltraTechnology when skill is SkillActive active => [Line("empty_key_0031", Number(active.Time))],
        SkillTypeName.Flamethrower => [Line("empty_key_0031", Number(Tables.statsSkillFlameThrower.Duration))],
        SkillTypeName.FireSpirit => [Line("number_of_target", row.targetAttack), Line("empty_key_0031", Number(Tables.statsSkillFireSpirit.duration))],
        SkillTypeName.EarthSpirit =>
            [Line("stun_duration", Number(Tables.statsSkillEarthSpirit.timeStun), Number(Tables.statsSkillEarthSpirit.timeStun * DuelRules.StunFactor))],
        SkillTypeName.RhythmOfTheGods => [Line("confusion_duration", Number(SkillParts.WrongBeatSeconds))],
        SkillTypeName.WindSpirit => [Line("empty_key_0031", Number(Tables.statsSkillWindSpirit.duration))],
        SkillTypeName.BlackHole => [Line("empty_key_0031", Number(Tables.statsSkillBlackHole.duration))],
        _ => [],
    };

    static IEnumerable<Fact> TimeFacts(Skill skill, DataSkillLevel row)
    {
        // Skills of any other type end here with no lines, so they show neither duration nor
        // cooldown.
        if (skill.Type != SkillType.Active) yield break;
        if (row.duration > 0) yield return Line("skill_description_duration", row.duration);
        // Unlike the duration, the cooldown is listed even when it is zero.
        yield return Line("skill_description_time_cooldown", Number(row.timeCoolDown));
    }
}
