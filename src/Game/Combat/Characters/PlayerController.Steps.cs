using System.Numerics;
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>What a hero does from update to update.</summary>
public partial class PlayerController
{
    const float FootSize = 0.1f;

    readonly List<Shape> under = new(8);

    public override void UpdateCharacter(float deltaTime)
    {
        if (!isPlaying || deltaTime == 0) return;          // in a pause the keys are the menu's
        if (!isControl)
        {
            if (Doing == Doing.SkillLoop) skillController.UpdateSkill();       // its time runs out, whoever leads him
            return;
        }
        inputHandler.Listen();
        if (isDead || isOutOfGate || isStun || isFreeze) return;
        autoController.Update(deltaTime);
        float axis = inputHandler.MoveInput;
        if (isSkill)
        {
            if (!isSkillLoop) return;
            skillController.UpdateSkill();
            if (IsOpen && inputHandler.SkillInput == InputHandler.DashInput) inputHandler.dash.Execute();
            else if (axis != 0) inputHandler.skillMove.Execute(axis);
            return;
        }
        if (inputHandler.isDash)
        {
            CheckGateWhileDashing();
            return;
        }
        inputHandler.Update();
        if (isSkill || inputHandler.isDash) return;
        if (grounded) StepOnGround(axis); else StepInAir(axis);
        Move(deltaTime);
        StepIn(deltaTime);
        Slide(deltaTime);
        JumpMove(deltaTime);
    }

    void StepOnGround(float axis)
    {
        if (inputHandler.IsAttack && !inputHandler.IsJumpLater)
        {
            if (WayUp() is not 0 and var way) axis = way; else inputHandler.attack.Execute();
        }
        else if (inputHandler.IsJump) inputHandler.jump.Execute();
        if (!inAir) inputHandler.normalMove.Execute(axis == 0 ? 0 : (buffController.IsConfused ? -1 : 1) * MathF.Sign(axis));
        if (axis == 0 && !isAttack) TurnByHand();
        if (isSkill || MoveDir.X == 0 || skeletonAnimation.Playing(1) is { } blow && animLockFlip.Contains(blow.Name)) return;
        FlipPlayer(MoveDir.X < 0);
    }

    void StepInAir(float axis)
    {
        // a gust, or the end of a skill up there
        if (inAir && (spineController.IsAnimIdle() || spineController.IsAnimRun())) playerSpineController.Fall();
        if (inputHandler.IsAttack) inputHandler.jumpAttack.Execute();
        else if (!isJumpAttackLand) FlipCharacter(axis);
        if (axis != 0 && MoveDir.X == 0 && !isAttack) MoveDir.X = MathF.Sign(axis);       // who leapt on the spot can still go somewhere
    }

    /// <summary>Turns where the player points, unless he is confused.</summary>
    public void FlipCharacter(float axis)
    {
        if (axis != 0) FlipPlayer(axis < 0 != buffController.IsConfused);
    }

    /// <summary>Before a blow: it goes where the player points.</summary>
    public void TurnByHand() => FlipCharacter(inputHandler.FaceInput);

    /// <summary>The same for a chain or a skill. The mouse can't strike and turn him at once, and whoever has just leapt or dashed past somebody strikes at him:
    /// if nobody is within reach before him, he means them, or whoever is nearest. Each such turn takes a press: whoever only holds the button down strikes on
    /// where he looks.</summary>
    internal void TurnToStrike(bool isPressed)
    {
        TurnByHand();
        const double lately = 1.5;
        bool isByPointer = inputHandler.IsByPointer, hasPassed = Stage.Clock.Now < arrived + lately && inputHandler.turned <= arrived;
        if (!isByPointer && !hasPassed || !isPressed || inputHandler.FaceInput != 0) return;
        const float beside = 0.35f, sight = 6;             // a blade meets whoever stands so close, wherever it goes
        float nearest = isByPointer ? sight : 0;
        bool isNearestBehind = false, isPassed = false;
        foreach (var one in Battle.Instance.listEnemies)
        {
            if (one.isDead) continue;
            float ahead = (one.positionX - positionX) * (flipChar ? -1 : 1), away = MathF.Abs(ahead);
            if (one.CanHurt && ahead > -beside && away <= rangeAttack) return;
            isPassed |= hasPassed && ahead < 0 && (one.positionX - setOff) * (positionX - one.positionX) > 0;
            if (one.CanHurt && away < nearest) (nearest, isNearestBehind) = (away, ahead < 0);
        }
        if (isPassed || isNearestBehind) FlipPlayer(!flipChar);
    }

