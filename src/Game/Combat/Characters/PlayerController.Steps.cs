using System.Numerics;
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>The hero's updates: input, walking, turning, attacking, landing and dashing.</summary>
public partial class PlayerController
{
    const float FootSize = 0.1f;

    readonly List<Shape> groundShapes = new(8);

    public override void UpdateCharacter(float deltaTime)
    {
        if (!isPlaying || deltaTime == 0) return;          // during a pause, the keys belong to the menu
        if (!isControl)
        {
            if (HeroState == HeroState.SkillLoop) skillController.UpdateSkill();       // a skill also runs out while nobody controls the hero
            if (HeroState == HeroState.Channelling) inputHandler.BufferDirections();
            return;
        }
        inputHandler.BufferPresses();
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
        CorrectDistance(deltaTime);
        Slide(deltaTime);
        JumpMove(deltaTime);
    }

    void StepOnGround(float axis)
    {
        if (inputHandler.IsAttack && !inputHandler.IsJumpFirst)
        {
            if (ApproachTarget() is not 0 and var way) axis = way; else inputHandler.attack.Execute();
        }
        else if (inputHandler.IsJump) inputHandler.jump.Execute();
        if (!inAir) inputHandler.normalMove.Execute(WalkDirection(axis));
        if (axis == 0 && !isAttack) FlipCharacter(inputHandler.FaceInput);
        if (isSkill || MoveDir.X == 0 || IsAttackingTarget) return;
        if (skeletonAnimation.Playing(1) is { } blow && animLockFlip.Contains(blow.Name)) return;
        FlipPlayer(MoveDir.X < 0);
    }

    void StepInAir(float axis)
    {
        // after a gust, or a skill that ended in the air
        if (inAir && (spineController.IsAnimIdle() || spineController.IsAnimRun())) playerSpineController.Fall();
        if (axis != 0 && !isJumpAttackLand) MoveDir.X = WalkDirection(axis);
        if (inputHandler.IsAttack) inputHandler.jumpAttack.Execute();
        else if (!isJumpAttackLand && !IsAttackingTarget) FlipCharacter(axis);
        if (axis == 0 && MoveDir.X != 0) MoveDir.X = flipChar ? -1 : 1;       // an attack to the other side also turns the flight
    }

    /// <summary>The hero may walk backwards, away from the target of his attack.</summary>
    protected override void Walk(float step)
    {
        if (!IsInHitStop) Object.X += step;
    }

    /// <summary>Direction in which the input moves the hero: the other way while confused.</summary>
    int WalkDirection(float axis) => buffController.IsConfused ? -MathF.Sign(axis) : MathF.Sign(axis);

    /// <summary>Whether the player has clicked what the hero attacks. The keys then move the hero without turning him.</summary>
    bool IsAttackingTarget => isAttack && inputHandler.ClickedTarget != null;

    /// <summary>Turns the hero in the direction of the input, or the other way while confused.</summary>
    public void FlipCharacter(float axis)
    {
        if (axis != 0) FlipPlayer(WalkDirection(axis) < 0);
    }

    /// <summary>Turns the hero before a combo or a skill. Without a clicked target or a pressed direction, if no enemy is in range ahead, he turns to the one
    /// whom he has just passed in a jump or dash, or by mouse to the nearest one. Each press does that at most once; holding the button doesn't.</summary>
    internal void TurnToTarget(bool isPressed)
    {
        float aim = inputHandler.AimInput;
        FlipCharacter(aim);
        if (isPressed && inputHandler.IsByPointer) inputHandler.ClearDirectionPress();
        const double lately = 1.5;
        bool isByPointer = inputHandler.IsByPointer, hasPassed = Stage.Clock.Now < lastMoveEnd + lately && inputHandler.lastDirectionPress <= lastMoveEnd;
        if (!isByPointer && !hasPassed || !isPressed || aim != 0) return;
        const float beside = 0.35f;                        // an enemy this close is hit in either direction
        float nearest = !isByPointer ? 0 : Battle.Instance.IsFightingMode ? float.MaxValue : ClickRange;
        bool isNearestBehind = false, isPassed = false;
        foreach (var one in Battle.Instance.listEnemies)
        {
            if (one.isDead) continue;
            float ahead = (one.positionX - positionX) * (flipChar ? -1 : 1), away = MathF.Abs(ahead);
            if (one.CanHurt && ahead > -beside && away <= rangeAttack) return;
            isPassed |= hasPassed && ahead < 0 && (one.positionX - moveStartX) * (positionX - one.positionX) > 0;
            if (one.CanHurt && away < nearest) { nearest = away; isNearestBehind = ahead < 0; }
        }
        if (isPassed || isNearestBehind) FlipPlayer(!flipChar);
    }

