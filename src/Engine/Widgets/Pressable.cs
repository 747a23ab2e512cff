using System.Numerics;

namespace Krelo.Engine;

/// <summary>Anything that is pressed with a finger or a key. Its handlers can also be run by code.</summary>
public abstract class Pressable : Widget
{
    const float HoverTime = 0.08f, PressTime = 0.06f, LongPress = 0.5f, FirstRepeat = 0.4f;

    bool pressed, wasLong, grey;
    double hoverSince = -1, pressSince = -1;
    float nextRepeat;
    bool wasOn;

    protected Pressable() => TakesInput = TakesFocus = true;

    /// <summary>What it does.</summary>
    public event Action? Clicked;
    public event Action? Pressed;
    /// <summary>Let go, on the button or beside it.</summary>
    public event Action? Released;
    /// <summary>Held for half a second; it is no click then.</summary>
    public event Action? LongPressed;
    /// <summary>Pulled while it is held; told how far from where it was pressed. It is no click then.</summary>
    public event Action<Vector2>? Dragged;
    /// <summary>Pressed while it is grey.</summary>
    public event Action? Refused;

    /// <summary>Can't be used now: when pressed it trembles and says why.</summary>
    public bool IsGrey { get => grey; set { if (grey != value) { grey = value; OnLook(); } } }
    /// <summary>Why it is grey.</summary>
    public string? Why { get; set; }
    /// <summary>Clicks a second while it is held; they come faster after a while. 0 clicks once, when it is let go.</summary>
    public float Repeats { get; set; }

    /// <summary>Its clicks make no sound of their own.</summary>
    public bool IsQuiet { get; set; }

    /// <summary>Runs its handlers as if the player had clicked it.</summary>
    public void Click()
    {
        OnClick();
        Stage.Service<Hands>().Tell(this);
        Clicked?.Invoke();
    }

    /// <summary>What the kind of widget does itself, before its handlers.</summary>
    protected virtual void OnClick() { }
    /// <summary>Its look has changed, or its size.</summary>
    protected virtual void OnLook() { }
    protected override void OnResized() => OnLook();

    /// <summary>There is something to do here. What is only looked at doesn't light up, sink or sound, and says its hint when it is pressed.</summary>
    protected virtual bool IsOfUse => Clicked != null || Pressed != null || Released != null || Refused != null;

    void Try()
    {
        if (!IsOfUse && (!grey || string.IsNullOrEmpty(Why)))
        {
            if (Hint is { } words) Stage.Service<Hands>().Say(this, words);
            return;
        }
        if (!grey) { Click(); return; }
        Tween.Shake(Object, new(4, 0), 0.3f);
        if (!string.IsNullOrEmpty(Why)) Stage.Service<Hands>().Say(this, Why);
        Refused?.Invoke();
        Stage.Service<Hands>().TellRefused(this);
    }

    // ---- the pointer

    protected internal override void OnPress(Vector2 at)
    {
        (pressed, pressSince, wasLong, nextRepeat) = (true, Stage.Clock.RealNow, false, FirstRepeat);
        if (grey) return;
        Pressed?.Invoke();
        if (Repeats > 0) Click();
    }

    protected internal override void OnHold(float seconds)
    {
        if (grey) return;
        if (!wasLong && LongPressed != null && seconds >= LongPress)
        {
            wasLong = true;
            LongPressed();
        }
        while (Repeats > 0 && !grey && pressed && seconds >= nextRepeat)
        {
            nextRepeat += 1 / Repeats / (1 + MathF.Max(0, seconds - 1));
            Click();
        }
    }

    protected internal override void OnRelease(bool inside)
    {
        Let();
        if (inside && !wasLong && (Repeats <= 0 || grey)) Try();
    }

    protected internal override void OnCancel() => Let();

    protected internal override bool TakesDrag(Vector2 way) => Dragged != null && way.Length() >= Hands.Slack;
    protected internal override void OnDrag(Vector2 at, Vector2 by) => Dragged?.Invoke(Stage.Service<Hands>().Way);
    protected internal override void OnDrop(Vector2 at) => Let();

    void Let()
    {
        if (!pressed) return;
        (pressed, pressSince) = (false, Stage.Clock.RealNow);
        if (!grey) Released?.Invoke();
    }

    /// <summary>What is only looked at is passed over.</summary>
    protected internal override bool TakesKeys => base.TakesKeys && (IsOfUse || grey && Why != null);

    protected internal override void OnEnter()
    {
        pressSince = Stage.Clock.RealNow;
        Try();
    }

    protected internal override void OnDisable()
    {
        base.OnDisable();
        pressed = false;
        (pressSince, hoverSince) = (-1, -1);
    }

    // ---- looks

    /// <summary>0 to 1: how far it is lit because the mouse is on it, or the keys are.</summary>
    protected float Lit
    {
        get
        {
            bool isOn = Stage.Service<Hands>().Focus.IsShown ? IsFocused : IsHovered;              // a mouse that was left lying lights nothing
            if (isOn != wasOn) (wasOn, hoverSince) = (isOn, Stage.Clock.RealNow);
            float t = Math.Clamp((float)(Stage.Clock.RealNow - hoverSince) / HoverTime, 0, 1);
            return grey || !IsOfUse ? 0 : isOn ? t : 1 - t;
        }
    }

    /// <summary>0 to 1: how far it is down.</summary>
    protected float Down
    {
        get
        {
            float t = Math.Clamp((float)(Stage.Clock.RealNow - pressSince) / PressTime, 0, 1);
            return grey || !IsOfUse ? 0 : pressed ? t : 1 - t;
        }
    }

    protected override Vector2 Sway => new(0, Paper.PressedDepth * Down);
}

/// <summary>A place without a look that tells where it is pressed and dragged: sticks, swipes, whole windows.</summary>
public sealed class TouchArea : Widget
{
    public TouchArea() => TakesInput = true;

    /// <summary>Told the point, seen from this object.</summary>
    public event Action<Vector2>? Pressed, Moved, Released;

    protected internal override void OnPress(Vector2 at) => Pressed?.Invoke(Object.ToLocal(at));
    protected internal override bool TakesDrag(Vector2 way) => Moved != null;
    protected internal override void OnDrag(Vector2 at, Vector2 by) => Moved?.Invoke(Object.ToLocal(at));
    protected internal override void OnDrop(Vector2 at) => Released?.Invoke(Object.ToLocal(at));
    protected internal override void OnRelease(bool inside) => Released?.Invoke(Object.ToLocal(Stage.Service<Input>().Pointer));
    protected internal override void OnCancel() => Released?.Invoke(Object.ToLocal(Stage.Service<Input>().Pointer));
}
