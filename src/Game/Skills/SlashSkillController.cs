using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>How the sword heroes use their skills: the tables say what each of them does.</summary>
public sealed class SlashSkillController : ClassSkillController
{
    const string Cast = "cast", Spent = "spent";           // the moment of a clip in which its skill leaves the hand, and the one in which his breath does
    const float ArmourLasts = 8;

    /// <summary>One clip, without a part that goes on.</summary>
    bool isAnimChar;
    public override void Init(PlayerController control)
    {
        base.Init(control);
        control.skeletonAnimation.Passed += OnPassed;
    }

    protected override void OnDestroy() => control.skeletonAnimation.Passed -= OnPassed;

    public override void UseSkillIndex(int index)
    {
        if (Begin(index) is not { SkillBase: { } skill } item) return;
        control.attackMagic = (GetSkillDamage(item) + GetPassiveMagicDamage()) / item.DataLevel.RatioDivisionDamage;
        if (skill.Audio != "") control.soundController?.PlayAudioFileSpecial(skill.Audio, false);
        isAnimChar = skill.IsAnimChar;
        control.SetSpeed(SpeedType.NormalSpeed, skill.Speed);
        if (skill.IsUseSpeed) control.SetSpeed(SpeedType.AttackSpeed, 0);
        if (item.TypeName == SkillTypeName.LightningArmor) PutOnLightning(item);
        if (skill.IsUseObj) UseObject(item); else UseAnim(item);
        CountUse(item);
    }

    protected override bool CanPerform(SkillDataInGame item) => item.SkillBase is { } skill && (skill.IsUseObj ? skill.ObjectId < control.listObjectSkill.Length
        : Has(skill.NameAnimChar) && (skill.IsAnimChar || Has(skill.NameAnimCharStart) && Has(skill.NameAnimCharLoop)));

    void PutOnLightning(SkillDataInGame item)
    {
        sk_SkillActiveSpikeArmor = new(item.DataLevel);
        control.buffController.buffSpikeArmor?.Execute(ArmourLasts, 0);
    }

    /// <summary>Puts the skill into the world, where it goes on by itself. The hero is free at once.</summary>
    public void UseObject(SkillDataInGame item)
    {
        Place(item.SkillBase!.ObjectId);
        control.End(Doing.Skill);
        control.Disarm();
    }

    void Place(int objectId)
    {
        if (objectId < control.listObjectSkill.Length && control.listObjectSkill[objectId] is { Length: > 0 } template) Place(template);
    }

    /// <summary>Some skills leave the hero in the middle of his clip, and the ground answers the heavy ones.</summary>
    void OnPassed(TrackEntry entry, string name)
    {
        if (name == control.e_equake && entry.Track == 1 && control is { isSkill: true, grounded: true })
            Effects.Show(control.splashes.Slam, new(control.skeletonAnimation.Mark("tip").X, control.Object.WorldPosition.Y));
        if (name == Cast && entry.Track == 1 && control.isSkill && GetSkill(control.skillIndexUsed)?.SkillBase is { IsUseObj: false } skill)
            Place(skill.ObjectId);
        if (name == Spent && entry.Track == 1 && control.Doing == Doing.Skill) LoseBreath();
    }

    /// <summary>Until he stands again he can be hurt, as at the end of a blow, and a dash gets him away.</summary>
    void LoseBreath()
    {
        EndSkill();
        control.Begin(Doing.Blow);
    }

    public void UseAnim(SkillDataInGame item)
    {
        var skill = item.SkillBase!;
        var spine = control.spineController;
        spine.ClearTrack(0);
        spine.ClearTrack(1);
        spine.SetAnimation(0, control.a_idle, true);
        if (isAnimChar)
        {
            spine.SetAnimation(1, skill.NameAnimChar, false);
            return;
        }
        control.Begin(Doing.SkillLoop);
        if (control.Kind.IsOpenInLoops && Battle.Instance.IsFightingMode) control.attackMagic *= DuelRules.Sheltered;
        spine.SetAnimation(1, skill.NameAnimCharStart, false);
        spine.AddAnimation(1, skill.NameAnimCharLoop, true, 0);
        (nameSkillFinish, timeSkillMoveTo, timeCountSkill) = (skill.NameAnimChar, skill.Time, Stage.Clock.Now);
    }

    /// <summary>The lightning armour gives back a part of the hero's own damage.</summary>
    public override void SetActiveSpikeArmor(BaseCharacterController e)
    {
        if (e.typePlayer == TypeCharacter.Pet) return;
        var armour = sk_SkillActiveSpikeArmor;
        Reflect(e, control.stat.physicalDamage.GetFinal() * armour.ValuePercent + armour.Value, false);
    }
}
