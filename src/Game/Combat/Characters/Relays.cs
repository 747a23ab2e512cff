using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>Moves a hero to where the figure is when an event of certain clips asks for it.</summary>
public sealed class CheckOutGateCharacterEndAnim : Component
{
    /// <summary>By default the components on the same object.</summary>
    public PlayerController? player;
    public Figure? animation;
    /// <summary>The clips whose event counts.</summary>
    public List<string> nameAnim = [];
    public string e_SavePos = "";

    protected override void OnStart()
    {
        player ??= Get<PlayerController>();
        animation ??= Get<Figure>();
        if (animation) animation.ClipEvent += HandleEvent;
    }

    void HandleEvent(TrackEntry entry, string name)
    {
        if (name == e_SavePos && nameAnim.Contains(entry.Name)) player?.CheckOutOfGate();
    }

    protected override void OnDestroy()
    {
        if (animation) animation.ClipEvent -= HandleEvent;
    }
}

/// <summary>Reports what touches its object.</summary>
public sealed class CheckTriggerEnter : Component, ITouchListener
{
    public Action<Shape>? onTriggerEnter;

    public void OnTouch(in Touch touch)
    {
        if (touch.Phase == TouchPhase.Enter) onTriggerEnter?.Invoke(touch.Other);
    }
}