    /// <summary>The distance up to which a clicked attack finds enemies: as far as the strongest archers shoot. Heroes who shoot reach even farther.</summary>
    const float ClickRange = 7.6f;

    /// <summary>With the mouse alone the player can't attack and walk at once. So a press of attack makes the hero walk up to an enemy some steps ahead first.
    /// Heroes who shoot only walk up to things, such as jars. Returns the direction to walk in, or 0 to attack now. Holding the button doesn't move the hero.
    /// While a key does, he only waits until a clicked target ahead is near.</summary>
    int ApproachTarget()
    {
        const float arm = 2.2f;
        if (!inputHandler.IsByPointer || !inputHandler.IsAttackPressed || isAttack || buffController.IsConfused || Battle.Instance.IsTutorialPlaying)
            return 0;
        if (rangeAttack > ClickRange && inputHandler.ClickedThing == null) return 0;
        if (Battle.Instance.IsFightingMode)
        {
            ShowWalkHint();
            return 0;
        }
        TurnToTarget(inputHandler.IsNewAttackPress());
        int way = flipChar ? -1 : 1;
        bool mayWalk = inputHandler.HeldDirection is var held && (held == 0 || held == way && inputHandler.ClickedTarget != null);
        return mayWalk && DistanceAhead is > arm and < ClickRange && inputHandler.KeepAttackBuffered() ? way : 0;
    }

    /// <summary>When the player was last told to walk.</summary>
    internal double lastWalkHint = double.MinValue;

    /// <summary>In duels a click doesn't make the hero walk. If the rival is out of reach, a hint tells a player who stands still to do it.</summary>
    void ShowWalkHint()
    {
        const float far = 3;
        const double pause = 2;
        if (Battle.Instance.GetEnemy() is not { isDead: false } rival || MathF.Abs(rival.positionX - positionX) < far || Stage.Clock.Now < lastWalkHint + pause
            || inputHandler.HeldDirection != 0 || !posShowLostHp)
            return;
        lastWalkHint = Stage.Clock.Now;
        FloatingNumbers.Show(posShowLostHp.WorldPosition, Localize.GetLocalizedString("walk_closer"), messageStyle);
    }

    /// <summary>Where the last jump or dash began, and when it ended.</summary>
    float moveStartX;
    double lastMoveEnd = double.MinValue;

    /// <summary>Called when a jump or dash begins. A dash in the air counts as a part of the jump.</summary>
    internal void NoteMoveStart()
    {
        if (!jumped) moveStartX = positionX;
    }

    /// <summary>Called when an attack has ended: starts the next one without a gap, if it was requested.</summary>
    internal void ContinueCombo()
    {
        if (!isPlaying || !isControl || isDead || isStun || isFreeze || isAttack || !grounded || inAir)
            return;
        inputHandler.Update();
        inputHandler.EndClick();
        if (!isAttack && inputHandler.IsAttack && !inputHandler.IsJumpFirst && ApproachTarget() == 0)
            inputHandler.attack.Execute();
    }

    /// <summary>Cancels a normal attack, or a skill during which the hero can be hit. Returns false for other skills and plunges, which can't be
    /// cancelled.</summary>
    internal virtual bool CancelAttack()
    {
        if (IsOpen) skillController.EndSkillEarly();
        else if (HeroState == HeroState.Attack) End(HeroState.Attack);
        else return false;
        spineController.ClearTrack(1);
        SetSpeed(SpeedType.DefaultSpeed, 0);
        return true;
    }

    /// <summary>Speed factor during an attack. The hero moves only in the first half of the clip; afterwards the feet stand still.</summary>
    protected override float AttackWalkFactor => isJumpAttackLand ? HasRoomToPlunge ? SlowWhileAttacking : 0
        : skeletonAnimation.Playing(1) is not { } blow || !animLockFlip.Contains(blow.Name) ? SlowWhileAttacking
        : blow.Time < blow.Clip.Length / 2 ? 2 * SlowWhileAttacking : 0;

