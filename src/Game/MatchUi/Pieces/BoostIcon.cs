using System.Numerics;
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.MatchUi;

/// <summary>A small icon of something that helps the hero during the whole match.</summary>
public sealed class BoostIcon : Widget
{
    const float IconSize = 27;

    Sprite? paper, icon;
    TextBlock? block;
    string picture = "", mark = "";
    Colour ground = Pigment.Paper;

    /// <summary>Path of the drawing.</summary>
    public string Picture { get => picture; set { picture = value; icon = null; } }
    /// <summary>Text in the corner, such as "x2".</summary>
    public string Mark { get => mark; set { mark = value; block = null; } }
    public Colour Ground { get => ground; set { ground = value; paper = null; } }

    /// <summary>Shows the icon with an animation.</summary>
    public void Appear()
    {
        Object.Show();
        this.SlideIn(new(0, -24), seconds: 0.12f);
    }

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        var corner = Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform;
        painter.Draw(paper ??= Paper.Plate(Width, Height, ground, radius: 10, shade: 3, weight: 2.6f), corner, Tint);
        if (picture != "") painter.DrawInto(icon ??= Data.Atlas.Get(picture), HudArt.FitInSquare(icon, Area.Centre, IconSize), transform, Tint);
        if (mark == "") return;
        block ??= Stage.Service<Typesetter>().Set(mark, MenuText.Tag(14, Align.BottomRight), new(Width, Height + 2));
        block.Draw(painter, corner, Tint);
    }
}

/// <summary>The icon of a potion that is active. A ring shows the time that is left, and the icon blinks before the end.</summary>
public sealed class PotionIcon : Widget
{
    const float IconSize = 22, BlinkSeconds = 2, BlinkInterval = 0.25f;

    CooldownDial? clock;
    Sprite? sign, icon;
    float time, left;

    public string Picture { get; set; } = "";

    public void Begin(float seconds)
    {
        time = MathF.Max(seconds, 0.01f);
        left = seconds;
        if (Object.IsShown) return;
        Object.Show();
        this.SlideIn(new(0, -24), seconds: 0.12f);
    }

    protected override void OnUpdate() => left = MathF.Max(0, left - Time.Delta);

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        var tint = left is > 0 and < BlinkSeconds && left % BlinkInterval < BlinkInterval / 2 ? Tint.Fade(0.35f) : Tint;
        painter.Draw(sign ??= Paper.Round(Width, Pigment.Night), Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform, tint);
        var middle = Matrix3x2.CreateTranslation(Area.Centre) * transform;
        (clock ??= new(Width - 2)).DrawRing(painter, middle, left / time, tint);
        icon ??= Stage.Service<Art>().Get(Picture);
        painter.DrawInto(icon, HudArt.FitInSquare(icon, Area.Centre - Vector2.UnitY, IconSize), transform, tint);
    }
}
