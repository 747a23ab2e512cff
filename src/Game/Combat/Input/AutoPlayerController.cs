using Krelo.Profile;

namespace Krelo.Combat;

/// <summary>A mind that asks its hero for something, as a player's keys do.</summary>
public abstract class AskingAI : AIBase
{
    /// <summary>0 to 3 are the skills, 4 is the dash, -1 is nothing.</summary>
    public int skillInput = -1;
    /// <summary>-1 is to the left, 1 to the right.</summary>
    public float moveInput;
    public bool isJump, isAttack;

    /// <summary>Takes back what was asked for.</summary>
    public void Reset() => (skillInput, moveInput, isJump, isAttack) = (-1, 0, false, false);
}

/// <summary>Plays a hero in the player's place, as far as it is switched on.</summary>
public abstract class AutoPlayerController(PlayerController hero) : AutoController(hero)
{
    bool attacks, skills;

    public AskingAI? aiBase { get => _aiBase as AskingAI; set => _aiBase = value; }
    public PlayerController player => (PlayerController)control;

    public static AutoPlayerController GetInstance(PlayerController hero)
    {
        var auto = hero.Kind.MakeAutoPlayer(hero);
        auto.AddAI();
        return auto;
    }

    // ---- the switches

    public bool isAutoAttack { get => attacks; set => Switch(value, skills); }
    public bool isAutoSkill { get => skills; set => Switch(attacks, value); }
    public bool IsAuto => attacks || skills;

    /// <summary>It plays in the player's place, and only helps him: what is new is his. Everybody else plays as well as he can.</summary>
    public bool Helps { get; private set; }

    public void SetAutoPlayer(bool isAuto)
    {
        Helps = false;
        Switch(isAuto, isAuto);
    }

    /// <summary>As the player has set it for all matches.</summary>
    public void CheckAutoPlayer()
    {
        Helps = true;
        Switch(GameManager.Instance.isActivedAutoAttack, GameManager.Instance.isActivedAutoSkill);
    }
    [Offered] public void ActiveAutoAttack(bool active) => isAutoAttack = active;
    [Offered] public void ActiveAutoSkill(bool active) => isAutoSkill = active;

    /// <summary>Whoever is switched off wants nothing any more, not even the dash that he was about to make.</summary>
    void Switch(bool attack, bool skill)
    {
        (attacks, skills) = (attack, skill);
        if (!IsAuto) aiBase?.Reset();
    }

    // ---- what it wants

    public override void Update(float deltaTime)
    {
        if (!IsAuto || aiBase is not { } mind) return;
        mind.Reset();
        mind.UpdateAI(deltaTime);
    }

    public bool IsJump => aiBase is { isJump: true };
    public bool IsAttack => aiBase is { isAttack: true };
    /// <summary>Who is dizzy goes the wrong way; this one knows it, and turns it round.</summary>
    public float MoveInput => aiBase is not { } mind ? 0 : player.buffController.IsConfused ? -mind.moveInput : mind.moveInput;
    public int SkillInput => aiBase?.skillInput ?? -1;
}
