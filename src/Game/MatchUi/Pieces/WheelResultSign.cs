using Krelo.Engine;

namespace Krelo.MatchUi;

/// <summary>Shows what a wheel of trick mode has drawn: an icon, and the colour and name of the difficulty.</summary>
public sealed class WheelResultSign : Widget
{
    /// <summary>Colours of the difficulties, from Normal to Hell.</summary>
    static readonly Colour[] difficultyColours = [Pigment.Cloud, Pigment.Ink, Pigment.Malachite, Pigment.Vermilion, Pigment.Gold];

    Picture colourMark = null!;
    Label name = null!;

    public Label Text => name;

    public void Build(string icon, Colour ground)
    {
        this.Put<Picture>("ground", new(14, 3, Width - 14, Height - 6),
            p => { p.Sprite = Paper.BalancePlate(Width - 14, Height - 6); p.Fit = PictureFit.Native; });
        this.Put<Picture>("sign", new(0, 0, Height, Height), p => p.Sprite = Paper.Round(Height, ground)).Put<Picture>("icon",
            new(Height * 0.22f, Height * 0.22f, Height * 0.56f, Height * 0.56f), p => p.Sprite = Paper.Icon(icon, Height * 0.56f));
        colourMark = this.Put<Picture>("dab", new(Height + 4, Height / 2 - 13, 26, 26), p => p.Fit = PictureFit.Native);
        name = this.Put<Label>("name", new(Height + 34, 3, Width - Height - 46, Height - 6), l =>
            l.Style = new(18, Face.Display, Pigment.White, ShrinkToFit: true));
        Object.Hide();
    }

    /// <summary>Shows a difficulty from 0 (Normal) to 4 (Hell). Below 0 the sign is hidden.</summary>
    public void Show(int difficulty, string words)
    {
        if (difficulty >= 0 && Object.IsShown && name.Text == words) return;
        Object.Show(difficulty >= 0);
        if (difficulty < 0) return;
        colourMark.Sprite = Paper.Splash(8, reach: 12, fingers: 11, difficulty == 1 ? Pigment.Slate : difficultyColours[difficulty], difficulty + 2);
        name.Text = words;
        this.StampIn();
    }
}
