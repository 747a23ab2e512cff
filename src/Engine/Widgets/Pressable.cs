using System.Numerics;

namespace Krelo.Engine;

/// <summary>A widget that can be pressed with the pointer or the keyboard.</summary>
public abstract class Pressable : Widget
{
    const float HoverTime = 0.08f, PressTime = 0.06f, LongPress = 0.5f, FirstRepeat = 0.4f;

    bool pressed, wasLongPress, grey;
    double hoverSince = -1, pressSince = -1;
    float nextRepeat;
    bool wasOn;

    protected Pressable() => TakesInput = TakesFocus = true;

    /// <summary>Raised by a click, by Enter, and by <see cref="Click"/>.</summary>
    public event Action? Clicked;
    public event Action? Pressed;
    /// <summary>Raised when the pointer is released, on the widget or beside it.</summary>
    public event Action? Released;
    /// <summary>Raised when it has been held for half a second. It is no click then.</summary>
    public event Action? LongPressed;
    /// <summary>Raised while it is dragged, with the distance from where it was pressed. It is no click then.</summary>
    public event Action<Vector2>? Dragged;
    /// <summary>Raised when it is pressed while disabled.</summary>
    public event Action? Refused;

    /// <summary>Whether it is disabled: it looks grey, and when it is pressed it shakes and shows <see cref="DisabledReason"/>.</summary>
    public bool IsDisabled { get => grey; set { if (grey != value) { grey = value; OnLookChanged(); } } }
    /// <summary>The reason why it is disabled.</summary>
    public string? DisabledReason { get; set; }
    /// <summary>Clicks per second while it is held; after a second they get faster. 0 clicks once, on release.</summary>
    public float RepeatRate { get; set; }

    /// <summary>Whether its clicks make no sound.</summary>
    public bool IsSilent { get; set; }

    /// <summary>Clicks it by code.</summary>
    public void Click()
    {
        OnClick();
        Stage.Service<WidgetInput>().RaiseClicked(this);
        Clicked?.Invoke();
    }

    /// <summary>What this type of widget does on a click, before <see cref="Clicked"/> is raised.</summary>
    protected virtual void OnClick() { }
    /// <summary>Called when its look or size has changed, so that cached sprites must be replaced.</summary>
    protected virtual void OnLookChanged() { }
    protected override void OnResized() => OnLookChanged();

    /// <summary>Whether a click does anything. Otherwise the widget doesn't light up, move or make a sound, and a press shows its hint.</summary>
    protected virtual bool IsInteractive => Clicked != null || Pressed != null || Released != null || Refused != null;

    /// <summary>Whether it ignores the rest of a double click on something that lay over it, such as a window that has closed.</summary>
    protected virtual bool IgnoresLeftoverPress => false;

    void TryClick()
    {
        if (!IsInteractive && (!grey || string.IsNullOrEmpty(DisabledReason)))
        {
            if (Hint is { } words) Stage.Service<WidgetInput>().ShowTooltip(this, words);
            return;
        }
        if (!grey) { Click(); return; }
        Tween.Shake(Object, new(4, 0), 0.3f);
        if (!string.IsNullOrEmpty(DisabledReason)) Stage.Service<WidgetInput>().ShowTooltip(this, DisabledReason);
        Refused?.Invoke();
        Stage.Service<WidgetInput>().RaiseRefused(this);
    }

    // ---- the pointer

    protected internal override void OnPress(Vector2 at)
    {
        pressed = true;
        pressSince = Stage.Clock.RealNow;
        wasLongPress = false;
        nextRepeat = FirstRepeat;
        if (grey) return;
        Pressed?.Invoke();
        if (RepeatRate > 0) Click();
    }

    protected internal override void OnHold(float seconds)
    {
        if (grey) return;
        if (!wasLongPress && LongPressed != null && seconds >= LongPress)
        {
            wasLongPress = true;
            LongPressed();
        }
        while (RepeatRate > 0 && !grey && pressed && seconds >= nextRepeat)
        {
            nextRepeat += 1 / RepeatRate / (1 + MathF.Max(0, seconds - 1));
            Click();
        }
    }

    protected internal override void OnRelease(bool inside)
    {
        EndPress();
        if (IgnoresLeftoverPress && Stage.Service<WidgetInput>().IsLeftoverPress) return;
        if (inside && !wasLongPress && (RepeatRate <= 0 || grey)) TryClick();
    }

    protected internal override void OnCancel() => EndPress();

    protected internal override bool TakesDrag(Vector2 way) => Dragged != null && way.Length() >= WidgetInput.DragThreshold;
    protected internal override void OnDrag(Vector2 at, Vector2 by) => Dragged?.Invoke(Stage.Service<WidgetInput>().DragDistance);
    protected internal override void OnDrop(Vector2 at) => EndPress();

    void EndPress()
    {
        if (!pressed) return;
        pressed = false;
        pressSince = Stage.Clock.RealNow;
        if (!grey) Released?.Invoke();
    }

    /// <summary>The keyboard focus skips widgets that do nothing.</summary>
    protected internal override bool TakesKeys => base.TakesKeys && (IsInteractive || grey && DisabledReason != null);

    protected internal override void OnEnter()
    {
        pressSince = Stage.Clock.RealNow;
        TryClick();
    }

    protected internal override void OnDisable()
    {
        base.OnDisable();
        pressed = false;
        (pressSince, hoverSince) = (-1, -1);
    }

    // ---- looks

    /// <summary>How strongly it is highlighted because the mouse or the focus is on it, from 0 to 1.</summary>
    protected float HighlightAmount
    {
        get
        {
            // a resting mouse highlights nothing while the keyboard is in use
            bool isOn = Stage.Service<WidgetInput>().Focus.IsShown ? IsFocused : IsHovered;
            if (isOn != wasOn) { wasOn = isOn; hoverSince = Stage.Clock.RealNow; }
            float t = Math.Clamp((float)(Stage.Clock.RealNow - hoverSince) / HoverTime, 0, 1);
            return grey || !IsInteractive ? 0 : isOn ? t : 1 - t;
        }
    }

    /// <summary>How far it is pressed down, from 0 to 1.</summary>
    protected float PressAmount
    {
        get
        {
            float t = Math.Clamp((float)(Stage.Clock.RealNow - pressSince) / PressTime, 0, 1);
            return grey || !IsInteractive ? 0 : pressed ? t : 1 - t;
        }
    }

    protected override Vector2 ExtraOffset => new(0, Paper.PressedDepth * PressAmount);
}

/// <summary>An invisible area that reports presses and drags: for joysticks, swipes, whole windows.</summary>
public sealed class TouchArea : Widget
{
    public TouchArea() => TakesInput = true;

    /// <summary>Raised with the position of the pointer, relative to this object.</summary>
    public event Action<Vector2>? Pressed, Moved, Released;

    protected internal override void OnPress(Vector2 at) => Pressed?.Invoke(Object.ToLocal(at));
    protected internal override bool TakesDrag(Vector2 way) => Moved != null;
    protected internal override void OnDrag(Vector2 at, Vector2 by) => Moved?.Invoke(Object.ToLocal(at));
    protected internal override void OnDrop(Vector2 at) => Released?.Invoke(Object.ToLocal(at));
    protected internal override void OnRelease(bool inside) => Released?.Invoke(Object.ToLocal(Stage.Service<Input>().Pointer));
    protected internal override void OnCancel() => Released?.Invoke(Object.ToLocal(Stage.Service<Input>().Pointer));
}
