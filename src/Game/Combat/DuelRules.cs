namespace Krelo.Combat;

/// <summary>Rules for damage between heroes. They apply only in duels and on the ladder.</summary>
public static class DuelRules
{
    /// <summary>Factor on normal hits. In duels heroes have ten times their health, but a duel should be over in about a minute.</summary>
    const float HitFactor = 2.4f;
    /// <summary>Factors on skills, by the levels in <see cref="WeightLevels"/>. Skills grow faster than normal hits: unadjusted, they would hardly matter at
    /// low levels and decide duels at high ones.</summary>
    static readonly float[] SkillFactors = [3, 2.2f, 1.3f, 1.3f, 1.3f];
    /// <summary>Factor on the healing of potions. They should help, but not decide a duel.</summary>
    public const float CupFactor = 0.3f;
    /// <summary>Factor on skills that do more damage elsewhere because the hero can be hit meanwhile, which is impossible in duels.</summary>
    public const float LoopSkillFactor = 0.6f;
    /// <summary>Factor on the duration of a stun by another hero. Long stuns are frustrating.</summary>
    public const float StunFactor = 0.5f;

    /// <summary>Share of a normal hit that no armour can absorb. Otherwise heroes of low level couldn't hurt an opponent with
    /// lightning armour at all.</summary>
    const float MinPiercingShare = 0.45f;

    /// <summary>Hero levels for which the tables have a value each. Values in between are interpolated.</summary>
    static readonly int[] WeightLevels = [12, 25, 40, 100, 150];

    /// <summary>Damage after armour; in duels, never less than a fixed share of the hit.</summary>
    public static float Pierce(float damage, float pierced) => Battle.Instance.IsFightingMode ? MathF.Max(pierced, damage * MinPiercingShare) : pierced;

    /// <summary>Damage that a hero or a companion takes, with the factors for duels if another hero caused it.</summary>
    public static float DamageTaken(float damage, bool isSkill, PlayerController victim, BaseCharacterController? attacker)
    {
        if (!Battle.Instance.IsFightingMode || (attacker?.Master ?? attacker) is not PlayerController hero)
            return damage;
        int level = hero.Level.Lv + 1;
        var weights = hero.isEnemy ? hero.Kind.WeightsAsRival : hero.Kind.WeightsInDuels;
        return damage * (isSkill ? Interpolate(level, SkillFactors) : HitFactor) * Interpolate(level, weights[victim.id]);
    }

    static float Interpolate(int level, float[] weights)
    {
        int next = Array.FindIndex(WeightLevels, age => level < age);
        if (next <= 0) return weights[next < 0 ? ^1 : 0];
        return float.Lerp(weights[next - 1], weights[next], (level - WeightLevels[next - 1]) / (float)(WeightLevels[next] - WeightLevels[next - 1]));
    }
}
