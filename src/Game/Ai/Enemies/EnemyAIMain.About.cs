namespace Krelo.Ai;

/// <summary>What an enemy's mind is about. It is always one thing.</summary>
public enum About
{
    /// <summary>To get to where its next step can begin.</summary>
    Place,
    /// <summary>To wait or to retreat, as its step says.</summary>
    Pause,
    /// <summary>To run through the hero, or to dive.</summary>
    Charge,
    /// <summary>A strike has begun, and its end is awaited.</summary>
    Blow,
    /// <summary>Swept off its feet or stunned, it has forgotten all: when that is over a new attack begins, with its own warning.</summary>
    Nothing,
}

/// <summary>What an enemy's mind is about: here alone it is written down.</summary>
public abstract partial class EnemyAIMain
{
    public About About { get; private set; }

    public bool isAttack => About == About.Blow;
    public bool throwTarget => About == About.Charge;
    public bool lockMoveTo => About == About.Pause;

    /// <summary>The blow that it has begun, or waits to begin.</summary>
    internal StrikeTurn turn;

    protected void Think(About what)
    {
        About = what;
        if (what == About.Nothing) turn = default;
    }

    public void BreakOff()
    {
        controller.ClearStepAnim();
        controller.EndStrike();
        Think(About.Nothing);
    }

    /// <summary>It can do nothing; afterwards it begins anew.</summary>
    protected bool IsHelpless
    {
        get
        {
            if (controller.isFall || controller.isStun) return true;
            if (About == About.Nothing) RandomAttack();
            return false;
        }
    }
}
