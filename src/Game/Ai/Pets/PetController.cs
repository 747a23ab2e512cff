using Krelo.Combat;

namespace Krelo.Ai;

/// <summary>A companion who fights beside his hero.</summary>
public class PetController : BaseCharacterController
{
    public PlayerController? playerController;

    public override PlayerController? Master => playerController;

    protected internal override SpineController MakeSpine() => PetSpineController.GetPet(this);
    protected internal override TakeDamage MakeTakeDamage() => new PetTakeDamage(this);
    protected override void InitLevel() => _level = new() { ListDataLevel = dataLevel };
    public override void SetCritDamage(DamageAttack attackValue) => SetIsCrit(attackValue);
    public override void UpdateInfo() { }
    public override void UpdateCharacter(float deltaTime) => Move(deltaTime);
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
