using Krelo.Profile;

namespace Krelo.Combat;

/// <summary>An AI that controls its hero by the same inputs as a player.</summary>
public abstract class InputAI : AIBase
{
    /// <summary>Requested action: 0 to 3 are the skills, 4 is the dash, -1 is none.</summary>
    public int skillInput = -1;
    /// <summary>Requested direction: -1 is left, 1 is right.</summary>
    public float moveInput;
    public bool isJump, isAttack;

    /// <summary>Clears all requests.</summary>
    public void Reset()
    {
        skillInput = -1;
        moveInput = 0;
        isJump = false;
        isAttack = false;
    }
}

/// <summary>Auto: lets the AI play a hero. Attacks and skills are switched on separately.</summary>
public abstract class AutoPlayerController(PlayerController hero) : AutoController(hero)
{
    bool attacks, skills;

    public InputAI? aiBase { get => _aiBase as InputAI; set => _aiBase = value; }
    public PlayerController player => (PlayerController)control;

    public static AutoPlayerController GetInstance(PlayerController hero)
    {
        var auto = hero.Kind.MakeAutoPlayer(hero);
        auto.AddAI();
        return auto;
    }

    // ---- switches

    public bool isAutoAttack { get => attacks; set => Switch(value, skills); }
    public bool isAutoSkill { get => skills; set => Switch(attacks, value); }
    public bool IsAuto => attacks || skills;

    /// <summary>Whether the AI plays for the player and therefore holds back: it wins stages that are easy for the hero, but leaves new ones to the player. All
    /// other AIs play as well as they can.</summary>
    public bool IsAssisting { get; private set; }

    public void SetAutoPlayer(bool isAuto)
    {
        IsAssisting = false;
        Switch(isAuto, isAuto);
    }

    /// <summary>Applies the player's settings for Auto.</summary>
    public void CheckAutoPlayer()
    {
        IsAssisting = true;
        Switch(GameManager.Instance.isActivedAutoAttack, GameManager.Instance.isActivedAutoSkill);
    }
    [PublicApi] public void ActiveAutoAttack(bool active) => isAutoAttack = active;
    [PublicApi] public void ActiveAutoSkill(bool active) => isAutoSkill = active;

    /// <summary>Without any switch on, all requests are cleared, even a dash that hasn't begun yet.</summary>
    void Switch(bool attack, bool skill)
    {
        attacks = attack;
        skills = skill;
        if (!IsAuto) aiBase?.Reset();
    }

    // ---- requests of the AI

    public override void Update(float deltaTime)
    {
        if (!IsAuto || aiBase is not { } mind) return;
        mind.Reset();
        mind.UpdateAI(deltaTime);
    }

    public bool IsJump => aiBase is { isJump: true };
    public bool IsAttack => aiBase is { isAttack: true };
    /// <summary>Requested direction. While the hero is confused it is swapped, so that the hero still goes where the AI wants.</summary>
    public float MoveInput => aiBase is not { } mind ? 0 : player.buffController.IsConfused ? -mind.moveInput : mind.moveInput;
    public int SkillInput => aiBase?.skillInput ?? -1;
}
