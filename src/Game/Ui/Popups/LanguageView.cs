/*
 * Lets the player pick a language from a grid of flags, with a gold ground marking the chosen one.
 * Build fills Flags and creates Highlight, so it has to run once before SelectFlag, which marks
 * one flag and moves the highlight to it. OnEnable animates whatever flags exist by then.
 */
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>The flags of all languages, four in a row, each with the language's own name.</summary>
public sealed class LanguageView : PopupView
{
    const int Columns = 4;
    const float Right = 196, Down = 116;

    /// <summary>English comes first, since most players can read it.</summary>
    static readonly Language[] all = [.. Language.All.OrderBy(l => l.Type != LanguageType.English)];

    public List<FlagLanguageObj> Flags { get; } = [];
    public Picture Highlight { get; private set; } = null!;
    public Button Ok { get; private set; } = null!;

    public void Build()
    {
        MakeSheet(864, 552, Pigment.Vermilion);
        Highlight = Window.Put<Picture>("chosen", new(44, 44, 188, 112), p => { p.Sprite = Ground(); p.Fit = PictureFit.Native; });
        for (int i = 0; i < all.Length; i++)
        {
            // An incomplete row is centred by shifting it half a column per missing flag. With 6
            // languages, the second row holds 2 and shifts by one column, so its flags stand at x
            // = 240 and 436.
            int row = i / Columns, inRow = Math.Min(Columns, all.Length - row * Columns);
            float x = 44 + (i % Columns + (Columns - inRow) / 2f) * Right, y = 44 + row * Down;
            // The callback reads the loop variable itself, so it relies on Put running it before i
            // changes.
            Flags.Add(Window.Put<FlagLanguageObj>(all[i].Name, new(x, y, 188, 112), f =>
            {
                f.language = all[i].Type;
                f.Name = all[i].Name;
                // Cycles through -1, 0 and 1. As a row has four flags, neighbours below each other
                // differ too.
                f.Lean = i % 3 - 1;
            }));
        }
        Ok = PutButton(PutRow("buttons"), Pigment.Vermilion);
        Window.FirstFocus = Ok;
    }

    /// <summary>
    /// Has the size of a flag's frame, so SelectFlag only needs to copy the position. The paler
    /// sheet is inset by 5, which leaves a gold border.
    /// </summary>
    static Sprite Ground() => Stage.Current.Service<Art>().Paint("core/chosen language", new(188, 112), canvas => new Cutout("on", weight: 4)
        .Fill(Pigment.Gold, Brush.Sheet(0, 0, 188, 112, radius: 18, bend: 0.8f), shade: 4)
        .FillOnly("#fff0b4", Brush.Sheet(5, 5, 178, 102, radius: 14, bend: 0.6f)).Draw(canvas), margin: 8);

    public void UpdateTexts() => SetTexts(() =>
    {
        Window.Title.Text = Localize.GetLocalizedString("your_language");
        Ok.SetText(Localize.GetLocalizedString("this_one"));
    });

    public void SelectFlag(LanguageType language, bool glides)
    {
        // A language without a flag leaves the previous choice as it is.
        if (Flags.Find(f => f.language == language) is not { } chosen) return;
        foreach (var flag in Flags) flag.IsChosen = flag == chosen;
        if (glides) Tween.Move(Highlight.Object, chosen.Object.Position, 0.12f).RealTime();
        else Highlight.Object.Position = chosen.Object.Position;
    }

    /// <summary>The flags slide in from the left, one after another.</summary>
    protected override void OnEnable()
    {
        // The first flag waits for OpenTime and each further one 0.03 longer, so the eleventh
        // starts 0.3 after the first. Before Build the list is empty and nothing happens.
        for (int i = 0; i < Flags.Count; i++) Flags[i].SlideIn(new Vector2(-24, 0), WindowAnimation.OpenTime + 0.03f * i, 0.14f);
    }
}
