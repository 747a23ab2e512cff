/*
 * Lists the numbers a skill will have at its next level, without comparing them to the current
 * ones. GetDescription fetches the next level's row and passes it through Strength, Own and Times,
 * whose results are joined in that order beneath the skill's sentence. Each helper returns
 * finished, localized strings, so nothing can be matched by key afterwards. Once the skill has
 * been learned, the first number line is labelled with the level it belongs to. The class holds no
 * state and reads the hero, tables and texts anew on each call.
 */
using System.Globalization;
using Krelo.Combat;
using Krelo.Data;
using Krelo.Skills;

namespace Krelo.HeroRooms;

/// <summary>Says what a skill does at its next level: its sentence, then a line for each number that matters.</summary>
public static class SkillWords
{
    /// <summary>
    /// Supplies values that are set per skill and not per level, such as the spirits' durations;
    /// they read the same whichever row is passed.
    /// </summary>
    static ObjectDataManager Tables => ObjectDataManager.Instance;

    public static string GetDescription(this SkillPlayer node)
    {
        var skill = node.SkillBase;
        // The text is chosen for the hero selected in GameManager, so the same node can read
        // differently after another hero is selected.
        string words = HeroPieces.About(Profile.GameManager.Instance.selectedHeroId, skill);
        // A locked node, or one with no row for a next level, gets the sentence alone. The pattern
        // also binds row as non-null for the helpers below.
        if (node.IsLock || node.GetDataSkillNextLevel() is not { } row) return words;
        // The order matters: whichever line comes first here receives the level label below. The
        // spread also runs the lazy iterators to the end, giving a list whose first entry can be
        // replaced.
        List<string> numbers = [.. Strength(skill, row), .. Own(skill, row), .. Times(skill, row)];
        // At Lv 2 the label is formatted with 3 and put before the first line, followed by a
        // colon; the other lines stay unlabelled though they belong to the same level. At Lv 0
        // there is no label, and the count check protects the index when no helper returned a
        // line.
        if (node.Lv > 0 && numbers.Count > 0) numbers[0] = $"{Line("level_number", node.Lv + 1)}: {numbers[0]}";      // not what he can do already
        // With no number lines, Join returns the sentence without a trailing line break.
        return string.Join('\n', [words, .. numbers]);
    }

    static string Line(string key, params object[] values) => UtilityGame.Format(Localize.GetLocalizedString(key), values);

    static string Number(float value) => Numerals.Fraction(value, "G7");
    /// <summary>
    /// Converts a fraction to a percentage, so 0.25 becomes 25. No percent sign is added here; the
    /// localized text has to carry it where one is wanted.
    /// </summary>
    static string Share(float value) => Number(value * 100);

    /// <summary>The value of a passive skill, whichever way its table gives it.</summary>
    public static string GetInfoEnumPass(DataSkillLevel row, bool isPercent = false) =>
        row.enumPassive > 0 ? isPercent ? Share(row.enumPassive) : Number(row.enumPassive) : row.enumPassivePer > 0 ? Share(row.enumPassivePer) : "";

    /// <summary>
    /// Only columns above zero give a line, so an unfilled stat stays out of the text. The
    /// exception is UltraTechnology, whose beam damage is 1 + AttackPer and is listed even at 0, as
    /// 100.
    /// </summary>
    static IEnumerable<string> Strength(Skill skill, DataSkillLevel row)
    {
        // Only the wording of the attack lines depends on the skill. Passive is tested first and
        // therefore wins over the checks by type name.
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
            // Reached by skills that are neither passive nor one of the three type names handled
            // above.
            if (row.Attack > 0) yield return Line("skill_description_damage", Number(row.Attack));
            if (row.AttackPer > 0) yield return Line("skill_description_damage_percent", Share(row.AttackPer));
        }
        // Health, defence and attack speed come after the attack branches and are checked for all
        // skills alike.
        if (row.Heath > 0) yield return Line("skill_description_hp", Number(row.Heath));
        if (row.HeathPer > 0) yield return Line("skill_description_hp_percent", Share(row.HeathPer));
        if (row.Def > 0) yield return Line("skill_description_def", Number(row.Def));
        if (row.DefPer > 0) yield return Line("skill_description_def_percent", Share(row.DefPer));
        if (row.attackSpeed > 0) yield return Line("skill_description_attack_speed", Share(row.attackSpeed));
    }

    /// <summary>What only one skill does.</summary>
    static IEnumerable<string> Own(Skill skill, DataSkillLevel row) => skill.TypeName switch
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
            [Line("stun_duration", Number(Tables.statsSkillEarthSpirit.timeStun), Number(Tables.statsSkillEarthSpirit.timeStun * DuelRules.Daze))],
        SkillTypeName.RhythmOfTheGods => [Line("confusion_duration", Number(SkillParts.BeatLasts))],
        SkillTypeName.WindSpirit => [Line("empty_key_0031", Number(Tables.statsSkillWindSpirit.duration))],
        SkillTypeName.BlackHole => [Line("empty_key_0031", Number(Tables.statsSkillBlackHole.duration))],
        _ => [],
    };

    static IEnumerable<string> Times(Skill skill, DataSkillLevel row)
    {
        // Only active skills have timing lines; for the others the sequence is empty and adds
        // nothing to the list.
        if (skill.Type != SkillType.Active) yield break;
        if (row.duration > 0) yield return Line("skill_description_duration", row.duration);
        // Yielded without a check, so an active skill has at least this line and its list of
        // numbers is not empty.
        yield return Line("skill_description_time_cooldown", Number(row.timeCoolDown));
    }
}
