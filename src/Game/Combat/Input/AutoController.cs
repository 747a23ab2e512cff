namespace Krelo.Combat;

public interface AutoInterface
{
    void AddAI();
    void Update(float deltaTime);
}

/// <summary>Runs the AI of a character.</summary>
public abstract class AutoController(BaseCharacterController control) : AutoInterface
{
    protected readonly BaseCharacterController control = control;
    /// <summary>Null if only the player controls the character.</summary>
    protected AIBase? _aiBase;

    /// <summary>Creates the AI that suits the character and the match.</summary>
    public abstract void AddAI();
    public abstract void Update(float deltaTime);

    /// <summary>Removes the AI.</summary>
    public virtual void RemoveAI() => _aiBase = null;
}
