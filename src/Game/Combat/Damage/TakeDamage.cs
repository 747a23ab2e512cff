
namespace Krelo.Combat;

/// <summary>Applies hits to a character.</summary>
public abstract class TakeDamage(BaseCharacterController control)
{
    protected readonly BaseCharacterController control = control;
    /// <summary>The hit as it was received.</summary>
    protected readonly DamageAttack valueOrigin = new();
    /// <summary>A copy of the hit, changed by armour and random effects.</summary>
    protected readonly DamageAttack value = new();

    public static TakeDamage GetInstance(BaseCharacterController control) => control.MakeTakeDamage();

    public void Execute(DamageAttack hit)
    {
        valueOrigin.CopyFrom(hit);
        value.CopyFrom(hit);
        Execute();
    }

    /// <summary>Applies the last hit again.</summary>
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

    public void ResetDamageValue() => value.CopyFrom(valueOrigin);

    /// <summary>Called when the character was hit.</summary>
    public abstract void OnTakeAttack();
    /// <summary>Called when the character has hit another one.</summary>
    public abstract void OnGetAttack();
}