    /// <summary>Nor can the mouse strike and walk at once: whoever presses at a Slip some steps away goes up to it first. Each press leads to one blow; whoever
    /// only holds the button down stays where he is.</summary>
    int WayUp()
    {
        const float arm = 2.2f, far = 6.2f;
        if (!inputHandler.IsByPointer || !inputHandler.IsAttackPressed || isAttack || Kind.Weapon != TypeAttack.Slash || buffController.IsConfused
            || Battle.Instance is { IsFightingMode: true } or { IsTutorialPlaying: true })
            return 0;
        TurnToStrike(inputHandler.AsksToTurn());
        return RoomAhead is > arm and < far && inputHandler.AttackWaits() ? flipChar ? -1 : 1 : 0;
    }

    /// <summary>Where his last leap or dash began, and when it ended.</summary>
    float setOff;
    double arrived = double.MinValue;

    /// <summary>He leaps or dashes. A dash through the air goes on with his leap.</summary>
    internal void SetOff()
    {
        if (!jumped) setOff = positionX;
    }

    /// <summary>A blow has ended. Whoever has asked for the next one gets it without a gap.</summary>
    internal void GoOnFighting()
    {
        if (!isPlaying || !isControl || isDead || isStun || isFreeze || isAttack || !grounded || inAir) return;
        inputHandler.Update();
        if (!isAttack && inputHandler.IsAttack && !inputHandler.IsJumpLater && WayUp() == 0) inputHandler.attack.Execute();
    }

    /// <summary>Leaves off in the middle of a plain blow, or of a skill in which he can be struck. What else he has thrown himself into, a skill or a plunge,
    /// he must see to its end.</summary>
    internal virtual bool BreakOffBlow()
    {
        if (IsOpen) skillController.LeaveOff();
        else if (Doing == Doing.Blow) End(Doing.Blow);
        else return false;
        spineController.ClearTrack(1);
        SetSpeed(SpeedType.DefaultSpeed, 0);
        return true;
    }

    /// <summary>All the way of a blow lies in its first half, where he steps into it: afterwards his feet stand.</summary>
    protected override float PaceInAttack => isJumpAttackLand ? HasRoomToPlunge ? SlowWhileAttacking : 0
        : skeletonAnimation.Playing(1) is not { } blow || !animLockFlip.Contains(blow.Name) ? SlowWhileAttacking
        : blow.Time < blow.Clip.Length / 2 ? 2 * SlowWhileAttacking : 0;

    /// <summary>Whoever only strikes steps into his blow as well, if a Slip stands just out of its reach: never past anybody, and never in a duel. If one
    /// stands in him, he takes half a step back: then he sees whom he strikes.</summary>
    void StepIn(float deltaTime)
    {
        const float near = 1.1f, far = 2.4f, pace = 2.4f, inside = 0.35f, clear = 0.5f, gate = 0.5f;
        if (Doing != Doing.Blow || !grounded || Battle.Instance.IsFightingMode) return;
        if (skeletonAnimation.Playing(1) is not { } blow || blow.Time > blow.Clip.Length / 2) return;
        float step = pace * deltaTime, back = flipChar ? 1 : -1;
        if (Room(-inside) is < clear and var room)
        {
            if (!IsHeld && Battle.Instance.IsOutOfGate(positionX + back * gate) == 0) Object.X += back * MathF.Min(step, clear - room);
        }
        else if (MoveDir.X == 0 && Kind.Weapon == TypeAttack.Slash && RoomAhead is > near and < far and var gap) GoAhead(MathF.Min(step, gap - near));
    }

