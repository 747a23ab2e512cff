/*
 * Flies one rocket through a chain of phases, advanced by OnUpdate. The owner calls SetController,
 * CreatePath and SetCanShoot, and then StartMove; until that last call the rocket is idle. It
 * climbs along a curve to the top of a circle, goes round until its waiting time is over and its
 * heading fits, dives along a second curve and explodes after lying on the ground. Both curves go
 * through FollowCurve, which places the rocket and turns it to point ahead.
 */
using System.Numerics;
using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>A rocket of the mega bomb: rises, circles above the middle of the screen, dives to a place near an enemy, and explodes there after a
/// moment.</summary>
public sealed class RocketController : Component
{
    enum FlightPhase { Idle, Climbs, Circles, Dives, Lies }

    const float CircleHeight = 4.5f, Spread = 2, SinkDepth = 0.3f;
    /// <summary>Rockets enter and leave the circle through a point beside its top. This is its distance from the top.</summary>
    const float EntryDistance = 2;

    public BulletEffectController shootEffect = null!;
    public Vector2 posLeft, posRight, posRotation, posToShoot, target;
    public bool isMoveRight, isCanShoot;
    public float timeMoveToCircle, timeMoveToTarget, timeDelayToExplode, speedRotation;
    public readonly Vector2[] wpsSky = new Vector2[4];

    /// <summary>
    /// Start of the dive, a point beside the circle, and the place of impact. Filled only when the
    /// dive begins.
    /// </summary>
    readonly Vector2[] wpsLand = new Vector2[3];
    GunnerController mController = null!;
    FlightPhase now;
    /// <summary>
    /// age counts the seconds of the climb, the dive or the wait on the ground, and starts again
    /// with each of them. secondsToDive runs down during both climb and circling.
    /// </summary>
    float age, secondsToDive;

    public void SetController(GunnerController controller) => mController = controller;

    public void CreatePath(Vector2 posToShoot, Vector2 target, StatsSkillMegaBomb data, BulletEffectController shootEffect)
    {
        this.shootEffect = shootEffect;
        this.posToShoot = posToShoot;
        this.target = target;
        isCanShoot = false;
        timeMoveToCircle = data.TimeMoveToCircle;
        timeMoveToTarget = data.TimeMoveToTarget;
        timeDelayToExplode = data.TimeDelayToExplode;
        speedRotation = data.CircleSpeed;
        // Without a camera, the circle is placed above the launch point.
        float middle = Renderer.Of(Stage).Camera?.Object.WorldPosition.X ?? posToShoot.X;
        var centre = new Vector2(middle, Battle.Instance.groundY + CircleHeight);
        posLeft = centre - new Vector2(EntryDistance, 0);
        posRight = centre + new Vector2(EntryDistance, 0);
        // The pivot lies one unit below the end of the climb, which makes the radius 1. With the
        // middle at 0 and the ground at 0, the rocket arrives at (0, 4.5) and turns about (0,
        // 3.5).
        posRotation = centre - Vector2.UnitY;
        wpsSky[0] = posToShoot;
        wpsSky[1] = Vector2.Lerp(posToShoot, target, 0.2f);
        // The climb swings past the top and comes back to it: with the target on the right it
        // passes posRight and arrives heading left. StartMove picks the sign of the rotation to
        // match, so change both together.
        wpsSky[2] = posToShoot.X > target.X ? posLeft : posRight;
        wpsSky[3] = centre;
    }

    /// <summary>Sets the seconds until the rocket may leave the circle.</summary>
    public void SetCanShoot(float time) => secondsToDive = time;

    public void StartMove()
    {
        now = FlightPhase.Climbs;
        age = 0;
        isMoveRight = posToShoot.X < target.X;
        // Relies on CreatePath having set the speed anew. A second StartMove without it would flip
        // the sign back.
        if (!isMoveRight) speedRotation = -speedRotation;
        shootEffect.PlayNormalRocketEffect();
    }

    protected override void OnDisable() => now = FlightPhase.Idle;

