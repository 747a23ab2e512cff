/*
 * Builds the page on which the player picks hero, stage and difficulty, and repaints it on
 * request. OnCreate puts the widgets in place once, and while doing so fills lists in which a
 * widget's position is the index of its row. The Show methods then write texts, colours and locks
 * by that index, so they need OnCreate to have run. The view decides nothing about the game: the
 * caller passes in finished texts and a reason for whatever is closed, and reaches the exposed
 * buttons and choices itself.
 */
using System.Collections;
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>Hero, stage and difficulty: three lists that are read from left to right and end at the button.</summary>
public sealed class StageChoiceView : Component
{
    /// <summary>
    /// Number of cells built for finds. ShowFinds fills no more than these, so further entries of a
    /// longer list are not shown.
    /// </summary>
    public const int MostFinds = 4;
    /// <summary>What has to be painted before it opens.</summary>
    public static readonly string[] Drawings = ["lands/almost-village", .. Enumerable.Range(0, UtilityGame.MAX_HERO).Select(hero => "heroes/hero" + hero)];
    /// <summary>
    /// OnGold colours the name in a chosen row, Closed the name in a locked one. Heroes and
    /// difficulties test for chosen first, while the stage number tests for the lock first.
    /// </summary>
    static readonly Colour Heading = "#3b2c46", OnGold = Pigment.Vermilion.Shade(), Closed = Pigment.Umber;
    /// <summary>
    /// One paint per difficulty. The length also decides how many rows PutDifficulties builds, so
    /// ShowDifficulty accepts only indices below it.
    /// </summary>
    static readonly Colour[] paints = [Pigment.Cloud, Pigment.Ink, Pigment.Malachite, Pigment.Vermilion, Pigment.Gold];

    /// <summary>
    /// Parallel lists: entry i of each belongs to row i of its Choices. Adding a row without adding
    /// to its lists would shift the later entries.
    /// </summary>
    readonly List<Label> heroNames = [], heroLevels = [], stageNumbers = [], stageNames = [], paintNames = [], powers = [];
    readonly List<Portrait> faces = [];
    /// <summary>
    /// Stars lie flat, three to a stage: stage 4 owns entries 12 to 14. The locks have one entry
    /// per row.
    /// </summary>
    readonly List<Picture> stars = [], stageLocks = [], paintLocks = [];
    readonly List<Cell> finds = [];
    readonly List<Label> purses = [];
    Label landName = null!, landStars = null!, price = null!;
    ScrollView list = null!;
    Scenery land = null!;

    public Choices Heroes { get; private set; } = null!;
    public Choices Stages { get; private set; } = null!;
    public Choices Difficulties { get; private set; } = null!;
    public Button Back { get; private set; } = null!;
    public Button LandBefore { get; private set; } = null!;
    public Button LandAfter { get; private set; } = null!;
    public Button Fight { get; private set; } = null!;

    protected override void OnCreate()
    {
        Object.Add<ScreenRoot>();
        // Starts with the land that Drawings lists, so the first picture is among those prepared
        // before opening. ShowLand loads another folder when it is asked for one.
        land = Object.Put<Scenery>("land", new(0, 0, Screen.LeastWidth, Screen.LeastHeight), s => (s.Land, s.Along, s.KeepsTo) = ("almost-village", 150, Edges.All));
        Object.Put<Ground>("dim", new(0, 0, Screen.LeastWidth, Screen.LeastHeight), g => (g.Colour, g.KeepsTo) = (Pigment.Ink.Fade(0.25f), Edges.All));
        Back = Object.PutOnPage<Button>("back", new(24, 16, 64, 52), b => (b.Icon, b.KeepsTo) = ("back", Edges.UpperLeft));
        // The order of these three calls is the order in which ShowPurse expects its amounts.
        PutPurse("gold", 784, 150);
        PutPurse("soul", 960, 130);
        PutPurse("stamina", 1124, 132);
        PutHeroes();
        PutStages();
        PutDifficulties();
        PutFight();
    }

    static TextStyle Name(float size, Align align = Align.Left) => new(size, Face.Display, Pigment.Ink, Align: align, ShrinkToFit: true);
    static TextStyle Words(float size, Align align = Align.Left) => new(size, Face.Body, Pigment.Umber, Align: align, ShrinkToFit: true);

