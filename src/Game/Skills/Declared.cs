/*
 * Keeps the numbers of a fight: attributes, filters that change incoming damage, and health that
 * reports its owner's death. StatController joins them. Its Load builds them from a table row, for
 * a hero through LoadBaseStats and for an enemy through InitStats, and a body part takes them from
 * its body instead. Until one of these has run, health is null. A new Health holds 0 hp, so
 * SetFullHp must follow before the character can be hurt.
 */
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Skills;

// The members that the bodies use, in their plainest form, until the full ones take their place.

public class Attribute(float baseValue)
{
    /// <summary>
    /// FinalValue is worked out from this at each read, so a later change of the base takes effect
    /// at once.
    /// </summary>
    public float BaseValue { get; set; } = baseValue;
    public float FinalValue => BaseValue;
    public bool Enable { get; protected set; }
    /// <summary>
    /// Health clamps and takes its percentages against this value, so an override also moves the
    /// maximum hp.
    /// </summary>
    public virtual float GetFinal() => FinalValue;
}

public class Filter(float value, Func<float, float, float> rule) : Attribute(value)
{
    /// <summary>
    /// Passes the input through the rule, with the filter's own value as first argument. The
    /// overload without a parameter returns just that own value.
    /// </summary>
    public float GetFinal(float input) => rule(FinalValue, input);
}

public sealed class CountStackBonus
{
    public void IncreaseStack() { }
    public void ResetStack() { }
}

public sealed class CriticalRate(float value) : Attribute(value)
{
    public CountStackBonus? countDownStack { get; set; }
}

public class Health(BaseCharacterController owner, float value) : Attribute(value)
{
    /// <summary>
    /// Starts at 0, not at the maximum.
    /// </summary>
    float hp;

    /// <summary>
    /// The limit is read only on writing: raising the maximum leaves hp as it is, and lowering it
    /// trims hp at the next write. The maximum must not be negative, or Math.Clamp throws.
    /// </summary>
    public virtual float Hp { get => hp; set => hp = Math.Clamp(value, 0, GetFinal()); }
    /// <summary>
    /// Rounds up to whole hundredths, so a living character doesn't show 0: 1 of 300 hp gives 0.01.
    /// Needs a maximum above 0.
    /// </summary>
    public float GetPercent() => MathF.Ceiling(Hp / GetFinal() * 100) / 100;
    /// <summary>
    /// Goes through the clamp, so healing beyond the maximum is lost. Death is reported only by
    /// Minus, not by the methods that write Hp directly.
    /// </summary>
    public void Add(float value) => Hp += value;
    public void AddPercent(float percent) => Hp += GetFinal() * percent;
    public void SetPercent(float percent) => Hp = GetFinal() * percent;
    /// <summary>
    /// The percent is a fraction of the maximum, not of the current hp: 0.25 with a maximum of 200
    /// takes 50.
    /// </summary>
    public void MinusPercent(float percent) => Minus(GetFinal() * percent);

    public void Minus(float value)
    {
        // Hits after death end here, so OnDead runs once per death. A Health that was never filled
        // also stops here.
        if (Hp <= 0) return;
        Hp -= value;
        if (Hp > 0) return;
        // Set before the call, so that OnDead already finds its owner marked as dead.
        owner.isDead = true;
        owner.OnDead();
    }
}

public sealed class PlayerHealth(BaseCharacterController owner, float value) : Health(owner, value)
{
    public void AddWhenAttack() { }
    public void AddWhenBeAttacked() { }
    public void AddWhenKillEnemy() { }
}

public sealed class MagicArmor() : Attribute(0)
{
    public float GetGainHealth(float damage) => 0;
}

public sealed class DodgeAttack() : Attribute(0)
{
    public bool CanDodge() => false;
    public float GetFinal(float damage) => damage;
}

public sealed class PlayerPhysicalResistance() : Attribute(0)
{
    public float GetFinal(DamageAttack value) => value.damage;
}

