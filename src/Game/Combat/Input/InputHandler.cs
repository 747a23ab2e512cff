using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>What a hero should do now, by the player's input or by the AI. A press that comes while the hero is busy is buffered.</summary>
public sealed class InputHandler
{
    public const string AttackActionName = "Attack", JumpActionName = "Jump", DashActionName = "Dash";
    public const string MoveLeft = "MoveLeft", MoveRight = "MoveRight", Horizontal = "Horizontal", Joystick = "Joystick";
    public const string SkillFirst = "Skill1", SkillSecond = "Skill2", SkillThird = "Skill3", SkillFourth = "Skill4";
    public const float TimeLastCombo = 0.5f;
    /// <summary>Seconds for which a press is buffered. <see cref="BufferPresses"/> stops the time while the hero is busy.</summary>
    const double BufferTime = 0.15;
    internal const int DashInput = 4;

    static readonly string[] skills = [SkillFirst, SkillSecond, SkillThird, SkillFourth];

    readonly PlayerController control;
    readonly Input input;
    double attackBuffered = double.MinValue, attackPressed = double.MinValue, jumpBuffered = double.MinValue, skillBuffered = double.MinValue,
        directionBuffered = double.MinValue, lastTurningPress = double.MinValue;
    int bufferedSkill = -1;
    float latestDirection;
    bool isAttackByKey, isClickHeld, isAimedLater;
    Shape? target;

    public IAction dash = null!, jump = null!, attack = null!, jumpAttack = null!;
    public IAction useSkillFirst = null!, useSkillSecond = null!, useSkillThird = null!, useSkillFourth = null!;
    public Move skillMove = null!, normalMove = null!;

    public bool isCombo;
    public bool isDash => control.HeroState == HeroState.Dash;
    /// <summary>Whether the hero lands after a plunge and is still invulnerable.</summary>
    public bool isLastAttack => control.HeroState == HeroState.Landing && !control.GetsUp;
    /// <summary>Game time of the last press of a direction.</summary>
    internal double lastDirectionPress = double.MinValue;
    /// <summary>Game time of the last dash, and of the last request for an attack.</summary>
    public double timeToDash = double.MinValue, timeLastAttack;
    public int indexAnimAttack;

    public InputHandler(PlayerController hero)
    {
        control = hero;
        input = hero.Stage.Service<Input>();
        Controls.Bind(input);
        InitAction();
    }

    public static InputHandler GetInstance(PlayerController hero) => new(hero);

    void InitAction()
    {
        dash = new Dash(this, control);
        jump = new Jump(this, control);
        attack = Attack.GetInstance(this, control);
        skillMove = SkillMove.GetInstance(this, control);
        normalMove = NormalMove.GetInstance(this, control);
        jumpAttack = JumpAttack.GetInstance(this, control);
        useSkillFirst = UseSkill.GetInstance(0, this, control);
        useSkillSecond = UseSkill.GetInstance(1, this, control);
        useSkillThird = UseSkill.GetInstance(2, this, control);
        useSkillFourth = UseSkill.GetInstance(3, this, control);
    }

    public void Reset() => isCombo = false;

    // ---- requested actions

    bool IsPlayerControlled => !control.isEnemy;
    /// <summary>Whether the player attacks with the mouse and not with a key.</summary>
    public bool IsByPointer => IsPlayerControlled && input.IsByPointer && !isAttackByKey;
    double Now => control.Stage.Clock.Now;

    public float MoveInput
    {
        get
        {
            float way = IsPlayerControlled ? HeldDirection : 0;
            return way != 0 ? way : control.autoController is { IsAuto: true } auto ? auto.MoveInput : 0;
        }
    }

    /// <summary>Of two opposite keys the later one counts, so that a quick turn needs no pause.</summary>
    internal float HeldDirection
    {
        get
        {
            bool left = input.IsDown(MoveLeft), right = input.IsDown(MoveRight);
            return left && right ? latestDirection : left ? -1 : right ? 1 : 0;
        }
    }

    /// <summary>Direction in which the hero should face. A short press during an attack turns the hero after it.</summary>
    public float FaceInput => MoveInput is not 0 and var way ? way : IsPlayerControlled && directionBuffered + BufferTime >= Now ? latestDirection : 0;

    /// <summary>Direction of the next attack or skill. Keys walk, clicks aim: a clicked target comes before the keys.</summary>
    public float AimInput => ClickedTarget is { Bounds: var body } ? body.Centre.X < control.positionX ? -1 : 1 : FaceInput;

    /// <summary>The enemy or thing, such as a jar, that the player has clicked. It belongs to the attack that the click starts, and ends with it.</summary>
    internal Shape? ClickedTarget => target is { IsActive: true } && CharacterLookup.Of(target.Object) is not { isDead: true } ? target : null;
    internal Shape? ClickedThing => ClickedTarget is { Object.Tag: "Trap" } thing ? thing : null;

    public bool IsAttack => control.autoController is { isAutoAttack: true, IsAttack: true }
        || IsPlayerControlled && (input.IsDown(AttackActionName) || isClickHeld || IsAttackPressed);

    /// <summary>Whether a press of attack is buffered. False if the button is only held.</summary>
    public bool IsAttackPressed => IsPlayerControlled && attackBuffered + BufferTime >= Now;

    public bool IsJump => control.autoController is { isAutoAttack: true, IsJump: true }
        || IsPlayerControlled && (input.IsDown(JumpActionName) || jumpBuffered + BufferTime >= Now);

    /// <summary>Whether a buffered jump comes before an attack: if it was pressed later, even if attack is still held. By mouse always, because the next click
    /// comes soon.</summary>
    public bool IsJumpFirst => (jumpBuffered > attackPressed || !isAttackByKey) && jumpBuffered + BufferTime >= Now;

