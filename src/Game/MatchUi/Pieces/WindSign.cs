/*
 * Shows a plate with a wind sock and a word, as wide as the word needs. Show sets the direction,
 * text and frame and drops the old plate; Paint then makes the plate for the new width, and
 * mirrors the one sock sprite for wind to the left.
 */
using System.Numerics;
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.MatchUi;

/// <summary>Shows the direction of the wind, and its effect on walking.</summary>
public sealed class WindSign : Widget
{
    const float High = 34, TextSize = 15, SockWidth = 88;

    static readonly Matrix3x2 SockPlace = Matrix3x2.CreateTranslation(-3, -20) * Matrix3x2.CreateScale(0.82f) * Matrix3x2.CreateTranslation(-18, 0);

    Sprite? ground, sock;
    TextBlock? words;
    bool left;

    /// <param name="left">True if the wind blows to the left.</param>
    public void Show(bool left)
    {
        this.left = left;
        string text = HudText.Of(left ? "headwind" : "tailwind");
        var setter = Stage.Service<Typesetter>();
        // Rounds the width up to a multiple of 8: 61 for the text and 88 for the sock give 152.
        // The middle is kept, so the sign grows equally to both sides.
        float middle = Frame.Centre.X, width = MathF.Ceiling((setter.Measure(text, MenuText.Tag(TextSize)).X + SockWidth) / 8) * 8;
        Frame = new(middle - width / 2, Frame.Y, width, High);
        ground = null;
        words = setter.Set(text, MenuText.Tag(TextSize, Align.Left), new(width - 68, High));
        // A change of direction while it is visible doesn't slide it in again.
        if (Object.IsShown) return;
        Object.Show();
        this.SlideIn(new(0, 24), seconds: 0.2f);
    }

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        var corner = Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform;
        painter.Draw(ground ??= Paper.Plate(Width, High, Pigment.Purse, radius: 15, shade: 0), corner, Tint.Fade(0.88f));
        // Mirrored before it is moved to 38,19, so it flips around that point and not around the
        // corner of the plate.
        painter.Draw(sock ??= HudArt.WindSock, SockPlace * Matrix3x2.CreateScale(left ? -1 : 1, 1) * Matrix3x2.CreateTranslation(38, 19) * corner, Tint);
        words?.Draw(painter, Matrix3x2.CreateTranslation(68, 0) * corner, Tint);
    }
}
