using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>How a hero enters, and what stops him.</summary>
public partial class PlayerController
{
    const float FreezePose = 0.1f;
    const int TopTrack = 10;
    const string Joy = "win", Grief = "lose";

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

    /// <summary>Nobody leads him any more. He comes to his senses and to a stop, and what he has begun ends by itself.</summary>
    public void FinishGamePlay()
    {
        isControl = false;
        if (isDead) return;
        EndStun();
        MoveDir = default;
        if (grounded && !isFreeze) playerSpineController.Idle();
    }

    /// <summary>The match is his: what still burns or poisons him does no more harm.</summary>
    public bool HasWon { private get; set; }

    /// <summary>He is glad, if he has both feet on the ground.</summary>
    public void Cheer() => Feel(Joy, false);

    /// <summary>He has lost, and still stands.</summary>
    public void Mourn() => Feel(Grief, true);

    void Feel(string clip, bool lasts)
    {
        if (Doing == Doing.Entrance || !grounded || isDead || isStun || isFreeze || isSkill) return;
        FinishGamePlay();
        ClearDash();
        LetGo();
        Flight = MoveDir = default;
        spineController.SetAnimIdle();
        spineController.SetAnimation(TopTrack, clip, lasts);
    }

    public void DisableTag() => playerTag?.Hide();

    /// <summary>He appears. When his entrance has ended he can be played.</summary>
    public void ShowPlayer()
    {
        ClearColorObject();
        EndStun();                                         // whoever would have ended it later is about to be stopped
        if (isFreeze || skeletonAnimation.Still) EndFreeze();
        isControl = false;
        Begin(Doing.Entrance);
        Weigh(true);
        rigitBody.Kind = BodyKind.Kinematic;
        Flight = default;
        FlipPlayer(isEnemy);
        spineController.ClearTracks();
        spineController.SetAnimIdle();
        SetSpeed(SpeedType.DefaultSpeed, 0);
        skeletonAnimation.Way = ClipWay.Drawn;             // the place that he comes to is already his
        playerSpineController.SetAnimShow();
        PlayEffectWhenShowHero();
        ClearEffect();
        playerSoundController?.PlayShow();
        Disarm();
    }

    public virtual void PlayEffectWhenShowHero()
    {
        if (effectStart != "" && !UtilityGame.IsLoadedSceneMainMenu()) SmartPool.Instance.Spawn(effectStart, Object.WorldPosition);
    }

    /// <summary>The picture of a bonus beside his health.</summary>
    internal void ShowBonus(TypeBonusInMap type, bool on)
    {
        if (isPlaying) Battle.Instance.OnOffBonusUI(type, on, isEnemy);
    }

    /// <summary>Ends everything that was to come, and all that he was under.</summary>
    public void ClearEffect()
    {
        StopCallFunctions();
        skeletonAnimation.Ghosts = false;
        buffController.ClearEffect();
    }

    public override void Stun(float timeStun)
    {
        if (!CanHurt || isDead) return;
        ClearDash();
        BeginStun(timeStun);
        LetGo();
    }

    /// <summary>Whoever is still on his way in can't be held up: nobody would bring him in again.</summary>
    public void SetFreeze()
    {
        if (!isControl || isDead) return;
        isFreeze = true;
        ClearDash();
        spineController.SetAnimation(TopTrack, a_idle, false);
        this.StartDelayMethod(FreezePose, () => skeletonAnimation.Still = isFreeze);
        LetGo();
    }

    public void EndFreeze()
    {
        isFreeze = skeletonAnimation.Still = false;
        spineController.ClearTrack(TopTrack);
    }

    /// <summary>Whatever he was about to do is over.</summary>
    void LetGo()
    {
        if (isSkill) skillController.BreakOff();
        isPlaying = true;
        isJumpLanded = false;
        Begin(Doing.Nothing);
        skeletonAnimation.Ghosts = bonusSpeed > 0;
        SetSpeed(SpeedType.DefaultSpeed, 0);
        inputHandler.Reset();
    }
}
