using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>Base of the skill controllers of all hero classes: how a skill begins, goes on and ends.</summary>
public abstract class ClassSkillController : SkillController
{
    bool isGhostSkill;
    protected float timeSkillMoveTo;
    protected double timeCountSkill;
    protected string nameSkillFinish = "";

    /// <summary>Preloads the companions that can be called.</summary>
    protected override void OnStart()
    {
        if (GetSkill(MAX_SKILL - 1) != null) PreloadCompanion(control.id);
        if (control.statPlayer.summoner is { IsRunning: true }) PreloadCompanion(UtilityGame.SUMMONER_ID);
    }

    static void PreloadCompanion(int companion) => SmartPool.Instance.Preload(ObjectDataManager.PetPath(companion), 1);

    protected bool HasClip(string clip) => clip != "" && (control.skeletonAnimation.Kind?.Has(clip) ?? false);

    /// <summary>Starts the skill in a slot and its cooldown. Returns null if it isn't possible now.</summary>
    protected SkillDataInGame? Begin(int index)
    {
        if (GetSkill(index) is not { SkillBase: { } skill } item || !control.grounded && !skill.IsAttackInAir || !IsReady(item))
            return null;
        if (!CanPerform(item))
        {
            Log.Error($"{control.Object.Name} can't perform {item.TypeName}");           // without its clip, it would never end
            return null;
        }
        StartCoolDown(index, item);
        control.Begin(HeroState.Skill);
        control.skillIndexUsed = index;
        control.spineController.ClearTrack(2);             // the skill replaces the hurt clip
        control.ActivateHitAreas();
        control.isDamageFall = skill.IsFallAll;
        if (isGhostSkill = skill.IsUseGhost) ShowAfterimages(skill.GhostColor);
        return item;
    }

    protected abstract bool CanPerform(SkillDataInGame item);

    /// <summary>Clears the clips of earlier actions, so that they don't mix with that of the skill.</summary>
    protected void ClearPose()
    {
        control.spineController.ClearTrack(0);
        control.spineController.ClearTrack(1);
        control.spineController.SetAnimIdle();
    }

    protected void PlaySkill(SkillDataInGame item) => control.spineController.SetAnimation(1, item.SkillBase!.NameAnimChar, isLoop: false);

    protected void ShowAfterimages(Colour colour)
    {
        control.skeletonAnimation.AfterimageColour = colour;
        control.skeletonAnimation.HasAfterimages = true;
    }

    /// <summary>Ends the afterimages of the skill. If the hero has a speed bonus, its afterimages are restored.</summary>
    protected void EndAfterimages()
    {
        if (!isGhostSkill) return;
        isGhostSkill = false;
        if (control.bonusSpeed <= 0) control.skeletonAnimation.HasAfterimages = false;
        else ShowAfterimages(control.ghostSpeedColor);
    }

    public override void UpdateSkill()
    {
        if (Stage.Clock.Now <= timeSkillMoveTo + timeCountSkill) return;
        control.End(HeroState.SkillLoop, HeroState.Skill);
        if (nameSkillFinish != "") control.spineController.SetAnimation(1, nameSkillFinish, isLoop: false);
    }

    public override void EndAnimation(TrackEntry state)
    {
        if (control.isSkillLoop) return;
        if (!state.Loop && state.Next == null) control.spineController.ClearTrack(1);
        EndSkill();
    }

    internal override void EndSkillEarly()
    {
        control.End(HeroState.SkillLoop, HeroState.Skill);
        EndSkill();
    }

    /// <summary>Called after the last clip of a skill: the hero can act again.</summary>
    internal void EndSkill()
    {
        control.DeactivateHitAreas();
        EndAfterimages();
        control.SetSpeed(SpeedType.DefaultSpeed, 0);
        control.End(HeroState.Skill);
    }

    // ---- objects that skills create

    protected void Place(string template)
    {
        var thing = SmartPool.Instance.Spawn(template, control.Object.WorldPosition);
        thing.IsFlipped = control.flipChar;
        if (thing.Get<SkillObjectController>() is not { } skill) return;
        skill.characterController = control;
        skill.RunEvent();
    }

    // ---- companion

    protected override void PlayCompanionGesture()
    {
        var skill = ListSkillActive[MAX_SKILL - 1];
        if (skill.SkillBase is { Audio: { Length: > 0 } sound }) control.soundController?.PlayAudioFileSpecial(sound, loop: false);
        if (control.skeletonAnimation.Role($"{skill.TypeName}/free") is { Length: > 0 } clip) control.spineController.SetAnimation(1, clip, isLoop: false);
    }
}