    /// <summary>
    /// The amount leaves 34 at the left for the coin and 12 at the right: a purse 150 wide gets a
    /// label of 104, from 34 to 138.
    /// </summary>
    void PutPurse(string coin, float x, float width)
    {
        var purse = Object.PutOnPage<Picture>(coin, new(x, 28, width, 28), p => (p.Sprite, p.Fit, p.KeepsTo) = (Paper.Purse(width), PictureFit.Native, Edges.UpperRight));
        purse.Put<Picture>("coin", new(-8, -6, 40, 40), p => p.Name = "ui/coin_" + coin);
        purses.Add(purse.Put<Label>("amount", new(34, 1, width - 46, 26), l => l.Style = Words(17, Align.Right) with { Colour = Pigment.White }));
    }

    /// <summary>
    /// The title names the sheet's object and is also what the heading is told to say. It is
    /// centred and rises 20 above the frame: a title of 200 on a sheet of 304 starts at 52.
    /// </summary>
    Panel PutSheet(string title, Box frame, Edges edges, float titleWidth)
    {
        var sheet = Object.PutOnPage<Panel>(title, frame, p => p.KeepsTo = edges);
        sheet.Put<Title>("title", new((frame.Width - titleWidth) / 2, -20, titleWidth, 42), t =>
            (t.LeastWidth, t.TextSize, t.Colour, t.KeepsTo) = (titleWidth, 22, Heading, Edges.Top)).Says(title);
        return sheet;
    }

    void PutHeroes()
    {
        var sheet = PutSheet("who", new(24, 104, 304, 592), Edges.Left | Edges.FullHeight, 200);
        // Rows of 96 at a step of 108 leave gaps of 12, so the height of 528 holds five rows: 4 *
        // 108 + 96.
        Heroes = sheet.Put<Choices>("heroes", new(24, 40, 256, 528), c => (c.RowHeight, c.Step) = (96, 108));
        for (int i = 0; i < UtilityGame.MAX_HERO; i++)
        {
            var row = Heroes.Add();
            // The lambda reads the loop variable itself, which all turns of a for loop share, so
            // this relies on Put running it before it returns. The same holds for paints[i] in
            // PutDifficulties.
            faces.Add(row.Put<Portrait>("face", new(12, 12, 76, 76), p => p.Hero = i));
            heroNames.Add(row.Put<Label>("name", new(100, 14, 148, 32), l => l.Style = Name(22)));
            row.Put<Label>("work", new(100, 43, 148, 22), l => l.Style = Words(16)).Says("hero_work_" + i);
            heroLevels.Add(row.Put<Label>("level", new(100, 64, 148, 22), l => l.Style = Words(16) with { Colour = Pigment.Indigo.Shade() }));
        }
        sheet.SlideIn(new(-24, 0));
    }

    void PutStages()
    {
        var sheet = PutSheet("where", new(344, 104, 528, 592), Edges.All, 260);
        LandBefore = sheet.Put<Button>("before", new(24, 38, 52, 48), b => b.Icon = "back");
        LandAfter = sheet.Put<Button>("after", new(452, 38, 52, 48), b => (b.Icon, b.KeepsTo) = ("onward", Edges.UpperRight));
        landName = sheet.Put<Label>("name", new(92, 40, 344, 34), l => (l.Style, l.KeepsTo) = (Name(24, Align.Centre), Edges.Sides | Edges.Top));
        landStars = sheet.Put<Label>("stars", new(92, 71, 344, 22), l => (l.Style, l.KeepsTo) = (Words(16, Align.Centre), Edges.Sides | Edges.Top));

        // The list has to exist before the stages, which are put inside it, and before the scroll
        // bar, which is bound to it.
        list = sheet.Put<ScrollView>("list", new(24, 104, 464, 460), v => (v.Rest, v.Step, v.Room, v.KeepsTo) = (ScrollRest.Rows, 52, 6, Edges.All));
        Stages = list.Put<Choices>("stages", new(0, 0, 464, 44), c => c.KeepsTo = Edges.Sides | Edges.Top);
        for (int i = 0; i < UtilityGame.MAX_STAGE_IN_MAP; i++)
        {
            var row = Stages.Add();
            stageNumbers.Add(row.Put<Label>("number", new(8, 7, 68, 32), l => l.Style = Name(20, Align.Centre)));
            stageNames.Add(row.Put<Label>("name", new(76, 9, 286, 28), l => (l.Style, l.KeepsTo) = (Words(19) with { Colour = Pigment.Ink }, Edges.Sides | Edges.Top)));
            // The stars start at 371, 398 and 425 and end at 447. The lock, from 396 to 422, has
            // the same centre of 409; they share the place because ShowStage shows either the
            // stars or the lock.
            for (int star = 0; star < 3; star++) stars.Add(row.Put<Picture>("star", new(371 + star * 27, 11, 22, 22), p => p.KeepsTo = Edges.UpperRight));
            stageLocks.Add(PutLock(row, new(396, 9, 26, 26)));
        }
        sheet.Put<ScrollBar>("bar", new(494, 104, 16, 460), b => (b.View, b.KeepsTo) = (list, Edges.Right | Edges.FullHeight));
        sheet.SlideIn(new(0, 24), 0.04f);
    }

