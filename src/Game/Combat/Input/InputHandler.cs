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
    /// <summary>Seconds for which a click counts once its attack has begun: until the attack is over, and for a skill that follows at once.</summary>
    const double AimTime = 0.6;
    internal const int DashInput = 4;

    static readonly string[] skills = [SkillFirst, SkillSecond, SkillThird, SkillFourth];

    readonly PlayerController control;
    readonly Input input;
    double attackBuffered = double.MinValue, attackPressed = double.MinValue, jumpBuffered = double.MinValue, skillBuffered = double.MinValue,
        directionBuffered = double.MinValue, lastTurningPress = double.MinValue;
    int bufferedSkill = -1;
    float latestDirection;
    bool wasAttackKey;

    public IAction dash = null!, jump = null!, attack = null!, jumpAttack = null!;
    public IAction useSkillFirst = null!, useSkillSecond = null!, useSkillThird = null!, useSkillFourth = null!;
    public Move skillMove = null!, normalMove = null!;

    public bool isCombo;
    public bool isDash => control.HeroState == HeroState.Dash;
    /// <summary>Whether the hero lands after a plunge and is still invulnerable.</summary>
    public bool isLastAttack => control.HeroState == HeroState.Landing && !control.GetsUp;
    /// <summary>Game time of the last press of a direction.</summary>
    internal double lastDirectionPress = double.MinValue;
    /// <summary>The latest click in the field: its time, the clicked enemy or thing (such as a jar), and the side of the hero.</summary>
    (double Time, Shape? Target, int Side) click = (double.MinValue, null, 0);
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
    public bool IsByPointer => IsPlayerControlled && input.IsByPointer && !wasAttackKey;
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

    /// <summary>Direction of the next attack or skill: that of the clicked target, else of the keys, else the side of the click.</summary>
    public float AimInput => ClickedTarget is { Bounds: var body } && (ClickedThing == null || IsAttack) ? body.Centre.X < control.positionX ? -1 : 1
        : FaceInput is not 0 and var way ? way : IsClicked && IsAttackPressed ? click.Side : 0;

    /// <summary>Whether the latest press of attack was a click in the field a moment ago. The key of the attack follows the click in the next update.</summary>
    bool IsClicked => attackPressed <= click.Time + BufferTime && Now < click.Time + AimTime;

    /// <summary>The enemy or thing that the player has clicked. Held directions don't turn the attack on it. A skill that follows at once goes to an enemy as
    /// well, but not to a thing.</summary>
    internal Shape? ClickedTarget =>
        IsClicked && click.Target is { IsActive: true } target && CharacterLookup.Of(target.Object) is not { isDead: true } ? target : null;
    internal Shape? ClickedThing => ClickedTarget is { Object.Tag: "Trap" } thing ? thing : null;

    public bool IsAttack => control.autoController is { isAutoAttack: true, IsAttack: true }
        || IsPlayerControlled && (input.IsDown(AttackActionName) || IsAttackPressed);

    /// <summary>Whether a press of attack is buffered. False if the button is only held.</summary>
    public bool IsAttackPressed => IsPlayerControlled && attackBuffered + BufferTime >= Now;

    public bool IsJump => control.autoController is { isAutoAttack: true, IsJump: true }
        || IsPlayerControlled && (input.IsDown(JumpActionName) || jumpBuffered + BufferTime >= Now);

    /// <summary>Whether jump was pressed after attack. The jump then comes first, even if attack is still held.</summary>
    public bool IsJumpLater => jumpBuffered > attackPressed && jumpBuffered + BufferTime >= Now;

    /// <summary>Requested action: 0 to 3 are the skills, 4 is the dash, -1 is none.</summary>
    public int SkillInput
    {
        get
        {
            if (IsPlayerControlled && bufferedSkill >= 0 && skillBuffered + BufferTime >= Now) return bufferedSkill;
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
        if (input.WasPressed(AttackActionName))
        {
            attackBuffered = attackPressed = Now;
            wasAttackKey = !input.PointerDown && !input.PointerReleased;          // a button on the screen also presses the key
        }
        else if (IsClicked && (IsAttackPressed || input.PointerDown && input.IsDown(AttackActionName))) click = (Now, ClickedTarget, click.Side);
        if (input.WasPressed(JumpActionName)) jumpBuffered = Now;
        for (int i = 0; i < skills.Length; i++)
            if (input.WasPressed(skills[i]))
            {
                bufferedSkill = i;
                skillBuffered = Now;
                if (input.PointerDown || input.PointerReleased) wasAttackKey = false;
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

    /// <summary>Aims the next attack at a target, or at a side of the hero: -1 is left, 1 is right, 0 is neither.</summary>
    internal void Click(Shape? target, int side) => click = (Now, target, side);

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