    /// <summary>Requested action: 0 to 3 are the skills, 4 is the dash, -1 is none.</summary>
    public int SkillInput
    {
        get
        {
            if (IsPlayerControlled && bufferedSkill >= 0 && skillBuffered + BufferTime >= Now)
                return bufferedSkill;
            if (IsPlayerControlled)
                for (int i = 0; i < skills.Length; i++)
                    if (input.IsDown(skills[i])) return i;
            return control.autoController is { SkillInput: var wish } auto && (auto.isAutoSkill || wish == DashInput) ? wish : -1;
        }
    }

    /// <summary>Whether the player has just pressed this skill. False if the key is only held.</summary>
    internal bool WasSkillPressed(int skill) => IsPlayerControlled && bufferedSkill == skill && skillBuffered + BufferTime >= Now;

    /// <summary>Buffers the presses of this update. Must be called in every update in which the hero can be controlled, whatever he is doing.</summary>
    public void BufferPresses()
    {
        if (!IsPlayerControlled) return;
        BufferDirections();
        if (control.HeroState is HeroState.Attack or HeroState.Dash)
        {
            float time = control.Stage.Clock.Delta;
            attackBuffered += time;
            jumpBuffered += time;
            skillBuffered += time;
        }
        else if (control.isSkill || (!control.grounded || control.isJumpAttackLand) && bufferedSkill != DashInput) skillBuffered += control.Stage.Clock.Delta;
        if (input.WasPressed(AttackActionName)) PressAttack(at: null, byKey: !input.PointerPressed);
        else if (control.HeroState != HeroState.Attack && !control.isJumpAttackLand) EndClick();
        if (input.WasPressed(JumpActionName)) jumpBuffered = Now;
        for (int i = 0; i < skills.Length; i++)
            if (input.WasPressed(skills[i]))
            {
                bufferedSkill = i;
                skillBuffered = Now;
                if (input.PointerPressed) isAttackByKey = false;
            }
        if (input.WasPressed(DashActionName)) { bufferedSkill = DashInput; skillBuffered = Now; }
    }

    /// <summary>Buffers only the directions. While the hero channels a skill, other presses would take effect much too late.</summary>
    internal void BufferDirections()
    {
        if (!IsPlayerControlled) return;
        bool canTurnLater = control.HeroState is HeroState.Attack or HeroState.Dash || control.isSkill || control.isStun || control.isFreeze;
        if (canTurnLater) directionBuffered += control.Stage.Clock.Delta;
        if (input.WasPressed(MoveLeft)) Face(-1);
        if (input.WasPressed(MoveRight)) Face(1);
        if (HeldDirection is not 0 and var held) latestDirection = held;       // of two held keys, the later one may have been released
    }

    void Face(int way)
    {
        latestDirection = way;
        directionBuffered = lastDirectionPress = Now;
    }

    /// <summary>Attacks until the click is released.</summary>
    /// <param name="at">The clicked enemy or thing, if any.</param>
    /// <param name="side">Side of the hero on which the click was: -1 is left, 1 is right, 0 is neither. Without a target, a hero who stands turns there.</param>
    internal void Click(Shape? at, int side)
    {
        if (at == null && side != 0 && HeldDirection == 0) Face(side);
        PressAttack(at, byKey: false);
        isClickHeld = true;
    }

    internal void ReleaseClick() => isClickHeld = false;

    /// <summary>Called when an attack has ended: its target ends with it, unless the player still holds the click or has clicked again.</summary>
    internal void EndClick()
    {
        if (!IsAttackPressed && !isClickHeld) target = null;
    }

    /// <summary>Whether a held click aims at whoever is under the pointer now, because nothing was clicked, or that has gone.</summary>
    internal bool AimsAtPointer => isClickHeld && !isAttackByKey && (isAimedLater || ClickedTarget == null);

    /// <summary>Aims a held click at another enemy, or at none.</summary>
    internal void Aim(Shape? at)
    {
        target = at;
        isAimedLater = true;
    }

    void PressAttack(Shape? at, bool byKey)
    {
        attackBuffered = attackPressed = Now;
        target = at;
        isAimedLater = false;
        isAttackByKey = byKey;
    }

    /// <summary>Called when a skill begins. It goes to a clicked enemy, but not to a thing.</summary>
    internal void ClearClickedThing()
    {
        if (ClickedThing != null) target = null;
    }

    /// <summary>Returns true once for each press of attack.</summary>
    internal bool IsNewAttackPress()
    {
        if (!IsAttackPressed || lastTurningPress == attackPressed) return false;
        lastTurningPress = attackPressed;
        return true;
    }

    /// <summary>Keeps a press of attack buffered while the hero walks up to the target. Returns false if that takes too long.</summary>
    internal bool KeepAttackBuffered()
    {
        const double longest = 1.3;
        if (Now >= attackPressed + longest) return false;
        attackBuffered = Now;
        return true;
    }

    internal void ClearDirectionPress() => directionBuffered = double.MinValue;
    internal void ClearAttackPress() => attackBuffered = double.MinValue;
    internal void ClearJumpPress() => jumpBuffered = double.MinValue;
    internal void ClearSkillPress() => bufferedSkill = -1;

    // ---- skills and dash

    public void Update()
    {
        switch (SkillInput)
        {
            case 0: useSkillFirst.Execute(); break;
            case 1: useSkillSecond.Execute(); break;
            case 2: useSkillThird.Execute(); break;
            case 3: useSkillFourth.Execute(); break;
            case DashInput: dash.Execute(); break;
        }
    }

    public float timeNextDash => control.Kind.DashCooldown;

    public bool CanDash => timeToDash + timeNextDash < Now || control.statPlayer.doubleDash.CanDash;
}
