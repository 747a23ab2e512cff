using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>How the AI notices and evades attacks. It notices only a share of them, which grows with the hero's level.</summary>
public abstract partial class PlayerAI
{
    /// <summary>Seconds before a hit at which it begins to evade, and seconds for which it goes on with that.</summary>
    const float EvadeBefore = 0.42f, EvadeSeconds = 0.3f;
    /// <summary>Share of attacks that it notices with a hero of the lowest and of the highest level.</summary>
    const float MinAttention = 0.5f, MaxAttention = 0.85f;

    readonly List<(BaseCharacterController Who, TrackEntry Blow, double Since, bool IsSeen)> strikes = new(16);
    protected BaseCharacterController? threat;
    double evadesUntil;

    /// <summary>Whether an enemy within this distance is about to strike, and the AI has noticed it.</summary>
    public virtual bool IsWarned(float distance)
    {
        double now = mController.Stage.Clock.Now;
        if (now < evadesUntil && threat is { isDead: false, Object.IsDestroyed: false }) return true;
        threat = null;
        if (listEnemies == null) return false;
        float nearest = distance;
        foreach (var one in listEnemies)
        {
            if (PendingHitClipOf(one) is not { } blow)
            {
                Forget(one);
                continue;
            }
            int known = Find(one);
            if (known < 0 || strikes[known].Blow != blow)
            {
                Forget(one);
                strikes.Add((one, blow, now, RandNumber.Random01() < Attention));
            }
            else if (strikes[known].IsSeen && now >= strikes[known].Since + Reaction && SecondsToHit(blow) < EvadeBefore && GetDistance(one.positionX) <= nearest)
            {
                threat = one;
                nearest = GetDistance(one.positionX);
            }
        }
        return threat;
    }

    /// <summary>Evades the attacker: by a dash behind it or away from it, by a jump if it is charging, or on foot.</summary>
    public virtual void Dodge(bool past)
    {
        if (!threat) return;
        float x = threat!.positionX;
        bool isCornered = x > mController.positionX ? HitBoxLeft() : HitBoxRight();
        if (CanDash)
        {
            if (past || isCornered) LookToPosition(x); else LookFarPosition(x);
            Dash();
            return;
        }
        if (PendingHitClipOf(threat) is { } blow && SecondsToHit(blow) <= 0) Jump();
        if (isCornered) return;
        if (mController.Stage.Clock.Now >= evadesUntil) evadesUntil = mController.Stage.Clock.Now + EvadeSeconds;
        if (x >= mController.positionX) RunLeft(); else RunRight();
    }

    // ---- projectiles

    /// <summary>In seconds: how shortly before its release a shot is noticed, how long it then counts, and the pause until the next one, so that the hero
    /// doesn't jump all the time.</summary>
    const float NoticeBefore = 0.07f, ShotSeconds = 0.3f, ShotPause = 1.4f;

    TrackEntry? shot;
    float shotTime;
    bool isShotSeen;
    double shotPauseEnd;

    /// <summary>Whether the target is firing a projectile, and the AI has noticed it.</summary>
    public virtual bool IsAimedAt()
    {
        double now = mController.Stage.Clock.Now;
        if (now < shotPauseEnd) return isShotSeen && now < shotPauseEnd - ShotPause + ShotSeconds;          // the hero may have to finish an action first
        if (!eController || eController!.isDead || AttackClipOf(eController) is not { } entry || SecondsToShot(entry) is not < NoticeBefore)
            return false;
        if (entry != shot || entry.Time < shotTime) isShotSeen = RandNumber.Random01() < Attention;
        shot = entry;
        shotTime = entry.Time;
        if (isShotSeen) shotPauseEnd = now + ShotPause;
        return isShotSeen;
    }

    /// <summary>Seconds until the event of the clip at which a projectile leaves, such as "shoot" or "shot_ladle"; null if there is none ahead.</summary>
    static float? SecondsToShot(TrackEntry entry)
    {
        var moments = entry.Clip.Events;
        for (int i = 0; i < moments.Count; i++)
            if (moments[i].Time > entry.Time - NoticeBefore && moments[i].Name.Contains("sho", StringComparison.Ordinal))
                return moments[i].Time - entry.Time;
        return null;
    }

    // ---- perception

    static TrackEntry? AttackClipOf(BaseCharacterController one) => one.skeletonAnimation.Playing(one is EnemyController enemy ? enemy.trackIndexAttack : 1);

    /// <summary>Reaction time in seconds.</summary>
    protected virtual float Reaction => 0.16f;
    /// <summary>Share of attacks that the AI notices, 0 to 1.</summary>
    protected virtual float Attention => MinAttention + (MaxAttention - MinAttention) * mController.Level.Lv / Math.Max(1, mController.Level.LevelMax);

    int Find(BaseCharacterController one)
    {
        for (int i = 0; i < strikes.Count; i++)
            if (strikes[i].Who == one) return i;
        return -1;
    }

    void Forget(BaseCharacterController one)
    {
        if (Find(one) is >= 0 and var known) strikes.RemoveAt(known);
    }

    /// <summary>Returns the attack clip of a character if it can still hit, otherwise null.</summary>
    static TrackEntry? PendingHitClipOf(BaseCharacterController one)
    {
        if (!one || one.isDead || one.isStun || one.rootCollider is not { IsShown: true })
            return null;
        return AttackClipOf(one) is { } entry && SecondsToHit(entry) < float.MaxValue ? entry : null;
    }

    /// <summary>Seconds until the clip hits; 0 while it does.</summary>
    static float SecondsToHit(TrackEntry entry)
    {
        var blows = entry.Clip.HitWindows;
        for (int i = 0; i < blows.Count; i++)
            if (entry.Time < blows[i].To) return MathF.Max(0, blows[i].From - entry.Time);
        return float.MaxValue;
    }
}
