using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>Fires projectiles in all directions at once, when the enemy's health is low enough.</summary>
public sealed class RingOfShots : Component
{
    const float Far = 100;

    /// <summary>Template of a projectile, and their number.</summary>
    public string ringShot = "";
    public int ringCount = 8;
    /// <summary>Clip event at which they are fired, and the share of health up to which this happens.</summary>
    public string e_Ring = "fx_swarm";
    public float ringBelow = 0.5f;

    EnemyController controller = null!;

    protected override void OnCreate()
    {
        controller = Get<EnemyController>()!;
        controller.skeletonAnimation.ClipEvent += Scatter;
        SmartPool.Instance.Preload("Bullet/" + ringShot, ringCount);
    }

    void Scatter(TrackEntry entry, string moment)
    {
        if (moment != e_Ring || controller.isDead || controller.stat.health.GetPercent() > ringBelow)
            return;
        var middle = controller.skeletonAnimation.PositionOf("centre");
        for (int i = 0; i < ringCount; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * i / ringCount);
            var shot = SmartPool.Instance.Spawn("Bullet/" + ringShot, middle);
            shot.Get<DamageController>()!.typePlayer = controller.typePlayer;
            shot.Get<DamageController>()!.characterController = controller;
            shot.Get<ArrowController>()!.ShootRange(middle + Far * new Vector2(cos, sin), 0);
        }
        controller.enemySoundController?.PlayShoot();
    }
}
