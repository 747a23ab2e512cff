/*
 * Turns presses into a held input action and paints the button as a disc with an icon or as one
 * whole picture. A press holds the action, and release, cancel or disabling lets it go, so that it
 * can't stay down after the button has gone. The disc sprites are made when first painted and kept
 * until the look changes.
 */
using System.Numerics;
using Krelo.Engine;

namespace Krelo.MatchUi;

/// <summary>An action button of the match. It is down for as long as a finger or the mouse holds it.</summary>
public sealed class ActionButton : Pressable
{
    HeldAction? held;
    Sprite? round, pressed;

    public string Action { get; set; } = "";
    public Colour Colour { get; set; } = Pigment.Vermilion;
    /// <summary>A white icon on a coloured disc; or, with <see cref="FillsButton"/>, a picture that fills the button.</summary>
    public Sprite? Icon { get; set; }
    public bool FillsButton { get; set; }

    public ActionButton()
    {
        TakesFocus = false;
        IsSilent = true;
    }

    /// <summary>
    /// Created on first use, because Action is set after the constructor has run. It keeps the
    /// action it was created with.
    /// </summary>
    HeldAction Held => held ??= new(Stage.Service<Input>(), Action);

    protected override void OnPress(Vector2 at)
    {
        base.OnPress(at);
        Held.Hold(true);
    }

    protected override void OnRelease(bool inside)
    {
        base.OnRelease(inside);
        Held.Hold(false);
    }

    protected override void OnCancel()
    {
        base.OnCancel();
        Held.Hold(false);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        // Uses the field, not the property, so that disabling a button that was never pressed
        // doesn't create a HeldAction.
        held?.Hold(false);
    }

    /// <summary>
    /// Presses count within a circle, not the whole box: at a width of 58, up to 29 from the
    /// centre.
    /// </summary>
    public override bool Contains(Vector2 point) => Vector2.DistanceSquared(point, Area.Centre) <= Width * Width / 4;

    protected override void OnLookChanged()
    {
        round = null;
        pressed = null;
    }

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        if (FillsButton && Icon is { } whole)
        {
            painter.DrawInto(whole, HudArt.FitInSquare(whole, Area.Centre, Width * 1.19f), transform, Tint);
            return;
        }
        var corner = Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform;
        // The pressed disc is faded in over the normal one; at 1 the normal one is skipped.
        float down = PressAmount;
        if (down < 1) painter.Draw(round ??= Paper.Round(Width, Colour), corner, Tint);
        if (down > 0) painter.Draw(pressed ??= Paper.Round(Width, Colour, ButtonState.Pressed), corner, Tint.Fade(down));
        if (Icon is { } icon) painter.DrawInto(icon, HudArt.FitInSquare(icon, Area.Centre, Width * 0.56f), transform, Tint);
    }
}
