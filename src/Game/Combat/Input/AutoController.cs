namespace Krelo.Combat;

public interface AutoInterface
{
    void AddAI();
    void Update(float deltaTime);
}

/// <summary>Runs the mind of a fighter, once an update.</summary>
public abstract class AutoController(BaseCharacterController control) : AutoInterface
{
    protected readonly BaseCharacterController control = control;
    /// <summary>Null if nobody but the player decides.</summary>
    protected AIBase? _aiBase;

    /// <summary>Gives it the mind that suits the fighter and the match.</summary>
    public abstract void AddAI();
    public abstract void Update(float deltaTime);

    /// <summary>From now on it wants nothing.</summary>
    public virtual void RemoveAI() => _aiBase = null;
}
