using Krelo.Ai;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Skills;

namespace Krelo.Gallery;

/// <summary>Skill of a simulated player.</summary>
/// <param name="EvadedAttacks">Number of attacks that it evades,</param>
/// <param name="OutOfAttacks">out of this many.</param>
/// <param name="RestSeconds">Seconds of rest between two combos, each of which lasts a second.</param>
/// <param name="SkillInterval">Seconds for which it considers one skill before the next.</param>
/// <param name="Crowd">Number of enemies nearby from which on it uses skills.</param>
public sealed record FighterSkill(int EvadedAttacks, int OutOfAttacks, float RestSeconds, float SkillInterval, int Crowd = 2)
{
    public static readonly FighterSkill Average = new(2, 3, 0.6f, 0.3f), None = new(1, 4, 0.9f, 1.2f);
}

/// <summary>A simulated player. Walks up to the nearest enemy and attacks, with short rests. Notices a share of the attacks, with human reaction time, and
/// evades them by a dash, or on foot during the dash's cooldown. Uses skills in a crowd. Adapts to confusion, which swaps left and right. Without enemies it
/// waits a moment, then walks right.</summary>
/// <remarks><see cref="FighterSkill.None"/> plays like a beginner.</remarks>
public sealed class SimpleFighter(Stage stage, FighterSkill? skill = null)
{
    const float MeleeReach = 1.7f, Crowd = 3, ComboSeconds = 1, IdleSeconds = 1.2f, ConfusionDelay = 0.6f;
    /// <summary>Distances: at which an attack is noticed, at which it still hits, and at which running enemies are noticed; half the width of two bodies, the
    /// reach of the Committee's necks, and the assumed speed of a charge that is being prepared.</summary>
    const float NoticeDistance = 3.2f, HitDistance = 2.9f, ChargeNoticeDistance = 5, ContactDistance = 1.9f, NeckReach = 1.7f, ChargeSpeed = 6;
    /// <summary>Highest animation track of the Committee's heads.</summary>
    const int LastHeadTrack = 11;
    /// <summary>Seconds: reaction time, time between the dash and the hit, and how long before a hit it is considered.</summary>
    const float ReactionSeconds = 0.25f, DashLeadSeconds = 0.14f, ForecastSeconds = 1.2f;

    static readonly Key[] skills = [Key.D1, Key.D2, Key.D3, Key.D4];

    readonly FighterSkill skill = skill ?? FighterSkill.Average;
    readonly Input input = stage.Service<Input>();
    readonly Dictionary<BaseCharacterController, (double Since, bool IsSeen)> strikes = [];
    readonly Dictionary<Component, float> lastPositions = [];
    readonly Dictionary<Component, bool> seen = [];
    readonly List<ArrowController> arrows = [];
    // Hits to notice are counted, so that the same ones are noticed in each run.
    PlayerController hero = null!;
    int attackCount;
    float comboTime, secondsAlone, secondsConfused;

    /// <summary>Whether the next attack is noticed.</summary>
    bool IsSeen() => attackCount++ % skill.OutOfAttacks < skill.EvadedAttacks;
    float DistanceTo(Component what) => MathF.Abs(what.Object.WorldPosition.X - hero.positionX);

    public void Play()
    {
        hero = Battle.Instance.GetPlayer()!;
        float reach = hero is ShooterController or MageController ? 5 : MeleeReach;
        BaseCharacterController? near = null, threat = null;
        int crowd = 0;
        float soon = float.MaxValue;                       // seconds until the first hit that it expects
        foreach (var enemy in Battle.Instance.listEnemies)
        {
            if (enemy.isDead) continue;
            if (SecondsToContact(enemy) is { } comes) soon = MathF.Min(soon, comes);
            else if (SecondsToHit(enemy) is { } strikes)
            {
                if (!threat || strikes < soon) threat = enemy;
                soon = MathF.Min(soon, strikes);
            }
            if (!enemy.CanHurt) continue;
            if (near == null || DistanceTo(enemy) < DistanceTo(near)) near = enemy;
            if (DistanceTo(enemy) < MathF.Max(Crowd, reach)) crowd++;
        }
        foreach (var arrow in FindProjectiles())
            if (SecondsToContact(arrow) is { } comes) soon = MathF.Min(soon, comes);
        bool dashes = hero.inputHandler.CanDash && soon <= DashLeadSeconds, flees = dashes || threat && !hero.inputHandler.CanDash;

        secondsAlone = near == null ? secondsAlone + Time.Delta : 0;
        bool isNear = near != null && DistanceTo(near) < reach;
        float way = flees && threat ? EscapeDirection(threat!) : near != null ? near.positionX - hero.positionX : secondsAlone > IdleSeconds ? 1 : 0;
        secondsConfused = hero.buffController.IsConfused ? secondsConfused + Time.Delta : 0;
        var (right, left) = secondsConfused > ConfusionDelay ? (Key.A, Key.D) : (Key.D, Key.A);
        input.Press(right, way > 0 && (flees || !isNear || hero.flipChar));
        input.Press(left, way < 0 && (flees || !isNear || !hero.flipChar));
        comboTime = isNear ? (comboTime + Time.Delta) % (ComboSeconds + skill.RestSeconds) : 0;
        input.Press(Key.J, isNear && !flees && comboTime < ComboSeconds);
        input.Press(Key.L, dashes);
        int turn = (int)(stage.Clock.Now / skill.SkillInterval) % skills.Length;
        for (int i = 0; i < skills.Length; i++) input.Press(skills[i], crowd >= skill.Crowd && i == turn);
    }

