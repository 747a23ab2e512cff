/*
 * Flies one bolt of ink from launch to impact. SetTarget resets the bolt and chooses the way of
 * flying; OnLateUpdate then moves the bullet, a child object, along a curve or by steering, while
 * the outer object stays where it was launched. Arrival, the ground or a touch passed on by
 * BulletTouch leads to DeSpawn, which shows the end effect, hides the ink and calls back. Shortly
 * afterwards the outer object goes back to the pool.
 */
using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>How a bolt of ink flies: along a curve to its target, or by steering towards it.</summary>
public enum TypeBulletMage { Curve, Target }

/// <summary>A bolt of ink. It follows a moving target.</summary>
public sealed class MageBulletController : Component
{
    /// <summary>Bézier curves from (0, 0) to (1, 0), by their two control points.</summary>
    static readonly (Vector2 A, Vector2 B)[] splines = [(new(0.2f, 0.26f), new(0.7f, 0.2f)), (new(0.3f, -0.1f), new(0.6f, 0.22f)),
        (new(0.15f, 0.12f), new(0.8f, -0.08f)), (new(0.25f, 0.4f), new(0.85f, 0.16f))];

    /// <summary>
    /// TurnSpeed is the share of the angle error removed in each frame: an error of 90 degrees
    /// shrinks by 18 to 72, then by 14.4.
    /// </summary>
    const float TurnSpeed = 0.2f, ArrivalDistance = 0.1f, DespawnDelay = 0.2f;

    /// <summary>In units per second.</summary>
    public float speedCurve = 13, speedTarget = 11;
    public SceneObject bullet = null!;
    /// <summary>Names of the effect at its end, of the trail behind it, and of the sound at its end.</summary>
    public string effectExpo = "", trail = "", sound = "";
    public ShooterDamageController damageController = null!;
    /// <summary>Whether it ends at the first character that it hits.</summary>
    public bool despawnOnTrigger = true;

    /// <summary>
    /// progress is the share of the curve flown, from 0 to 1. The two distances serve only the
    /// steering flight.
    /// </summary>
    public float progress, maxDistance, currentDistance;
    public bool isDeSpawn;
    public TypeBulletMage typeBulletMage;

    (Vector2 A, Vector2 B) spline;
    /// <summary>
    /// Null when the bolt was aimed at a fixed point.
    /// </summary>
    BaseCharacterController? target;
    PlayerController mageController = null!;
    Action? onDeSpawn;
    Vector2 from, to;
    HitArea hitArea = null!;
    EffectPlay trailEffect;
    float secondsSinceEnd;

    protected override void OnCreate() => hitArea = bullet.Get<HitArea>()!;

    protected override void OnDisable()
    {
        // The object is reused, so it must not hold on to an old target or callback.
        target = null;
        onDeSpawn = null;
        trailEffect.Stop();
    }

    public void SetTarget(PlayerController mage, BaseCharacterController target, Action? onDeSpawn, TypeBulletMage type)
    {
        SetTarget(mage, Middle(target), onDeSpawn, type);
        // Set after the call, because the other overload clears it.
        this.target = target;
    }

    public void SetTarget(PlayerController mage, Vector2 pos, Action? onDeSpawn, TypeBulletMage type)
    {
        mageController = mage;
        this.onDeSpawn = onDeSpawn;
        typeBulletMage = type;
        target = null;
        // The caller must have placed the object before this, since the curve starts here.
        from = Object.WorldPosition;
        to = pos;
        spline = splines[RandNumber.Random(0, splines.Length)];
        progress = 0;
        maxDistance = 0;
        currentDistance = 0;
        isDeSpawn = false;
        secondsSinceEnd = 0;
        (bullet.Position, bullet.Angle) = (default, 0);
        bullet.Show();
        hitArea.Launch(0.03f, 0.35f);
        trailEffect.Stop();
        if (trail != "") trailEffect = Effects.Show(trail, default, on: bullet);
    }

    static Vector2 Middle(BaseCharacterController who) => who.Get<Shape>()?.Bounds.Centre ?? who.PosTargetAttack.WorldPosition;

