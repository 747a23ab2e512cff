using System.Collections;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>How a companion comes and goes. It is one object, called again and again: each visit begins from nothing.</summary>
public partial class PetController
{
    /// <summary>A step back: a giant would hide them.</summary>
    internal const float BehindHeroes = 1;
    const float BehindCamera = -100, IntoView = 0.2f, Swollen = 1.12f;
    /// <summary>How much of it the air takes, and how tall it stands there. In a duel there are two of them, and a raised arm is what must be seen.</summary>
    const float Pale = 0.3f, PaleInDuels = 0.66f, InDuels = 0.7f;

    float Stature => Battle.Instance.IsFightingMode ? InDuels : 1;

    /// <summary>What is seen when it loses its temper.</summary>
    public string temper = "";

    protected override void OnCreate()
    {
        rootScale = Object.Scale;
        base.OnCreate();
        Object.Depth = BehindCamera;
    }

    protected override void OnEnable()
    {
        (isFinishShowTime, isAttack, isDead, rate, reduceDamge) = (false, false, false, 1, 1);
        (skeletonAnimation.Size, MoveDir) = (1, default);
        spineController.ClearTracks();
        spineController.SetAnimation(0, a_idle, true);
        Object.Depth = BehindCamera;
        Disarm();
        ClearColorObject();
    }

    protected override void OnDisable() => Calm();

    /// <summary>Whoever calls it is its hero from now on.</summary>
    public void Serve(PlayerController hero)
    {
        autoController = null;
        playerController = autoController.aiBase!.mController = hero;
        Object.IsFlipped = flipChar = hero.flipChar;
        InitUpdateInfo();
        autoController.aiBase.EnableAI();
    }

    /// <summary>Begins its visit.</summary>
    public void InitUpdateInfo()
    {
        After(IntoView, SetPosInCam);
        ShowTimeAnim();
        GetInfoSkill();
        UpdateInfo();
        SetTag();
        Run(UpdateChangeInfo());
        Run(IPetDie());
    }

    public void SetPosInCam()
    {
        Object.Depth = BehindHeroes;
        CancelTimer(nameof(SetPosInCam));
    }

    public void ShowTimeAnim()
    {
        petSpineController.SetAnimShow();
        soundController?.PlayShow();
    }

    public void SetTag()
    {
        // he is larger than the hero, and often as red: it is the hero who draws the eye
        skeletonAnimation.Haze = Battle.Instance.IsFightingMode ? PaleInDuels : Pale;
        if (Battle.Instance.IsFightingMode) playerTag?.Show(playerController is { isEnemy: false });
        Calm();
    }

    /// <summary>Shortly before it has to go it does its best.</summary>
    IEnumerator UpdateChangeInfo()
    {
        yield return Wait.Seconds(timeLife - timeChangeRate);
        rate += percentRate;
        UpdateInfo();
        if (timeChangeRate > 0) Rage();
    }

    /// <summary>It swells, and can be seen to glow.</summary>
    void Rage()
    {
        (skeletonAnimation.Size, skeletonAnimation.Ghosts, skeletonAnimation.Coat) = (Swollen, true, Side ?? skeletonAnimation.GhostColour);
        skeletonAnimation.Squeeze(-0.2f);
        Effects.Show(temper, default, on: Object);
    }

    void Calm() => (skeletonAnimation.Ghosts, skeletonAnimation.Coat) = (false, Side);

    /// <summary>In a duel a line around it tells whose it is.</summary>
    Colour? Side => Battle.Instance.IsFightingMode ? playerController is { isEnemy: true } ? Pigment.Vermilion : Pigment.Malachite.Lit() : (Colour?)null;

    public void PetDie() => Run(IPetDie());

    /// <summary>Its time is up. Whatever it has begun it ends first.</summary>
    IEnumerator IPetDie()
    {
        if (!isDead) yield return Wait.Seconds(timeLife);
        isDead = true;
        if (!isAttack) Leave();
        yield return Wait.FrameEnd;
    }

    void Leave()
    {
        ControlFinishAllSound();
        Disarm();
        Calm();
        soundController?.PlayDie();
        spineController.ClearTrack(1);
        spineController.SetAnimation(3, a_die, false);
        this.PostEvent(EventID.KillPet, this);
    }

    public void SetDeactive()
    {
        isDead = true;
        StopCallFunctions();
        SmartPool.Instance.Despawn(Object);
        Object.Depth = BehindCamera;
    }
}