    /// <summary>All projectiles in flight. They are children of the pools among the root objects; a search through the whole stage in every frame would take as
    /// long as the fight.</summary>
    List<ArrowController> FindProjectiles()
    {
        arrows.Clear();
        foreach (var pool in stage.Roots)
            for (int i = 0; i < pool.Children.Count; i++)
                if (pool.Children[i] is { IsShownInScene: true, Layer: CollisionLayers.Attacks } thing && thing.Get<ArrowController>() is { } arrow)
                    arrows.Add(arrow);
        return arrows;
    }

    /// <summary>Direction away from an enemy, or past it if a gate is in the way.</summary>
    float EscapeDirection(BaseCharacterController threat)
    {
        float way = hero.positionX < threat.positionX ? -1 : 1, there = hero.positionX + 2 * way;
        return there > Battle.Instance.posRightGate || there < Battle.Instance.posLeftGate ? -way : way;
    }

    /// <summary>Seconds until an enemy's attack hits; null if it has none, or if it went unnoticed.</summary>
    float? SecondsToHit(BaseCharacterController enemy)
    {
        if (!enemy.isAttack) strikes.Remove(enemy);
        if (!enemy.isAttack || AttackClipOf(enemy) is not { } clip) return null;
        float farther = enemy is Boss4Controller ? NeckReach : 0;
        if (!strikes.TryGetValue(enemy, out var strike))
        {
            if (DistanceTo(enemy) > NoticeDistance + farther) return null;
            strikes[enemy] = strike = (stage.Clock.Now, IsSeen());
        }
        if (!strike.IsSeen || stage.Clock.Now < strike.Since + ReactionSeconds || DistanceTo(enemy) > HitDistance + farther)
            return null;
        foreach (var blow in clip.Clip.HitWindows)
            if (blow.To > clip.Time)
                return (blow.From - clip.Time) / PlaybackSpeed(enemy) is var left && left < ForecastSeconds ? left : null;
        return null;
    }

    /// <summary>The clip that precedes a charge or dive, whose hit area is active from the first moment.</summary>
    static TrackEntry? Warning(BaseCharacterController enemy) =>
        enemy is EnemyController { isAttack: true, Brain.attackAnimE: { } attack } && attack.indexStep + 1 < attack.stepAttack.Length
            && attack.stepAttack[attack.indexStep + 1].typeStep is TypeStep.RunThrowDamage or TypeStep.AttackToPlayerPosGround
            ? enemy.skeletonAnimation.Playing(1)
            : null;

    /// <summary>The clip with which it attacks; the Committee can attack with any of its heads.</summary>
    static TrackEntry? AttackClipOf(BaseCharacterController enemy)
    {
        for (int track = 1; track <= (enemy is Boss4Controller ? LastHeadTrack : 1); track++)
            if (enemy.skeletonAnimation.Playing(track) is { Clip.HitWindows.Count: > 0 } clip)
                return clip;
        return null;
    }

    static float PlaybackSpeed(BaseCharacterController enemy) => MathF.Max(0.1f, enemy.skeletonAnimation.Rate);

    /// <summary>Seconds until something moving hits: a charging or diving enemy, one that is about to, or a projectile. Null for none.</summary>
    float? SecondsToContact(Component what)
    {
        const float fast = 3, least = 0.5f;
        float x = what.Object.WorldPosition.X,
            speed = (x - lastPositions.GetValueOrDefault(what, x)) * MathF.Sign(hero.positionX - x) / MathF.Max(Time.Delta, 0.001f), left = 0;
        lastPositions[what] = x;
        bool hurts = speed > fast;
        if (what is EnemyController enemy)
        {
            hurts = enemy.Object.Get<ManagerBoss1>() is { colliderHourseDamage.IsShown: true }
                || enemy.skeletonAnimation.Playing(1) is { IsOver: false, Clip: { Loop: true, HitWindows.Count: > 0 } };
            if (!hurts && Warning(enemy) is { } warning)
            {
                hurts = true;
                speed = ChargeSpeed;
                left = (warning.Clip.Length - warning.Time) / PlaybackSpeed(enemy);
            }
        }
        if (!hurts || DistanceTo(what) > ChargeNoticeDistance)
        {
            seen.Remove(what);                             // may be noticed the next time
            return null;
        }
        if (speed < least) return null;
        if (!seen.TryGetValue(what, out bool isSeen)) seen[what] = isSeen = IsSeen();
        return isSeen ? left + MathF.Max(0, DistanceTo(what) - ContactDistance) / speed : null;
    }
}