    /// <summary>Corrects the distance during an attack: a step ahead if an enemy stands just out of reach, half a step back if one overlaps the hero. Never
    /// past an enemy, and never in duels.</summary>
    void CorrectDistance(float deltaTime)
    {
        const float near = 1.1f, far = 2.4f, pace = 2.4f, inside = 0.35f, clear = 0.5f, gate = 0.5f;
        if (HeroState != HeroState.Attack || !grounded || Battle.Instance.IsFightingMode) return;
        if (skeletonAnimation.Playing(1) is not { } blow || blow.Time > blow.Clip.Length / 2)
            return;
        float step = pace * deltaTime, back = flipChar ? 1 : -1;
        if (DistanceToEnemy(-inside) is < clear and var room)
        {
            if (!IsInHitStop && Battle.Instance.IsOutOfGate(positionX + back * gate) == 0)
                Object.X += back * MathF.Min(step, clear - room);
        }
        else if (MoveDir.X == 0 && Kind.Weapon == TypeAttack.Slash && DistanceAhead is > near and < far and var gap) MoveForward(MathF.Min(step, gap - near));
    }

    /// <summary>Distance to the next enemy ahead, or to a thing that the player has clicked.</summary>
    float DistanceAhead => DistanceToEnemy(0);

    /// <param name="from">Enemies count from this distance ahead; below 0 is behind the hero.</param>
    float DistanceToEnemy(float from)
    {
        float room = float.MaxValue;
        // to its far side, so that the hero comes close enough to catch what falls out of it
        if (inputHandler.ClickedThing is { Bounds: var thing }) Consider(flipChar ? thing.X : thing.Right);
        foreach (var enemy in Battle.Instance.listEnemies)
            if (!enemy.isDead && enemy.CanHurt) Consider(enemy.positionX);
        return room;

        void Consider(float x)
        {
            float ahead = (x - positionX) * (flipChar ? -1 : 1);
            if (ahead > from) room = MathF.Min(room, ahead);
        }
    }

    /// <summary>A plunge must end in front of the enemy: from behind it, the next attacks would miss.</summary>
    bool HasRoomToPlunge => DistanceAhead > 0.7f;

    void JumpMove(float deltaTime)
    {
        if (!jumped || !isJumpAttackLand) return;
        if (!HasRoomToPlunge) Velocity = Velocity with { X = 0 };
        else if (MoveDir.X != 0 && MoveDir.X < 0 == flipChar) MoveForward(stat.moveSpeed.GetFinal() * deltaTime);
    }

    /// <summary>Called by the match before each physics step.</summary>
    public void FixedUpdateCharacter(long time)
    {
        if (!isPlaying) return;
        groundShapes.Clear();
        grounded = Physics.Overlap(checkGround?.WorldPosition ?? Object.WorldPosition, FootSize, CollisionLayers.Standing, groundShapes) > 0;
        if (!grounded) inAir = true;
        else if (!isDead && HeroState is not (HeroState.Entrance or HeroState.Channelling)) StandOnGround();
    }

    void StandOnGround()
    {
        bool rises = Velocity.Y > 0;
        if (jumped && rises) return;                       // just taken off
        if (!isJumpLanded)
        {
            reduceDamage = 1;
            isJumpLanded = true;
        }
        if ((!isAttack || isSkill) && Velocity.X != 0 && !rises && !IsInHitStop) Velocity = default;
        if (inAir || jumped) Land();
    }

    void Land()
    {
        lastMoveEnd = Stage.Clock.Now;
        jumped = inAir = false;
        isJumpLanded = true;
        End(HeroState.Attack);
        playerSpineController.EndAnimJump();
        playerSoundController?.PlayLand();
        skeletonAnimation.Squash(0.13f);
        Effects.Show(isJumpAttackLand ? "landing" : "dust", Object.WorldPosition);
        if (HeroState != HeroState.Plunge) return;
        Begin(HeroState.Landing);
        spineController.SetAnimation(1, LandingClip(), isLoop: false);
    }

    double lastPlunge = double.MinValue;

    /// <summary>Picks the landing clip. If the last plunge was only moments ago, it is a weaker one that knocks no enemy down and takes longer.</summary>
    string LandingClip()
    {
        const string Again = "air_land_again";
        const double FullPlungePause = 2.5;
        bool isFullPlunge = Stage.Clock.Now > lastPlunge + FullPlungePause;
        lastPlunge = Stage.Clock.Now;
        return isFullPlunge || !skeletonAnimation.Kind!.Has(Again) ? a_jumpAttackLand : Again;
    }

