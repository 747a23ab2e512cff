using System.Numerics;

namespace Krelo.Engine;

/// <summary>Helpers for angles in degrees, as objects and figures have them.</summary>
public static class Angles
{
    /// <summary>Factors between degrees and radians.</summary>
    public const float ToRadians = MathF.PI / 180, ToDegrees = 180 / MathF.PI;

    /// <summary>The same rotation, from -180 to 180 degrees.</summary>
    public static float Normalize(float degrees) => degrees - 360 * MathF.Round(degrees / 360);

    /// <summary>The direction of a vector, from -180 to 180 degrees.</summary>
    public static float Of(Vector2 way) => MathF.Atan2(way.Y, way.X) * ToDegrees;
}
