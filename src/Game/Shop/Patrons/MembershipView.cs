/*
 * Lays out the premium window and switches it between tiers. Build has to run once before Show,
 * which stores the tiers, fills the board and selects the player's own tier. Selections from Show
 * and from clicks on the board both pass through ShowTier, which sets a default state and then
 * raises TierShown. The owner answers with ShowPrice or ShowBought, since the view itself doesn't
 * know whether today's pack was bought.
 */
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Shop;

/// <summary>Display data of a premium tier.</summary>
/// <param name="Daily">Content of the pack that can be bought once a day.</param>
/// <param name="Missing">What the player still has to spend to reach the tier.</param>
public sealed record MembershipTier(string Picture, string Name, string Words, IReadOnlyList<string> Rights, IReadOnlyList<Reward> Daily, Price Price,
    string Missing);

/// <summary>View of the premium tiers: the benefits and the daily pack of the selected one, and a board to select another.</summary>
public sealed class MembershipView : Component
{
    /// <summary>
    /// Row is the height of a benefit line and also the scroll step, so the list comes to rest on
    /// whole lines.
    /// </summary>
    const float Row = 31, RightsWide = 400;

    /// <summary>
    /// Rows are created on demand and reused for other tiers; the list never shrinks.
    /// </summary>
    readonly List<(Picture Tick, Label Text)> rights = [];
    IReadOnlyList<MembershipTier> tiers = [];
    Picture wash = null!, picture = null!;
    Label name = null!, words = null!, need = null!;
    Group nextPack = null!;
    CountdownSign next = null!;
    ScrollView list = null!;
    PickBoard board = null!;
    /// <summary>
    /// Counted from 1, while tiers are indexed from 0. An index below this number is therefore a
    /// tier that the player has.
    /// </summary>
    int reached;

    public MenuWindow Window { get; private set; } = null!;
    public RewardRow Daily { get; private set; } = null!;
    public PriceButton Buy { get; private set; } = null!;
    /// <summary>
    /// Index from 0; ControlUIPremiumUser adds 1 to get the row of its table.
    /// </summary>
    public int ShownTier { get; private set; }
    public SpeakingFigure Goat { get; private set; } = null!;

    /// <summary>Raised with the index of the tier that is now displayed.</summary>
    public event Action<int>? TierShown;

    public void Build()
    {
        Window = Object.Add<MenuWindow>(w => w.Build("premium_user", Pigment.Plum));
        var sheet = Window.Sheet;
        var (wide, high) = (sheet.Frame.Width, sheet.Frame.Height);
        // The lower 176 units are left to the board, which is placed at the same height below.
        var page = sheet.Put<Group>("page", new(0, 0, wide, high - 176), g => g.Anchors = Edges.Middle);
        wash = page.Put<Picture>("wash", new(40, 60, 340, 340), p => p.Fit = PictureFit.Native);
        picture = page.Put<Picture>("picture", new(90, 100, 240, 240));
        name = page.Put<Label>("name", new(420, 30, 400, 46), l => l.Style = new(36, Face.Display, ShrinkToFit: true));
        words = page.Put<Label>("words", new(420, 76, 400, 48), l =>
            l.Style = new(17, Colour: Pigment.Umber, Align: Align.TopLeft, Wrap: true, ShrinkToFit: true));
        // Nine lines are visible at once, 9 * 31 = 279 units; longer lists scroll.
        list = page.Put<ScrollView>("rights", new(420, 132, RightsWide, 9 * Row), v =>
        {
            v.RowStep = Row;
            v.Snap = ScrollSnap.Rows;
            v.VisibleMargin = 0;
        });
        list.Put<Group>("rows", new(0, 0, RightsWide, Row), g => g.Pivot = default);
        page.Put<ScrollBar>("bar", new(832, 132, 14, 9 * Row), b => b.View = list);
        PutDaily(page);
        board = sheet.Put<PickBoard>("board", new(-2, high - 176, wide + 8, 180), b =>
        {
            b.Side = 100;
            b.HasNames = true;
            b.KeeperWidth = 240;
            b.Anchors = Edges.Bottom | Edges.Sides;
        });
        board.Build();
        board.Picked += ShowTier;
        Goat = sheet.Put<SpeakingFigure>("goat", new(wide - 232, high - 268, 216, 216), r => r.Anchors = Edges.LowerRight);
    }

