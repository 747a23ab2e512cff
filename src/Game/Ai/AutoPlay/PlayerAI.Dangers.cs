using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>What it sees coming. Nobody sees everything: the more experienced its hero, the more.</summary>
public abstract partial class PlayerAI
{
    /// <summary>Seconds until it believes its eyes, and before a blow lands that it moves. So long it goes on once it has begun.</summary>
    const float Reaction = 0.16f, Soon = 0.42f, Leaves = 0.3f;
    /// <summary>The share of strikes that a newcomer sees, and a master.</summary>
    const float Newcomer = 0.5f, Master = 0.85f;

    readonly List<(BaseCharacterController Who, TrackEntry Blow, double Since, bool IsSeen)> strikes = new(16);
    BaseCharacterController? threat;
    double leavesUntil;

    /// <summary>Somebody so near is about to strike, and it has seen it.</summary>
    public bool IsWarned(float distance)
    {
        double now = mController.Stage.Clock.Now;
        if (now < leavesUntil && threat is { isDead: false, Object.IsGone: false }) return true;
        threat = null;
        if (listEnemies == null) return false;
        float nearest = distance;
        foreach (var one in listEnemies)
        {
            if (BlowOf(one) is not { } blow)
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
            else if (strikes[known].IsSeen && now >= strikes[known].Since + Reaction && LandsIn(blow) < Soon && GetDistance(one.positionX) <= nearest)
                (threat, nearest) = (one, GetDistance(one.positionX));
        }
        return threat;
    }

    /// <summary>Gets out of the way: with a dash, behind whoever strikes or away from him; over him, if he is coming; or on foot.</summary>
    public void Dodge(bool past)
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
        if (BlowOf(threat) is { } blow && LandsIn(blow) <= 0) Jump();
        if (isCornered) return;
        if (mController.Stage.Clock.Now >= leavesUntil) leavesUntil = mController.Stage.Clock.Now + Leaves;
        if (x >= mController.positionX) RunLeft(); else RunRight();
    }

    float Attention => Newcomer + (Master - Newcomer) * mController.Level.Lv / Math.Max(1, mController.Level.LevelMax);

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

    /// <summary>The clip of somebody's strike, as long as it can still hurt.</summary>
    static TrackEntry? BlowOf(BaseCharacterController one)
    {
        if (!one || one.isDead || one.isStun || one.rootCollider is not { IsShown: true }) return null;
        return one.skeletonAnimation.Playing(one is EnemyController enemy ? enemy.trackIndexAttack : 1) is { } entry && LandsIn(entry) < float.MaxValue ? entry : null;
    }

    /// <summary>Seconds until a clip hurts; 0 while it does.</summary>
    static float LandsIn(TrackEntry entry)
    {
        var blows = entry.Clip.Blows;
        for (int i = 0; i < blows.Count; i++)
            if (entry.Time < blows[i].To) return MathF.Max(0, blows[i].From - entry.Time);
        return float.MaxValue;
    }
}