    /// <summary>How far away the next one stands before him.</summary>
    float RoomAhead => Room(0);

    /// <param name="from">Nobody counts who is not so far ahead; below 0 is behind him.</param>
    float Room(float from)
    {
        float room = float.MaxValue;
        foreach (var enemy in Battle.Instance.listEnemies)
            if (!enemy.isDead && enemy.CanHurt && (enemy.positionX - positionX) * (flipChar ? -1 : 1) is var ahead && ahead > from) room = MathF.Min(room, ahead);
        return room;
    }

    /// <summary>A plunge comes down before whoever it strikes: behind him, the next blows would go into the air.</summary>
    bool HasRoomToPlunge => RoomAhead > 0.7f;

    void JumpMove(float deltaTime)
    {
        if (!jumped || !isJumpAttackLand) return;
        if (!HasRoomToPlunge) Flight = Flight with { X = 0 };
        else if (MoveDir.X != 0) GoAhead(stat.moveSpeed.GetFinal() * deltaTime);
    }

    /// <summary>The match calls this before each step of the bodies.</summary>
    public void FixedUpdateCharacter(long time)
    {
        if (!isPlaying) return;
        under.Clear();
        grounded = Physics.Overlap(checkGround?.WorldPosition ?? Object.WorldPosition, FootSize, Layers.Standing, under) > 0;
        if (!grounded) inAir = true;
        else if (!isDead && Doing is not (Doing.Entrance or Doing.Trance)) StandOnGround();
    }

    void StandOnGround()
    {
        bool rises = Flight.Y > 0;
        if (jumped && rises) return;                       // he has just leapt off
        if (!isJumpLanded)
        {
            reduceDamage = 1;
            isJumpLanded = true;
        }
        if ((!isAttack || isSkill) && Flight.X != 0 && !rises && !IsHeld) Flight = default;
        if (inAir || jumped) Land();
    }

    void Land()
    {
        arrived = Stage.Clock.Now;
        jumped = inAir = false;
        isJumpLanded = true;
        End(Doing.Blow);
        playerSpineController.EndAnimJump();
        playerSoundController?.PlayLand();
        skeletonAnimation.Squeeze(0.13f);
        Effects.Show(isJumpAttackLand ? "landing" : "dust", Object.WorldPosition);
        if (Doing != Doing.Plunge) return;
        Begin(Doing.Landing);
        spineController.SetAnimation(1, LandingClip(), false);
    }

    double plunged = double.MinValue;

    /// <summary>Whoever has just seen a plunge plants his feet: one that follows too soon throws nobody down, and it takes longer to get up from it.</summary>
    string LandingClip()
    {
        const string Again = "air_land_again";
        const double Surprises = 2.5;
        bool surprises = Stage.Clock.Now > plunged + Surprises;
        plunged = Stage.Clock.Now;
        return surprises || !skeletonAnimation.Kind!.Has(Again) ? a_jumpAttackLand : Again;
    }

    /// <summary>The blow with which he lands is over: now he has to get up.</summary>
    internal bool GetsUp => Doing == Doing.Landing && skeletonAnimation.Playing(1) is { Clip.Blows: [.., var last] } clip && clip.Time > last.To;

    /// <summary>Picks how he stands: he runs, rests or falls.</summary>
    public void UpdateAnimJumpAfterFixedUpdate()
    {
        if (!grounded) playerSpineController.MiddleAnimJump();
        else if (isControl && inputHandler.MoveInput != 0) playerSpineController.Run();
        else playerSpineController.Idle();
    }

