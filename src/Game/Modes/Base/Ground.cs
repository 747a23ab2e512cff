namespace Krelo.Modes;

/// <summary>The kinds of ground a land can have.</summary>
public enum TypeGround { Normal, Ice, Wind }

/// <summary>How the ground changes a step.</summary>
public interface IMoveEnvironment
{
    /// <summary>The factor of a step. Above 0 is to the right, for who moves and for the wind.</summary>
    float CalculateRatio(float moveSpeed, float mapSpeed);
    /// <summary>The seconds that somebody slides on after his last step.</summary>
    float Glide => 0;
}

public sealed class MoveNormal : IMoveEnvironment
{
    public float CalculateRatio(float moveSpeed, float mapSpeed) => 1;
}

/// <summary>Nobody is slower on it, and nobody stops at once.</summary>
public sealed class MoveIce : IMoveEnvironment
{
    public float CalculateRatio(float moveSpeed, float mapSpeed) => 1;
    public float Glide => 0.4f;
    /// <summary>Of its floor: who is thrown slides half as far again as elsewhere.</summary>
    public const float Friction = 0.18f;
}

/// <summary>Twice as fast with the wind, half as fast against it.</summary>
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
