namespace Krelo.Combat;

/// <summary>State of a hero; there is always exactly one.</summary>
public enum Doing
{
    /// <summary>The hero stands, walks, jumps or falls, and can start any action.</summary>
    Nothing,
    Entrance,
    Blow,
    /// <summary>Plunge: an attack out of a jump that lasts until the hero lands. Landing: its end on the ground, during which the hero is invulnerable until
    /// getting up.</summary>
    Plunge, Landing,
    Dash,
    Skill,
    /// <summary>The looping part of a skill. The hero can walk during SkillLoop, but can't be controlled during Trance.</summary>
    SkillLoop, Trance,
}

/// <summary>The state machine of a hero; only this file changes the state.</summary>
public partial class PlayerController
{
    public Doing Doing { get; private set; }

    public override bool isControl { get => field && Doing != Doing.Trance; set; }
    public override bool isAttack { get => Doing != Doing.Nothing; set => throw new InvalidOperationException("A hero is told what he begins."); }
    public bool isSkill => Doing == Doing.Skill || isSkillLoop;
    public bool isSkillLoop => Doing is Doing.SkillLoop or Doing.Trance;
    /// <summary>Whether the hero can be hit during the running skill.</summary>
    bool IsOpen => Doing == Doing.SkillLoop && Kind.IsOpenInLoops && !Battle.Instance.IsFightingMode;
    public bool isJumpAttackLand => Doing is Doing.Plunge or Doing.Landing;

    /// <summary>Switches to another state. For a stunned, frozen or dead hero, that is always <see cref="Doing.Nothing"/>.</summary>
    public void Begin(Doing what)
    {
        Doing = isStun || isFreeze || isDead ? Doing.Nothing : what;
        if (!isSkill) isDamageFall = false;
    }

    /// <summary>Ends a state, unless the hero has already switched to another one.</summary>
    public void End(Doing what, Doing next = Doing.Nothing)
    {
        if (Doing == what) Begin(next);
    }
}