    public void EndJumpLand()
    {
        ComeToRest();
        UpdateAnimJumpAfterFixedUpdate();
    }

    /// <summary>The blow with which he came down has ended.</summary>
    public void CheckLastAttack()
    {
        if (Doing != Doing.Landing) return;
        End(Doing.Landing);
        SetSpeed(SpeedType.DefaultSpeed, 0);
        UpdateAnimJumpAfterFixedUpdate();
        ComeToRest();
    }

    void ComeToRest()
    {
        isJumpLanded = true;
        Flight = MoveDir = default;
        jumped = false;
    }

    /// <summary>Something throws him up: a spring, a gust.</summary>
    public void AddThrowPlayer(Vector2 addPos)
    {
        if (isSkill) return;
        var now = Flight;
        Flight = new(now.X, now.Y < 0 ? addPos.Y : now.Y + addPos.Y);
    }

    public void FlipPlayer(bool isFlip)
    {
        if (isFlip == flipChar) return;
        Object.IsFlipped = flipChar = isFlip;
        onFlipPlayer?.Invoke(isFlip);
    }

    // ---- the dash, and the gates of the map

    void CheckGateWhileDashing()
    {
        int beyond = Battle.Instance.IsOutOfGate(AnimatedPlace.X);
        if (beyond == 0) return;
        EndDash();
        UpdatePosIfOutOfGate(beyond);
    }

    Vector2 AnimatedPlace => transformPosAnim?.WorldPosition ?? Object.WorldPosition;

    /// <summary>Where his last dash began.</summary>
    internal float dashedFrom;

    /// <summary>Puts him back inside the gate that he has passed, but not behind the place where he set out.</summary>
    void UpdatePosIfOutOfGate(int beyond)
    {
        const float near = 0.5f, far = 1;                  // on foot he comes as near as that
        var (left, right) = (Battle.Instance.posLeftGate, Battle.Instance.posRightGate);
        Object.WorldPosition = Object.WorldPosition with
        {
            X = beyond > 0 ? Math.Clamp(dashedFrom, right - far, right - near) : Math.Clamp(dashedFrom, left + near, left + far),
        };
    }

    public void EndDash()
    {
        End(Doing.Dash);
        arrived = Stage.Clock.Now;
        Disarm();
        Weigh(true);
        statPlayer.doubleDash.SetDoubleDash();
        if (!isEnemy) Battle.Instance.SetPlayerTarget();
        spineController.ClearTrack(3);
    }

    /// <summary>A dash through the air goes straight on.</summary>
    internal void Weigh(bool falls)
    {
        rigitBody.GravityScale = falls ? 1 : 0;
        if (!falls) Flight = default;
        skeletonAnimation.Ghosts = !falls || bonusSpeed > 0;
    }

    /// <summary>At the end of this update he is put where his clip has carried him, or inside the gate that he has passed.</summary>
    public void CheckOutOfGate() => isOutOfGate = true;

    protected override void OnLateUpdate()
    {
        if (!isOutOfGate || !isPlaying) return;
        if (!isEnemy) Battle.Instance.SetPlayerTarget();
        if (Battle.Instance.IsOutOfGate(positionX) is not 0 and var beyond) UpdatePosIfOutOfGate(beyond);
        else Object.WorldPosition = AnimatedPlace;
        inputHandler.Reset();
        MoveDir.X = 0;
        UpdateAnimJumpAfterFixedUpdate();
        isOutOfGate = false;
    }

    void ClearDash()
    {
        var place = AnimatedPlace;
        for (int track = 0; track <= 3; track++) spineController.ClearTrack(track);
        Weigh(true);                                       // a blow may have ended the dash already
        if (!inputHandler.isDash) return;
        if (Battle.Instance.IsOutOfGate(place.X) is not 0 and var beyond) UpdatePosIfOutOfGate(beyond);
        else Object.WorldPosition = place;
    }
}