public sealed class PhilosopherStone() : Attribute(0)
{
    public bool Reborn() => false;
}

public sealed class SnowFlower() : Attribute(0)
{
    public void Run(BaseCharacterController attacker) { }
}

public sealed class HealthInvincialTime() : Attribute(0)
{
    public bool IsRunning { get; set; }
}

public sealed class DoubleDash
{
    public bool Enable, CanDash, IsRunning;
    public void SetDoubleDash() { }
    public void DisableDash() { }
}

public abstract class StatController
{
    public Attribute physicalDamage = new(0), critical = new(1), moveSpeed = new(0), attackSpeed = new(1);
    public CriticalRate criticalRate = new(0);
    /// <summary>
    /// Physical defence is subtracted: 30 against a hit of 100 leaves 70. Magic resistance is a
    /// fraction: 0.2 leaves 80 of 100, and from 1 upwards nothing gets through.
    /// </summary>
    public Filter physicalDefense = new(0, (own, damage) => damage - own), magicResistance = new(0, (own, damage) => MathF.Max(0, (1 - own) * damage));
    /// <summary>
    /// The rule ignores its own value and hands the factor back unchanged.
    /// </summary>
    public Filter critResistance = new(0, (_, factor) => factor);
    public Health health = null!;

    public void SetFullHp() => health.Hp = health.GetFinal();

    /// <summary>
    /// The number shown is the full hit, not the hp really lost: 50 against 20 remaining hp shows
    /// -50. Health changes first, so OnDead has already run when the number appears.
    /// </summary>
    public void ReduceHealth(float value, SceneObject? posToShow, bool isCrit)
    {
        health.Minus(value);
        if (posToShow) Battle.Now.SetHpLostInMap(posToShow.WorldPosition, -value, isCrit);
    }

    /// <summary>
    /// Shows the full value even if the clamp cuts it: healing 50 at 180 of 200 hp adds 20 and
    /// shows 50.
    /// </summary>
    public void AddHealth(float value, SceneObject? posToShow)
    {
        health.Add(value);
        if (posToShow) Battle.Now.SetHpGainInMap(posToShow.WorldPosition, value);
    }

    public void AddPercentHealth(float percent, SceneObject? posToShow) => AddHealth(health.GetFinal() * percent, posToShow);
    public void ReducePercentHealth(float percent, SceneObject? posToShow) => ReduceHealth(health.GetFinal() * percent, posToShow, false);
    public void OnAttackToPlayerController(PlayerController hero) { }
    public virtual void Reset() { }
    public virtual void Dead() { }

    /// <summary>
    /// Attributes are replaced by new objects, so references taken earlier go stale. The two
    /// defence filters stay and only get a new base, which keeps their rules.
    /// </summary>
    protected void Load(BaseCharacterController owner, DataLevel row)
    {
        (physicalDamage, moveSpeed, attackSpeed, critical) = (new(row.Attack), new(row.Speed), new(row.SpeedAttack), new(row.Crit));
        criticalRate = new(row.CritRate);
        physicalDefense.BaseValue = row.Def;
        magicResistance.BaseValue = row.reduceMagic;
        // The type follows the owner, and StatPlayerController.playerHealth relies on it for its
        // cast.
        health = owner is PlayerController ? new PlayerHealth(owner, row.HpMax) : new Health(owner, row.HpMax);
    }
}

public sealed class StatPlayerController(PlayerController hero) : StatController
{
    public DodgeAttack dodgeAttack = new();
    public DodgeAttack blockDamage = new();
    public MagicArmor magicArmor = new();
    public PlayerPhysicalResistance physicalResistance = new();
    public PhilosopherStone philosopherStone = new();
    public DoubleDash doubleDash = new();
    public HealthInvincialTime healthInvincialTime = new();
    public Attribute spikeArmor = new(0);
    public Filter? dongSonDrum;
    public SnowFlower snowFlower = new();
    public float bonusPercentOfBonusItem;