    protected override void OnUpdate()
    {
        if (now == FlightPhase.Idle) return;
        age += Time.Delta;
        // If the time runs out during the climb, the flag is kept and the dive waits for the
        // circle.
        if (now is FlightPhase.Climbs or FlightPhase.Circles && (secondsToDive -= Time.Delta) <= 0)
            isCanShoot = true;
        switch (now)
        {
            case FlightPhase.Climbs:
                // Progress is eased, so the rocket slows down towards the circle: after half the
                // time it has 0.75 of the curve behind it. The share is capped at 1, which puts
                // the last step exactly on the end point.
                if (!FollowCurve(wpsSky, Ease.OutQuad.At(MathF.Min(1, age / timeMoveToCircle)), age >= timeMoveToCircle))
                    break;
                now = FlightPhase.Circles;
                break;
            case FlightPhase.Circles: Circle(); break;
            // The guard itself moves the rocket each frame; the body runs only once the curve is
            // finished.
            case FlightPhase.Dives when FollowCurve(wpsLand, MathF.Min(1, age / timeMoveToTarget), age >= timeMoveToTarget):
                now = FlightPhase.Lies;
                age = 0;
                shootEffect.PlayRocketOnGround();
                break;
            case FlightPhase.Lies when age >= timeDelayToExplode: ExplodeRocket(); break;
        }
    }

    /// <summary>Flies in a circle. A dive can begin only where the rocket flies to the left.</summary>
    void Circle()
    {
        // Brings any angle into 0 to 360, as the angle grows or falls without limit: both -180 and
        // 540 become 180.
        float heading = (Object.Angle % 360 + 360) % 360;
        if (isCanShoot && heading is >= 175 and <= 185)
        {
            Dive();
            return;
        }
        // The same turn is applied to the position and to the angle, which keeps the nose along
        // the circle.
        float turn = speedRotation * Time.Delta;
        Object.WorldPosition = posRotation + Vector2.Transform(Object.WorldPosition - posRotation, Matrix3x2.CreateRotation(turn * Angles.ToRadians));
        Object.Angle += turn;
    }

    void Dive()
    {
        float spread = RandNumber.Random(-Spread, Spread), ground = Battle.Instance.groundY;
        (wpsLand[0], wpsLand[1]) = (Object.WorldPosition, isMoveRight ? posRight : posLeft);
        // The aim is taken once, so an enemy who moves on during the dive is not followed. With no
        // living enemy, the rocket lands within 2 units of its owner.
        wpsLand[2] = Aim() is { isDead: false } character ? new(character.positionX + spread, ground) : new(mController.positionX + spread, ground - 0.1f);
        now = FlightPhase.Dives;
        age = 0;
        shootEffect.PlaySpeedyRocketEffect();
    }

    /// <summary>The enemy to dive at. Null in raids and team battles: the rocket then comes down near its owner.</summary>
    BaseCharacterController? Aim() => Battle.Instance.CurrentModePlay switch
    {
        TypeMode.PVPMode or TypeMode.Ladder => mController.isEnemy ? Battle.Instance.GetPlayer() : Battle.Instance.GetEnemy(),
        TypeMode.RaidMode or TypeMode.TeamBattle => null,
        _ => mController.eController,
    };

    public void ExplodeRocket()
    {
        // Going idle first stops OnUpdate from exploding the rocket again in the next frame.
        now = FlightPhase.Idle;
        Object.WorldPosition -= new Vector2(0, SinkDepth);
        Object.Angle = 0;
        shootEffect.PlayMegaBombEffect();
        Battle.Instance.ShakeCamera();
    }

    /// <summary>Moves along a smooth curve through all points, pointing ahead. Returns true at the end.</summary>
    bool FollowCurve(Vector2[] points, float share, bool isOver)
    {
        var at = PointOnCurve(points, share);
        // The direction comes from the points just before and after. At the ends of the curve one
        // of them is clamped, and if both coincide the old angle stays.
        var way = PointOnCurve(points, MathF.Min(1, share + 0.02f)) - PointOnCurve(points, MathF.Max(0, share - 0.02f));
        Object.WorldPosition = at;
        if (way != default) Object.Angle = Angles.Of(way);
        return isOver;
    }

    static Vector2 PointOnCurve(Vector2[] points, float share)
    {
        float along = share * (points.Length - 1);
        // With four points, share 0.5 gives 1.5: segment 1, halfway. Share 1 gives 3, which is
        // capped to segment 2 at its end, so c never lies outside the array.
        int i = Math.Min((int)along, points.Length - 2);
        // At both ends the missing outer neighbour is replaced by the end point itself.
        Vector2 a = points[Math.Max(0, i - 1)], b = points[i], c = points[i + 1], d = points[Math.Min(points.Length - 1, i + 2)];
        return CatmullRom.At(a, b, c, d, along - i);
    }
}
