/*
 * Gives a hero temporary changes to damage, defence, speed, health or controls. Execute in the
 * base class stores time and percent and runs AddEffect; most buffs hand an amount to
 * ApplyUntilEnd, which calls Add, waits, then calls Remove. Healing is over at once, and poison
 * uses Remove to begin its drain. The lasting buffs write to the hero's own fields, so Remove has
 * to take back what Add put there. PlayerBuffController.End reaches inactive buffs too, so Remove
 * must also work without an Add before it.
 */
using System.Collections;
using System.Numerics;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>Increases the hero's damage.</summary>
public sealed class PlayerBuffAttack : BuffAttack
{
    PlayerController player => (PlayerController)control;
    float Strength => player.stat.physicalDamage.GetFinal() * (1 + player.statPlayer.bonusPercentOfBonusItem);

    /// <summary>
    /// The amount is worked out once, when the buff starts: damage 200 with an item bonus of 0.1
    /// gives a Strength of 220, and a percent of 0.2 then adds 44.
    /// </summary>
    protected override IEnumerator AddEffect() => ApplyUntilEnd(Strength * percent);

    /// <summary>Bonus from a pickup that boss 4 drops. It has no time limit.</summary>
    public void AddBonusItemFromBoss4(float bonus) => Add(Strength * bonus);

    public override void Add(float bonus)
    {
        // Assigned, not added, so a second pickup replaces the first instead of stacking, and
        // Remove can simply write 0.
        player.bonusAttack = bonus;
        effect.Play(player.transformPosAnim, Vector2.UnitY);
        player.ShowBonus(TypeBonusInMap.Atk, true);
    }

    public override void Remove()
    {
        player.bonusAttack = 0;
        player.ShowBonus(TypeBonusInMap.Atk, false);
        ClearEffect();
    }

    public override void ClearEffect() => effect.Disable();
}

/// <summary>Increases the hero's defence.</summary>
public sealed class PlayerBuffDefend : BuffDefend
{
    /// <summary>Defence that the active buff has added.</summary>
    float bonus;

    PlayerController player => (PlayerController)control;

    protected override IEnumerator AddEffect() =>
        ApplyUntilEnd(player.stat.physicalDefense.FinalValue * percent * (1 + player.statPlayer.bonusPercentOfBonusItem));

    public override void Add(float bonus)
    {
        effect.Play(player.transformPosAnim, Vector2.UnitY);
        player.ShowBonus(TypeBonusInMap.Def, true);
        player.bonusDef += bonus - this.bonus;             // replaces the bonus of a buff that is still active
        this.bonus = bonus;
    }

    /// <summary>
    /// Subtracts only this buff's own share, since BuffSpikeArmor adds to the same bonusDef. If 50
    /// replaced an active 30, Add raised bonusDef by 20 and this takes off 50; zeroing the field
    /// makes a second call subtract nothing.
    /// </summary>
    public override void Remove()
    {
        player.bonusDef -= bonus;
        bonus = 0;
        player.ShowBonus(TypeBonusInMap.Def, false);
        ClearEffect();
    }

    public override void ClearEffect() => effect.Disable();
}

/// <summary>Heals the hero at once.</summary>
public sealed class PlayerBuffHealth : BuffHealth
{
    PlayerController player => (PlayerController)control;

    protected override IEnumerator AddEffect()
    {
        Add(percent * (1 + player.statPlayer.bonusPercentOfBonusItem));
        yield break;
    }

    public override void Add(float bonus)
    {
        player.stat.AddPercentHealth(bonus, player.posShowLostHp);
        Effects.Show("heal", Vector2.Zero, on: player.Object);
    }

    public override void Remove() { }
    public override void ClearEffect() { }
}

/// <summary>Increases the hero's movement and attack speed.</summary>
public sealed class PlayerBuffSpeed : BuffSpeed
{
    PlayerController player => (PlayerController)control;
    float Boost => 1 + player.statPlayer.bonusPercentOfBonusItem;

    protected override IEnumerator AddEffect() => ApplyUntilEnd(percent * Boost);

    public void AddBonusItemFromBoss4(float bonus) => Add(bonus);

    public override void Add(float bonus)
    {
        player.bonusSpeedAtk = player.stat.attackSpeed.GetFinal() * bonus * Boost;
        player.bonusSpeed = player.stat.moveSpeed.GetFinal() * bonus * Boost;
        player.skeletonAnimation.AfterimageColour = player.ghostSpeedColor;
        player.skeletonAnimation.HasAfterimages = true;
        player.ShowBonus(TypeBonusInMap.Speed, true);
    }

    public override void Remove() => ClearEffect();

