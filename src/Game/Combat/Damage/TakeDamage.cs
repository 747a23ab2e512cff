
namespace Krelo.Combat;

/// <summary>What a hit does to a character.</summary>
public abstract class TakeDamage(BaseCharacterController control)
{
    protected readonly BaseCharacterController control = control;
    /// <summary>The hit as it came.</summary>
    protected readonly DamageAttack valueOrigin = new();
    /// <summary>The same hit, while armour and luck work on it.</summary>
    protected readonly DamageAttack value = new();

    public static TakeDamage GetInstance(BaseCharacterController control) => control.MakeTakeDamage();

    public void Execute(DamageAttack hit)
    {
        valueOrigin.Become(hit);
        value.Become(hit);
        Execute();
    }

    /// <summary>The last hit again.</summary>
    public virtual void Execute()
    {
        DoAction();
        ResetDamageValue();
    }

    protected virtual void DoAction()
    {
        value.damage = MathF.Max(1, value.damage);
        control.ReduceHealth(value.damage, value.isCrit);
        OnTakeAttack();
        value.characterController?.takeDamage?.OnGetAttack();
    }

    public void ResetDamageValue() => value.Become(valueOrigin);

    /// <summary>Its owner was hit.</summary>
    public abstract void OnTakeAttack();
    /// <summary>Its owner has hit somebody.</summary>
    public abstract void OnGetAttack();
}
