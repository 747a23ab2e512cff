/*
 * Turns the use of a skill into damage numbers and a clip. UseSkillIndex rolls a factor, works out
 * the damage, stores it in the record of that skill and only then has MageController play the
 * clip. The events of the clip create the objects, which read the record, so the number must be
 * stored before the clip starts. There is one record for each skill, and each use overwrites it.
 */
using Krelo.Combat;
using Krelo.Data;

namespace Krelo.Skills;

/// <summary>Damage of the candle, and how many targets it can have at once.</summary>
public sealed class SkillFireSpiritDamageMagic : SkillDamageMagic
{
    /// <summary>
    /// Copied from the skill's level on each use. The candle reads it anew for each volley and
    /// takes anything below 1 as 1.
    /// </summary>
    public int targetAttack;
}

/// <summary>Uses Murex's skills. This class works out their damage; the events of her clips create their objects.</summary>
public sealed class MageSkillController : ClassSkillController
{
    public readonly SkillFireSpiritDamageMagic damageSkillFireSpirit = new();
    public readonly SkillDamageMagic damageSkillEarthSpirit = new(), damageSkillBlackHole = new(), damageSkillChaos = new(), damageSkillWindSpirit = new(),
        damageSkillVoidCreature = new();

    MageController mage => (MageController)control;
    static ObjectDataManager Tables => ObjectDataManager.Instance;

    /// <summary>
    /// Wind is played as a start, a loop and an end, so it needs all three clips; the other skills
    /// need one. An item without a SkillBase, or of a type not listed here, is refused.
    /// </summary>
    protected override bool CanPerform(SkillDataInGame item) => item.SkillBase is { } skill && item.TypeName switch
    {
        SkillTypeName.WindSpirit => HasClip(skill.NameAnimCharStart) && HasClip(skill.NameAnimCharLoop) && HasClip(skill.NameAnimCharEnd),
        SkillTypeName.FireSpirit or SkillTypeName.EarthSpirit or SkillTypeName.BlackHole or SkillTypeName.Chaos => HasClip(skill.NameAnimChar),
        _ => false,
    };

    public override void UseSkillIndex(int index)
    {
        if (Begin(index) is not { } item) return;
        float times = RollDamageFactor();
        // One roll serves the whole use. Field, below, overwrites this full value with a smaller
        // one: with a factor of 2, skill damage 100, passive damage 50 and a share of 0.2, it is 2
        // * (100 + 50) = 300 here and 2 * (100 + 10) = 220 there.
        control.attackMagic = times * (GetSkillDamage(item) + GetPassiveMagicDamage());
        ClearPose();
        // An area hits again and again, so passive damage counts only in part.
        float Field(float share) => control.attackMagic = times * (GetSkillDamage(item) + GetPassiveMagicDamage() * share);
        switch (item.TypeName)
        {
            case SkillTypeName.FireSpirit:
                damageSkillFireSpirit.MagicDamage = Field(Tables.statsSkillFireSpirit.reduceDamage);
                damageSkillFireSpirit.targetAttack = item.DataLevel.targetAttack;
                mage.PlaySkillFireSpirit(item);
                break;
            case SkillTypeName.EarthSpirit:
                damageSkillEarthSpirit.MagicDamage = control.attackMagic;
                mage.PlaySkillEarthSpirit(item);
                break;
            case SkillTypeName.WindSpirit:
                damageSkillWindSpirit.MagicDamage = Field(Tables.statsSkillWindSpirit.reduceDamage);
                mage.PlaySkillWindSpirit(item);
                break;
            case SkillTypeName.BlackHole:
                damageSkillBlackHole.MagicDamage = Field(Tables.statsSkillBlackHole.reduceDamage);
                mage.PlaySkillBlackHole(item);
                break;
            case SkillTypeName.Chaos:
                damageSkillChaos.MagicDamage = control.attackMagic;
                mage.PlaySkillChaos(item);
                break;
        }
        CountUse(item);
    }

    /// <summary>Rolls the charm that multiplies the damage of a skill.</summary>
    float RollDamageFactor()
    {
        var luck = control.statPlayer.rateMultiMagicDamage;
        // With a rate of 0.25, a roll of 0.1 wins and a roll of 0.25 doesn't. The factor 1 leaves
        // the damage as it is.
        if (!luck.Enable || luck.Rate <= RandNumber.Random01()) return 1;
        if (control.posShowLostHp) Battle.Instance.SetTextMultiDamage(control.posShowLostHp.WorldPosition, luck.Multiplier);
        return luck.Multiplier;
    }
}
