using System.Numerics;
using Krelo.Engine;

namespace Krelo.MatchUi;

/// <summary>Holds the stick and the buttons of the fight. Switched off, none of them can be touched, and what was held is let go.</summary>
public sealed class TouchControls : Group
{
    public bool IsOn
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            if (!value && Stage.Service<Hands>().Held is { } held && held.Object.GetAbove<TouchControls>() == this) Stage.Service<Hands>().Let();
        }
    } = true;

    protected override bool Shields => !IsOn;
    public override bool Contains(Vector2 point) => !IsOn;
}
