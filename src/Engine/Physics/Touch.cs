using System.Numerics;

namespace Krelo.Engine;

/// <summary>Which moment of a touch is told.</summary>
public enum TouchPhase { Enter, Stay, Exit }

/// <summary>Two shapes that touch, as one of them sees it.</summary>
public readonly record struct Touch(TouchPhase Phase, Shape Mine, Shape Other)
{
    /// <summary>The object of the other shape.</summary>
    public SceneObject Object => Other.Object;
    public string Tag => Other.Object.Tag;
    public int Layer => Other.Object.Layer;
}

/// <summary>A component that is told what touches the shapes of its own object.</summary>
public interface ITouched
{
    /// <summary>Comes after the bodies have moved, once for each pair of shapes: the older pair first.</summary>
    void OnTouch(in Touch touch);
}

/// <summary>The first shape that a ray meets.</summary>
public readonly record struct RayHit(Shape Shape, Vector2 Point, Vector2 Normal, float Distance)
{
    public SceneObject Object => Shape.Object;
}
