using System.Numerics;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>An arrow above a target. While the target is outside the view, the arrow stays at the edge of the view and points in its direction.</summary>
public sealed class Pointer : Component
{
    const float Size = 0.62f, Height = 2.5f, TargetMargin = 0.5f, EdgeMargin = 1.8f, Swing = 0.12f, SwingSpeed = 6;

    /// <summary>What the arrow points at; null hides it.</summary>
    public SceneObject? Target { get; set; }

    SceneObject arrow = null!;

    /// <param name="order">Layer in which the arrow is drawn.</param>
    public static Pointer Make(SceneObject parent, int order) => new SceneObject("pointer", parent).Add<Pointer>(p =>
    {
        p.arrow = new("arrow", p.Object) { Scale = new(Size) };
        p.arrow.Add<Prop>(look =>
        {
            look.Drawing = "props/pointer";
            look.IsCentred = true;
            look.Order = order;
        });
        p.arrow.Hide();
    });

    protected override void OnLateUpdate()
    {
        arrow.Show(Target is { IsShownInScene: true });
        if (!arrow.IsShown) return;
        var at = Target!.WorldPosition;
        float swing = Swing * (float)Math.Sin(Stage.Clock.Now * SwingSpeed), away = 0;
        var camera = Renderer.Of(Stage).Camera;
        if (camera != null) away = at.X - camera.Object.WorldPosition.X;
        int side = camera != null && MathF.Abs(away) > camera.HalfWidth - TargetMargin ? MathF.Sign(away) : 0;
        arrow.Angle = side * 90;
        arrow.WorldPosition = side == 0 ? new(at.X, at.Y + Height + swing)
            : new(camera!.Object.WorldPosition.X + side * (camera.HalfWidth - EdgeMargin) + swing, at.Y + Height);
    }
}
