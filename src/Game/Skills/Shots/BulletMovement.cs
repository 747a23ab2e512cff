using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>A projectile that flies straight ahead until it hits something or its lifetime is over. Then it returns to its pool.</summary>
public abstract class BulletMovement : Component, IWeaponMovement, ITouchListener
{
    /// <summary>Lifetime in seconds, and speed in units per second.</summary>
    public float lifeTime = 1, speed = 10;
    /// <summary>Name of the effect behind it.</summary>
    public string trail = "";
    /// <summary>Seconds of hit stop, and strength of the knockback; 1 for an ordinary attack.</summary>
    public float Freeze = 0.03f, Push = 0.4f;
    public ShooterDamageController? damageController;

    protected Vector2 targetPos;
    protected Body rigitBody = null!;
    HitArea? hitArea;
    EffectPlay trailEffect;
    float age;
    bool isOver;

    public event Action? OnFinishedMove;

    protected override void OnCreate()
    {
        rigitBody = Get<Body>()!;
        hitArea = Get<HitArea>();
    }

    protected override void OnEnable()
    {
        age = 0;
        isOver = false;
        rigitBody.Stop();
        hitArea?.Launch(Freeze, Push);
    }

    protected override void OnDisable() => trailEffect.Stop();

    public void Move(Vector2 targetPos)
    {
        this.targetPos = targetPos;
        var way = targetPos - Object.WorldPosition;
        rigitBody.Velocity = way == default ? default : Vector2.Normalize(way) * speed;
        if (trail != "") trailEffect = Effects.Show(trail, default, Object.Angle, on: Object);
    }

    public virtual void SetController(BaseCharacterController controller)
    {
        if (damageController) { damageController.typePlayer = controller.typePlayer; damageController.characterController = controller; }
    }

    protected override void OnUpdate()
    {
        if ((age += Time.Delta) >= lifeTime) FinishedMove();
    }

    protected void FinishedMove()
    {
        if (isOver) return;
        isOver = true;
        OnFinishedMove?.Invoke();
        SmartPool.Instance.Despawn(Object);
    }

    public void OnTouch(in Touch touch)
    {
        if (touch.Phase != TouchPhase.Enter || isOver) return;
        if (touch.Tag == "ground") Land();
        else if (CharacterLookup.FindTarget(touch, damageController?.characterController, hitArea) is { } body) Strike(body);
    }

    protected virtual void Land() { }
    protected virtual void Strike(BaseCharacterController body) { }

    /// <summary>Shows the effect of hitting a target or the ground. Returns null if there is none.</summary>
    protected WeaponEffectController? ShowImpact(string template, bool onGround)
    {
        if (template == "" || SmartPool.Instance.Spawn(template, Object.WorldPosition, Object.Angle).Get<WeaponEffectController>() is not { } effect)
            return null;
        if (onGround) effect.PlayExplodeBulletLanding(); else effect.PlayExplodeBullet();
        return effect;
    }
}
