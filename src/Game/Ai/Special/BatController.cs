using System.Numerics;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>A bat in the background, which flies about at random. If it leaves the screen on one side, it comes back on the other.</summary>
public sealed class BatController : Component
{
    const float WingbeatSeconds = 0.13f, LeanDegrees = 5, OffscreenDistance = 1;

    /// <summary>Its drawings: wings up, and wings down.</summary>
    public string[] wings = [];
    /// <summary>Ends of its area; by default the edges of the screen.</summary>
    public SceneObject? pointL, pointR;
    /// <summary>Lowest and highest values for the seconds until the next change of direction, for its speed, and for its height.</summary>
    public Vector2 deltaTimeRandom = new(0.5f, 1.7f), deltaVelocityX = new(-2.4f, 2.4f), deltaVelocityY = new(-1.1f, 1.1f), heights = new(2.7f, 4.4f);

    Prop look = null!;
    Vector2 velocity;
    float nextTurn, age;

    protected override void OnCreate() => look = Object.GetInDescendants<Prop>(hidden: true)!;

    protected override void OnUpdate()
    {
        age += Time.Delta;
        if ((nextTurn -= Time.Delta) <= 0) Decide();
        if (Object.Y < heights.X && velocity.Y < 0 || Object.Y > heights.Y && velocity.Y > 0)
            velocity.Y = -velocity.Y;
        Object.Position += velocity * Time.Delta;
        look.Drawing = wings[(int)(age / WingbeatSeconds) % wings.Length];
        look.Object.Angle = -LeanDegrees * velocity.X;
    }

    void Decide()
    {
        velocity = new(RandNumber.Random(deltaVelocityX.X, deltaVelocityX.Y), RandNumber.Random(deltaVelocityY.X, deltaVelocityY.Y));
        nextTurn = RandNumber.Random(deltaTimeRandom.X, deltaTimeRandom.Y);
        float left = End(pointL, -1), right = End(pointR, 1), x = Object.WorldPosition.X;
        if (velocity.X > 0 && x > right) Object.WorldPosition = new(left, Object.WorldPosition.Y);
        else if (velocity.X < 0 && x < left) Object.WorldPosition = new(right, Object.WorldPosition.Y);
    }

    float End(SceneObject? point, int side) =>
        point?.WorldPosition.X
            ?? (Renderer.Of(Stage).Camera is { } camera
                ? camera.Object.WorldPosition.X + side * (camera.HalfWidth + OffscreenDistance) : side * float.PositiveInfinity);
}
