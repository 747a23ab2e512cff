using System.Numerics;

namespace Krelo.Engine;

/// <summary>Renders a stage: the world as its camera sees it, then the windows in front.</summary>
public sealed class Renderer
{
    const float NearestDepth = -50;                                // objects with a smaller depth are behind the camera

    readonly List<VisibleComponent> world = [];
    readonly List<ScreenRoot> roots = [];
    readonly List<(long Key, int Entry)> order = [];
    Stage stage = null!;

    public static Renderer Of(Stage stage)
    {
        var renderer = stage.Service<Renderer>();
        if (renderer.stage == null)
        {
            renderer.stage = stage;
            stage.FrameEnding += renderer.StorePositions;
        }
        return renderer;
    }

    public Camera? Camera { get; internal set; }
    /// <summary>The colour behind everything.</summary>
    public Colour Background { get; set; } = "#f7ead0";

    /// <summary>The window layers, from back to front.</summary>
    public IReadOnlyList<ScreenRoot> Roots => roots;

    /// <summary>All visible components of the world, unsorted.</summary>
    internal IReadOnlyList<VisibleComponent> World => world;

    internal void Add(VisibleComponent drawn)
    {
        if (drawn.Object.GetInAncestors<ScreenRoot>() == null) world.Add(drawn);
    }

    internal void Remove(VisibleComponent drawn) => world.Remove(drawn);

    internal void Add(ScreenRoot root)
    {
        int before = roots.FindIndex(r => r.Order > root.Order);
        roots.Insert(before < 0 ? roots.Count : before, root);
    }

    /// <summary>Called when a visible object gets another parent, because it may have moved from the world into a window or back.</summary>
    internal void Moved(SceneObject thing, bool wasInWindow)
    {
        bool inWindow = thing.GetInAncestors<ScreenRoot>() != null;
        if (inWindow != wasInWindow) AddAgain(thing);
        if (inWindow) Widget.FitAll(thing);
    }

    void AddAgain(SceneObject thing)
    {
        foreach (var component in thing.Components)
        {
            if (component is not VisibleComponent { IsActive: true } drawn) continue;
            Remove(drawn);
            Add(drawn);
        }
        foreach (var child in thing.Children) AddAgain(child);
    }

    internal void Remove(ScreenRoot root) => roots.Remove(root);

    void StorePositions()
    {
        foreach (var drawn in world) drawn.StorePosition(stage.Clock.Frame);
        Camera?.StorePosition(stage.Clock.Frame);
    }

    /// <summary>Renders a frame. Repeats it if sprites had to be painted first, so the Draw methods of components must not change any state.</summary>
    public void Draw(Painter painter)
    {
        const int Most = 4;
        for (int tries = 1; !TryDraw(painter, tries == Most) && tries < Most; tries++) { }
    }

    bool TryDraw(Painter painter, bool isLast)
    {
        var screen = stage.Service<Screen>();
        painter.Begin(screen, Background);
        if (Camera is { IsDestroyed: false } camera)
        {
            var view = VisibleComponent.PixelsToWorld;
            var look = camera.View(camera.InterpolatedPosition(stage.Clock.Interpolation));
            Sort();
            bool land = painter.SeparatesRotated = true;
            foreach (var (_, entry) in order)
            {
                var drawn = world[entry];
                if (drawn is LandLayer != land)
                {
                    land = !land;
                    painter.BeginNewCalls();
                    painter.SeparatesRotated = land;
                }
                Draw(drawn, painter, view * drawn.Place(stage.Clock.Interpolation) * look);
            }
        }
        painter.BeginNewCalls();
        painter.SeparatesRotated = false;
        foreach (var root in roots) Walk(root.Object, painter);
        return painter.End(isLast);
    }

    void Sort()
    {
        order.Clear();
        for (int i = 0; i < world.Count; i++)
        {
            // drawing layer first, then depth (far to near), then the order in which the components were shown
            float away = world[i].Object.WorldDepth;
            if (away < NearestDepth) continue;
            int depth = (int)Math.Clamp(away * -1000, -1e9f, 1e9f);
            order.Add(((long)world[i].Order << 48 | (long)(uint)(depth + int.MaxValue / 2) << 16 | (uint)(i & 0xffff), i));
        }
        order.Sort(static (a, b) => a.Key.CompareTo(b.Key));
    }

    /// <summary>Draws a component. If that fails, logs the error, and the other components are still drawn.</summary>
    void Draw(VisibleComponent drawn, Painter painter, in Matrix3x2 transform)
    {
        int marks = painter.StateCount;
        painter.Recorder?.BeginComponent(drawn);
        try { drawn.Draw(painter, transform); }
        catch (Exception error)
        {
            painter.Restore(marks);
            stage.ErrorGuard.LogOnce($"Drawing {drawn.GetType().Name} of {drawn.Object}", error);
        }
    }

    void Walk(SceneObject thing, Painter painter)
    {
        if (!thing.IsShown || thing.IsDestroyed) return;
        var components = thing.Components;
        int marks = painter.StateCount;
        for (int i = 0; i < components.Count; i++)
            if (components[i] is VisibleComponent { IsActive: true } drawn) Draw(drawn, painter, drawn.Object.World);
        var children = thing.Children;
        for (int i = 0; i < children.Count; i++) Walk(children[i], painter);
        painter.Restore(marks);
    }
}
