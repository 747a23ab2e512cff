namespace Krelo.Combat;

/// <summary>What weighs otherwise when hero meets hero. Nothing of it touches the other matches.</summary>
public static class DuelRules
{
    /// <summary>Heroes have ten times their health in duels, and yet it shall be over in a minute or so.</summary>
    const float Blows = 2.4f;
    /// <summary>The same for skills, by age. They grow faster than blows: those of the young must be felt, and later ones would decide a duel alone.</summary>
    static readonly float[] Skills = [3, 1.3f, 1.3f, 1.3f];
    /// <summary>What a cup of health gives, of what it gives elsewhere: it helps, but it wins no duel.</summary>
    public const float Sip = 0.3f;
    /// <summary>How long a hero is dazed by another one, of what it is elsewhere: nobody likes to watch himself being beaten.</summary>
    public const float Daze = 0.5f;

    /// <summary>So much of a blow reaches everybody, whatever he has put on: young heroes would wait in vain for the end of a static coat.</summary>
    const float Least = 0.45f;

    /// <summary>The levels for which heroes are weighed. Between them it changes little by little.</summary>
    static readonly int[] Ages = [12, 40, 80, 150];

    /// <summary>What armour leaves of a blow.</summary>
    public static float Pierce(float damage, float pierced) => Battle.Instance.IsFightingMode ? MathF.Max(pierced, damage * Least) : pierced;

    /// <summary>What a hero, or his companion, takes from another hero.</summary>
    public static float Hurt(float damage, bool isSkill, PlayerController victim, BaseCharacterController? attacker) =>
        Battle.Instance.IsFightingMode && (attacker?.Master ?? attacker) is PlayerController hero
            ? Weigh(damage, isSkill, hero.Level.Lv + 1, WeightsOf(hero.Kind, hero.isEnemy)[victim.id])
            : damage;

    /// <summary>What a blow of one hero weighs against another one, and what is taken off it: so both are shown before they fight.</summary>
    /// <param name="level">The striker's, as it is shown.</param>
    /// <param name="isRival">It is the rival who strikes.</param>
    public static float Blow(float damage, int striker, int level, int victim, bool isRival) =>
        Weigh(damage, false, level, WeightsOf(HeroKind.Of(striker), isRival)[victim]);

    static float[][] WeightsOf(HeroKind striker, bool isRival) => isRival ? striker.WeightsAsRival : striker.WeightsInDuels;

    static float Weigh(float damage, bool isSkill, int level, float[] weights) => damage * (isSkill ? At(level, Skills) : Blows) * At(level, weights);

    static float At(int level, float[] weights)
    {
        int next = Array.FindIndex(Ages, age => level < age);
        if (next <= 0) return weights[next < 0 ? ^1 : 0];
        return float.Lerp(weights[next - 1], weights[next], (level - Ages[next - 1]) / (float)(Ages[next] - Ages[next - 1]));
    }
}
