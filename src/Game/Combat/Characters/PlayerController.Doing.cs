namespace Krelo.Combat;

/// <summary>What a hero is busy with. It is always one thing.</summary>
public enum Doing
{
    /// <summary>He stands, walks, leaps or falls, and can begin anything.</summary>
    Nothing,
    Entrance,
    Blow,
    /// <summary>A blow out of a leap that goes on until he lands, and its end on the ground: he can't be hurt until he gets up.</summary>
    Plunge, Landing,
    Dash,
    Skill,
    /// <summary>The part of a skill that goes on for a while: he can walk with it, or is lost in it and hears nobody.</summary>
    SkillLoop, Trance,
}

/// <summary>What a hero is doing: here alone it is written down.</summary>
public partial class PlayerController
{
    public Doing Doing { get; private set; }

    public override bool isControl { get => field && Doing != Doing.Trance; set; }
    public override bool isAttack { get => Doing != Doing.Nothing; set => throw new InvalidOperationException("A hero is told what he begins."); }
    public bool isSkill => Doing == Doing.Skill || isSkillLoop;
    public bool isSkillLoop => Doing is Doing.SkillLoop or Doing.Trance;
    /// <summary>He can be struck in the middle of a skill.</summary>
    bool IsOpen => Doing == Doing.SkillLoop && Kind.IsOpenInLoops && !Battle.Instance.IsFightingMode;
    public bool isJumpAttackLand => Doing is Doing.Plunge or Doing.Landing;

    /// <summary>Whatever he was doing is over. Whoever is stunned, frozen or dead does nothing.</summary>
    public void Begin(Doing what)
    {
        Doing = isStun || isFreeze || isDead ? Doing.Nothing : what;
        if (!isSkill) isDamageFall = false;
    }

    /// <summary>It is over, unless he has begun something else meanwhile.</summary>
    public void End(Doing what, Doing next = Doing.Nothing)
    {
        if (Doing == what) Begin(next);
    }
}
