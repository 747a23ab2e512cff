using System.Collections;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>Arrival and departure of a companion. The same object is used each time it is called, so everything must be reset.</summary>
public partial class PetController
{
    /// <summary>Depth behind the heroes, because a large companion would hide them.</summary>
    internal const float BehindHeroes = 1;
    const float BehindCamera = -100, AppearDelay = 0.2f, EnragedSize = 1.12f;
    /// <summary>How much haze fades its colours, and its size in duels. There, two companions could hide what the heroes do.</summary>
    const float HazeAmount = 0.3f, DuelHazeAmount = 0.66f, DuelSize = 0.7f;

    float SizeFactor => Battle.Instance.IsFightingMode ? DuelSize : 1;

    /// <summary>Effect of its rage.</summary>
    public string temper = "";

    protected override void OnCreate()
    {
        rootScale = Object.Scale;
        base.OnCreate();
        Object.Depth = BehindCamera;
    }

    protected override void OnEnable()
    {
        isFinishShowTime = false;
        isAttack = false;
        isDead = false;
        rate = 1;
        reduceDamge = 1;
        skeletonAnimation.Size = 1;
        MoveDir = default;
        spineController.ClearTracks();
        spineController.SetAnimation(0, a_idle, isLoop: true);
        Object.Depth = BehindCamera;
        DeactivateHitAreas();
        ClearColorObject();
    }

    protected override void OnDisable() => HideRage();

    /// <summary>Makes it the companion of this hero, and starts its visit.</summary>
    public void Accompany(PlayerController hero)
    {
        autoController = null;
        playerController = autoController.aiBase!.mController = hero;
        Object.IsFlipped = flipChar = hero.flipChar;
        InitUpdateInfo();
        autoController.aiBase.EnableAI();
    }

    /// <summary>Starts its visit.</summary>
    public void InitUpdateInfo()
    {
        After(AppearDelay, SetPosInCam);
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
        // it is larger than the hero and often has the same colour, but the hero should stand out
        skeletonAnimation.Haze = Battle.Instance.IsFightingMode ? DuelHazeAmount : HazeAmount;
        if (Battle.Instance.IsFightingMode) playerTag?.Show(playerController is { isEnemy: false });
        HideRage();
    }

    /// <summary>Makes it stronger for the last seconds of its visit.</summary>
    IEnumerator UpdateChangeInfo()
    {
        yield return Wait.Seconds(timeLife - timeChangeRate);
        rate += percentRate;
        UpdateInfo();
        if (timeChangeRate > 0) ShowRage();
    }

    /// <summary>Shows its rage: it grows and glows.</summary>
    void ShowRage()
    {
        skeletonAnimation.Size = EnragedSize;
        skeletonAnimation.HasAfterimages = true;
        skeletonAnimation.OutlineColour = SideColour ?? skeletonAnimation.AfterimageColour;
        skeletonAnimation.Squash(-0.2f);
        Effects.Show(temper, default, on: Object);
    }

    void HideRage()
    {
        skeletonAnimation.HasAfterimages = false;
        skeletonAnimation.OutlineColour = SideColour;
    }

    /// <summary>Colour of its outline in duels, which tells the side; null in other matches.</summary>
    Colour? SideColour => Battle.Instance.IsFightingMode ? playerController is { isEnemy: true } ? Pigment.Vermilion : Pigment.Malachite.Lighten() : (Colour?)null;

    public void PetDie() => Run(IPetDie());

    /// <summary>Ends the visit when its time is up. An attack that has begun still ends normally.</summary>
    IEnumerator IPetDie()
    {
        if (!isDead) yield return Wait.Seconds(timeLife);
        isDead = true;
        if (!isAttack) BeginLeaving();
        yield return Wait.FrameEnd;
    }

    void BeginLeaving()
    {
        ControlFinishAllSound();
        DeactivateHitAreas();
        HideRage();
        soundController?.PlayDie();
        spineController.ClearTrack(1);
        spineController.SetAnimation(3, a_die, isLoop: false);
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
