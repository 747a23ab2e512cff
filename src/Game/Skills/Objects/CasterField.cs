using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>An area that follows its caster until its time is up or the caster is dead.</summary>
public abstract class CasterField : Component
{
    public SkillObjectController controls = null!;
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
}