    void PutDaily(Widget page)
    {
        var card = page.Put<Picture>("daily", new(868, 32, 328, 312), p => p.Sprite = Paper.Strip(328, 312));
        card.Put<Label>("title", new(20, 16, 288, 32), l => l.Style = new(24, Face.Display, Align: Align.Centre, ShrinkToFit: true)).SetTextKey("patron_daily");
        card.Put<Label>("text", new(14, 46, 300, 36),
            l => l.Style = new(16, Colour: Pigment.Umber, Align: Align.Centre, Wrap: true, ShrinkToFit: true)).SetTextKey("patron_daily_text");
        Daily = card.Put<RewardRow>("things", new(14, 84, 300, 140), r =>
        {
            r.CellSize = 96;
            r.Gap = 20;
            r.HasNames = true;
        });
        // The button, the text for a missing tier and the countdown share the lower part of the
        // card, so no two of them may be visible together. ShowTier, ShowPrice and ShowBought see
        // to that.
        Buy = card.Put<PriceButton>("buy", new(64, 236, 200, 60));
        need = card.Put<Label>("need", new(20, 226, 288, 80), l => l.Style = new(18, Align: Align.Centre, Wrap: true, ShrinkToFit: true));
        nextPack = card.Put<Group>("again", new(0, 226, 328, 86));
        nextPack.Put<Label>("text", new(20, 4, 288, 28),
            l => l.Style = new(18, Colour: Pigment.Umber, Align: Align.Centre, ShrinkToFit: true)).SetTextKey("patron_again");
        next = nextPack.Put<CountdownSign>("next", new(104, 38, 120, 30), n => n.IsOnPaper = true);
    }

    /// <param name="reached">The player's tier, counted from 1; 0 for none.</param>
    public void Show(IReadOnlyList<MembershipTier> all, int reached)
    {
        // Both fields must be set before ShowTier below, which reads them.
        tiers = all;
        this.reached = reached;
        board.Set([.. all.Select(tier => (tier.Picture, tier.Name))]);
        // With reached = 2, entries 0 and 1 stay bright and the rest are dimmed.
        for (int i = 0; i < all.Count; i++) board.Dim(i, i >= reached);
        // Opens on the player's tier: 3 gives index 2. Without a tier, Math.Max keeps the index at
        // 0 instead of -1.
        ShowTier(Math.Max(0, reached - 1));
    }

    public void ShowTier(int to)
    {
        // Set first, because listeners of TierShown read it to find their table row.
        ShownTier = to;
        var tier = tiers[to];
        bool isOpen = to < reached;
        picture.Name = tier.Picture;
        picture.IsGrey = !isOpen;
        name.Text = tier.Name;
        words.Text = tier.Words;
        wash.Sprite = Paper.Splash(106, reach: 170, fingers: 19, isOpen ? Pigment.Gold : "#dccba6", 4 + to, farthest: 190);
        board.Choose(to);
        Fill(tier.Rights, isOpen);
        Daily.Fill(tier.Daily);
        Buy.SetPrice(tier.Price);
        // Default state: the price for a reached tier, the missing amount for others, and no
        // countdown. ShowPrice and ShowBought don't touch the missing amount, so they suit reached
        // tiers alone.
        Buy.Object.Show(isOpen);
        need.Object.Show(!isOpen);
        need.Text = tier.Missing;
        nextPack.Object.Hide();
        picture.HopIn();
        // Raised last, so that a listener can replace the button with the countdown without being
        // overwritten by the lines above.
        TierShown?.Invoke(to);
    }

    /// <summary>Shows the price, if the tier has a daily pack.</summary>
    public void ShowPrice(bool hasDaily)
    {
        Buy.Object.Show(hasDaily);
        nextPack.Object.Hide();
    }

    /// <summary>Shows the time until the next daily pack. Call it every second.</summary>
    public void ShowBought(TimeSpan left)
    {
        next.Left = left;
        // Repeated on each call, so the card is right whatever was visible before. After midnight
        // the owner calls ShowPrice, which reverses it.
        Buy.Object.Hide();
        nextPack.Object.Show();
    }

    void Fill(IReadOnlyList<string> lines, bool isOpen)
    {
        var rows = list.Content;
        // Adds just the rows that are lacking: with 6 present and 8 lines, the new ones are placed
        // at 186 and 217.
        while (rights.Count < lines.Count)
        {
            float y = rights.Count * Row;
            rights.Add((rows.Put<Picture>("tick", new(0, y + 4, 22, 22), p => p.Fit = PictureFit.Native),
                rows.Put<Label>("text", new(34, y, RightsWide - 34, Row), l => l.Style = new(18, ShrinkToFit: true))));
        }
        // Runs over all existing rows, not just the lines, so that leftovers of a tier with more
        // benefits are hidden.
        for (int i = 0; i < rights.Count; i++)
        {
            rights[i].Tick.Object.Show(i < lines.Count);
            rights[i].Tick.Sprite = isOpen ? Paper.Stamped(22) : Paper.Patch(10, 10, Pigment.Ochre, radius: 5);
            rights[i].Text.Object.Show(i < lines.Count);
            if (i < lines.Count) rights[i].Text.Text = lines[i];
        }
        // The height follows the lines in use, not the hidden rows, or the list would scroll into
        // empty space.
        rows.Size = new(RightsWide, lines.Count * Row);
        // Without this, a newly selected tier would keep the scroll position of the last one.
        list.ScrollToStart();
    }
}
