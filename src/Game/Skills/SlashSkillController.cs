using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>Uses the skills of the sword heroes. The tables say what each one does.</summary>
public sealed class SlashSkillController : ClassSkillController
{
    const string CastEvent = "cast", RecoveryEvent = "spent";           // clip events: create the object of the skill; begin the recovery
    const float ArmourSeconds = 8;

    /// <summary>Whether the skill is a single clip without a looping part.</summary>
    bool isAnimChar;
    public override void Init(PlayerController control)
    {
        base.Init(control);
        control.skeletonAnimation.ClipEvent += OnClipEvent;
    }

    protected override void OnDestroy() => control.skeletonAnimation.ClipEvent -= OnClipEvent;

    public override void UseSkillIndex(int index)
    {
        if (Begin(index) is not { SkillBase: { } skill } item) return;
        control.attackMagic = (GetSkillDamage(item) + GetPassiveMagicDamage()) / item.DataLevel.RatioDivisionDamage;
        if (skill.Audio != "") control.soundController?.PlayAudioFileSpecial(skill.Audio, loop: false);
        isAnimChar = skill.IsAnimChar;
        control.SetSpeed(SpeedType.NormalSpeed, skill.Speed);
        if (skill.IsUseSpeed) control.SetSpeed(SpeedType.AttackSpeed, 0);
        if (item.TypeName == SkillTypeName.LightningArmor) ActivateLightningArmour(item);
        if (skill.IsUseObj) UseObject(item); else UseAnim(item);
        CountUse(item);
    }

    protected override bool CanPerform(SkillDataInGame item) => item.SkillBase is { } skill && (skill.IsUseObj ? skill.ObjectId < control.listObjectSkill.Length
        : HasClip(skill.NameAnimChar) && (skill.IsAnimChar || HasClip(skill.NameAnimCharStart) && HasClip(skill.NameAnimCharLoop)));

    void ActivateLightningArmour(SkillDataInGame item)
    {
        sk_SkillActiveSpikeArmor = new(item.DataLevel);
        control.buffController.buffSpikeArmor?.Execute(ArmourSeconds, 0);
    }

    /// <summary>Creates the object of the skill, which acts without the hero. The hero can act again at once.</summary>
    public void UseObject(SkillDataInGame item)
    {
        Place(item.SkillBase!.ObjectId);
        control.End(HeroState.Skill);
        control.DeactivateHitAreas();
    }

    void Place(int objectId)
    {
        if (objectId < control.listObjectSkill.Length && control.listObjectSkill[objectId] is { Length: > 0 } template)
            Place(template);
    }

    /// <summary>Handles clip events: the effect of a heavy hit on the ground, the skill's object, and the recovery.</summary>
    void OnClipEvent(TrackEntry entry, string name)
    {
        if (name == control.e_equake && entry.Track == 1 && control is { isSkill: true, grounded: true })
            Effects.Show(control.splashes.Slam, new(control.skeletonAnimation.PositionOf("tip").X, control.Object.WorldPosition.Y));
        if (name == CastEvent && entry.Track == 1 && control.isSkill && GetSkill(control.skillIndexUsed)?.SkillBase is { IsUseObj: false } skill)
            Place(skill.ObjectId);
        if (name == RecoveryEvent && entry.Track == 1 && control.HeroState == HeroState.Skill)
            BeginRecovery();
    }

    /// <summary>Begins the recovery: the hero can be hit, as at the end of an attack, and can leave by a dash.</summary>
    void BeginRecovery()
    {
        EndSkill();
        control.Begin(HeroState.Attack);
    }

    public void UseAnim(SkillDataInGame item)
    {
        var skill = item.SkillBase!;
        var spine = control.spineController;
        spine.ClearTrack(0);
        spine.ClearTrack(1);
        spine.SetAnimation(0, control.a_idle, isLoop: true);
        if (isAnimChar)
        {
            spine.SetAnimation(1, skill.NameAnimChar, isLoop: false);
            return;
        }
        control.Begin(HeroState.SkillLoop);
        if (control.Kind.IsVulnerableInLoops && Battle.Instance.IsFightingMode) control.attackMagic *= DuelRules.LoopSkillFactor;
        spine.SetAnimation(1, skill.NameAnimCharStart, isLoop: false);
        spine.AddAnimation(1, skill.NameAnimCharLoop, loop: true, 0);
        nameSkillFinish = skill.NameAnimChar;
        timeSkillMoveTo = skill.Time;
        timeCountSkill = Stage.Clock.Now;
    }

    /// <summary>The lightning armour reflects a share of the hero's own damage to attackers.</summary>
    public override void SetActiveSpikeArmor(BaseCharacterController e)
    {
        if (e.typePlayer == TypeCharacter.Pet) return;
        var armour = sk_SkillActiveSpikeArmor;
        Reflect(e, control.stat.physicalDamage.GetFinal() * armour.ValuePercent + armour.Value, isMagicArmorResist: false);
    }
}