    static Picture PutLock(Widget row, Box frame) => row.Put<Picture>("lock", frame, p => (p.Sprite, p.KeepsTo) = (Paper.Icon("lock", 26), Edges.UpperRight));

    void PutDifficulties()
    {
        var sheet = PutSheet("how", new(888, 104, 368, 452), Edges.Right, 200);
        // Five rows at a step of 56 take 4 * 56 + 48 = 272 and end at 312, just above the caption
        // of the finds at 328. A sixth paint would run into it.
        Difficulties = sheet.Put<Choices>("difficulties", new(24, 40, 320, 48), c => (c.RowHeight, c.Step) = (48, 56));
        for (int i = 0; i < paints.Length; i++)
        {
            var row = Difficulties.Add();
            row.Put<Picture>("ink", new(9, 7, 36, 36), p => (p.Sprite, p.Fit) = (Paper.Splash(11, 17, 11, Pigment.Ink, i + 2), PictureFit.Native));
            row.Put<Picture>("paint", new(9, 6, 36, 36), p => (p.Sprite, p.Fit) = (Paper.Splash(9, 14, 11, paints[i], i + 2), PictureFit.Native));
            paintNames.Add(row.Put<Label>("name", new(52, 9, 140, 32), l => l.Style = Name(21)));
            powers.Add(row.Put<Label>("power", new(196, 13, 112, 24), l => l.Style = Words(16, Align.Right)));
            paintLocks.Add(PutLock(row, new(284, 11, 26, 26)));
        }
        sheet.Put<Label>("finds", new(28, 328, 310, 24), l => l.Style = Words(17)).Says("what_you_may_find");
        // The cells start at 24, 106, 188 and 270. The last ends at 342, inside the sheet's 368.
        for (int i = 0; i < MostFinds; i++) finds.Add(sheet.Put<Cell>("find" + i, new(24 + i * 82, 356, 72, 72), c => c.TakesFocus = false));
        sheet.SlideIn(new(24, 0));
    }

    void PutFight()
    {
        Fight = Object.PutOnPage<Button>("fight", new(888, 596, 368, 84), b => (b.Colour, b.Icon, b.KeepsTo) = (Pigment.Vermilion, "crossed-sabres", Edges.LowerRight)).Says("fight");
        var plate = Fight.Put<Picture>("price", new(280, -22, 84, 32), p => (p.Sprite, p.KeepsTo) = (Paper.Plate(84, 32, Pigment.White, weight: 3), Edges.UpperRight));
        plate.Put<Picture>("tea", new(8, 1, 30, 30), p => p.Name = "ui/coin_stamina");
        price = plate.Put<Label>("amount", new(40, 2, 36, 28), l => l.Style = Words(20, Align.Centre) with { Colour = Pigment.Ink });
        Fight.FadeIn(0.12f, 0.12f);
        // Shrunk at once, so that the button doesn't stand at full size during the delay. Growing
        // and fading in both wait 0.12.
        Fight.Object.Scale = new(0.9f);
        Tween.Scale(Fight.Object, 1, 0.18f).Delay(0.12f);
    }

    // ---- what it shows

    /// <summary>Gold, cinnabar and tea.</summary>
    public void ShowPurse(params ReadOnlySpan<string> amounts)
    {
        // Needs at least one amount for each purse. A shorter span throws, and surplus amounts are
        // ignored.
        for (int i = 0; i < purses.Count; i++) purses[i].Text = amounts[i];
    }

