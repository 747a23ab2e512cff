/*
 * Presents three dumplings side by side, each with a picture, a name and the percentage by which
 * one of the hero's values changes. Build creates the widgets and has to run before Show, which
 * fills them through the base class; that keeps the text writer and runs it again when the
 * language changes. The table of dumplings and the arrays of cells, names and gains share one
 * index.
 */
using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>Shows three power-ups and their effects on the hero.</summary>
public sealed class PowerUpVideoView : PopupView
{
    const float Next = 176;

    /// <summary>
    /// The order is tied to the array of changes in SetTexts: attack, health, defence. Moving or
    /// adding a row needs the same step there, since both are read with one index.
    /// </summary>
    static readonly (string Drawing, string Name, string Gain)[] dumplings =
        [("hot-dumpling", "dumpling_hot", "bonus_attack_damage"), ("big-dumpling", "dumpling_big", "bonus_health_points"),
            ("old-dumpling", "dumpling_old", "bonus_defence")];

    readonly Cell[] cells = new Cell[dumplings.Length];
    readonly Label[] names = new Label[dumplings.Length], gains = new Label[dumplings.Length];
    Label text = null!;

    public Button GoOn { get; private set; } = null!;
    public Button Watch { get; private set; } = null!;

    public void Build()
    {
        MakeSheet(640, 372, Pigment.Ochre);
        text = PutText(520);
        for (int i = 0; i < dumplings.Length; i++)
        {
            // Centres the columns on the 640 wide sheet: x is 144, 320 and 496 for i = 0, 1 and 2.
            float x = 320 + (i - 1) * Next;
            cells[i] = Window.Put<Cell>("dumpling", new(x - 52, 112, 104, 104), c =>
            {
                c.Picture = $"items/dumplings/{dumplings[i].Drawing}";
                c.Rarity = 1;
                c.HasStars = false;
                c.TakesFocus = false;
                c.TakesInput = false;
                c.Anchors = Edges.Bottom;
            });
            names[i] = Put("name", x, 226, 26, new(20, Face.Display, Align: Align.Centre, ShrinkToFit: true));
            gains[i] = Put("gain", x, 254, 44, new(15, Colour: Pigment.Malachite.Shade(), Align: Align.Centre, ShrinkToFit: true));
        }
        var row = PutRow("buttons");
        GoOn = PutButton(row, Pigment.Indigo);
        Watch = PutButton(row, Pigment.Gold, "film");
        Window.FirstFocus = Watch;
    }

    Label Put(string name, float middle, float y, float height, TextStyle style) =>
        Window.Put<Label>(name, new(middle - 84, y, 168, height), l => { l.Style = style; l.Anchors = Edges.Bottom; });

    public void Show(HeroStrength before, HeroStrength after)
    {
        SetTexts(() => SetTexts(before, after));
        for (int i = 0; i < cells.Length; i++) cells[i].HopIn(WindowAnimation.OpenTime + 0.08f * i);
    }

    void SetTexts(HeroStrength before, HeroStrength after)
    {
        Window.Title.Text = Localize.GetLocalizedString("on_the_house");
        text.Text = Localize.GetLocalizedString("on_the_house_text");
        // The text must be set before it is measured. Up to 26 pixels of text fit into the height
        // of 372; 52 pixels give 398, which Resize rounds up to 400.
        Resize(MathF.Max(372, 346 + text.FitHeight()));
        GoOn.SetText(Localize.GetLocalizedString("not_hungry"));
        Watch.SetText(Localize.GetLocalizedString("watch"));
        (int, int)[] change = [(before.Attack, after.Attack), (before.Health, after.Health), (before.Defence, after.Defence)];
        for (int i = 0; i < dumplings.Length; i++)
        {
            names[i].Text = Localize.GetLocalizedString(dumplings[i].Name);
            var (from, to) = change[i];
            // 100f makes the division a floating-point one. From 200 to 250 the result is 25;
            // halves go to the even number, so 200 to 225 gives 12.
            var gain = UtilityGame.Format(Localize.GetLocalizedString(dumplings[i].Gain), (int)MathF.Round(100f * to / from - 100));
            gains[i].Text = $"+{gain}\n{UtilityGame.ConvertKMT(from)} → {UtilityGame.ConvertKMT(to)}";
        }
    }
}
