using Krelo.Engine;

namespace Krelo.Charms;

/// <summary>Two pages of an open book, each half as wide as the widget.</summary>
sealed class BookPages : Widget
{
    const float Wide = 552, Margin = 44, Fold = 40;

    bool isResizable;

    public BookPages() => Pivot = default;

    public Group Left { get; private set; } = null!;
    public Group Right { get; private set; } = null!;

    public void Build()
    {
        Anchors = Edges.All;
        float high = Frame.Height;
        Left = this.Put<Group>("left", new(Margin, 0, Wide, high), g => { g.Pivot = default; g.Anchors = Edges.Left | Edges.FullHeight; });
        Right = this.Put<Group>("right", new(Margin + Wide + Fold, 0, Wide, high), g =>
        {
            g.Pivot = default;
            g.Anchors = Edges.FullHeight;
        });
    }

    /// <summary>Call it after both pages are filled: from then on the pages are resized together with their content.</summary>
    public void EnableResizing()
    {
        isResizable = true;
        OnResized();
    }

    protected override void OnResized()
    {
        if (isResizable) Left.Width = Right.Width = Width / 2 - Margin - Fold / 2;
    }
}