    /// <summary>
    /// A null whyClosed means that the hero is open. Passing false for chosen only recolours the
    /// name: the selection moves when some row is shown as chosen.
    /// </summary>
    public void ShowHero(int index, string name, string level, string? whyClosed, bool chosen)
    {
        bool open = Open(Heroes.Rows[index], whyClosed);
        faces[index].IsDull = !open;
        (heroNames[index].Text, heroNames[index].Colour) = (name, chosen ? OnGold : open ? Pigment.Ink : Closed);
        heroLevels[index].Text = level;
        if (chosen) Heroes.Choose(index);
    }

    public void ShowLand(string folder, string name, string starsWon, bool hasBefore, bool hasAfter)
    {
        // Stops a change still under way before deciding on a new one, so a slow load can't
        // replace a land asked for later. When the player goes from A to B and back before B is
        // loaded, this drops B, and A needs no load because it was never replaced.
        Stop(nameof(Travel));
        if (folder != land.Land) Run(Travel(folder));
        (landName.Text, landStars.Text, LandBefore.IsGrey, LandAfter.IsGrey) = (name, starsWon, !hasBefore, !hasAfter);
    }

    /// <summary>The land behind the lists changes when it is painted.</summary>
    IEnumerator Travel(string folder)
    {
        yield return Stage.Service<Art>().Load("lands/" + folder);
        // Set only after loading, so until then land.Land names the picture still on show, which
        // is what ShowLand compares with.
        land.Land = folder;
    }

    /// <summary>
    /// Writes one row. A closed stage shows its lock in place of the stars, and its name and number
    /// take the Closed colour even if it is chosen.
    /// </summary>
    public void ShowStage(int index, string number, string name, int won, string? whyClosed, bool chosen)
    {
        bool open = Open(Stages.Rows[index], whyClosed);
        (stageNumbers[index].Text, stageNumbers[index].Colour) = (number, !open ? Closed : chosen ? OnGold : Pigment.Vermilion);
        (stageNames[index].Text, stageNames[index].Colour) = (name, open ? Pigment.Ink : Closed);
        stageLocks[index].Object.Show(!open);
        for (int star = 0; star < 3; star++)
        {
            var picture = stars[index * 3 + star];
            // Stars count from the left: with two won, stars 0 and 1 are drawn as won and star 2
            // is not.
            picture.Sprite = Paper.Star(22, star < won);
            picture.Object.Show(open);
        }
        if (!chosen) return;
        // A closed stage is never selected: Choose gets -1 instead of its index. The list still
        // scrolls to its row, so the player sees the stage and its lock.
        Stages.Choose(open ? index : -1);
        list.Reveal(Stages.Rows[index]);
    }

    public void ShowDifficulty(int index, string name, string power, string? whyClosed, bool chosen)
    {
        bool open = Open(Difficulties.Rows[index], whyClosed);
        (paintNames[index].Text, paintNames[index].Colour) = (name, chosen ? OnGold : open ? Pigment.Ink : Closed);
        powers[index].Text = power;
        // The power and the lock overlap at the right end of the row, so exactly one of them is
        // shown.
        powers[index].Object.Show(open);
        paintLocks[index].Object.Show(!open);
        if (chosen) Difficulties.Choose(index);
    }

    public void ShowFinds(IReadOnlyList<(string Picture, int Rarity, string Name)> things)
    {
        for (int i = 0; i < finds.Count; i++)
        {
            // Cells beyond the end of the list are hidden, and the check below keeps things[i]
            // within range. An empty list hides them all.
            finds[i].Object.Show(i < things.Count);
            if (i < things.Count) (finds[i].Picture, finds[i].Rarity, finds[i].Hint) = things[i];
        }
    }

    /// <summary>
    /// The price is written even when the fight is closed; the reason only greys the button.
    /// </summary>
    public void ShowFight(int tea, string? whyClosed)
    {
        price.Text = UtilityGame.FormatNumber(tea);
        Open(Fight, whyClosed);
    }

    /// <summary>
    /// Greys the button and hands it the reason, then reports whether it is open. Only null counts
    /// as open: an empty text would still close it.
    /// </summary>
    static bool Open(Button what, string? whyClosed)
    {
        (what.IsGrey, what.Why) = (whyClosed != null, whyClosed);
        return whyClosed == null;
    }
}
