using System.Numerics;
using Krelo.Engine;

namespace Krelo.Spare;

/// <summary>Arranges the children of its object in a ring around the first one.</summary>
public sealed class FixedPositionSkill : Component
{
    public float radian = 10, scale = 1;
    /// <summary>Start of the ring, in degrees: 90 is at the top. It continues to the left.</summary>
    public float angleStart = 90;
    /// <summary>Continues to the right instead.</summary>
    public bool deriction;

    public void Fix()
    {
        var things = Object.Children;
        if (things.Count < 2) return;
        int step = 360 / (things.Count - 1) * (deriction ? -1 : 1);
        for (int i = 1; i < things.Count; i++)
        {
            var (sin, cos) = MathF.SinCos((angleStart + step * (i - 1)) * Angles.ToRadians);
            things[i].Position = new Vector2(cos, -sin) * radian;
            things[i].Scale = new(scale);
        }
    }
}
