using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>A blow that somebody has begun, or waits to begin. Its times are those of <see cref="Time.Now"/>.</summary>
readonly record struct StrikeTurn
{
    /// <summary>Whoever hasn't asked for so many seconds has thought of something else.</summary>
    const float Forgets = 0.3f;

    /// <summary>A shot, a charge or a dive.</summary>
    public bool IsFar { get; init; }
    /// <summary>When it lands, and when for the last time.</summary>
    public float First { get; init; }
    public float Last { get; init; }
    /// <summary>Since when it has been waited for, and when its owner asked last.</summary>
    public float Since { get; init; }
    public float Asked { get; init; }

    public bool IsWaiting => Asked > Time.Now - Forgets;
}

/// <summary>A crowd takes turns, so that every blow can be seen coming: whoever wants to strike asks here, and waits as long as his blow would land together
/// with that of another. Hands make room for hands; shots, charges and dives for each other. Between the two there is half as much room, so that near and far
/// threats come in a rhythm.</summary>
static class StrikeTurns
{
    /// <summary>Seconds between two blows, by the land of the one who asks. Harder difficulties make everybody quicker.</summary>
    static readonly float[] beats = [1.1f, 1.05f, 1, 0.95f, 0.9f, 0.85f];
    /// <summary>So many keep to the beat. More press harder, or the longest night would hurt nobody.</summary>
    const float Orderly = 8;

    /// <summary>Seconds that a shot flies and a dive lasts; how fast somebody steps forward or charges, as a share of his walk; how far apart the two are when
    /// they meet.</summary>
    const float Flight = 1.25f, Dive = 0.1f, Step = 0.5f, Charge = 1.2f, Bodies = 1.6f;

    /// <summary>True if it may strike now, and then it must. Who waits for nobody only says that he comes.</summary>
    public static bool Begins(EnemyAIMain mind, bool waits)
    {
        if (Foresee(mind) is not { } blow) return true;    // it hurts nobody
        int land = Math.Clamp(ObjectDataManager.Instance.LandOf(mind.controller.id), 0, beats.Length - 1);
        float now = Time.Now, beat = beats[land] / Battle.Instance.GetGameDifficult().attackSpeed
            * MathF.Min(1, Orderly / Math.Max(1, Battle.Instance.listEnemies.Count));
        bool goesOn = MathF.Abs(mind.turn.First - blow.First) < beat / 2;      // it has stepped forward for this
        float since = mind.turn.IsWaiting ? mind.turn.Since : now;
        bool begins = !waits || goesOn || IsNext(mind, blow, since, beat);
        mind.turn = begins ? blow : new() { IsFar = blow.IsFar, Since = since, Asked = now };
        return begins;
    }

    /// <summary>Nobody else's blow lands at that time, and nobody has waited longer.</summary>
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

    /// <summary>When and how the attack will hurt that it is about to begin, or to go on with.</summary>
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
            if (clip.Blows.Count > 0)
            {
                t += MathF.Max(0, mind.Distance - mind.rangeSpecial - step.rangeAttack.Y) / (Step * walk);
                return Blow(false, clip.Blows[0].From / pace, clip.Blows[^1].From / pace);
            }
            float first = -1, last = 0, flight = 0;
            for (int e = 0; e < clip.Events.Count; e++)
            {
                var (time, name) = clip.Events[e];
                if (name == who.e_shoot) (first, last, flight) = (flight > 0 ? first : time, time, Flight);
                else if (flight == 0 && name is "swing" or "e_Hit") first = last = time;           // lightning and sunbeams don't fly
                else if (first >= 0 && name.EndsWith("_end", StringComparison.Ordinal)) last = time;           // and some go on for a while
            }
            if (first >= 0) return Blow(true, first / pace + flight, last / pace + flight);
            t += clip.Length / pace;
        }
        return null;

        StrikeTurn Blow(bool isFar, float first, float last) => new() { IsFar = isFar, First = t + first, Last = t + last };
    }
}
