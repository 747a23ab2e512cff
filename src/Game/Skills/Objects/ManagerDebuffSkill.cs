using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>Surrounds who has cast it, and does something to everybody who comes near.</summary>
public abstract class ManagerDebuffSkill : Component, ITouched
{
    public SkillObjectController controls = null!;
    public float timeEffect = 5;
    public float timeDestroy = 10;

    protected override void OnCreate() => controls ??= Get<SkillObjectController>()!;
    protected override void OnEnable() => After(timeDestroy, DestroyGameObj);
    protected override void OnDisable() => CancelTimers();

    protected override void OnUpdate()
    {
        if (controls.characterController is not { } caster) return;
        if (caster.isDead) DestroyGameObj();
        Object.WorldPosition = caster.Object.WorldPosition;
    }

    public void DestroyGameObj() => SmartPool.Instance.Despawn(Object);

    public void OnTouch(in Touch touch)
    {
        if (touch.Phase == TouchPhase.Enter) Execute(touch.Other);
    }

    /// <summary>What it does to who has come in.</summary>
    public abstract void Execute(Shape other);
}
