using System.Numerics;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>A rider and a horse. The horse fights first; when it is defeated, it throws off the rider, who fights on alone. This component belongs to the
/// horse.</summary>
public sealed class ManagerBoss1 : Component
{
    public EnemyController enemyBossHero = null!;
    public Body rigitBossHero = null!;
    public BossAI0 bossAIHouse = null!, bossAIHero = null!;
    public EnemyController enemyBossHouser = null!;
    public Body rigitBossHouser = null!;
    /// <summary>Hit area of the running horse.</summary>
    public SceneObject colliderHourseDamage = null!;
    /// <summary>Effect shown while the horse fights.</summary>
    public SceneObject? effectBoss;

    /// <summary>Clip of the rider on the horse.</summary>
    public string ride = "";

    /// <summary>Velocity of the rider who is thrown off, towards the side with more room.</summary>
    static readonly Vector2 ThrowVelocity = new(4.2f, 4);

    bool isListening, hasThrown;

    protected override void OnStart()
    {
        bossAIHouse.Enabled = true;
        bossAIHero.Enabled = false;
        MountRider();
        if (enemyBossHouser.isSpecial)
        {
            enemyBossHouser.CanHurt = false;
            ShowHitArea(false);
            enemyBossHouser.stat.moveSpeed.BaseValue += 1;
            return;
        }
        ShowHitArea(true);
        enemyBossHouser.stat.SetFullHp();
        if (!isListening) this.RegisterListener(EventID.KillEnemy, OnKillEnemy);
        isListening = true;
    }

    void MountRider()
    {
        enemyBossHero.CanHurt = false;
        enemyBossHero.Get<Shadow>()!.Enabled = false;
        rigitBossHero.Kind = BodyKind.Kinematic;
        enemyBossHero.skeletonAnimation.AttachTo(enemyBossHouser.skeletonAnimation);
        enemyBossHero.spineController.SetAnimation(0, ride, isLoop: true);
    }

    void ShowHitArea(bool show)
    {
        colliderHourseDamage.Show(show);
        effectBoss?.Show(show);
    }

    /// <summary>Lets the horse take damage only while it is visible.</summary>
    protected override void OnUpdate()
    {
        if (hasThrown || enemyBossHouser.isSpecial || enemyBossHouser.isDead) return;
        enemyBossHouser.CanHurt = IsOnScreen;
    }

    bool IsOnScreen
    {
        get
        {
            if (Renderer.Of(Stage).Camera is not { } camera) return true;
            const float half = 1.6f;                       // of the horse's length
            return MathF.Abs(Object.WorldPosition.X - Middle) < camera.HalfWidth + half;
        }
    }

    /// <summary>Horizontal middle of the screen.</summary>
    float Middle => Renderer.Of(Stage).Camera?.Object.WorldPosition.X ?? 0;

    void OnKillEnemy(Component sender, object? param)
    {
        if (param == (object)enemyBossHouser && !hasThrown) ThrowOff();
    }

    void ThrowOff()
    {
        hasThrown = true;
        effectBoss?.Hide();
        var rider = enemyBossHero;
        var horse = enemyBossHouser;
        rider.targetTransform = horse.targetTransform;
        if (horse.dataLevelConfig is { dataState: [_, var second, ..] }) rider.dataLevel = second.dataLevel;
        rider.Level.SetLevel(horse.Level.Lv);
        rider.skeletonAnimation.AttachTo(null);
        rider.FlipAsDefault();
        horse.Enabled = false;
        rigitBossHouser.Kind = BodyKind.Kinematic;
        rigitBossHero.Kind = BodyKind.Dynamic;
        colliderHourseDamage.Hide();
        bossAIHouse.Enabled = false;
        rider.Get<Shadow>()!.Enabled = true;
        rider.OnSpawn();
        rider.Object.Depth = 0;
        rider.UpdateInfo();
        rider.eventAfterFall = LetRiderFight;
        rider.CheckFall();
        rider.rigitBody.Velocity = new(Object.WorldPosition.X > Middle ? -ThrowVelocity.X : ThrowVelocity.X, ThrowVelocity.Y);
        this.PostEvent(EventID.ChangeHero, rider);
        this.PostEvent(EventID.SpawnEnemy, rider);
        rider.RecoveryFullHP();
    }

    void LetRiderFight()
    {
        bossAIHero.Enabled = true;
        bossAIHero.BeginLife();
    }
}
