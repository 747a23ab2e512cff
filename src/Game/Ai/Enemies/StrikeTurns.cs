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
    public bool IsRangedAttack { get; init; }
    /// <summary>When it hits first, and when last.</summary>
    public float FirstHit { get; init; }
    public float LastHit { get; init; }
    /// <summary>Since when the enemy has waited for it, and when it asked last.</summary>
    public float WaitingSince { get; init; }
    public float LastRequest { get; init; }

    public bool IsWaiting => LastRequest > Time.Now - RequestTimeout;
}

/// <summary>Lets the enemies in a crowd take turns, so that players can see each attack coming. An enemy asks here before it attacks, and waits as long as its
/// hit would coincide with that of another. The full interval applies between two melee attacks, and between two ranged ones, charges or dives; half of it
/// between the two kinds.</summary>
static class StrikeTurns
{
    /// <summary>Interval between two hits in seconds, by the land of the enemy. Harder difficulties shorten it.</summary>
    static readonly float[] hitIntervals = [1.1f, 1.05f, 1, 0.95f, 0.9f, 0.85f];
    /// <summary>Number of enemies up to which the interval applies. It is shorter for larger crowds, which would otherwise be harmless.</summary>
    const float FullIntervalCrowd = 8;

    /// <summary>Estimates: seconds for which a projectile flies and a dive lasts; speed of stepping forward and of charging, as a share of the walking speed;
    /// distance between two bodies that touch.</summary>
    const float FlightSeconds = 1.25f, DiveSeconds = 0.1f, StepSpeed = 0.5f, ChargeSpeed = 1.2f, TouchDistance = 1.6f;

    /// <summary>Asks for a turn. If it returns true, the enemy must attack now. One that doesn't wait for others only announces its attack.</summary>
    public static bool RequestTurn(EnemyAIMain ai, bool waits)
    {
        if (EstimateHits(ai) is not { } hit) return true;    // it hurts nobody
        int land = Math.Clamp(ObjectDataManager.Instance.LandOf(ai.controller.id), 0, hitIntervals.Length - 1);
        float now = Time.Now, interval = hitIntervals[land] / Battle.Instance.GetGameDifficult().attackSpeed
            * MathF.Min(1, FullIntervalCrowd / Math.Max(1, Battle.Instance.listEnemies.Count));
        bool goesOn = MathF.Abs(ai.turn.FirstHit - hit.FirstHit) < interval / 2;      // it was already allowed to attack, and has stepped forward for this
        float since = ai.turn.IsWaiting ? ai.turn.WaitingSince : now;
        bool begins = !waits || goesOn || IsNext(ai, hit, since, interval);
        ai.turn = begins ? hit : new() { IsRangedAttack = hit.IsRangedAttack, WaitingSince = since, LastRequest = now };
        return begins;
    }

    /// <summary>Whether no other hit coincides with this one, and no similar attack has waited longer.</summary>
    static bool IsNext(EnemyAIMain ai, in StrikeTurn hit, float since, float interval)
    {
        var all = Battle.Instance.listEnemies;
        for (int i = 0; i < all.Count; i++)
        {
            if (all[i] is not EnemyController { isDead: false, Brain: { turn: var other } brain } || brain == ai)
                continue;
            bool isAlike = other.IsRangedAttack == hit.IsRangedAttack;
            float room = isAlike ? interval : interval / 2;
            if (hit.FirstHit < other.LastHit + room && other.FirstHit < hit.LastHit + room || isAlike && other.IsWaiting && other.WaitingSince < since)
                return false;
        }
        return true;
    }

    /// <summary>Estimates when the current attack will hit; null if it doesn't hurt.</summary>
    static StrikeTurn? EstimateHits(EnemyAIMain ai)
    {
        var who = ai.controller;
        var attack = ai.attackAnimE!;
        float pace = MathF.Max(0.1f, who.stat.attackSpeed.GetFinal() + who.bonusSpeedAtk), walk = MathF.Max(0.1f, who.stat.moveSpeed.GetFinal()), t = Time.Now;
        for (int i = attack.indexStep; i < attack.stepAttack.Length; i++)
        {
            var step = attack.stepAttack[i];
            if (step.typeStep == TypeStep.AttackToPlayerPosGround) return MakeTurn(isRanged: true, DiveSeconds, DiveSeconds);
            if (step.typeStep == TypeStep.RunThrowDamage)
            {
                float run = MathF.Max(0, ai.Distance - TouchDistance) / (ChargeSpeed * walk);
                return MakeTurn(isRanged: true, run, run);
            }
            t += step.Wait;
            if (step.typeStep != TypeStep.Attack || who.skeletonAnimation.Kind?.Find(step.nameAnim) is not { } clip)
                continue;
            if (clip.HitWindows.Count > 0)
            {
                t += MathF.Max(0, ai.Distance - ai.rangeSpecial - step.rangeAttack.Y) / (StepSpeed * walk);
                return MakeTurn(isRanged: false, clip.HitWindows[0].From / pace, clip.HitWindows[^1].From / pace);
            }
            float first = -1, last = 0, flight = 0;
            for (int e = 0; e < clip.Events.Count; e++)
            {
                var (time, name) = clip.Events[e];
                if (name == who.e_shoot)
                {
                    first = flight > 0 ? first : time;
                    last = time;
                    flight = FlightSeconds;
                }
                else if (flight == 0 && name is "swing" or "e_Hit") first = last = time;           // lightning and sunbeams hit at once
                else if (first >= 0 && name.EndsWith("_end", StringComparison.Ordinal)) last = time;           // and some of them go on for a while
            }
            if (first >= 0) return MakeTurn(isRanged: true, first / pace + flight, last / pace + flight);
            t += clip.Length / pace;
        }
        return null;

        StrikeTurn MakeTurn(bool isRanged, float first, float last) => new() { IsRangedAttack = isRanged, FirstHit = t + first, LastHit = t + last };
    }
}
