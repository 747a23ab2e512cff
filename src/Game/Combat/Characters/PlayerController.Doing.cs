namespace Krelo.Combat;

/// <summary>State of a hero; there is always exactly one.</summary>
public enum HeroState
{
    /// <summary>The hero stands, walks, jumps or falls, and can start any action.</summary>
    Nothing,
    Entrance,
    Attack,
    /// <summary>Plunge: an attack out of a jump that lasts until the hero lands. Landing: its end on the ground, during which the hero is invulnerable until
    /// getting up.</summary>
    Plunge, Landing,
    Dash,
    Skill,
    /// <summary>The looping part of a skill. The hero can walk during SkillLoop, but can't be controlled during Channelling.</summary>
    SkillLoop, Channelling,
}

/// <summary>The state machine of a hero; only this file changes the state.</summary>
public partial class PlayerController
{
    public HeroState HeroState { get; private set; }

    public override bool isControl { get => field && HeroState != HeroState.Channelling; set; }
    public override bool isAttack { get => HeroState != HeroState.Nothing; set => throw new InvalidOperationException("A hero is told what he begins."); }
    public bool isSkill => HeroState == HeroState.Skill || isSkillLoop;
    public bool isSkillLoop => HeroState is HeroState.SkillLoop or HeroState.Channelling;
    /// <summary>Whether the hero can be hit during the running skill.</summary>
    bool IsOpen => HeroState == HeroState.SkillLoop && Kind.IsVulnerableInLoops && !Battle.Instance.IsFightingMode;
    public bool isJumpAttackLand => HeroState is HeroState.Plunge or HeroState.Landing;

    /// <summary>Switches to another state. For a stunned, frozen or dead hero, that is always <see cref="HeroState.Nothing"/>.</summary>
    public void Begin(HeroState state)
    {
        HeroState = isStun || isFreeze || isDead ? HeroState.Nothing : state;
        if (!isSkill) isDamageFall = false;
    }

    /// <summary>Ends a state, unless the hero has already switched to another one.</summary>
    public void End(HeroState state, HeroState next = HeroState.Nothing)
    {
        if (HeroState == state) Begin(next);
    }
}
