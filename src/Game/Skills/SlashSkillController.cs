using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>How the sword heroes use their skills: the tables say what each of them does.</summary>
public sealed class SlashSkillController : SkillController
{
    const string Cast = "cast";                            // the moment of a clip in which its skill leaves the hand
    const float ArmourLasts = 8;

    /// <summary>One clip, without a part that goes on.</summary>
    bool isAnimChar;
    bool isGhostSkill;
    float timeSkillMoveTo;
    double timeCountSkill;
    string nameSkillFinish = "";

    public override void Init(PlayerController control)
    {
        base.Init(control);
        control.skeletonAnimation.Passed += OnPassed;
    }

    /// <summary>Whoever may be called is ready before that.</summary>
    protected override void OnStart()
    {
        if (GetSkill(MAX_SKILL - 1) == null || control.Kind.Visit is not { Length: > 0 } template) return;
        SmartPool.Instance.Preload(template, 1);
    }

    protected override void OnDestroy() => control.skeletonAnimation.Passed -= OnPassed;

    public override void UseSkillIndex(int index)
    {
        if (GetSkill(index) is not { SkillBase: { } skill } item) return;
        if (!control.grounded && !skill.IsAttackInAir || !IsReady(item) || !CanPerform(skill)) return;
        StartCoolDown(index, item);
        control.isSkill = control.isAttack = true;
        control.skillIndexUsed = index;
        control.attackMagic = (GetSkillDamage(item) + GetPassiveMagicDamage()) / item.DataLevel.RatioDivisionDamage;
        control.isSkillLoop = false;
        control.Arm();
        control.isDamageFall = skill.IsFallAll;
        if (skill.Audio != "") control.soundController?.PlayAudioFileSpecial(skill.Audio, false);
        stateAnimSkill = StatusAnimState.Start;
        isAnimChar = skill.IsAnimChar;
        control.SetSpeed(SpeedType.NormalSpeed, skill.Speed);
        if (skill.IsUseSpeed) control.SetSpeed(SpeedType.AttackSpeed, 0);
        if (isGhostSkill = skill.IsUseGhost) ShowGhosts(skill.GhostColor);
        if (item.TypeName == SkillTypeName.LightningArmor) PutOnLightning(item);
        if (skill.IsUseObj) UseObject(item); else UseAnim(item);
        CountUse(item);
    }

    /// <summary>A skill that lacks its clip or its object would never end: better not to begin.</summary>
    bool CanPerform(SkillActive skill)
    {
        bool can = skill.IsUseObj ? skill.ObjectId < control.listObjectSkill.Length : Has(skill.NameAnimChar) && (skill.IsAnimChar || Has(skill.NameAnimCharStart) && Has(skill.NameAnimCharLoop));
        if (!can) Log.Error($"{control.Object.Name} can't perform {skill.TypeName}");
        return can;
    }

    bool Has(string clip) => control.skeletonAnimation.Kind?.Has(clip) ?? false;

    void ShowGhosts(Colour colour)
    {
        control.skeletonAnimation.GhostColour = colour;
        control.skeletonAnimation.Ghosts = true;
    }

    void PutOnLightning(SkillDataInGame item)
    {
        sk_SkillActiveSpikeArmor = new(item.DataLevel);
        control.buffController.buffSpikeArmor?.Execute(ArmourLasts, 0);
    }

    /// <summary>Puts the skill into the world, where it goes on by itself. The hero is free at once.</summary>
    public void UseObject(SkillDataInGame item)
    {
        Place(item.SkillBase!.ObjectId);
        control.isAttack = control.isSkill = false;
        control.Disarm();
    }

    void Place(int objectId)
    {
        if (objectId < control.listObjectSkill.Length && control.listObjectSkill[objectId] is { Length: > 0 } template) Place(template);
    }

    void Place(string template)
    {
        var thing = SmartPool.Instance.Spawn(template, control.Object.WorldPosition);
        thing.IsFlipped = control.flipChar;
        if (thing.Get<SkillObjectController>() is not { } skill) return;
        skill.characterController = control;
        skill.RunEvent();
    }

    /// <summary>Some skills leave the hero in the middle of his clip, and the ground answers the heavy ones.</summary>
    void OnPassed(TrackEntry entry, string name)
    {
        if (name == control.e_equake && entry.Track == 1 && control is { isSkill: true, grounded: true })
            Effects.Show(control.splashes.Slam, new(control.skeletonAnimation.Mark("tip").X, control.Object.WorldPosition.Y));
        if (name == Cast && entry.Track == 1 && control.isSkill && GetSkill(control.skillIndexUsed)?.SkillBase is { IsUseObj: false } skill) Place(skill.ObjectId);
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
        control.isSkillLoop = true;
        spine.SetAnimation(1, skill.NameAnimCharStart, false);
        spine.AddAnimation(1, skill.NameAnimCharLoop, true, 0);
        (nameSkillFinish, timeSkillMoveTo, timeCountSkill) = (skill.NameAnimChar, skill.Time, Stage.Clock.Now);
    }

    public override void UpdateSkill()
    {
        if (Stage.Clock.Now <= timeSkillMoveTo + timeCountSkill) return;
        control.isSkillLoop = false;
        if (nameSkillFinish != "") control.spineController.SetAnimation(1, nameSkillFinish, false);
    }

    public override void EndAnimation(TrackEntry state)
    {
        if (stateAnimSkill == StatusAnimState.Finish || control.isSkillLoop) return;
        control.Disarm();
        stateAnimSkill = StatusAnimState.Finish;
        if (isGhostSkill) EndGhosts();
        control.SetSpeed(SpeedType.DefaultSpeed, 0);
        if (!state.Loop && state.Next == null) control.spineController.ClearTrack(1);
        control.isSkill = control.isDamageFall = false;
    }

    /// <summary>Who is still sped up keeps his own.</summary>
    void EndGhosts()
    {
        if (control.bonusSpeed <= 0) control.skeletonAnimation.Ghosts = false;
        else ShowGhosts(control.ghostSpeedColor);
    }

    protected override void Call()
    {
        var skill = ListSkillActive[MAX_SKILL - 1];
        if (skill.SkillBase is { Audio: { Length: > 0 } sound }) control.soundController?.PlayAudioFileSpecial(sound, false);
        if (control.skeletonAnimation.Role($"{skill.TypeName}/free") is { Length: > 0 } clip) control.spineController.SetAnimation(1, clip, false);
    }

    protected override void Visit()
    {
        if (control.Kind.Visit is { Length: > 0 } template) Place(template);
    }

    /// <summary>The lightning armour gives back a part of the hero's own damage.</summary>
    public override void SetActiveSpikeArmor(BaseCharacterController e)
    {
        if (e.typePlayer == TypeCharacter.Pet) return;
        var armour = sk_SkillActiveSpikeArmor;
        Reflect(e, control.stat.physicalDamage.GetFinal() * armour.ValuePercent + armour.Value, false);
    }
}
