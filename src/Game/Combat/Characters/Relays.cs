using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>Some clips carry a hero away and say themselves when that is his place.</summary>
public sealed class CheckOutGateCharacterEndAnim : Component
{
    /// <summary>Those on the same object, unless others are set.</summary>
    public PlayerController? player;
    public Figure? animation;
    /// <summary>The clips that may say so.</summary>
    public List<string> nameAnim = [];
    public string e_SavePos = "";

    protected override void OnStart()
    {
        player ??= Get<PlayerController>();
        animation ??= Get<Figure>();
        if (animation) animation.Passed += HandleEvent;
    }

    void HandleEvent(TrackEntry entry, string name)
    {
        if (name == e_SavePos && nameAnim.Contains(entry.Name)) player?.CheckOutOfGate();
    }

    protected override void OnDestroy()
    {
        if (animation) animation.Passed -= HandleEvent;
    }
}

/// <summary>Tells its owner what touches it.</summary>
public sealed class CheckTriggerEnter : Component, ITouched
{
    public Action<Shape>? onTriggerEnter;

    public void OnTouch(in Touch touch)
    {
        if (touch.Phase == TouchPhase.Enter) onTriggerEnter?.Invoke(touch.Other);
    }
}
