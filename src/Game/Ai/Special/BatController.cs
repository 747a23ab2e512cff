using System.Numerics;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>A bat. It flies about as it likes, and whoever has seen it leave on one side sees it come back on the other. It has
/// nothing to do with anybody.</summary>
public sealed class BatController : Component
{
    const float Flaps = 0.13f, Leans = 5, Beyond = 1;

    /// <summary>Its drawings: wings up, wings down.</summary>
    public string[] wings = [];
    /// <summary>The ends of its way; without them, those of the picture.</summary>
    public SceneObject? pointL, pointR;
    /// <summary>How long it keeps to one way, and how fast that may be. It never flies lower or higher than this.</summary>
    public Vector2 deltaTimeRandom = new(0.5f, 1.7f), deltaVelocityX = new(-2.4f, 2.4f), deltaVelocityY = new(-1.1f, 1.1f), heights = new(2.7f, 4.4f);

    Prop look = null!;
    Vector2 velocity;
    float keeps, age;

    protected override void OnCreate() => look = Object.GetBelow<Prop>(true)!;

    protected override void OnUpdate()
    {
        age += Time.Delta;
        if ((keeps -= Time.Delta) <= 0) Decide();
        if (Object.Y < heights.X && velocity.Y < 0 || Object.Y > heights.Y && velocity.Y > 0) velocity.Y = -velocity.Y;
        Object.Position += velocity * Time.Delta;
        look.Drawing = wings[(int)(age / Flaps) % wings.Length];
        look.Object.Angle = -Leans * velocity.X;
    }

    void Decide()
    {
        velocity = new(RandNumber.Random(deltaVelocityX.X, deltaVelocityX.Y), RandNumber.Random(deltaVelocityY.X, deltaVelocityY.Y));
        keeps = RandNumber.Random(deltaTimeRandom.X, deltaTimeRandom.Y);
        float left = End(pointL, -1), right = End(pointR, 1), x = Object.WorldPosition.X;
        if (velocity.X > 0 && x > right) Object.WorldPosition = new(left, Object.WorldPosition.Y);
        else if (velocity.X < 0 && x < left) Object.WorldPosition = new(right, Object.WorldPosition.Y);
    }

    float End(SceneObject? point, int side) =>
        point?.WorldPosition.X
            ?? (Renderer.Of(Stage).Camera is { } camera ? camera.Object.WorldPosition.X + side * (camera.HalfWidth + Beyond) : side * float.PositiveInfinity);
}
