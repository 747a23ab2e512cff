using System.Numerics;
using Krelo.Engine;

namespace Krelo.MatchUi;

/// <summary>Parent of the stick and the action buttons. While it is off they can't be used, and a held one is released.</summary>
public sealed class TouchControls : Group
{
    public bool IsOn
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            if (!value && Stage.Service<WidgetInput>().PressedWidget is { } held && held.Object.GetInAncestors<TouchControls>() == this)
                Stage.Service<WidgetInput>().CancelPress();
        }
    } = true;

    protected override bool TakesChildInput => !IsOn;
    public override bool Contains(Vector2 point) => !IsOn;
}
