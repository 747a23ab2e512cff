namespace Krelo.Engine;

/// <summary>The animation of a window: it opens from a scale of 0.9 over 1.03 to 1 in 180 ms, and closes to 0.95, fading out, in 100 ms. It can be reversed at
/// any moment. When it has closed, its object is hidden.</summary>
public sealed class WindowAnimation : Component
{
    public const float OpenTime = 0.18f, CloseTime = 0.1f;

    float time, fromScale, fromAlpha;
    bool playing;

    public bool IsOpening { get; private set; }
    public bool IsPlaying => playing;

    /// <summary>Raised when it has opened or closed: see <see cref="IsOpening"/>.</summary>
    public event Action? Ended;

    /// <summary>Opens the window, or closes it if played backwards.</summary>
    public void Play(bool backwards = false)
    {
        var widget = Get<Widget>();
        if (backwards && !Object.IsShownInScene) { Jump(open: false); return; }
        if (!playing && !backwards)
        {
            Object.Scale = new(0.9f);
            if (widget != null) widget.Alpha = 0.01f;         // not 0, so that it takes clicks from the start
        }
        fromScale = Object.Scale.X;
        fromAlpha = widget?.Alpha ?? 1;
        time = 0;
        playing = true;
        IsOpening = !backwards;
        Object.Show();
    }

    /// <summary>Opens or closes the window without animation.</summary>
    public void Jump(bool open)
    {
        playing = false;
        Object.Show(open);
        End(open);
    }

    protected internal override void OnUpdate()
    {
        if (!playing) return;
        time += Clock.Tick;
        if (IsOpening)
        {
            float t = time / OpenTime;
            float scale = t < 0.6f ? Mix(fromScale, 1.03f, Ease.OutQuad.At(t / 0.6f)) : Mix(1.03f, 1, Ease.InOutSine.At((t - 0.6f) / 0.4f));
            Set(scale, MathF.Min(1, Mix(fromAlpha, 1, t / 0.4f)));
            if (t >= 1) End(open: true);
        }
        else
        {
            float t = time / CloseTime;
            Set(Mix(fromScale, 0.95f, t), Mix(fromAlpha, 0, t));
            if (t >= 1) Jump(open: false);
        }
    }

    static float Mix(float a, float b, float t) => a + (b - a) * Math.Clamp(t, 0, 1);

    void Set(float scale, float alpha)
    {
        Object.Scale = new(scale);
        if (Get<Widget>() is { } widget) widget.Alpha = alpha;
    }

    void End(bool open)
    {
        playing = false;
        IsOpening = open;
        Set(1, 1);
        Ended?.Invoke();
    }

    /// <summary>If other code hides the window during the animation, it is open or closed at once.</summary>
    protected internal override void OnDisable()
    {
        if (!playing) return;
        playing = false;
        Set(1, 1);
        if (!IsOpening) Object.Hide();
    }
}
