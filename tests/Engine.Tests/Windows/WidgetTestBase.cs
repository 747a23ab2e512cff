using System.Numerics;

namespace Krelo.Engine.Tests.Windows;

/// <summary>Base class for tests of widgets: a stage with a window layer, and methods that simulate mouse and keyboard.</summary>
public abstract class WidgetTestBase : IDisposable
{
    protected readonly Stage stage = new();
    protected readonly SceneObject root;
    protected readonly Input input;

    protected WidgetTestBase()
    {
        root = new("windows");
        root.Add<ScreenRoot>();
        input = stage.Service<Input>();
    }

    public void Dispose() => stage.Dispose();

    protected void Frames(int count = 1)
    {
        for (int i = 0; i < count; i++) stage.Update();
    }

    protected void Click(float x, float y)
    {
        input.Click(new(x, y));
        Frames(3);
    }

    protected void Tap(params ReadOnlySpan<Key> keys)
    {
        foreach (var key in keys)
        {
            input.Tap(key);
            Frames(2);
        }
    }

    /// <summary>Drags from one point to another within a number of frames, and releases the pointer unless told otherwise.</summary>
    protected void Drag(Vector2 from, Vector2 to, int frames = 10, bool release = true)
    {
        input.MovePointer(from);
        input.PressPointer();
        Frames();
        for (int i = 1; i <= frames; i++)
        {
            input.MovePointer(Vector2.Lerp(from, to, i / (float)frames));
            Frames();
        }
        if (!release) return;
        input.PressPointer(false);
        Frames();
    }

    protected static float Left(Widget w) => w.Object.ToWorld(new(w.Area.X, 0)).X;
    protected static float Top(Widget w) => w.Object.ToWorld(new(0, w.Area.Y)).Y;
}
