
namespace Krelo.Combat;

/// <summary>Hit area of an attack or of a skill object: each touch rolls a new hit of the owner.</summary>
public class DamageController : DamageControllerBase
{
    /// <summary>Skill object from which the area takes over its owner.</summary>
    public SkillAnimController? skillController;
    /// <summary>For enemies: whether <see cref="reduceDamge"/> areas share the damage of one hit, and whether they do skill damage.</summary>
    public bool isChilds, isSkill;
    /// <summary>For heroes: whether <see cref="reduceDamge"/> is a factor on the damage.</summary>
    public bool usedReduce;
    /// <summary>An enemy's damage is divided by it if <see cref="isChilds"/> is set; a hero's is multiplied by it if <see cref="usedReduce"/> is.</summary>
    public float reduceDamge;
    /// <summary>For enemies: factor on the damage of a normal hit after armour.</summary>
    public float share = 1;
    /// <summary>Whether the area is hidden after its first hit.</summary>
    public bool deActiveOneDamage;
    public Action? onGiveDamage;

    protected override void OnCreate()
    {
        if (skillController) { typePlayer = skillController.typeCharacter; characterController = skillController.characterController; }
    }

    public override DamageAttack? GetDamage()
    {
        damage ??= new NormalDamage(this);
        if (deActiveOneDamage) Object.Hide();
        onGiveDamage?.Invoke();
        return damage.GetDamage();
    }
}

/// <summary>The breath of a fire dragon. Its hits name no attacker.</summary>
public sealed class FireDragonDamageController : DamageControllerBase
{
    public float DamageMagic { get; set; }

    public override DamageAttack? GetDamage()
    {
        if (!characterController) return null;
        typePlayer = TypeCharacter.Actor;
        return DamageAttack.MagicHit(owner: null, DamageMagic);
    }
}

/// <summary>The beat of the drum charm. It knocks back everything in its area.</summary>
public sealed class DongSonDamageController : DamageControllerBase
{
    public override DamageAttack? GetDamage()
    {
        if (characterController is not PlayerController { IsDestroyed: false } hero) return null;
        typePlayer = TypeCharacter.Actor;
        return new()
        {
            characterController = hero, isFall = true, canHurt = true, isSkill = true, isPushBack = true, distancePushBack = 4,
            damage = hero.statPlayer.dongSonDrum?.GetFinal(hero.statPlayer.physicalDamage.FinalValue) ?? 0,
        };
    }
}

/// <summary>Hit area of a projectile; its hit is set when it is fired.</summary>
public sealed class ShooterDamageController : DamageControllerBase
{
    public bool isWide;

    public override bool IsWide => isWide;

    public void SetDamage(float damageAttack, float reduceDamage, int numberBullet, bool isSkillDamage, bool isCanCrit, float crit, bool canFall)
    {
        damage ??= new ShootDamage(this);
        if (damage is ShootDamage shot) shot.SetHit(damageAttack, reduceDamage, isSkillDamage, isCanCrit, crit, canFall);
        else damage.SetDamage([damageAttack, reduceDamage, numberBullet, isSkillDamage, isCanCrit, crit, canFall]);
    }

    /// <summary>Adds a knockback to the hit that was set.</summary>
    public void PushBack(float distance) => (damage as ShootDamage)?.PushBack(distance);

    public override DamageAttack GetDamage()
    {
        if (damage != null) return damage.GetDamage();
        Log.Error($"{Object.Name} was never told how hard it hits");
        return new();
    }
}

/// <summary>Slows down what it touches, without damage.</summary>
public sealed class ShooterSlowController : DamageControllerBase
{
    float ratioSlow, durationSlow;

    public float RatioSpeed => ratioSlow;
    public float DurationSlow => durationSlow;

    public void SetSlow(float ratioSlow, float durationSlow) => (this.ratioSlow, this.durationSlow) = (ratioSlow, durationSlow);

    public override DamageAttack? GetDamage() => null;
}
