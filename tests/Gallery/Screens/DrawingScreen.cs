using System.Numerics;
using Krelo.Engine;

namespace Krelo.Gallery;

/// <summary>A screen that shows one drawing.</summary>
static class DrawingScreen
{
    /// <summary>Draws with a given function, in screen units.</summary>
    public sealed class Sheet : VisibleComponent
    {
        public Action<Painter, Matrix3x2> Paint = (_, _) => { };
        public override void Draw(Painter painter, in Matrix3x2 transform) => Paint(painter, transform);
    }

    public static SceneObject Show(Action<Painter, Matrix3x2> paint)
    {
        var screen = new SceneObject("screen");
        screen.Add<ScreenRoot>();
        new SceneObject("sheet", screen).Add<Sheet>(s => s.Paint = paint);
        return screen;
    }
}
