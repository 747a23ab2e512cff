using System.Numerics;

namespace Krelo.Engine;

/// <summary>One drawing that stands in the world: a shot, a trap, a coin.</summary>
public sealed class Prop : Drawn, IFading, ITinted
{
    Sprite? sprite;
    string drawing = "";

    /// <summary>A drawing of content/art: "props/spikes".</summary>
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

    /// <summary>Any other picture.</summary>
    public Sprite? Sprite { get => sprite; set => (sprite, drawing) = (value, ""); }
    public Colour Tint { get; set; } = Colour.White;
    public float Alpha { get; set; } = 1;
    /// <summary>Mixed with one flat colour, 0 to 1: for what has just been hit.</summary>
    public float Soaked { get; set; }
    public Colour SoakedIn { get; set; } = "#ff421a";
    /// <summary>Draws it about its middle, whatever it was drawn about.</summary>
    public bool IsCentred { get; set; }

    public Prop() => Order = Bands.Traps;

    public override void Draw(Painter painter, in Matrix3x2 place)
    {
        if (sprite == null || Alpha <= 0) return;
        var where = IsCentred ? Matrix3x2.CreateTranslation(-sprite.Canvas.Centre) * place : place;
        painter.Draw(sprite, where, Tint.Fade(Alpha), Soaked, SoakedIn);
    }
}