    protected override void OnLateUpdate()
    {
        if (isDeSpawn)
        {
            if ((secondsSinceEnd += Time.Delta) >= DespawnDelay) SmartPool.Instance.Despawn(Object);
            return;
        }
        // Once the target is dead, the bolt flies on to the place where it was last seen alive.
        if (target is { isDead: false }) to = Middle(target);
        if (typeBulletMage == TypeBulletMage.Curve) FollowCurve(); else FollowTarget();
        if (!isDeSpawn && bullet.WorldPosition.Y <= Battle.Instance.posStartPlayer.Y) DeSpawn();
    }

    void FollowCurve()
    {
        var way = to - from;
        // The lower limit keeps the division below from giving a huge step, or dividing by zero,
        // when the target is very close.
        float far = MathF.Max(0.5f, way.Length());
        // For a way of (4, 0) and of (-4, 0) alike this gives (0, 4). For a vertical way it is
        // zero, and the bolt flies straight.
        Vector2 up = new(-MathF.Abs(way.Y) * MathF.Sign(way.X), MathF.Abs(way.X));        // the curve goes up first, in both directions
        Vector2 On(float t)
        {
            float left = 1 - t;
            // The term for the start point is missing because that point is (0, 0). The first
            // spline at t = 0.5 gives (0.4625, 0.1725): nearly halfway along, and 0.17 of the
            // distance to the side.
            var at = 3 * left * left * t * spline.A + 3 * left * t * t * spline.B + new Vector2(t * t * t, 0);
            return from + way * at.X + up * at.Y;
        }
        var now = On(progress);
        // At the end there is no point ahead, so the last stretch from 0.97 gives the direction.
        Point(On(MathF.Min(1, progress + 0.03f)) - (progress < 1 ? now : On(0.97f)));
        bullet.WorldPosition = now;
        if (progress >= 1) DeSpawn();
        // Dividing by the distance turns speed into a share of the curve. Over 13 units at speed
        // 13, progress grows by 0.7 per second at first and by almost 1.4 near the end.
        progress = MathF.Min(1, progress + Time.Delta * speedCurve * (0.7f + 0.7f * progress) / far);            // speeds up towards the end
    }

    void FollowTarget()
    {
        var way = to - bullet.WorldPosition;
        currentDistance = way.Length();
        maxDistance = MathF.Max(maxDistance, currentDistance);
        // The remainder gives the shorter turn, between -180 and 180: from 10 to 350 degrees is
        // -20, not 340.
        float wanted = Angles.Of(way), off = MathF.IEEERemainder(wanted - bullet.Angle, 360);
        bullet.Angle += off * TurnSpeed;
        float angle = bullet.Angle * Angles.ToRadians;
        // The speed rises from 0.6 of speedTarget at the greatest distance to 1.4 near the target,
        // here from 6.6 to 15.4. The step is never longer than the remaining way, so the bolt
        // can't overshoot.
        bullet.WorldPosition += new Vector2(MathF.Cos(angle), MathF.Sin(angle))
            * MathF.Min(currentDistance, speedTarget * (0.6f + 0.8f * (1 - currentDistance / maxDistance)) * Time.Delta);
        // The distance was measured before this frame's move, so the flight ends in the frame
        // after arrival.
        if (currentDistance < ArrivalDistance) DeSpawn();
    }

    void Point(Vector2 way)
    {
        if (way != default) bullet.Angle = Angles.Of(way);
    }

    public void OnTouch(in Touch touch)
    {
        if (touch.Phase == TouchPhase.Enter && despawnOnTrigger && !isDeSpawn && CharacterLookup.FindTarget(touch, mageController, hitArea) != null)
            DeSpawn();
    }

    /// <summary>Ends the flight. Further calls are ignored.</summary>
    public void DeSpawn()
    {
        if (isDeSpawn) return;
        // Set before the callback, so that a DeSpawn called from within it returns at once.
        isDeSpawn = true;
        secondsSinceEnd = 0;
        Effects.Show(effectExpo, bullet.WorldPosition);
        if (sound != "") Stage.Service<Sound>().PlayOnce(sound, bullet.WorldPosition);
        trailEffect.Stop();
        bullet.Hide();
        onDeSpawn?.Invoke();
    }
}

/// <summary>Passes on to the bolt what its ink has touched.</summary>
public sealed class BulletTouch : Component, ITouchListener
{
    public MageBulletController bolt = null!;

    /// <summary>
    /// Lives on the bullet, which has the shape, while the controller sits on the object above it.
    /// </summary>
    public void OnTouch(in Touch touch) => bolt.OnTouch(touch);
}
