/*
 * Lets the player compare two saved games on two cards of equal layout and pick one with the
 * button below it. Build creates both cards through PutCard and comes before Show. Show passes a
 * text writer to the base class, which runs it at once and after a change of language; ShowGame
 * fills one card each time. The caller handles the clicks on Here and There.
 */
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Ui;

/// <summary>Shows two saved games side by side, with the details by which the player can recognize them.</summary>
public sealed class WhichGameView : PopupView
{
    const float Wide = 720, CardWide = 304, CardHigh = 264, TextTop = 46;

    sealed record Card(Label Place, Portrait Hero, Label Name, Label Level, Label Played, Label LastPlayed, Label Device);

    Label text = null!;
    Card here = null!, there = null!;

    public Button Here { get; private set; } = null!;
    public Button There { get; private set; } = null!;

    public void Build()
    {
        MakeSheet(Wide, 420, Pigment.Vermilion);
        text = PutText(Wide - 120);
        (here, Here) = PutCard(40, Pigment.Malachite);
        (there, There) = PutCard(Wide - 40 - CardWide, Pigment.Indigo);
    }

    (Card, Button) PutCard(float x, Colour colour)
    {
        // The numbers refer to a sheet 420 high. The anchor at the bottom keeps the cards in place
        // above the buttons when Resize changes the height.
        var card = Window.Put<Picture>("card", new(x, 420 - 40 - CardHigh, CardWide, CardHigh), p =>
        {
            p.Sprite = Paper.Patch(CardWide, CardHigh, "#ecd9b2");
            p.Fit = PictureFit.Native;
            p.Anchors = Edges.Bottom;
        });
        Label Line(string name, float y, TextStyle style) =>
            card.Put<Label>(name, new(12, y, CardWide - 24, 24), l => l.Style = style with { Align = Align.Centre, ShrinkToFit = true });
        // Centred under the card; it starts 28 above the lower edge of the sheet, so that half of
        // its height hangs over.
        var button = Window.Put<Button>("this one", new(x + (CardWide - 208) / 2, 420 - 28, 208, 56), b =>
        {
            b.Colour = colour;
            b.Anchors = Edges.Bottom;
        });
        return (new(Line("place", 10, new(18, Face.Display, colour.Shade())), card.Put<Portrait>("hero", new((CardWide - 80) / 2, 50, 80, 80)),
            Line("name", 144, new(22, Face.Display)),
            Line("level", 171, new(18)), Line("played", 200, new(14, Colour: Pigment.Umber)), Line("at", 217, new(16)), Line("machine", 235, new(16))), button);
    }

    /// <summary>
    /// The parameters hide the card fields of the same names, hence "this." in the writer. For the
    /// focus the level counts first and the time only breaks ties: level 12 beats level 10 even if
    /// it was played earlier. If both are equal, Here gets the focus.
    /// </summary>
    public void Show(SavedGameInfo here, SavedGameInfo there)
    {
        SetTexts(() =>
        {
            Window.Title.Text = Localize.GetLocalizedString("which_game");
            text.Text = Localize.GetLocalizedString("which_game_text");
            // Adds up from top to bottom: margin, text, gap of 16, card, and 40 below it for the
            // upper half of the buttons. It needs the text set above.
            Resize(TextTop + text.FitHeight() + 16 + CardHigh + 40);
            ShowGame(this.here, here, "game_here");
            ShowGame(this.there, there, "game_there");
            foreach (var button in new[] { Here, There }) button.SetText(Localize.GetLocalizedString("play_this_game"));
        });
        // The game with more progress gets the focus, so that a hasty key press doesn't select the other one.
        Window.FirstFocus = (there.Level, there.At ?? default).CompareTo((here.Level, here.At ?? default)) > 0 ? There : Here;
    }

    static void ShowGame(Card card, SavedGameInfo game, string place)
    {
        card.Place.Text = Localize.GetLocalizedString(place);
        // A negative hero marks a game that hasn't begun. Its card shows hero 0 as locked,
        // "new_game" as the name, and no level, time or device.
        card.Hero.Hero = Math.Max(0, game.Hero);
        card.Hero.IsLocked = game.Hero < 0;
        card.Name.Text = game.Hero < 0 ? Localize.GetLocalizedString("new_game") : TypedText.Escape(game.Name);
        card.Level.Text = game.Hero < 0 ? "" : UtilityGame.Format(Localize.GetLocalizedString("level_number"), game.Level);
        // The heading "last_played" needs at least one detail below it. If only the device is
        // known, the line for the time stays empty.
        bool isKnown = game.Hero >= 0 && (game.At != null || game.Machine != "");
        card.Played.Text = isKnown ? Localize.GetLocalizedString("last_played") : "";
        card.LastPlayed.Text = isKnown && game.At is { } time ? Dates.DayAndHour(time) : "";
        card.Device.Text = isKnown ? TypedText.Escape(game.Machine) : "";
    }
}
