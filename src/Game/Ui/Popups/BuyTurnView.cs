/*
 * Displays a count between two step buttons, with the total price and the number still available.
 * It keeps no count of its own: the caller handles the clicks and passes in the new numbers. After
 * Build, SetOffer prepares the texts, the countdown and the sheet height for an offer, and Show
 * refreshes whatever depends on the count. SetOffer has to come before Show, which chooses its
 * wording by whether the countdown is visible.
 */
using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>Number selection with minus and plus buttons, and the total price.</summary>
public sealed class BuyTurnView : PopupView
{
    /// <summary>From this limit on, the remaining number isn't shown.</summary>
    const int UnlimitedFrom = 1000;

    Label text = null!, left = null!;
    PriceTag price = null!;
    Picture field = null!;
    CountdownSign end = null!;

    public Label Count { get; private set; } = null!;
    public Button Fewer { get; private set; } = null!;
    public Button More { get; private set; } = null!;
    public Button Buy { get; private set; } = null!;

    public void Build()
    {
        MakeSheet(560, 320, Pigment.Vermilion);
        Window.HasClickDelay = true;
        text = PutText(440);
        Fewer = PutStepButton("fewer", 124, "minus");
        More = PutStepButton("more", 372, "plus");
        field = Window.Put<Picture>("field", new(212, 116, 136, 64), p =>
        {
            p.Sprite = Paper.Plate(136, 64, Pigment.White, radius: 16, shade: 5, weight: 3.4f);
            // Anchored to the bottom edge like the other controls, so that they move down together
            // when SetOffer makes the sheet taller, and the text above gets the extra room.
            p.Anchors = Edges.Bottom;
        });
        Count = field.Put<Label>("count", new(8, 0, 120, 64), l => l.Style = new(40, Face.Display, Align: Align.Centre, ShrinkToFit: true));
        price = Window.Put<PriceTag>("price", new(148, 200, 116, 36), p => p.Anchors = Edges.Bottom);
        left = Window.Put<Label>("left", new(280, 200, 200, 36), l =>
        {
            l.Style = new(17, Colour: Pigment.Umber, ShrinkToFit: true);
            l.Anchors = Edges.Bottom;
        });
        end = Window.Put<CountdownSign>("end", new(140, 58, 280, 34), c => { c.IsOnPaper = true; c.Anchors = Edges.Bottom; });
        Buy = PutButton(PutRow("buttons"), Pigment.Vermilion);
        Window.FirstFocus = Buy;
    }

    /// <summary>
    /// The x positions leave equal gaps beside the number field: 124 + 64 + 24 = 212, and 212 + 136
    /// + 24 = 372.
    /// </summary>
    Button PutStepButton(string name, float x, string icon) => Window.Put<Button>(name, new(x, 116, 64, 64), b =>
    {
        b.Colour = Pigment.Indigo;
        b.Icon = icon;
        b.RepeatRate = 8;
        b.Anchors = Edges.Bottom;
    });

    /// <param name="words">Localization key of the price text, for a turn or a token.</param>
    /// <param name="timeLeft">Time until the bought turns expire; null if that is the end of the day or never.</param>
    public void SetOffer(TypeResourcesValue coin, int each, string words = "one_turn_costs", TimeSpan? timeLeft = null)
    {
        Window.Title.Text = Localize.GetLocalizedString("a_few_more");
        text.Text = UtilityGame.Format(Localize.GetLocalizedString(words), UtilityGame.FormatNumber(each), UtilityGame.GetSymbolItem(coin));
        end.Object.Show(timeLeft != null);
        end.Caption = Localize.GetLocalizedString("unused_turns_end_in");
        ShowEnd(timeLeft ?? TimeSpan.Zero);
        // A text up to 52 high fits the minimum of 320. One of 80 gives 268 + 80 = 348, and a
        // visible countdown adds 44, so 392.
        Resize(MathF.Max(320, 268 + text.FitHeight()) + (timeLeft != null ? 44 : 0));
    }

    /// <summary>
    /// Changes only the time, so it can be called every second. Whether the sign is visible, and
    /// the room for it, are decided in SetOffer.
    /// </summary>
    public void ShowEnd(TimeSpan left) => end.Left = left;

    public void Show(TypeResourcesValue coin, int count, int more, long total, bool enough)
    {
        Count.Text = UtilityGame.FormatNumber(count);
        price.Show(coin, UtilityGame.ConvertKMT(total), enough);
        // 1 to 999 are shown; 0 and anything from 1000 on hide the label.
        bool counts = more is > 0 and < UnlimitedFrom;
        left.Object.Show(counts);
        left.Text = UtilityGame.Format(Localize.GetLocalizedString(end.Object.IsShown ? "more_now" : "more_today"), more);
        // Makes room for the label on the right, or centres the price if the label is hidden: a
        // price 116 wide on a sheet of 560 gets X = 222.
        price.Frame = price.Frame with { X = counts ? 148 : (Window.Width - price.Width) / 2 };
        Buy.Icon = PriceTag.IconOf(coin);
        Buy.SetText(UtilityGame.Format(Localize.GetLocalizedString("buy_some"), UtilityGame.FormatNumber(count)));
    }

    /// <summary>
    /// ControlUiBuyTurn calls this only after the count has really changed, so a step at the limit
    /// stays silent.
    /// </summary>
    public void AnimateCount()
    {
        Tween.Punch(Count.Object, 0.15f, 0.08f).RealTime();
        Stage.Service<Sound>().PlayOnce("bead");
    }
}
