using System.Numerics;

namespace Krelo.Engine;

/// <summary>Animates a value over some seconds. A new tween of the same value replaces the old one. Objects in windows move in real time. If the object is
/// hidden, the tween jumps to its end; if it is destroyed, the tween ends with it.</summary>
public static class Tween
{
    public static TweenRun Move(SceneObject what, Vector2 to, float seconds, Ease ease = Ease.OutQuad) =>
        Start(what, target: null, TweenKind.Place, TweenSlot.Place, to, seconds, ease);

    public static TweenRun MoveBy(SceneObject what, Vector2 way, float seconds, Ease ease = Ease.OutQuad) =>
        Start(what, target: null, TweenKind.Place, TweenSlot.Place, way, seconds, ease, relative: true);

    public static TweenRun MoveX(SceneObject what, float to, float seconds, Ease ease = Ease.OutQuad) =>
        Start(what, target: null, TweenKind.X, TweenSlot.X, new(to, 0), seconds, ease);

    public static TweenRun MoveY(SceneObject what, float to, float seconds, Ease ease = Ease.OutQuad) =>
        Start(what, target: null, TweenKind.Y, TweenSlot.Y, new(to, 0), seconds, ease);

    /// <summary>Follows a smooth curve from the current position through all points, at constant speed.</summary>
    /// <param name="faces">Whether the object turns in the direction of the curve.</param>
    public static TweenRun Path(SceneObject what, ReadOnlySpan<Vector2> points, float seconds, Ease ease = Ease.OutQuad, bool faces = false)
    {
        if (points.IsEmpty) throw new ArgumentException("A path needs a point to go to.", nameof(points));
        return Start(what, target: null, TweenKind.Path, TweenSlot.Place, default, seconds, ease, path: new(what.Position, points, faces));
    }

    public static TweenRun Scale(SceneObject what, float to, float seconds, Ease ease = Ease.OutQuad) => Scale(what, new Vector2(to), seconds, ease);

    public static TweenRun Scale(SceneObject what, Vector2 to, float seconds, Ease ease = Ease.OutQuad) =>
        Start(what, target: null, TweenKind.Scale, TweenSlot.Scale, to, seconds, ease);

    /// <summary>Rotates to an angle in degrees, which may be more than a full turn away.</summary>
    public static TweenRun Turn(SceneObject what, float degrees, float seconds, Ease ease = Ease.OutQuad) =>
        Start(what, target: null, TweenKind.Angle, TweenSlot.Angle, new(degrees, 0), seconds, ease);

    public static TweenRun Fade<T>(T what, float alpha, float seconds, Ease ease = Ease.Linear) where T : Component, IFading =>
        Start(what.Object, what, TweenKind.Alpha, TweenSlot.Alpha, new(alpha, 0), seconds, ease);

    public static TweenRun Tint<T>(T what, Colour to, float seconds, Ease ease = Ease.Linear) where T : Component, ITinted =>
        Start(what.Object, what, TweenKind.Tint, TweenSlot.Tint, default, seconds, ease, tint: to);

    /// <summary>Calls a method with the numbers from one value to another. The first call comes at once.</summary>
    public static TweenRun Value(SceneObject owner, float from, float to, float seconds, Action<float> set, Ease ease = Ease.OutQuad)
    {
        var run = Start(owner, target: null, TweenKind.Value, TweenSlot.None, new(to, 0), seconds, ease, from: new(from, 0), set: set);
        set(from);
        return run;
    }

    /// <summary>Slides a widget from an offset to its position. Only its picture moves, so its layout may change in the meantime.</summary>
    public static TweenRun SlideIn(Widget what, Vector2 from, float seconds, Ease ease = Ease.OutQuad)
    {
        what.Offset = from;
        return Start(what.Object, what, TweenKind.Slide, TweenSlot.Shake, default, seconds, ease, from: from);
    }

    /// <summary>Shakes an object along a direction, less and less. It ends where it began.</summary>
    public static TweenRun Shake(SceneObject what, Vector2 way, float seconds) =>
        Start(what, what.Get<Widget>(), TweenKind.Shake, TweenSlot.Shake, way, seconds, Ease.Linear);

    /// <summary>Enlarges an object for a moment: 0.15 scales it from 1 to 1.15 and back.</summary>
    public static TweenRun Punch(SceneObject what, float by, float seconds) =>
        Start(what, target: null, TweenKind.Punch, TweenSlot.Scale, new(by), seconds, Ease.Linear);

    // ---- all tweens of an object

    public static void Stop(SceneObject what) => what.Stage.Service<TweenRunner>().Each(what, static s => s.Stop());
    public static void Complete(SceneObject what) => what.Stage.Service<TweenRunner>().Each(what, static s => s.Complete());
    public static void Pause(SceneObject what, bool pause = true)
    {
        if (pause) what.Stage.Service<TweenRunner>().Each(what, static s => s.IsPaused = true);
        else what.Stage.Service<TweenRunner>().Each(what, static s => s.IsPaused = false);
    }

    static TweenRun Start(SceneObject owner, Component? target, TweenKind kind, TweenSlot slot, Vector2 to, float seconds, Ease ease,
        bool relative = false, Vector2 from = default, Colour tint = default, Action<float>? set = null, TweenPath? path = null)
    {
        var runner = owner.Stage.Service<TweenRunner>();
        if (slot != TweenSlot.None) runner.Clear(owner, target, slot);
        var state = runner.Take();
        state.Owner = owner;
        state.Target = target;
        state.Kind = kind;
        state.Slot = slot;
        state.From = from;
        state.To = to;
        state.ToTint = tint;
        state.Set = set;
        state.Path = path;
        state.Duration = MathF.Max(seconds, 0);
        state.Ease = ease;
        state.IsRelative = relative;
        state.IsReal = owner.GetInAncestors<ScreenRoot>() != null;
        return new(state);
    }
}

/// <summary>Advances all tweens of a stage. The states of finished ones are reused.</summary>
sealed class TweenRunner : IStageService
{
    readonly List<TweenState> running = [];
    readonly Stack<TweenState> free = [];

    public int Count => running.Count;

    public void Initialize(Stage stage) => stage.FrameBeginning += () => Advance(stage.Clock);

    public TweenState Take()
    {
        if (!free.TryPop(out var state)) state = new();
        running.Add(state);
        return state;
    }

    public void Clear(SceneObject owner, Component? target, TweenSlot slot)
    {
        for (int i = 0; i < running.Count; i++)
            if (running[i] is { IsOver: false } s && s.Owner == owner && s.Target == target && (s.Slot & slot) != 0)
                s.Stop();
    }

    public void Each(SceneObject owner, Action<TweenState> what)
    {
        for (int i = running.Count - 1; i >= 0; i--)
            if (running[i] is { IsOver: false } s && s.Owner == owner) what(s);
    }

    void Advance(Clock clock)
    {
        int count = running.Count, kept = 0;               // tweens that are added now begin in the next frame
        for (int i = 0; i < count; i++)
        {
            var state = running[i];
            float seconds = state.IsReal ? Clock.Tick : clock.Delta;
            try
            {
                if (!state.IsOver && seconds > 0) state.Advance(seconds);
            }
            catch (Exception error)
            {
                Journal.Error($"A tween of {state.Owner} failed", error);
                state.IsOver = true;
            }
        }
        for (int i = 0; i < running.Count; i++)
        {
            if (running[i].IsOver) { running[i].Reset(); free.Push(running[i]); }
            else running[kept++] = running[i];
        }
        running.RemoveRange(kept, running.Count - kept);
    }
}
