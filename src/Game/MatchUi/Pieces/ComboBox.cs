/*
 * Shows a hit counter that its caller opens with each new total and closes when the row ends.
 * Build creates the parts hidden; Open writes the number, makes it jump and plays a sound at
 * multiples of ten.
 */
using Krelo.Engine;

namespace Krelo.MatchUi;

/// <summary>Shows the number of consecutive hits.</summary>
public sealed class ComboBox : Widget
{
    /// <summary>
    /// The pitch rises by a sixth of an octave per ten hits: 10 give 1, 20 about 1.12, and from 80
    /// on it stays at about 2.24.
    /// </summary>
    const int Row = 10, HighestRow = 7;

    public Label txtCombo = null!;

    public bool IsOpen { get; private set; }

    public void Build()
    {
        this.Put<Picture>("stroke", new(8, 76, 152, 32), p =>
        {
            p.Sprite = Paper.Swash(152, 32, Pigment.Vermilion, seed: 5);
            p.Fit = PictureFit.Native;
            p.Pivot = default;
            p.Object.Angle = -4;
        });
        this.Put<Label>("word", new(20, 78, 116, 24), l => l.Style = HudText.OutlinedStyle(18, outlineWidth: 0)).SetTextKey("combo");
        txtCombo = this.Put<Label>("number", new(-14, -4, 180, 92), l =>
        {
            l.Style = HudText.LargeStyle(74, outlineWidth: 6, Pigment.Ink);
            l.Object.Angle = -4;
        });
        Object.Hide();
    }

    public void Open(int total)
    {
        IsOpen = true;
        Object.Show();
        // Twelve characters hold any int, even the lowest with its sign.
        Span<char> text = stackalloc char[12];
        total.TryFormat(text, out int length);
        txtCombo.Set(text[..length]);
        Tween.Punch(txtCombo.Object, 0.2f, 0.08f);
        // the pitch rises with each ten hits
        if (total % Row == 0) Stage.Service<Sound>().PlayOnce("combo", pitch: MathF.Pow(2, Math.Min(total / Row - 1, HighestRow) / 6f));
    }

    public void Close()
    {
        IsOpen = false;
        Object.Hide();
    }
}
