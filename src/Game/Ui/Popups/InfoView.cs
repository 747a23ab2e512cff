/*
 * Turns a text with line breaks into an optional lead and a list of points, on a sheet that grows
 * with them up to a limit. Build creates the widgets and fixes the widths, so it must run before
 * Show. Show can be repeated: it refills the widgets, measures the wrapped texts, then sizes the
 * sheet, the scroll view and the bar from the result.
 */
using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>A heading and a scrollable list of points. The big version also shows a character who explains them.</summary>
public sealed class InfoView : PopupView
{
    const float Gap = 12, MaxHeight = 592, Left = 56, Top = 46;

    /// <summary>
    /// Reused by each Show. It grows to the longest list so far; surplus entries are hidden, not
    /// removed.
    /// </summary>
    readonly List<(Label Text, Picture Dab)> points = [];
    Label lead = null!;
    ScrollView view = null!;
    ScrollBar bar = null!;
    Sprite bullet = null!;

    public Button Ok { get; private set; } = null!;

    public void Build(bool isBig)
    {
        MakeSheet(isBig ? 800 : 640, 352, Pigment.Plum);
        float room = isBig ? 540 : 528;
        lead = PutText(Window, new(Left, Top, room, 58), new(22, Face.Display, Pigment.Plum.Shade(), Align: Align.TopLeft, Wrap: true));
        view = Window.Put<ScrollView>("points", new(Left, 120, room, 172));
        bar = Window.Put<ScrollBar>("bar", new(Left - 32, 120, 12, 172), b => b.View = view);
        bullet = Paper.Splash(5, reach: 9, fingers: 9, Pigment.Vermilion);
        if (isBig)
        {
            var place = Window.Put<Group>("speaker", new(684, 334, 0, 0), g => g.Anchors = Edges.LowerRight);
            place.Object.IsFlipped = true;
            place.Object.Add<Shadow>(s => s.Width = 120);
            place.Object.Add<Figure>(f => { f.Name = "half-a-mayor"; f.Size = 0.89f; });
        }
        var row = PutRow("buttons");
        if (isBig) row.Frame = row.Frame with { X = 32, Width = 548 };        // leaves room for the character
        Ok = PutButton(row, Pigment.Malachite);
        Window.FirstFocus = Ok;
    }

    /// <summary>
    /// With several lines, the first becomes the lead and the others get a dab: "A\nB\nC" gives
    /// lead A and points B and C. A single line is shown as plain text without lead, dab or indent.
    /// Blank lines are dropped, and a spacing of 0 or less means Gap.
    /// </summary>
    public void Show(string title, string description, int spacing)
    {
        Window.Title.Text = title;
        SetTexts(() => Ok.SetText(Localize.GetLocalizedString("i_see")));
        var lines = description.Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        bool hasLead = lines.Length > 1;
        lead.Text = hasLead ? lines[0] : "";
        float top = hasLead ? Top + lead.FitHeight() + 16 : Top, y = 0;
        int first = hasLead ? 1 : 0, count = lines.Length - first;
        // Runs over the longer of the new list and the pool, so that points left from a longer
        // text get hidden: 2 lines with 5 pooled points hide 3.
        for (int i = 0; i < Math.Max(count, points.Count); i++)
        {
            if (i == points.Count) points.Add(NewPoint());
            var (text, mark) = points[i];
            text.Object.Show(i < count);
            mark.Object.Show(i < count && hasLead);
            if (i >= count) continue;
            text.Text = lines[first + i];
            float from = hasLead ? 32 : 0;
            // Text and width must be set before FitHeight, because they decide how the lines wrap.
            text.Frame = new(from, y, view.Width - from, 25);
            mark.Frame = new(1, y + 4, 18, 18);
            y += text.FitHeight() + (spacing > 0 ? spacing : Gap);
        }
        view.Content.Size = new(view.Width, y);
        // The view takes its height from the window, so Resize comes first. With top 46 and y 600,
        // the sheet would need 702 and is held to 592; the view gets 592 - 46 - 44 = 502 and the
        // rest scrolls.
        Resize(MathF.Min(MaxHeight, top + y + 56));
        view.Frame = new(Left, top, view.Width, Window.Height - top - 44);
        bar.Frame = new(Left - 32, top, 12, view.Height);
        view.ScrollToStart();
    }

    (Label, Picture) NewPoint() =>
        (PutText(view.Content, new(0, 0, 100, 25), new(19, Align: Align.TopLeft, Wrap: true)),
         view.Content.Put<Picture>("dab", new(0, 0, 18, 18), p => p.Sprite = bullet));
}