    /// <summary>
    /// Ends the speed gain along with the afterimages, so PlayerBuffController.ClearEffect cuts
    /// this buff short. Zeros are written rather than amounts subtracted, so a repeated call
    /// changes nothing.
    /// </summary>
    public override void ClearEffect()
    {
        player.bonusSpeed = player.bonusSpeedAtk = 0;
        player.skeletonAnimation.HasAfterimages = false;
        player.skeletonAnimation.AfterimageColour = null;
        player.ShowBonus(TypeBonusInMap.Speed, false);
    }
}

/// <summary>Poisoned potion: heals first, then drains more than it gave. It never kills.</summary>
public sealed class PlayerBuffPoison : BuffPoison
{
    const float Healed = 0.3f, DrainShare = 0.05f;
    const int DrainCount = 8;

    PlayerController player => (PlayerController)control;

    protected override IEnumerator AddEffect()
    {
        // Replaces the duration given to Execute. ApplyUntilEnd reads it when it starts to wait,
        // so the drain follows one second after the healing.
        time = 1;
        return ApplyUntilEnd(Healed);
    }

    public override void Add(float bonus)
    {
        effect.Play(player.transformPosAnim, Vector2.UnitY);
        player.stat.AddPercentHealth(bonus, player.posShowLostHp);
    }

    /// <summary>Called when the healing part ends: starts the drain.</summary>
    public override void Remove()
    {
        Stop(nameof(IRemove));
        Run(IRemove());
    }

    /// <summary>
    /// Doesn't call the base method, because that would run Remove and start a new drain just after
    /// the sequences were stopped.
    /// </summary>
    public override void End()
    {
        StopSequences();
        ClearEffect();
    }

    IEnumerator IRemove()
    {
        for (int i = 0; i < DrainCount && !player.isDead; i++)
        {
            var health = player.stat.health;
            // Takes 5 % of the final health per tick, 40 % over all 8, but leaves 1 point: with a
            // final health of 1000 and 30 left, the loss is 29 instead of 50. At 1 or less nothing
            // is taken and the loop ends.
            float loss = MathF.Min(health.GetFinal() * DrainShare, health.Hp - 1);
            if (loss > 0) player.stat.ReduceHealth(loss, player.posShowLostHp, isCrit: false);
            if (health.Hp <= 1) break;
            yield return Wait.Seconds(1);
        }
        ClearEffect();
    }

    public override void ClearEffect() => effect.Disable();
}

/// <summary>Confusion: swaps left and right for the hero.</summary>
public sealed class PlayerDebuffStuning : BuffStuning
{
    /// <summary>Seconds after a confusion during which nothing should confuse the hero again.</summary>
    const float ConfusionPause = 15;

    double lastConfusionEnd = double.MinValue;

    PlayerController player => (PlayerController)control;

    /// <summary>Whether the last confusion ended long enough ago for a new one.</summary>
    public bool IsPauseOver => !isEffecting && Stage.Clock.Now - lastConfusionEnd > ConfusionPause;

    protected override IEnumerator AddEffect() => ApplyUntilEnd(0);

    public override void Add(float bonus)
    {
        effect.Play(player.transformPosAnim, new(0, 2.45f));
        isEffecting = true;
        player.statusEffects.Begin(StatusEffect.Confused, this, time);
    }

    public override void Remove() => ClearEffect();

    public override void ClearEffect()
    {
        // Must run before isEffecting is cleared. Without the check, ending an inactive buff would
        // start a pause; a real end at second 40 makes IsPauseOver false up to second 55.
        if (isEffecting) lastConfusionEnd = Stage.Clock.Now;
        isEffecting = false;
        effect.Disable();
        player.statusEffects.End(StatusEffect.Confused, this);
    }
}

/// <summary>Lightning armour: more defence, and attackers are hurt by their own hits.</summary>
public sealed class BuffSpikeArmor : TimedBuff
{
    public const float bonus = 100;

    public AnimatorEffect effect = new();
    bool isOn;

    public PlayerController player => (PlayerController)control;

    protected override IEnumerator AddEffect() => ApplyUntilEnd(bonus);

    public override void Add(float bonus)
    {
        player.skillController.isSK_SkillActiveSpikeArmor = true;
        effect.Play(player.transformPosAnim, Vector2.UnitY);
        // Adds only once however often the armour is restarted: 100, not 200. Remove subtracts the
        // constant, not this parameter, so callers must pass that constant.
        if (!isOn) control.bonusDef += bonus;
        isOn = true;
    }

    public override void Remove()
    {
        if (isOn) control.bonusDef -= bonus;
        isOn = false;
        player.skillController.isSK_SkillActiveSpikeArmor = false;
        ClearEffect();
    }

    /// <summary>
    /// Hides only the picture; the defence and the skill flag last until Remove.
    /// </summary>
    public override void ClearEffect() => effect.Disable();
}
