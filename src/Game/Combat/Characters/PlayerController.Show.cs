using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>Entrance, reactions to the end of a match, stun and freezing of a hero.</summary>
public partial class PlayerController
{
    const float FreezePose = 0.1f;
    const int TopTrack = 10;
    const string WinClip = "win", LoseClip = "lose";

    public void GamePlayStart()
    {
        ResetChar();
        HasWon = false;
        buffController.End();
        bonusAttack = bonusDef = bonusSpeed = bonusSpeedAtk = 0;
        redureAttack = 1;
        SetSpeed(SpeedType.DefaultSpeed, 0);
        if (Battle.Instance.IsFightingMode) playerTag?.Show(!isEnemy);
        Battle.Instance.SetLevelPlayer(Level.Lv, isEnemy);
        ShowPlayer();
    }

    /// <summary>Takes control from the player when the match is over. The hero stops walking; an action that has begun still ends normally.</summary>
    public void FinishGamePlay()
    {
        isControl = false;
        if (isDead) return;
        EndStun();
        MoveDir = default;
        if (grounded && !isFreeze) playerSpineController.Idle();
    }

    /// <summary>Whether the hero has won the match. Remaining fire or poison then does no more damage.</summary>
    public bool HasWon { private get; set; }

    /// <summary>Plays the victory clip, if the hero stands on the ground.</summary>
    public void Cheer() => PlayEndClip(WinClip, loops: false);

    /// <summary>Plays the defeat clip, if the hero is still standing.</summary>
    public void Mourn() => PlayEndClip(LoseClip, loops: true);

    void PlayEndClip(string clip, bool loops)
    {
        if (HeroState == HeroState.Entrance || !grounded || isDead || isStun || isFreeze || isSkill)
            return;
        FinishGamePlay();
        ClearDash();
        CancelAction();
        Velocity = MoveDir = default;
        spineController.SetAnimIdle();
        spineController.SetAnimation(TopTrack, clip, loops);
    }

    public void DisableTag() => playerTag?.Hide();

    /// <summary>Shows the hero and plays the entrance. The player gets control when it has ended.</summary>
    public void ShowPlayer()
    {
        ClearColorObject();
        EndStun();                                         // ClearEffect below cancels the timer that would end it
        if (isFreeze || skeletonAnimation.IsPaused) EndFreeze();
        isControl = false;
        Begin(HeroState.Entrance);
        SetGravity(true);
        rigitBody.Kind = BodyKind.Kinematic;
        Velocity = default;
        FlipPlayer(isEnemy);
        spineController.ClearTracks();
        spineController.SetAnimIdle();
        SetSpeed(SpeedType.DefaultSpeed, 0);
        skeletonAnimation.RootMotion = RootMotion.Drawn;             // the object is already where the entrance ends
        playerSpineController.SetAnimShow();
        PlayEffectWhenShowHero();
        ClearEffect();
        playerSoundController?.PlayShow();
        DeactivateHitAreas();
    }

    public virtual void PlayEffectWhenShowHero()
    {
        if (effectStart != "" && !UtilityGame.IsLoadedSceneMainMenu()) SmartPool.Instance.Spawn(effectStart, Object.WorldPosition);
    }

    /// <summary>Shows or hides the icon of a buff beside the hero's health.</summary>
    internal void ShowBonus(TypeBonusInMap type, bool on)
    {
        if (isPlaying) Battle.Instance.OnOffBonusUI(type, on, isEnemy);
    }

    /// <summary>Stops all sequences and timers of the hero, and removes the visual effects of buffs.</summary>
    public void ClearEffect()
    {
        StopCallFunctions();
        skeletonAnimation.HasAfterimages = false;
        buffController.ClearEffect();
    }

    public override void Stun(float timeStun)
    {
        if (!CanHurt || isDead) return;
        ClearDash();
        BeginStun(timeStun);
        CancelAction();
    }

    /// <summary>Freezes the hero. Impossible during the entrance, which would never end then.</summary>
    public void SetFreeze()
    {
        if (!isControl || isDead) return;
        isFreeze = true;
        ClearDash();
        spineController.SetAnimation(TopTrack, a_idle, isLoop: false);
        this.StartDelayMethod(FreezePose, () => skeletonAnimation.IsPaused = isFreeze);
        CancelAction();
    }

    public void EndFreeze()
    {
        isFreeze = skeletonAnimation.IsPaused = false;
        spineController.ClearTrack(TopTrack);
    }

    /// <summary>Cancels the current action and its input.</summary>
    void CancelAction()
    {
        if (isSkill) skillController.CancelSkill();
        isPlaying = true;
        isJumpLanded = false;
        Begin(HeroState.Nothing);
        skeletonAnimation.HasAfterimages = bonusSpeed > 0;
        SetSpeed(SpeedType.DefaultSpeed, 0);
        inputHandler.Reset();
    }
}
