using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>What a hero shall do now: his player's keys and buttons, or who plays in his place. A press that comes while he is busy is not forgotten.</summary>
public sealed class InputHandler
{
    public const string AttackActionName = "Attack", JumpActionName = "Jump", DashActionName = "Dash";
    public const string MoveLeft = "MoveLeft", MoveRight = "MoveRight", Horizontal = "Horizontal", Joystick = "Joystick";
    public const string SkillFirst = "Skill1", SkillSecond = "Skill2", SkillThird = "Skill3", SkillFourth = "Skill4";
    public const float TimeLastCombo = 0.5f;
    /// <summary>Seconds that a press waits for its moment. They don't count in the middle of a blow or a skill, nor for the next skill
    /// in the middle of a leap.</summary>
    const double Patience = 0.15;
    internal const int DashInput = 4;

    static readonly string[] skills = [SkillFirst, SkillSecond, SkillThird, SkillFourth];

    readonly PlayerController control;
    readonly Input input;
    double attackAsked = double.MinValue, attackPressed = double.MinValue, jumpAsked = double.MinValue, skillAsked = double.MinValue,
        wayAsked = double.MinValue, turnedFor = double.MinValue;
    int skillWanted = -1;
    float latestWay;

    public IAction dash = null!, jump = null!, attack = null!, jumpAttack = null!;
    public IAction useSkillFirst = null!, useSkillSecond = null!, useSkillThird = null!, useSkillFourth = null!;
    public Move skillMove = null!, normalMove = null!;

    public bool isCombo;
    public bool isDash => control.Doing == Doing.Dash;
    /// <summary>He lands from a leap with a blow, and can't be hurt as long as that goes on.</summary>
    public bool isLastAttack => control.Doing == Doing.Landing && !control.GetsUp;
    /// <summary>When a way was pressed for the last time.</summary>
    internal double turned = double.MinValue;
    /// <summary>Game time of the last dash and of the last press for a blow.</summary>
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

    // ---- what is asked for

    bool ByHand => !control.isEnemy;
    /// <summary>His player has the mouse in his hand, and not the keys.</summary>
    public bool IsByPointer => ByHand && input.IsByPointer;
    double Now => control.Stage.Clock.Now;

    public float MoveInput
    {
        get
        {
            float way = ByHand ? Way : 0;
            return way != 0 ? way : control.autoController is { IsAuto: true } auto ? auto.MoveInput : 0;
        }
    }

    /// <summary>Of two opposite keys the later one counts, so that a quick turn needs no pause.</summary>
    float Way
    {
        get
        {
            bool left = input.IsDown(MoveLeft), right = input.IsDown(MoveRight);
            return left && right ? latestWay : left ? -1 : right ? 1 : 0;
        }
    }

    /// <summary>Where he shall look: a short press in the middle of a blow turns him after it.</summary>
    public float FaceInput => MoveInput is not 0 and var way ? way : ByHand && wayAsked + Patience >= Now ? latestWay : 0;

    public bool IsAttack => control.autoController is { isAutoAttack: true, IsAttack: true }
        || ByHand && (input.IsDown(AttackActionName) || IsAttackPressed);

    /// <summary>A press for a blow waits to be answered: it isn't only held.</summary>
    public bool IsAttackPressed => ByHand && attackAsked + Patience >= Now;

    public bool IsJump => control.autoController is { isAutoAttack: true, IsJump: true }
        || ByHand && (input.IsDown(JumpActionName) || jumpAsked + Patience >= Now);

    /// <summary>The leap was asked for while the key for blows was only held: it goes first.</summary>
    public bool IsJumpLater => jumpAsked > attackPressed && jumpAsked + Patience >= Now;

    /// <summary>0 to 3 are the skills, 4 is the dash, -1 is nothing.</summary>
    public int SkillInput
    {
        get
        {
            if (ByHand && skillWanted >= 0 && skillAsked + Patience >= Now) return skillWanted;
            if (ByHand)
                for (int i = 0; i < skills.Length; i++)
                    if (input.IsDown(skills[i])) return i;
            return control.autoController is { SkillInput: var wish } auto && (auto.isAutoSkill || wish == DashInput) ? wish : -1;
        }
    }

    /// <summary>This skill was pressed just now, by hand: a key that is only held can wait.</summary>
    internal bool Wants(int skill) => ByHand && skillWanted == skill && skillAsked + Patience >= Now;

    /// <summary>Notes what was pressed in this update, whatever the hero is doing.</summary>
    public void Listen()
    {
        if (!ByHand) return;
        if (control.Doing is Doing.Blow or Doing.Dash)
        {
            float time = control.Stage.Clock.Delta;
            (attackAsked, jumpAsked, skillAsked, wayAsked) = (attackAsked + time, jumpAsked + time, skillAsked + time, wayAsked + time);
        }
        else if (control.isSkill || !control.grounded || control.isJumpAttackLand)
        {
            if (control.isSkill) wayAsked += control.Stage.Clock.Delta;
            if (control.isSkill || skillWanted != DashInput) skillAsked += control.Stage.Clock.Delta;
        }
        if (input.WasPressed(MoveLeft)) (latestWay, wayAsked, turned) = (-1, Now, Now);
        if (input.WasPressed(MoveRight)) (latestWay, wayAsked, turned) = (1, Now, Now);
        if (input.WasPressed(AttackActionName)) attackAsked = attackPressed = Now;
        if (input.WasPressed(JumpActionName)) jumpAsked = Now;
        for (int i = 0; i < skills.Length; i++)
            if (input.WasPressed(skills[i])) (skillWanted, skillAsked) = (i, Now);
        if (input.WasPressed(DashActionName)) (skillWanted, skillAsked) = (DashInput, Now);
    }

    /// <summary>Each press for a blow turns him once.</summary>
    internal bool AsksToTurn()
    {
        if (!IsAttackPressed || turnedFor == attackPressed) return false;
        turnedFor = attackPressed;
        return true;
    }

    /// <summary>The press for a blow waits until he has gone up to whom it means; false if that takes too long.</summary>
    internal bool AttackWaits()
    {
        const double longest = 1;
        if (Now >= attackPressed + longest) return false;
        attackAsked = Now;
        return true;
    }

    internal void AttackAnswered() => attackAsked = double.MinValue;
    internal void JumpAnswered() => jumpAsked = double.MinValue;
    internal void SkillAnswered() => skillWanted = -1;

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

    public float timeNextDash => control.Kind.DashPause;

    public bool CanDash => timeToDash + timeNextDash < Now || control.statPlayer.doubleDash.CanDash;
}
