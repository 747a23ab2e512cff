using System.Numerics;

namespace Krelo.Engine;

/// <summary>The part of the world that a camera may show. Null leaves a side open.</summary>
public sealed class CameraBounds
{
    public float? Left { get; set; }
    public float? Right { get; set; }
    public float? Bottom { get; set; }
    public float? Top { get; set; }

    /// <summary>The nearest camera position that shows nothing beyond the bounds. If they are smaller than the view, they are centred horizontally, and the
    /// bottom one is kept vertically.</summary>
    internal Vector2 Clamp(Vector2 place, float halfWidth, float halfHeight)
    {
        float low = Left + halfWidth ?? float.NegativeInfinity, high = Right - halfWidth ?? float.PositiveInfinity;
        float x = low > high ? (low + high) / 2 : Math.Clamp(place.X, low, high);
        return new(x, MathF.Max(MathF.Min(place.Y, Top - halfHeight ?? float.PositiveInfinity), Bottom + halfHeight ?? float.NegativeInfinity));
    }
}
