using System.Numerics;

namespace Krelo.Engine;

public enum ToggleLook
{
    /// <summary>A sliding switch of 64 x 30 px.</summary>
    Switch,
    /// <summary>A check box.</summary>
    Tick,
    /// <summary>A row of a list: gold if it is selected, dull if it is disabled.</summary>
    Row,
    /// <summary>The tab of a page.</summary>
    Tab,
    /// <summary>Invisible: only its children are drawn.</summary>
    Invisible,
}

/// <summary>A button that is on or off. In a <see cref="ToggleGroup"/>, only one of them is on.</summary>
public class Toggle : Pressable
{
    const float ChangeTime = 0.12f;

    bool on;
    double since = -1;
    ToggleGroup? group;
    (Sprite? On, Sprite? Off) cached;

    public event Action<bool>? Changed;

    public ToggleLook Look { get; set { field = value; OnLookChanged(); } }

    public bool IsOn
    {
        get => on;
        set
        {
            if (on == value) return;
            on = value;
            since = Stage.Clock.RealNow;
            group?.RaiseChanged(this);
            Changed?.Invoke(on);
        }
    }

    public ToggleGroup? Group
    {
        get => group;
        set
        {
            group?.Leave(this);
            group = value;
        }
    }

    protected override void OnClick()
    {
        if (group == null || !on || group.MayBeEmpty) IsOn = !on;
    }

    protected override bool IsInteractive => true;

    protected override void OnLookChanged() => cached = default;
    protected internal override float Radius => Look == ToggleLook.Switch ? Height / 2 : 12;

    protected override Vector2 ExtraOffset => Look is ToggleLook.Tick or ToggleLook.Invisible ? base.ExtraOffset : default;

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        if (Look == ToggleLook.Invisible) return;
        float t = Math.Clamp((float)(Stage.Clock.RealNow - since) / ChangeTime, 0, 1);
        if (!on) t = 1 - t;
        var corner = Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform;
        if (t < 1) painter.Draw(cached.Off ??= Shown(false), corner, Tint);
        if (t > 0) painter.Draw(cached.On ??= Shown(true), corner, Tint.Fade(t));
    }

    Sprite Shown(bool on) => Look switch
    {
        ToggleLook.Switch => Paper.Toggle(on),
        ToggleLook.Tick => Paper.Tick(Height, on),
        ToggleLook.Row => Paper.Strip(Width, Height, on, !IsDisabled),
        _ => Paper.Tab(Width, Height, on),
    };

    protected internal override void OnDestroy() => Group = null;
}

/// <summary>Toggles of which only one is on at a time.</summary>
public sealed class ToggleGroup
{
    /// <summary>Whether the selected one can be switched off by pressing it again.</summary>
    public bool MayBeEmpty { get; init; }
    public Toggle? Chosen { get; private set; }

    public event Action<Toggle>? Changed;

    internal void Leave(Toggle toggle)
    {
        if (Chosen == toggle) Chosen = null;
    }

    internal void RaiseChanged(Toggle toggle)
    {
        if (!toggle.IsOn)
        {
            Leave(toggle);
            return;
        }
        var before = Chosen;
        Chosen = toggle;
        if (before != null) before.IsOn = false;
        Changed?.Invoke(toggle);
    }
}
