using System.Numerics;

namespace Krelo.Engine;

/// <summary>The phase of a touch that is reported.</summary>
public enum TouchPhase { Enter, Stay, Exit }

/// <summary>Two shapes that touch, from the point of view of one of them.</summary>
public readonly record struct Touch(TouchPhase Phase, Shape Mine, Shape Other)
{
    /// <summary>The object of the other shape.</summary>
    public SceneObject Object => Other.Object;
    public string Tag => Other.Object.Tag;
    public int Layer => Other.Object.Layer;
}

/// <summary>A component that is notified when something touches the shapes of its object.</summary>
public interface ITouchListener
{
    /// <summary>Called in each physics step after the bodies have moved, once for each pair of shapes, oldest pair first.</summary>
    void OnTouch(in Touch touch);
}

/// <summary>The first shape that a ray hits.</summary>
public readonly record struct RayHit(Shape Shape, Vector2 Point, Vector2 Normal, float Distance)
{
    public SceneObject Object => Shape.Object;
}
