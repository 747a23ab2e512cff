using Krelo.Combat;

namespace Krelo.Ai;

/// <summary>A companion who fights beside his hero.</summary>
public class PetController : BaseCharacterController
{
    public PlayerController? playerController;

    protected override void InitLevel() => _level = new() { ListDataLevel = dataLevel };
    public override void SetCritDamage(DamageAttack attackValue) => SetIsCrit(attackValue);
    public override void UpdateInfo() { }
    public override void UpdateCharacter(float deltaTime) => Move(deltaTime);
}

/// <summary>The hits of companions.</summary>
public sealed class PetGetDamage : IGetDamage
{
    public DamageAttack GetDamage(DamageController? control)
    {
        if (!control || control.characterController is not { } owner) return new();
        var value = owner.GetDamage(0);
        (value.canHurt, value.isSkill) = (true, false);
        return value;
    }
}

/// <summary>Nothing hurts a companion.</summary>
public sealed class PetTakeDamage(BaseCharacterController control) : TakeDamage(control)
{
    protected override void DoAction() { }
    public override void OnTakeAttack() { }
    public override void OnGetAttack() { }
}

/// <summary>Plays a companion's clips.</summary>
public sealed class PetSpineController(BaseCharacterController control, SpineView? view) : EnemySpineController(control, view)
{
    public static SpineController GetPet(BaseCharacterController control) => new PetSpineController(control, null);
}
