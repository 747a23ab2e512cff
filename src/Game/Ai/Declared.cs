using Krelo.Combat;
using Krelo.Engine;
using Krelo.Skills;

namespace Krelo.Ai;

// The members that the bodies use, in their plainest form, until the full ones take their place.

/// <summary>Plays a hero in place of his player. Without a plan it wants nothing.</summary>
public class AutoPlayerController
{
    public bool isAutoAttack, isAutoSkill;

    public bool IsAuto => isAutoAttack || isAutoSkill;
    public virtual float MoveInput => 0;
    public virtual bool IsAttack => false;
    public virtual bool IsJump => false;
    public virtual int SkillInput => -1;

    public static AutoPlayerController GetInstance(PlayerController hero) => new();
    public virtual void Update(float deltaTime) { }
}

/// <summary>An enemy in a match.</summary>
public class EnemyController : BaseCharacterController, ITouched
{
    public bool isBoss, isSpecial;
    /// <summary>How far a blow throws it.</summary>
    public System.Numerics.Vector2 throwOut = new(3, 2);
    public string a_getHurt = "";

    public StatEnemyController statEnemy => (StatEnemyController)stat;

    protected override void InitLevel() => _level = new() { ListDataLevel = dataLevel };
    public override void SetCritDamage(DamageAttack attackValue) => SetIsCrit(attackValue);

    public override void UpdateInfo()
    {
        var set = new StatEnemyController();
        set.InitStats(this, dataLevel[Level.Lv]);
        stat = set;
    }

    public override void UpdateCharacter(float deltaTime)
    {
        if (!isDead && !isStun && stat != null) Move(deltaTime);
    }

    public override DamageAttack GetDamage(float bonusDamage)
    {
        var value = base.GetDamage(bonusAttack);
        (value.reduceDamage, value.characterController) = (1, this);
        return value;
    }

    public void OnTouch(in Touch touch)
    {
        if (touch.Phase != TouchPhase.Enter || isDead || !CanHurt || touch.Tag is not (PlayerController.TagPlayerAttack or PlayerController.TagPetAttack)) return;
        if (touch.Object.Get<DamageControllerBase>()?.GetDamage() is not { } value) return;
        TakeDamageCharacter(value);
        Impact.Show(touch, this, value);
    }
}

/// <summary>A hero's companion.</summary>
public class PetController : BaseCharacterController
{
    public PlayerController? playerController;

    protected override void InitLevel() => _level = new() { ListDataLevel = dataLevel };
    public override void SetCritDamage(DamageAttack attackValue) => SetIsCrit(attackValue);
    public override void UpdateInfo() { }
    public override void UpdateCharacter(float deltaTime) => Move(deltaTime);
}

public sealed class EnemyGetDamage : IGetDamage
{
    public DamageAttack GetDamage(DamageController? control)
    {
        if (!control || control.characterController is not { } owner) return new();
        var value = owner.GetDamage(0);
        value.canHurt = true;
        if (control.isChilds) (value.damage, value.isSkill) = (value.damage / control.reduceDamge, control.isSkill);
        return value;
    }
}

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

public sealed class EnemyTakeDamage(BaseCharacterController control) : TakeDamage(control)
{
    protected override void DoAction()
    {
        if (control.isDead) return;
        control.GetHurtColor();
        if (!value.canHurt) return;
        if (value.isSkill) value.damage = control.stat.magicResistance.GetFinal(value.damage);
        else
        {
            value.damage = (control.stat.physicalDefense.GetFinal(value.damage) + value.desolatorValue) * value.reduceDamage;
            if (value.isCrit) value.damage *= value.crit;
            if (value.characterController is PlayerController hero) hero.PostEvent(EventID.PlayerAttackNormalEnemy, control);
        }
        value.damage = MathF.Max(1, MathF.Ceiling(value.damage));
        base.DoAction();
        if (value.isCrit) Battle.Now.AttackShake();
        if (control.isDead) return;
        control.soundController?.PlayGetHurt();
        control.spineController.SetAnimation(2, ((EnemyController)control).a_getHurt, false);
    }

    public override void OnTakeAttack() { }
    public override void OnGetAttack() { }
}

public sealed class PetTakeDamage(BaseCharacterController control) : TakeDamage(control)
{
    protected override void DoAction() { }
    public override void OnTakeAttack() { }
    public override void OnGetAttack() { }
}

public class EnemySpineController(BaseCharacterController control, SpineView? view) : SpineController(control, view)
{
    public static SpineController GetEnemy(BaseCharacterController control) => new EnemySpineController(control, null);

    protected override void EndAnimation(TrackEntry entry)
    {
        if (entry.Track == 1)
        {
            control.isAttack = false;
            control.SetSpeed(SpeedType.DefaultSpeed, 0);
        }
        if (entry.Track > 0) ClearIfOver(entry);
    }

    protected override void HandleEvent(TrackEntry entry, string name) { }
}

public sealed class PetSpineController(BaseCharacterController control, SpineView? view) : EnemySpineController(control, view)
{
    public static SpineController GetPet(BaseCharacterController control) => new PetSpineController(control, null);
}
