/*
 * Builds two cards of the same layout and shows for each whether it is open or what is missing.
 * Build must run first: it fills the cards and, through the paint callbacks, the heroes that Show
 * dresses. Show can then be repeated whenever rules, locks or the hero change. OnUpdate only fades
 * the golden rims. Clicks are left to the owner, who reaches the buttons through Duels and Ladder.
 */
using System.Numerics;
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Pvp;

/// <summary>Two large cards, which lead to the duels and to the Ladder.</summary>
public sealed class CompetitionsView : Component
{
    /// <summary>
    /// The picture leaves a margin of 12 on both sides: 12 + 572 + 12 = 596.
    /// </summary>
    static readonly Vector2 card = new(596, 588), picture = new(572, 344);

    /// <summary>
    /// The parts of a card that change after building.
    /// </summary>
    sealed record CompetitionCard(Button Card, Picture Rim, Widget Shade, Label Text, Label Why);

    /// <summary>
    /// Index 0 is the duels and 1 the Ladder, here and in the heroes.
    /// </summary>
    readonly CompetitionCard[] cards = new CompetitionCard[2];
    readonly Figure[] heroes = new Figure[2];

    public MenuWindow Window { get; private set; } = null!;
    public Button Duels => cards[0].Card;
    public Button Ladder => cards[1].Card;

    public void Build()
    {
        Window = Object.Add<MenuWindow>(w => w.Build("fair_fights"));
        cards[0] = PutCard("unlock_pvp", 24, PutGate);
        // The first card ends at 24 + 596 = 620, which leaves a gap of 40.
        cards[1] = PutCard("unlock_ladder", 660, PutLadder);
        Window.FirstFocus = Ladder;
    }

    CompetitionCard PutCard(string key, float x, Action<Widget> paint)
    {
        var button = Window.PutOnPage<Button>(key, new(x, 104, card.X, card.Y), b =>
        {
            b.Shape = ButtonShape.Invisible;
            b.Anchors = Edges.Middle;
        });
        // Reaches 6 beyond the card on each side and starts transparent; OnUpdate makes it
        // visible.
        var rim = button.Put<Picture>("rim", new(-6, -6, card.X + 12, card.Y + 12), p =>
        {
            p.Sprite = Paper.Plate(card.X + 12, card.Y + 12, Pigment.Gold, radius: 24, shade: 0, weight: 4);
            p.Alpha = 0;
        });
        button.Put<Picture>("sheet", new(0, 0, card.X, card.Y), p => p.Sprite = Paper.Panel(card.X, card.Y));
        var view = button.Put<ClipPanel>("picture", new(12, 12, picture.X, picture.Y));
        paint(view);
        // Put after the painting, to cover it. The lock and the reason are its children, so Show
        // switches all three with one call.
        var shade = view.Put<Ground>("shade", new(0, 0, picture.X, picture.Y), g => g.Colour = Pigment.Ink.Fade(0.62f));
        shade.Put<Picture>("lock", new((picture.X - 96) / 2, 104, 96, 96), p => p.Sprite = Paper.Icon("lock", 96));
        var why = shade.Put<Label>("why", new(60, 216, picture.X - 120, 60), l =>
            l.Style = new(22, Face.Display, Pigment.White, Pigment.Ink, OutlineWidth: 3, Align.Top, Wrap: true));
        button.Put<Title>("title", new((card.X - 300) / 2, 316, 300, 68), t => { t.TextSize = 36; t.MinWidth = 300; }).SetTextKey(key);
        var text = button.Put<Label>("text", new(24, 388, card.X - 48, 186), l =>
            l.Style = new(17, Colour: Pigment.Umber, Align: Align.Centre, Wrap: true, ShrinkToFit: true));
        return new(button, rim, shade, text, why);
    }

    /// <summary>Draws the card of the duels: a hero before a closed gate.</summary>
    void PutGate(Widget on)
    {
        for (int i = 0; i < 2; i++)
        {
            // Both leaves meet in the middle, at 572 / 2 = 286: the left one runs from -302 to
            // 286, the mirrored right one starts at 286.
            float x = picture.X / 2 - (i == 0 ? 588 : 0);
            on.Put<Picture>("leaf", new(x, -150, 588, 672), p => { p.Name = "ui/duel-gate"; p.IsFlipped = i == 1; });
            // The knockers keep a distance of 1 from the gap between the leaves: 159 to 285 on the
            // left, 287 to 413 on the right.
            float goat = picture.X / 2 + (i == 0 ? -127 : 1);
            on.Put<Picture>("goat", new(goat, 54, 126, 133), p => p.Name = "ui/duel-knocker");
            on.Put<Picture>("ring", new(goat + 14, 142, 98, 119), p => p.Name = "ui/duel-knocker_ring");
        }
        // Only this figure is kept, since Show dresses it as the player's hero. The other one
        // keeps its fixed look.
        heroes[0] = PutFigure(on, new(100, 330), 1.2f);
        PutFigure(on, new(496, 332), 0.84f, "five-leg-goat").Object.IsFlipped = true;
    }

    /// <summary>Draws the card of the Ladder: a hero halfway up.</summary>
    void PutLadder(Widget on)
    {
        on.Put<Bookshelf>("shelf", new(0, -50, 640, 470));
        var ladder = on.Put<LadderPole>("ladder", new(158, -70, 256, 560));
        ladder.Object.Angle = 7;
        heroes[1] = PutFigure(on, new(278, 300), 1.28f);
        PutFigure(on, new(470, 138), 0.62f, "five-leg-goat").Object.IsFlipped = true;
    }

    static Figure PutFigure(Widget on, Vector2 at, float size, string name = "hero0")
    {
        // The group has no size and only marks the point at which the figure stands.
        var place = on.Put<Group>("figure", new(at.X, at.Y, 0, 0)).Object;
        return place.Add<Figure>(f =>
        {
            f.Name = name;
            f.Size = size;
            f.HasAllParts = true;
        });
    }

    /// <param name="whyNoDuels">What unlocks duels; null if they are open. The same for the Ladder.</param>
    public void Show(string duelRules, string ladderRules, string? whyNoDuels, string? whyNoLadder)
    {
        // Repeated at each call, because another hero may have been selected since.
        foreach (var hero in heroes) hero.DressAsCurrentHero();
        foreach (var (way, text, why) in new[] { (cards[0], duelRules, whyNoDuels), (cards[1], ladderRules, whyNoLadder) })
        {
            way.Text.Text = text;
            way.Why.Text = why ?? "";
            // Null alone means open; even an empty reason locks the card.
            way.Card.IsDisabled = why != null;
            way.Card.DisabledReason = null;
            way.Shade.Object.Show(why != null);
        }
    }

    protected override void OnUpdate()
    {
        // While the keyboard focus is shown, it decides which card is lit, otherwise the pointer
        // does. That way two cards are not lit by different inputs.
        bool hasKeys = Stage.Service<WidgetInput>().Focus.IsShown;
        foreach (var way in cards)
        {
            float to = (hasKeys ? way.Card.IsFocused : way.Card.IsHovered) && !way.Card.IsDisabled ? 1 : 0;
            // Each update covers a quarter of the remaining distance, so a rim goes 0, 0.25, 0.44,
            // 0.58 and slows down towards 1.
            way.Rim.Alpha += (to - way.Rim.Alpha) * 0.25f;
        }
    }
}
