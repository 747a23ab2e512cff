using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>An attack that an enemy has begun or waits to begin. Its times are those of <see cref="Time.Now"/>.</summary>
readonly record struct StrikeTurn
{
    /// <summary>Seconds without a request after which an enemy no longer counts as waiting.</summary>
    const float RequestTimeout = 0.3f;

    /// <summary>Whether it is a projectile, a charge or a dive.</summary>
    public bool IsFar { get; init; }
    /// <summary>When it hits first, and when last.</summary>
    public float First { get; init; }
    public float Last { get; init; }
    /// <summary>Since when the enemy has waited for it, and when it asked last.</summary>
    public float Since { get; init; }
    public float Asked { get; init; }

    public bool IsWaiting => Asked > Time.Now - RequestTimeout;
}

/// <summary>Lets the enemies in a crowd take turns, so that players can see each attack coming. An enemy asks here before it attacks, and waits as long as its
/// hit would coincide with that of another. The full interval applies between two melee attacks, and between two ranged ones, charges or dives; half of it
/// between the two kinds.</summary>
static class StrikeTurns
{
    /// <summary>Interval between two hits in seconds, by the land of the enemy. Harder difficulties shorten it.</summary>
    static readonly float[] beats = [1.1f, 1.05f, 1, 0.95f, 0.9f, 0.85f];
    /// <summary>Number of enemies up to which the interval applies. It is shorter for larger crowds, which would otherwise be harmless.</summary>
    const float FullIntervalCrowd = 8;

    /// <summary>Estimates: seconds for which a projectile flies and a dive lasts; speed of stepping forward and of charging, as a share of the walking speed;
    /// distance between two bodies that touch.</summary>
    const float Flight = 1.25f, Dive = 0.1f, Step = 0.5f, Charge = 1.2f, Bodies = 1.6f;

    /// <summary>Asks for a turn. If it returns true, the enemy must attack now. One that doesn't wait for others only announces its attack.</summary>
    public static bool Begins(EnemyAIMain mind, bool waits)
    {
        if (Foresee(mind) is not { } blow) return true;    // it hurts nobody
        int land = Math.Clamp(ObjectDataManager.Instance.LandOf(mind.controller.id), 0, beats.Length - 1);
        float now = Time.Now, beat = beats[land] / Battle.Instance.GetGameDifficult().attackSpeed
            * MathF.Min(1, FullIntervalCrowd / Math.Max(1, Battle.Instance.listEnemies.Count));
        bool goesOn = MathF.Abs(mind.turn.First - blow.First) < beat / 2;      // it was already allowed to attack, and has stepped forward for this
        float since = mind.turn.IsWaiting ? mind.turn.Since : now;
        bool begins = !waits || goesOn || IsNext(mind, blow, since, beat);
        mind.turn = begins ? blow : new() { IsFar = blow.IsFar, Since = since, Asked = now };
        return begins;
    }

    /// <summary>Whether no other hit coincides with this one, and no similar attack has waited longer.</summary>
    static bool IsNext(EnemyAIMain mind, in StrikeTurn blow, float since, float beat)
    {
        var all = Battle.Instance.listEnemies;
        for (int i = 0; i < all.Count; i++)
        {
            if (all[i] is not EnemyController { isDead: false, Brain: { turn: var other } brain } || brain == mind) continue;
            bool isAlike = other.IsFar == blow.IsFar;
            float room = isAlike ? beat : beat / 2;
            if (blow.First < other.Last + room && other.First < blow.Last + room || isAlike && other.IsWaiting && other.Since < since) return false;
        }
        return true;
    }

    /// <summary>Estimates when the current attack will hit; null if it doesn't hurt.</summary>
    static StrikeTurn? Foresee(EnemyAIMain mind)
    {
        var (who, attack) = (mind.controller, mind.attackAnimE!);
        float pace = MathF.Max(0.1f, who.stat.attackSpeed.GetFinal() + who.bonusSpeedAtk), walk = MathF.Max(0.1f, who.stat.moveSpeed.GetFinal()), t = Time.Now;
        for (int i = attack.indexStep; i < attack.stepAttack.Length; i++)
        {
            var step = attack.stepAttack[i];
            if (step.typeStep == TypeStep.AttackToPlayerPosGround) return Blow(true, Dive, Dive);
            if (step.typeStep == TypeStep.RunThrowDamage && MathF.Max(0, mind.Distance - Bodies) / (Charge * walk) is var run) return Blow(true, run, run);
            t += step.Wait;
            if (step.typeStep != TypeStep.Attack || who.skeletonAnimation.Kind?.Find(step.nameAnim) is not { } clip) continue;
            if (clip.HitWindows.Count > 0)
            {
                t += MathF.Max(0, mind.Distance - mind.rangeSpecial - step.rangeAttack.Y) / (Step * walk);
                return Blow(false, clip.HitWindows[0].From / pace, clip.HitWindows[^1].From / pace);
            }
            float first = -1, last = 0, flight = 0;
            for (int e = 0; e < clip.Events.Count; e++)
            {
                var (time, name) = clip.Events[e];
                if (name == who.e_shoot) (first, last, flight) = (flight > 0 ? first : time, time, Flight);
                else if (flight == 0 && name is "swing" or "e_Hit") first = last = time;           // lightning and sunbeams hit at once
                else if (first >= 0 && name.EndsWith("_end", StringComparison.Ordinal)) last = time;           // and some of them go on for a while
            }
            if (first >= 0) return Blow(true, first / pace + flight, last / pace + flight);
            t += clip.Length / pace;
        }
        return null;

        StrikeTurn Blow(bool isFar, float first, float last) => new() { IsFar = isFar, First = t + first, Last = t + last };
    }
}
