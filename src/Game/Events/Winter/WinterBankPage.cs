/*
 * Lays out the bank page and shows the values that TabBank passes in. Build must run first, as it
 * creates the labels, the button and the scrolling column that the other methods use. ShowBlock
 * adds rows to the column when they are needed and reuses them later, while ShowSums fills the
 * totals and the till below.
 */
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Events;

/// <summary>Page of the winter event's bank, which pays pumpkins for money spent.</summary>
public sealed class WinterBankPage : EventPage
{
    /// <summary>
    /// Row is the height of a block and Step the distance between the tops of two, which leaves a
    /// gap of 8.
    /// </summary>
    const float Side = 540, Row = 92, Step = 100;

    readonly List<BankBlock> blocks = [];
    ScrollView view = null!;
    Group column = null!;
    Label waiting = null!, spent = null!, total = null!;

    public Button Claim { get; private set; } = null!;

    protected internal override void Build()
    {
        // Positions of scene objects count from the centre of the page, so half the page size is
        // taken off coordinates measured from its corner.
        new SceneObject("bank", Object) { Position = new Vector2(270 - Width / 2, 520 - Height / 2), Scale = new(1.02f) }.Add<StandingThing>(t =>
            t.Drawing = "events/snow-bank");
        var clerk = new SceneObject("clerk", Object) { Position = new Vector2(452 - Width / 2, 536 - Height / 2), IsFlipped = true };
        clerk.Add<Shadow>(s => s.Width = 130);
        clerk.Add<Figure>(f =>
        {
            f.Name = "grumpy-angler";
            f.HasAllParts = true;
            f.Size = 0.92f;
        });
        PutText(new(64, 64, 440, 52), "winter_bank_about", align: Align.Centre);
        spent = this.Put<Label>("spent", new(Side, 56, 200, 26), l => l.Style = Paragraph(18));
        total = this.Put<Label>("total", new(Width - 300, 56, 250, 26), l => l.Style = Paragraph(18, Align.Right));
        // Three steps high, so three blocks are visible and the others are reached by scrolling,
        // which snaps to whole rows.
        view = this.Put<ScrollView>("view", new(Side - 8, 88, Width - Side - 20, 3 * Step),
            v =>
            {
                v.RowStep = Step;
                v.Snap = ScrollSnap.Rows;
                v.VisibleMargin = 8;
            });
        // Starts with no height; ShowBlock makes it grow with each new block.
        column = view.Put<Group>("blocks", new(8, 4, Width - Side - 36, 0), g => g.Pivot = default);
        this.Put<Picture>("till", new(Side, 402, Width - Side - 36, 128), p =>
        {
            p.Sprite = Paper.Patch(Width - Side - 36, 128, "#dbe8f2", radius: 16);
            p.Fit = PictureFit.Native;
        });
        this.Put<Label>("word", new(Side + 24, 414, 200, 28), l => l.Style = Paragraph(18)).SetTextKey("not_claim");
        this.Put<Picture>("pumpkin", new(Side + 18, 444, 72, 72), p => p.Name = "items/currency/pumpkin_small");
        waiting = this.Put<Label>("waiting", new(Side + 98, 446, 130, 64), l => l.Style = Name(50, colour: Pigment.Vermilion.Shade()));
        Claim = this.Put<Button>("claim", new(Width - 240, 434, 188, 64), b => b.Colour = Pigment.Gold).SetTextKey("claim");
    }

    /// <summary>Shows a range of expenses, with its rate and the pumpkins that can be claimed for it.</summary>
    public void ShowBlock(int index, string range, string rate, string owed, bool current)
    {
        // Creates all blocks up to the index: index 2 on an empty page adds blocks at 0, 100 and
        // 200 and makes the column 300 high. Blocks are never removed, so a shorter list would
        // leave old ones visible.
        while (blocks.Count <= index)
        {
            var block = column.Put<BankBlock>("block" + blocks.Count, new(0, blocks.Count * Step, column.Width, Row));
            block.Build();
            blocks.Add(block);
            column.Height = blocks.Count * Step;
        }
        blocks[index].Show(range, rate, owed, current);
    }

    public void ShowSums(string spentSoFar, string earned, long owed)
    {
        (spent.Text, total.Text) = (spentSoFar, earned);
        // Counts up from 0 at every refresh, not from the number shown before.
        waiting.CountUp(0, owed, 0.5f, UtilityGame.FormatNumber);
        Claim.IsDisabled = owed <= 0;
    }

    protected internal override void PlayEntrance()
    {
        // Each block starts 0.06 after the one above it, so the third starts at 0.12.
        for (int i = 0; i < blocks.Count; i++) blocks[i].SlideIn(new(24, 0), i * 0.06f);
    }
}

/// <summary>
/// One row of the bank page: a range, its rate and the pumpkins owed, on a paper strip that depends
/// on whether the range is the current one.
/// </summary>
sealed class BankBlock : Widget
{
    Label range = null!, rate = null!, owed = null!;
    Sprite? strip;
    bool current;

    internal void Build()
    {
        range = this.Put<Label>("range", new(20, 10, Width - 150, 38), l => l.Style = new(22, Face.Display, ShrinkToFit: true));
        rate = this.Put<Label>("rate", new(20, 50, Width - 150, 28), l => l.Style = new(17, Colour: Pigment.Umber, ShrinkToFit: true));
        // Ends at Width - 66, just left of the pumpkin at Width - 62; a wider number shrinks
        // instead of running into it.
        owed = this.Put<Label>("owed", new(Width - 136, 20, 70, 50), l => l.Style = new(28, Align: Align.Right, ShrinkToFit: true));
        this.Put<Picture>("pumpkin", new(Width - 62, 22, 46, 46), p => p.Name = "items/currency/pumpkin_small");
    }

    internal void Show(string from, string pays, string unclaimed, bool isCurrent)
    {
        range.Text = from;
        rate.Text = pays;
        owed.Text = unclaimed;
        current = isCurrent;
        // Drops the cached strip, which was made for the old state; the next Paint makes a new
        // one.
        strip = null;
        range.Colour = isCurrent ? Pigment.Vermilion.Shade() : Pigment.Ink;
    }

    /// <summary>
    /// The strip is made at the first painting after a change and then reused, so it isn't built
    /// for each frame.
    /// </summary>
    protected override void Paint(Painter painter, in Matrix3x2 transform) =>
        painter.Draw(strip ??= Paper.Strip(Width, Height, current), Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform, Tint);
}
