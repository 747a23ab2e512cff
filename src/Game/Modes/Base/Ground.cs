namespace Krelo.Modes;

/// <summary>Kinds of ground that a map can have.</summary>
public enum TypeGround { Normal, Ice, Wind }

/// <summary>Effect of the ground on walking.</summary>
public interface IMoveEnvironment
{
    /// <summary>Returns the factor for a character's speed. Both speeds are positive to the right: <paramref name="moveSpeed"/> is the character's, <paramref
    /// name="mapSpeed"/> the wind's.</summary>
    float CalculateRatio(float moveSpeed, float mapSpeed);
    /// <summary>Seconds for which a character slides on after its last step.</summary>
    float SlideSeconds => 0;
}

public sealed class MoveNormal : IMoveEnvironment
{
    public float CalculateRatio(float moveSpeed, float mapSpeed) => 1;
}

/// <summary>Ice: characters walk at normal speed, but slide on when they stop.</summary>
public sealed class MoveIce : IMoveEnvironment
{
    public float CalculateRatio(float moveSpeed, float mapSpeed) => 1;
    public float SlideSeconds => 0.4f;
    /// <summary>Friction of the floor. Thrown characters slide half as far again as on normal ground.</summary>
    public const float Friction = 0.18f;
}

/// <summary>Wind: doubles the speed with the wind and halves it against the wind.</summary>
public sealed class MoveWind : IMoveEnvironment
{
    public float CalculateRatio(float moveSpeed, float mapSpeed) => mapSpeed == 0 ? 1 : moveSpeed > 0 == mapSpeed > 0 ? 2 : 0.5f;
}

public static class MoveFactory
{
    public static IMoveEnvironment GetMove(TypeGround typeGround)
    {
        switch (typeGround)
        {
            case TypeGround.Normal: return new MoveNormal();
            case TypeGround.Ice: return new MoveIce();
            case TypeGround.Wind: return new MoveWind();
        }
        Log.Error("Type move is not exist: " + typeGround);
        return new MoveNormal();
    }
}
