/*
 * Builds the level-up popup and plays its entrance. Build creates the sheet, the hero, one line
 * for each stat and two gift cells; it must run before Show, which only fills and animates them.
 * Show passes one running start time through the level number, the lines and ShowGifts, so that
 * they appear one after another. ShowGifts also sets the height of the window.
 */
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>The level-up popup: the hero in front of a gold splash, and the increased stats beside him.</summary>
public sealed class BonusLevelUpView : PopupView
{
    /// <summary>
    /// In sheet units: 88 + 464 + 88 fills the width of 640. The three rows start at 128, 172 and
    /// 216, so the last ends at 252, 18 above the gifts.
    /// </summary>
    const float Left = 88, Width = 464, RowTop = 128, RowStep = 44, RowHeight = 36;
    /// <summary>
    /// Text keys, in the same order as the pairs in Show, which are matched to the lines by index.
    /// </summary>
    static readonly string[] stats = ["attack_word", "defence_word", "health_word"];

    sealed record Line(Group Row, Label Name, Label Before, Label After, Label Gain);

    readonly Line[] lines = new Line[stats.Length];
    Label before = null!, after = null!;
    Cell stamina = null!, soul = null!;
    Figure hero = null!;
    Picture splash = null!;

    public Button Ok { get; private set; } = null!;

    public void Build()
    {
        MakeSheet(640, 416, Pigment.Vermilion, 752);
        // The frame is twice the reach of 172, which puts the middle of the splash at (-116, 228),
        // left of the sheet.
        splash = Window.Put<Picture>("splash", new(-116 - 172, 228 - 172, 344, 344), p =>
        {
            p.Sprite = Paper.Splash(96, reach: 172, fingers: 19, Pigment.Gold);
            p.Fit = PictureFit.Native;
        });
        var place = Window.Put<Group>("hero", new(-126, 436, 0, 0));
        place.Object.Add<Shadow>(s => s.Width = 240);
        hero = place.Object.Add<Figure>(f => f.Size = 1.06f / MatchSize);

        before = Put(Window, "before", new(190, 50, 92, 60), new(46, Face.Display, "#b79a72", Align: Align.Centre, ShrinkToFit: true));
        Window.Put<Picture>("onward", new(301, 61, 38, 38), p => { p.Sprite = Paper.Icon("onward", 38); p.Tint = Pigment.Umber; });
        after = Put(Window, "after", new(348, 44, 120, 72),
            new(62, Face.Display, Pigment.Gold, "#8a1a1a", OutlineWidth: 5, Align.Centre, "#fff3b0", ShrinkToFit: true));
        for (int i = 0; i < stats.Length; i++) lines[i] = PutLine(RowTop + i * RowStep);
        // The cells are 72 wide, so the pair spans 236 to 404 and its middle is that of the sheet,
        // 320.
        stamina = PutGift("items/currency/stamina_middle", 1, 236);
        soul = PutGift("items/currency/soul_middle", 3, 332);
        Ok = PutButton(PutRow("buttons"), Pigment.Gold);
        // it opens on its own, perhaps under a click that was meant for the window below
        Window.FirstFocus = Ok;
        Window.HasClickDelay = true;
    }

    static Label Put(Widget on, string name, Box frame, TextStyle style) => on.Put<Label>(name, frame, l => l.Style = style);

    /// <summary>
    /// The arrow at 262 to 278 stands between the old value, which ends at 244, and the new one,
    /// which starts at 284. The gain ends at 448, as far from the edge as the name: 16.
    /// </summary>
    Line PutLine(float y)
    {
        var row = Window.Put<Group>("row", new(Left, y, Width, RowHeight));
        row.Put<Picture>("ground", new(0, 0, Width, RowHeight), p => p.Sprite = Paper.Patch(Width, RowHeight, "#ecd9b2"));
        row.Put<Picture>("onward", new(262, 10, 16, 16), p => { p.Sprite = Paper.Icon("onward", 16); p.Tint = Pigment.Umber; });
        TextStyle Right(float size, Colour colour) => new(size, Colour: colour, Align: Align.Right, ShrinkToFit: true);
        return new(row, Put(row, "name", new(16, 0, 150, RowHeight), new(19, ShrinkToFit: true)),
            Put(row, "before", new(166, 0, 78, RowHeight), Right(19, Pigment.Umber)),
            Put(row, "after", new(284, 0, 72, RowHeight), Right(22, Pigment.Ink)),
            Put(row, "gain", new(364, 0, 84, RowHeight), Right(19, Pigment.Malachite.Shade())));
    }

    Cell PutGift(string drawing, int rarity, float x) => Window.Put<Cell>("gift", new(x, 270, 72, 72), c =>
    {
        c.Picture = drawing;
        c.Rarity = rarity;
        c.HasStars = false;
        c.TakesInput = false;
        c.TakesFocus = false;
    });

    /// <summary>
    /// The plus sign before each gain is fixed, so no stat in now may be lower than in was. A gift
    /// of 0 hides its cell.
    /// </summary>
    public void Show(Action<Figure> dress, (int Before, int After) level, HeroStrength was, HeroStrength now, (int Stamina, int Soul) gift)
    {
        SetTexts(() =>
        {
            Window.Title.Text = Localize.GetLocalizedString("youve_grown");
            Ok.SetText(Localize.GetLocalizedString("mind_the_lamp"));
            for (int i = 0; i < lines.Length; i++) lines[i].Name.Text = Localize.GetLocalizedString(stats[i]);
        });
        dress(hero);
        (before.Text, after.Text) = (level.Before.ToString(), level.After.ToString());
        (int, int)[] change = [(was.Attack, now.Attack), (was.Defence, now.Defence), (was.Health, now.Health)];
        // Counted from the end of the opening animation: the level lands at 0.14 s, the lines
        // follow at 0.23, 0.32 and 0.41, the gifts at 0.64 and 0.72.
        float at = WindowAnimation.OpenTime + 0.14f;
        // Set at each Show, because the tween leaves the scale at 1.
        splash.Object.Scale = new(0.6f);
        Tween.Scale(splash.Object, 1, 0.16f).Delay(WindowAnimation.OpenTime).RealTime();
        hero.Play(0, "win", loop: false);
        hero.Add(0, "idle", loop: true);
        after.StampIn(at);
        for (int i = 0; i < lines.Length; i++)
        {
            var (from, to) = change[i];
            var line = lines[i];
            line.Before.Text = UtilityGame.FormatNumber(from);
            line.Gain.Text = "+" + UtilityGame.FormatNumber(to - from);
            // This moves the time on by 0.09 s, so it has to come before SlideIn, which starts the
            // row at the same moment.
            line.After.CountUp(from, to, 0.4f, UtilityGame.FormatNumber).Delay(at += 0.09f);
            line.Row.SlideIn(new Vector2(-24, 0), at);
        }
        ShowGifts(gift.Stamina, gift.Soul, at + 0.15f);
    }

    /// <summary>
    /// The first count goes to the stamina cell, the second to the soul cell. A hidden cell still
    /// uses up its 0.08 s.
    /// </summary>
    void ShowGifts(int tea, int cinnabar, float at)
    {
        foreach (var (cell, count) in new[] { (stamina, tea), (soul, cinnabar) })
        {
            cell.Object.Show(count > 0);
            cell.Count = UtilityGame.ConvertKMT(count);
            cell.HopIn(at += 0.08f);
        }
        // Without gifts the sheet loses 96: the 72 of a cell and 24 of spacing. Both heights are
        // set here, as an earlier Show may have left the other one.
        Resize(tea > 0 || cinnabar > 0 ? 416 : 320);
    }
}
