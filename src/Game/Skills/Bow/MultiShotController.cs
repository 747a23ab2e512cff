/*
 * Launches a timed series of arrows from a moving hero and then returns to the pool. PlayMultiShot
 * sets the hero, the damage and the counters, and has to run before the first OnUpdate, which
 * follows the hero, releases the shots that are due and finally despawns the object. HandleEvent
 * turns the name of a shot into a direction, and ShootNormal spawns the arrow.
 */
using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>Shoots seven arrows in seven directions, in quick succession.</summary>
public sealed class MultiShotController : Component
{
    const float FirstShot = 0.54f, ShotInterval = 0.02f, Height = 1.25f, Far = 12;

    /// <summary>Names of the seven shots, in their order.</summary>
    static readonly string[] events =
    [
        "shoot_eff_hit_skill", "shoot_eff_hit_skill2", "shoot_eff_hit_skil3", "shoot_eff_hit_skill4", "shoot_eff_hit_skill5", "shoot_eff_hit_skil6",
        "shoot_eff_hit_skill7",
    ];

    /// <summary>Directions in degrees above the horizontal ahead of the hero. Some are meant for flying enemies.</summary>
    static readonly float[] angles = [0, 14, -6, 32, 58, 90, 140];

    public string bulletNormal = "";
    BaseCharacterController controller = null!;
    float damage, age;
    bool isFlip;
    int next;

    public void PlayMultiShot(BaseCharacterController controller, float damage, bool isFlip)
    {
        this.controller = controller;
        this.damage = damage;
        this.isFlip = isFlip;
        age = 0;
        next = 0;
    }

    protected override void OnUpdate()
    {
        // Rate ties the shots to the speed of the hero's clips: at rate 1 they leave from 0.54 to
        // 0.66 seconds, at rate 2 from 0.27 to 0.33. After a long frame, the loop below releases
        // several at once.
        age += Time.Delta * controller.skeletonAnimation.Rate;
        Object.WorldPosition = controller.Object.WorldPosition;
        while (next < events.Length && age >= FirstShot + next * ShotInterval) HandleEvent(events[next++]);
        if (next == events.Length) SmartPool.Instance.Despawn(Object);
    }

    void HandleEvent(string name)
    {
        // The position in events selects the angle, so both arrays need the same order and length.
        int which = Array.IndexOf(events, name);
        if (which < 0) return;
        float angle = angles[which] * Angles.ToRadians;
        var from = Object.WorldPosition + new Vector2(0, Height);
        // 140 degrees points up and behind the hero; isFlip mirrors the horizontal part alone.
        var way = new Vector2(MathF.Cos(angle) * (isFlip ? -1 : 1), MathF.Sin(angle));
        ShootNormal(from + way * 0.5f, from + way * Far);
    }

    public void ShootNormal(Vector2 posToShoot, Vector2 targetPosition)
    {
        var way = targetPosition - posToShoot;
        var arrow = SmartPool.Instance.Spawn(bulletNormal, posToShoot, Angles.Of(way)).Get<MultiShotMovement>()!;
        arrow.SetController(controller);
        arrow.Move(targetPosition);
        arrow.damageController!.SetDamage(damage, reduceDamage: 1, numberBullet: 1, isSkillDamage: true, isCanCrit: false, crit: 1, canFall: false);
    }
}
