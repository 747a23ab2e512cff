using System.Numerics;

namespace Krelo.Engine;

/// <summary>A single drawing in the world: a projectile, a trap, a coin.</summary>
public sealed class Prop : VisibleComponent, IFading, ITinted
{
    Sprite? sprite;
    string drawing = "";

    /// <summary>The name of a drawing in content/art: "props/spikes".</summary>
    public string Drawing
    {
        get => drawing;
        set
        {
            if (drawing == value) return;
            drawing = value;
            sprite = value == "" ? null : Stage.Service<Art>().Get(value);
        }
    }

    /// <summary>Any other sprite.</summary>
    public Sprite? Sprite { get => sprite; set { sprite = value; drawing = ""; } }
    public Colour Tint { get; set; } = Colour.White;
    public float Alpha { get; set; } = 1;
    /// <summary>How much of the flat colour <see cref="FillColour"/> is mixed in, from 0 to 1: used when it was hit.</summary>
    public float FillAmount { get; set; }
    public Colour FillColour { get; set; } = "#ff421a";
    /// <summary>Whether the centre of the sprite is at the object's position, instead of the sprite's own anchor.</summary>
    public bool IsCentred { get; set; }

    public Prop() => Order = DrawLayers.Traps;

    public override void Draw(Painter painter, in Matrix3x2 transform)
    {
        if (sprite == null || Alpha <= 0) return;
        var where = IsCentred ? Matrix3x2.CreateTranslation(-sprite.Canvas.Centre) * transform : transform;
        painter.Draw(sprite, where, Tint.Fade(Alpha), FillAmount, FillColour);
    }
}
