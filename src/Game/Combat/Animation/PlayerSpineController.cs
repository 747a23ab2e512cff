using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>Plays a hero's clips and changes the hero's state when they end. Track 0 is movement, 1 attacks, 2 hurt reactions, 3 dash and entrance, 10 freezing
/// and the poses after a match.</summary>
public abstract class PlayerSpineController(BaseCharacterController control, SpineView? view) : SpineController(control, view)
{
    /// <summary>Seconds after which running cuts the hurt clip short.</summary>
    const float MinHurtSeconds = 0.12f;
    const string Footfall = "step", Halt = "halt", Slide = "slide", FromBehind = "hurt_behind";
    /// <summary>Seconds of running from which on a stop plays the halt clip.</summary>
    const float MinRunSeconds = 0.12f;
    /// <summary>From this <see cref="PlayerController.SlideRatio"/> on, a stop plays the sliding clip.</summary>
    const float SlideClipRatio = 0.5f;

    public PlayerController player => (PlayerController)control;
    public PlayerSpineView playerView => (PlayerSpineView)view!;

    public static PlayerSpineController GetPlayer(PlayerController hero) => hero.Kind.MakeSpine(hero);

    public AnimAttacks[] GetAnimAttacks => playerView.animAttacks;
    public AnimJumpAttack GetAnimJumpAttack => playerView.animJumpAttack;

    // ---- overridden by the hero classes

    public virtual void EndJumpLand(string nameAnim) => CheckEndJumpLand(nameAnim);
    public virtual void EndDash(string nameAnim) => CheckEndDash(nameAnim);
    public virtual void PlayAnimDie() => AddAnimDie();
    public virtual void StartAnimJump() => SetAnimJumpStarting();
    public virtual void MiddleAnimJump() => SetAnimJumpMiddle();
    public virtual void Fall() => SetAnimation(0, playerView.a_jump_fall, isLoop: true);
    public virtual void EndAnimJump() => SetAnimJumpLanding();
    public virtual void GetHurt() => SetSpineGetHurt();
    public virtual void Dash() => SetAnimDash();

    // ---- defaults for the overrides

    public void SetAnimShow() => SetAnimation(3, playerView.a_start, isLoop: false);
    protected void AddAnimDie() => AddAnimation(0, player.a_die, loop: false, 0);
    protected void SetAnimJumpStarting() => SetAnimation(0, playerView.a_jump, isLoop: false);
    protected void SetAnimJumpMiddle()
    {
        if (skeletonAnimation.Playing(0) is not { } now || now.Name != playerView.a_jump_fall && now.Next == null)
            AddAnimation(0, playerView.a_jump_fall, loop: true, 0);
    }
    protected void SetAnimJumpLanding() => SetAnimation(0, playerView.a_jump_land, isLoop: false);
    protected void SetSpineGetHurt() =>
        SetAnimation(2, player.isHitFromBehind && skeletonAnimation.Kind!.Has(FromBehind) ? FromBehind : playerView.a_getHurt, isLoop: false);
    protected void SetAnimDash() => SetAnimation(3, playerView.a_dash, isLoop: false);

    protected void CheckEndJumpLand(string name)
    {
        if (name == playerView.a_jump_land) player.EndJumpLand();
    }

    protected void CheckEndDash(string name)
    {
        if (name == playerView.a_dash) player.EndDash();
        player.CheckOutOfGate();
    }

    /// <summary>Plays the idle clip, unless the hero is in the air or a landing or stopping clip still plays. After a run the hero brakes first, or slides on
    /// ice.</summary>
    public override void Idle()
    {
        var now = skeletonAnimation.Playing(0);
        if (player.jumped || player.inAir || now is { IsComplete: false, Name: var name } && (name == playerView.a_jump_land || name is Halt or Slide))
            return;
        if (now is { Time: > MinRunSeconds } or { IsComplete: true } && now!.Name == player.a_run && skeletonAnimation.Kind!.Has(Halt))
        {
            control.typeMoveChar = TypeMove.Idle;
            SetAnimation(0, player.SlideRatio > SlideClipRatio && skeletonAnimation.Kind!.Has(Slide) ? Slide : Halt, isLoop: false);
            AddAnimation(0, player.a_idle, loop: true, 0);
        }
        else base.Idle();
    }

    public override void Run()
    {
        if (player.jumped || player.inAir) return;
        if (skeletonAnimation.Playing(2) is { Time: > MinHurtSeconds }) ClearTrack(2);
        base.Run();
    }

    protected override void EndAnimation(TrackEntry entry)
    {
        switch (entry.Track)
        {
            case 0:
                EndJumpLand(entry.Name);
                return;
            case 1:
                if (!player.isSkillLoop) EndAttack();
                if (player.isSkill)
                {
                    player.skillController.EndAnimation(entry);
                    return;
                }
                player.ContinueCombo();
                break;
            case 3:
                EndDash(entry.Name);
                if (player.HeroState == HeroState.Entrance) EndEntrance();
                break;
        }
        ClearIfOver(entry);
    }

    void EndAttack()
    {
        if (player.HeroState == HeroState.Plunge) return;          // ends on landing
        player.CheckLastAttack();
        player.End(HeroState.Attack);
        player.SetSpeed(SpeedType.DefaultSpeed, 0);
        player.UpdateAnimJumpAfterFixedUpdate();
        player.jumped = false;
    }

    /// <summary>Ends the entrance: the player gets control and physics moves the hero. In duels the match hands over control.</summary>
    void EndEntrance()
    {
        if (!Battle.Instance.IsFightingMode) player.isControl = true;
        player.rigitBody.Kind = BodyKind.Dynamic;
        player.skeletonAnimation.RootMotion = RootMotion.MovesObject;
        player.DeactivateHitAreas();
        player.End(HeroState.Entrance);
    }

    protected override void HandleEvent(TrackEntry entry, string name)
    {
        if (skeletonAnimation.IsCovered(entry)) return;    // a clip on a higher track hides its footsteps
        if (name == player.e_equake)
        {
            Battle.Instance.ShakeCamera();
            player.playerSoundController?.PlayQuake();
        }
        else if (name == Footfall) player.playerSoundController?.PlayRun();
        else PlayClipEvent(name);
    }
}

/// <summary>Plays the clips of the sword heroes.</summary>
public sealed class SlashSpineController(BaseCharacterController control, SpineView? view) : PlayerSpineController(control, view);
