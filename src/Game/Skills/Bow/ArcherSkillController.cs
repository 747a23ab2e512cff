/*
 * Converts a chosen skill into damage numbers and starts it on the archer. UseSkillIndex stores
 * the damage before it calls the matching PlaySkill method, because ArcherController reads the
 * stored values when it creates arrows and hit areas, for the multi-shot even within that call.
 * CancelSkill returns the bow to its normal state.
 */
using Krelo.Combat;
using Krelo.Data;

namespace Krelo.Skills;

/// <summary>Uses Woad's skills.</summary>
public sealed class ArcherSkillController : ClassSkillController
{
    public readonly SkillDamageMagic damageSkillArrowRain = new(), damageSkillChargeShot = new(), damageSkillMultiShot = new(), damageSkillSlideCombo = new(),
        damageSkillTyphoonBlow = new();

    ArcherController archer => (ArcherController)control;
    static ObjectDataManager Tables => ObjectDataManager.Instance;

    protected override bool CanPerform(SkillDataInGame item) => HasClip(item.SkillBase!.NameAnimChar) && item.TypeName
        is SkillTypeName.ArrowRain or SkillTypeName.ChargeShot or SkillTypeName.MultiShot or SkillTypeName.SlideCombo or SkillTypeName.TyphoonBlow;

    public override void UseSkillIndex(int index)
    {
        if (Begin(index) is not { } item) return;
        control.attackMagic = GetSkillDamage(item);
        ClearPose();
        float damage = GetPassiveMagicDamage() + control.attackMagic;
        switch (item.TypeName)
        {
            case SkillTypeName.ArrowRain:
                // The damage is split between the arrows of one turn: 100 with 5 arrows gives 20
                // each. Math.Max avoids a division by zero if the table has no arrows.
                damageSkillArrowRain.MagicDamage = damage / Math.Max(1, Tables.statsSkillArrowRain.NumberBullet);
                archer.PlaySkillArrowRain(item);
                break;
            case SkillTypeName.ChargeShot:
                damageSkillChargeShot.MagicDamage = damage;
                archer.PlaySkillChargeShot(item);
                break;
            case SkillTypeName.MultiShot:
                damageSkillMultiShot.MagicDamage = damage / Tables.statsSkillMultiShot.NumberBullet;
                archer.PlaySkillMultiShot(item);
                break;
            case SkillTypeName.SlideCombo:
                var slide = Tables.statsSkillSlideCombo;
                // The slide keeps two values: a damage of 100 with RateLastShot 0.5 and
                // SlideDamage 4 stores 50 for the hit areas and 25 in attackMagic.
                damageSkillSlideCombo.MagicDamage = damage * slide.RateLastShot;
                control.attackMagic = damage / slide.SlideDamage;
                archer.PlaySkillSlideComboStart(item);
                break;
            case SkillTypeName.TyphoonBlow:
                damageSkillTyphoonBlow.MagicDamage = control.attackMagic = damage;
                archer.PlaySkillTyphoonBlow(item);
                break;
        }
        CountUse(item);
    }

    public override void CancelSkill()
    {
        // The area is hidden directly, so the closing clip isn't started, and a later call of
        // PlaySkillSlideComboEnd returns at once.
        archer.slideCombo.Object.Hide();
        archer.typeShoot = ArcherSkillType.Normal;
        EndAfterimages();
    }
}