    public PlayerHealth playerHealth => (PlayerHealth)health;

    public void LoadBaseStats(DataLevel row, EquipmentController equipment) => Load(hero, row);
    public void LoadSkillPassive() { }
    public void LoadAccessory(List<int> accessories) { }
    public void LoadPowerUps() { }
    public void OnPlayerAttackNormalEnemy(BaseCharacterController enemy) { }
    public void OnPlayerBeAttacked(PlayerController attacker) { }
}

public sealed class StatEnemyController(EnemyController owner) : StatController
{
    /// <summary>The strength of a level, at a difficulty.</summary>
    public void InitStats(DataLevel row, DataGameDifficult difficulty)
    {
        // The table for special enemies is passed only if the owner is special, otherwise null.
        Load(owner, FightRules.Enemy(row, difficulty, owner.isSpecial ? ObjectDataManager.Instance.dataSpecialEnemy : null));
        // Must come after Load, which replaces moveSpeed. Enemies of one level thus differ a
        // little in speed.
        moveSpeed.BaseValue += RandNumber.Random(-0.2f, 0.2f);
    }

    /// <summary>A part is as strong as its body.</summary>
    public void InitStats(EnemyController body)
    {
        // The body must have its stats already, as its health is read here.
        var own = body.stat;
        // The part has its own hp, with the body's maximum at this moment. The other attributes
        // are the same objects as the body's, so a change of their base through either one shows
        // in both.
        health = new(owner, own.health.GetFinal());
        (physicalDamage, moveSpeed, attackSpeed, critical) = (own.physicalDamage, own.moveSpeed, own.attackSpeed, own.critical);
        (criticalRate, physicalDefense, magicResistance) = (own.criticalRate, own.physicalDefense, own.magicResistance);
    }

    /// <summary>
    /// The multiplier is an increase: 0.5 makes 150%. Current hp stays, so 100 of 100 becomes 100
    /// of 150 until something refills it.
    /// </summary>
    public void NeftStats(float multiplier)
    {
        health.BaseValue *= 1 + multiplier;
        physicalDamage.BaseValue *= 1 + multiplier;
        physicalDefense.BaseValue *= 1 + multiplier;
    }

    /// <summary>
    /// Adds flat amounts that pile up with each call: atk 10 at ratio 3 adds 30 damage. Unlike
    /// NeftStats, it fills hp up to the new maximum.
    /// </summary>
    public void UpdateSurvivalInfo(float atk, float def, float hp, float ratio)
    {
        physicalDamage.BaseValue += atk * ratio;
        physicalDefense.BaseValue += def * ratio;
        health.BaseValue += hp * ratio;
        SetFullHp();
    }
}

public sealed class EquipmentController
{
    public void AddEquipment(DataPlayerInGamePlay data) { }
}

public abstract class SkillController : Component
{
    /// <summary>
    /// Null until Init is called. GetInstance adds the component but doesn't call Init, so its
    /// caller has to.
    /// </summary>
    protected PlayerController control = null!;
    public bool isSK_SkillActiveSpikeArmor;

    public static SkillController GetInstance(PlayerController control) => control.Object.Add<SlashSkillController>();

    public void Init(PlayerController control) => this.control = control;
    public void SetSkill(List<int> skills) { }
    public abstract void UseSkillIndex(int index);
    public void UseUltiSkill() { }
    public void UpdateSkill() { }
    public void EndAnimation(TrackEntry entry) => control.isSkill = false;
    public void GetDamageSkillPassive(DamageAttack value) { }
    public void SetPassiveSpikeArmor(BaseCharacterController attacker) { }
}

public sealed class SlashSkillController : SkillController
{
    public override void UseSkillIndex(int index) { }
    public void SetActiveSpikeArmor(BaseCharacterController attacker) { }
}

public class SkillAnimController : Component
{
    public TypeCharacter typeCharacter;
    public BaseCharacterController? characterController;
}