    /// <summary>Whether the hit of a landing is over and the hero is getting up.</summary>
    internal bool GetsUp => HeroState == HeroState.Landing && skeletonAnimation.Playing(1) is { Clip.HitWindows: [.., var last] } clip && clip.Time > last.To;

    /// <summary>Plays the clip for falling, running or standing.</summary>
    public void UpdateAnimJumpAfterFixedUpdate()
    {
        if (!grounded) playerSpineController.MiddleAnimJump();
        else if (isControl && inputHandler.MoveInput != 0) playerSpineController.Run();
        else playerSpineController.Idle();
    }

    public void EndJumpLand()
    {
        StopMoving();
        UpdateAnimJumpAfterFixedUpdate();
    }

    /// <summary>Called when an attack clip has ended: finishes the landing after a plunge.</summary>
    public void CheckLastAttack()
    {
        if (HeroState != HeroState.Landing) return;
        End(HeroState.Landing);
        SetSpeed(SpeedType.DefaultSpeed, 0);
        UpdateAnimJumpAfterFixedUpdate();
        StopMoving();
    }

    void StopMoving()
    {
        isJumpLanded = true;
        Velocity = MoveDir = default;
        jumped = false;
    }

    /// <summary>Throws the hero up, for example by a spring or a gust.</summary>
    public void AddThrowPlayer(Vector2 addPos)
    {
        if (isSkill) return;
        var now = Velocity;
        Velocity = new(now.X, now.Y < 0 ? addPos.Y : now.Y + addPos.Y);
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
        int beyond = Battle.Instance.IsOutOfGate(FigurePosition.X);
        if (beyond == 0) return;
        EndDash();
        UpdatePosIfOutOfGate(beyond);
    }

    Vector2 FigurePosition => transformPosAnim?.WorldPosition ?? Object.WorldPosition;

    /// <summary>X position where the last dash began.</summary>
    internal float dashStartX;

    /// <summary>Puts the hero back inside the gate, but not behind the start of the dash.</summary>
    void UpdatePosIfOutOfGate(int beyond)
    {
        const float near = 0.5f, far = 1;                  // walking ends at the same distance from a gate
        var (left, right) = (Battle.Instance.posLeftGate, Battle.Instance.posRightGate);
        Object.WorldPosition = Object.WorldPosition with
        {
            X = beyond > 0 ? Math.Clamp(dashStartX, right - far, right - near) : Math.Clamp(dashStartX, left + near, left + far),
        };
    }

    public void EndDash()
    {
        End(HeroState.Dash);
        lastMoveEnd = Stage.Clock.Now;
        DeactivateHitAreas();
        SetGravity(true);
        statPlayer.doubleDash.SetDoubleDash();
        if (!isEnemy) Battle.Instance.SetPlayerTarget();
        spineController.ClearTrack(3);
    }

    /// <summary>Turns gravity on or off. It is off during a dash, so that a dash in the air goes straight on.</summary>
    internal void SetGravity(bool falls)
    {
        rigitBody.GravityScale = falls ? 1 : 0;
        if (!falls) Velocity = default;
        skeletonAnimation.HasAfterimages = !falls || bonusSpeed > 0;
    }

    /// <summary>At the end of this update, moves the hero's object to where the clip has carried the figure, or back inside the gate.</summary>
    public void CheckOutOfGate() => isOutOfGate = true;

    protected override void OnLateUpdate()
    {
        if (!isOutOfGate || !isPlaying) return;
        if (!isEnemy) Battle.Instance.SetPlayerTarget();
        if (Battle.Instance.IsOutOfGate(positionX) is not 0 and var beyond) UpdatePosIfOutOfGate(beyond);
        else Object.WorldPosition = FigurePosition;
        inputHandler.Reset();
        MoveDir.X = 0;
        UpdateAnimJumpAfterFixedUpdate();
        isOutOfGate = false;
    }

    void ClearDash()
    {
        var place = FigurePosition;
        for (int track = 0; track <= 3; track++) spineController.ClearTrack(track);
        SetGravity(true);                                       // in case an attack has already ended the dash
        if (!inputHandler.isDash) return;
        if (Battle.Instance.IsOutOfGate(place.X) is not 0 and var beyond) UpdatePosIfOutOfGate(beyond);
        else Object.WorldPosition = place;
    }
}
