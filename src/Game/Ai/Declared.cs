/*
 * Supplies an idle automatic player and the parts of a pet. The pet moves and deals damage derived
 * from its owner character, while its reactions to attacks are empty.
 */
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Skills;

namespace Krelo.Ai;

// The members that the bodies use, in their plainest form, until the full ones take their place.

public class AutoPlayerController
{
    public bool isAutoAttack, isAutoSkill;

    /// <summary>
    /// Either switch is enough, but the inputs below stay idle until a subclass overrides them.
    /// </summary>
    public bool IsAuto => isAutoAttack || isAutoSkill;
    public virtual float MoveInput => 0;
    public virtual bool IsAttack => false;
    public virtual bool IsJump => false;
    public virtual int SkillInput => -1;

    /// <summary>
    /// Each call creates a new object and ignores the hero, so switches set on one result don't
    /// show in the next.
    /// </summary>
    public static AutoPlayerController GetInstance(PlayerController hero) => new();
    public virtual void Update(float deltaTime) { }
}

public class PetController : BaseCharacterController
{
    public PlayerController? playerController;

    protected override void InitLevel() => _level = new() { ListDataLevel = dataLevel };
    public override void SetCritDamage(DamageAttack attackValue) => SetIsCrit(attackValue);
    public override void UpdateInfo() { }
    public override void UpdateCharacter(float deltaTime) => Move(deltaTime);
}

public sealed class PetGetDamage : IGetDamage
{
    public DamageAttack GetDamage(DamageController? control)
    {
        // Without a control or its character, the result is a default attack.
        if (!control || control.characterController is not { } owner) return new();
        var value = owner.GetDamage(0);
        (value.canHurt, value.isSkill) = (true, false);
        return value;
    }
}

public sealed class PetTakeDamage(BaseCharacterController control) : TakeDamage(control)
{
    protected override void DoAction() { }
    public override void OnTakeAttack() { }
    public override void OnGetAttack() { }
}

public sealed class PetSpineController(BaseCharacterController control, SpineView? view) : EnemySpineController(control, view)
{
    /// <summary>
    /// Passes no view, so code that uses the result must cope with null there.
    /// </summary>
    public static SpineController GetPet(BaseCharacterController control) => new PetSpineController(control, null);
}
