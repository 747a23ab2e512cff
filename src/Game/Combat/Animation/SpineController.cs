using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>Plays a character's animation clips and handles their ends and events.</summary>
public abstract class SpineController
{
    public readonly BaseCharacterController control;
    public readonly SpineView? view;
    protected readonly Figure skeletonAnimation;

    protected SpineController(BaseCharacterController control, SpineView? view)
    {
        this.control = control;
        this.view = view;
        skeletonAnimation = control.skeletonAnimation;
        skeletonAnimation.Completed += EndAnimation;
        skeletonAnimation.ClipEvent += HandleEvent;
    }

    public static SpineController GetInstance(BaseCharacterController control) => control.MakeSpine();

    public void Init() { }

    /// <summary>Name of the clip on track 0; empty if there is none.</summary>
    public string GetCurrentAnimation => skeletonAnimation.Playing(0)?.Name ?? "";
    public bool CheckAnimation(string name) => GetCurrentAnimation == name;

    public void ClearTrack(int trackIndex) => skeletonAnimation.Clear(trackIndex);
    public void ClearTracks() => skeletonAnimation.ClearAll();

    public TrackEntry? SetAnimation(int track, string nameAnim, bool isLoop) => nameAnim == "" ? null : skeletonAnimation.Play(track, nameAnim, isLoop);
    public TrackEntry? AddAnimation(int trackIndex, string animationName, bool loop, float delay) =>
        animationName == "" ? null : skeletonAnimation.Add(trackIndex, animationName, loop, delay);

    /// <summary>Plays the idle clip, unless it is already playing.</summary>
    public virtual void Idle()
    {
        if (!IsAnimIdle()) SetAnimIdle();
    }

    public virtual void Run()
    {
        if (!IsAnimRun()) SetAnimRun();
    }

    public virtual void SetAnimIdle()
    {
        control.typeMoveChar = TypeMove.Idle;
        SetAnimation(0, control.a_idle, isLoop: true);
    }

    public virtual void SetAnimRun()
    {
        control.typeMoveChar = TypeMove.Run;
        SetAnimation(0, control.a_run, isLoop: true);
    }

    public virtual bool IsAnimIdle() => CheckAnimation(control.a_idle);
    public virtual bool IsAnimRun() => CheckAnimation(control.a_run) && !CheckAnimation("jump_start");

    /// <summary>Called when a clip reaches its end; for a looping clip, in every cycle.</summary>
    protected abstract void EndAnimation(TrackEntry entry);
    protected abstract void HandleEvent(TrackEntry entry, string name);

    /// <summary>Shows the effect or plays the sound that a clip event names, such as "fx_whirl" or "hear_bite".</summary>
    protected void PlayClipEvent(string moment)
    {
        if (control.splashes.ClipEffects.Of(moment) is { } effect) Effects.Show(effect, default, flipped: control.flipChar, on: control.Object);
        else if (control.soundController?.moments.Of(moment) is { } sound) control.soundController.PlayAudioOneShotFile(sound);
    }

    /// <summary>Clears the track when its clip has ended and none is queued, so that lower tracks are visible again.</summary>
    protected void ClearIfOver(TrackEntry entry)
    {
        if (!entry.Loop && entry.Next == null && skeletonAnimation.Playing(entry.Track) == entry)
            ClearTrack(entry.Track);
    }
}
