using System.Numerics;
using Krelo.Engine;

namespace Krelo.Charms;

/// <summary>A window without a panel: its content is shown directly on the dimmed background.</summary>
public sealed class BareWindow : Window
{
    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        var screen = Stage.Service<Screen>().Size;
        painter.Fill(new(0, 0, screen.X, screen.Y), Matrix3x2.Identity, Pigment.Ink.Fade(Dim));
    }
}

/// <summary>Popup with the card of a single item.</summary>
public sealed class ItemCardView : Component
{
    const float Width = 340, Padding = 22, Middle = 352;

    public BareWindow Window { get; private set; } = null!;
    public ItemCard Card { get; private set; } = null!;
    public ItemCardActions Actions { get; private set; } = null!;

    public void Build()
    {
        Window = Object.Add<BareWindow>(w => w.Frame = new((Screen.MinWidth - Width) / 2, 140, Width, 420));
        Card = Window.Put<ItemCard>("card", new(0, 0, Width, 420), c => c.CornersLeft = true);
        Card.Build();
        Actions = Card.Put<ItemCardActions>("actions", new(Padding, 220, Width - 2 * Padding, 180), a => a.Anchors = Edges.Bottom);
        Actions.Build();
        Window.CloseButton.Anchors = Edges.UpperRight;
        Window.BackPressed += Window.CloseButton.Click;
        Window.FirstFocus = Actions.Main;
    }

    /// <summary>Shows an item. Set up <see cref="Actions"/> first, since the card's height depends on them.</summary>
    public void Show(ItemDetails facts, bool hasActions)
    {
        Actions.Object.Show(hasActions);
        Card.ShowAutoSized(facts, hasActions ? Actions.ActionsHeight + 22 : 12);
        Window.Frame = new((Screen.MinWidth - Width) / 2, Middle - Card.Height / 2, Width, Card.Height);
        Card.Frame = new(0, 0, Width, Card.Height);
    }
}
