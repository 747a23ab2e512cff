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
    /// <summary>What is left of a skill that hits harder elsewhere, because its hero can be struck meanwhile: here he can't.</summary>
    public const float Sheltered = 0.6f;
    /// <summary>How long a hero is dazed by another one, of what it is elsewhere: nobody likes to watch himself being beaten.</summary>
    public const float Daze = 0.5f;

    /// <summary>So much of a blow reaches everybody, whatever he has put on: young heroes would wait in vain for the end of a static coat.</summary>
    const float Least = 0.45f;

    /// <summary>The levels for which heroes are weighed. Between them it changes little by little.</summary>
    static readonly int[] Ages = [12, 40, 80, 150];

    /// <summary>What armour leaves of a blow.</summary>
    public static float Pierce(float damage, float pierced) => Battle.Instance.IsFightingMode ? MathF.Max(pierced, damage * Least) : pierced;

    /// <summary>What a hero, or his companion, takes from another hero.</summary>
    public static float Hurt(float damage, bool isSkill, PlayerController victim, BaseCharacterController? attacker)
    {
        if (!Battle.Instance.IsFightingMode || (attacker?.Master ?? attacker) is not PlayerController hero) return damage;
        int level = hero.Level.Lv + 1;
        var weights = hero.isEnemy ? hero.Kind.WeightsAsRival : hero.Kind.WeightsInDuels;
        return damage * (isSkill ? At(level, Skills) : Blows) * At(level, weights[victim.id]);
    }

    static float At(int level, float[] weights)
    {
        int next = Array.FindIndex(Ages, age => level < age);
        if (next <= 0) return weights[next < 0 ? ^1 : 0];
        return float.Lerp(weights[next - 1], weights[next], (level - Ages[next - 1]) / (float)(Ages[next] - Ages[next - 1]));
    }
}
