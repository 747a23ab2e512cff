/*
 * Paints square icons in one of three ways, tried in a fixed order. Icon hands the canvas work to
 * DrawIcon as a callback, under a key made of name and size. DrawIcon takes the four currencies
 * first, then asks BuiltInIcon for a shape defined in code, and only when that returns null reads
 * a drawing from the icons folder. A built-in name therefore wins over a drawing file of the same
 * name.
 */
using SkiaSharp;

namespace Krelo.Engine;

public static partial class Paper
{
    /// <summary>A square white icon for buttons and rows: one that is defined here ("film", "again", "onward", "back", "lock", "tick", "plus", "minus", "roll",
    /// "dice"), a currency ("gold", "soul", "skip", "stamina"), or any drawing of content/art/icons.</summary>
    public static Sprite Icon(string name, float size)
    {
        var folder = Path.Combine(Stage.Current.Options.Content, "art");
        return Art.Paint($"paper/icon {name} {size}", new(size, size), canvas => DrawIcon(canvas, folder, name, size), size * 0.2f);
    }

    static void DrawIcon(SKCanvas canvas, string folder, string name, float size)
    {
        // From here 0,0 is the middle of the icon, which the built-in shapes rely on; the last
        // branch has to shift its drawing back.
        canvas.Translate(size / 2, size / 2);
        if (name is "gold" or "soul" or "skip" or "stamina")
        {
            canvas.Scale(size / (name == "stamina" ? 33 : 29));
            if (name == "stamina") canvas.Translate(-4, 0);                    // leaves space for the cup's handle
            using var coin = Open("ui/coin_" + name);
            coin.Draw(canvas, "ink");
            // The grain is applied while this layer is open, so it works on the colour alone and
            // leaves the ink already painted below untouched.
            canvas.SaveLayer();
            coin.Draw(canvas, "colour");
            PaperGrain.Apply(canvas, Grain.Piece);
            canvas.Restore();
        }
        else if (BuiltInIcon(name) is { } sign)
        {
            canvas.Scale(size / 32);
            sign.Draw(canvas);
        }
        else
        {
            // At size 64, 512 units become 70.4 px, so the drawing may reach 3.2 px past each
            // edge, well within the margin of 12.8 px.
            canvas.Scale(size * 1.1f / 512);
            canvas.Translate(-256, -256);
            using var icon = Open("icons/" + name);
            // SrcIn keeps the coverage of the drawing but replaces its colours with translucent
            // ink. The filter acts when the layer is restored, on the merged drawing, so
            // overlapping shapes don't darken the shadow twice.
            using var shadow = new SKPaint { ColorFilter = SKColorFilter.CreateBlendMode(new SKColor(Pigment.Ink.R, Pigment.Ink.G, Pigment.Ink.B, 150),
                SKBlendMode.SrcIn) };
            canvas.SaveLayer(shadow);
            canvas.Translate(-10, 22);
            icon.Draw(canvas);
            canvas.Restore();
            icon.Draw(canvas);
        }

        // A name that matches nothing else ends here, and ReadAllText throws if there is no such
        // file.
        Drawing Open(string file) => Drawing.Read(File.ReadAllText(Path.Combine(folder, file + ".svg")));
    }

    /// <summary>An icon defined here, 32 x 32 px around its centre; null if there is none of this name.</summary>
    static Cutout? BuiltInIcon(string name)
    {
        var white = Pigment.White;
        var cut = new Cutout(name, weight: 3);
        return name switch
        {
            "film" => cut.Fill(white, Brush.Sheet(-15, -11, 30, 22, radius: 6, bend: 0.4f), shade: 3).FillOnly(Pigment.Ink, "-4,-6! 8,0! -4,6!"),
            "again" => cut.Branch(white, "8,-8 0,-12 -9,-8 -12,1 -7,9 2,11 10,6", 5.4f, Taper.Blunt).Fill(white, "2,-16! 15,-9! 4,0!", shade: 2, inner: 0.4f),
            "onward" => cut.Fill(white, "-13,-5! 1,-6! 0,-13! 14,0! 0,13! 1,6! -13,5!", shade: 3),
            "back" => cut.Fill(white, "13,-5! -1,-6! 0,-13! -14,0! 0,13! -1,6! 13,5!", shade: 3),
            "lock" => cut.Branch(white, "-7,-1 -7,-11 0,-15 7,-11 7,-1", 4.6f, Taper.Blunt)
                .Fill(white, Brush.Sheet(-12, -3, 24, 17, radius: 4, bend: 0.3f), shade: 3)
                .Line(Pigment.Ink, "0,3 0,9", 4, Taper.Blunt),
            "tick" => cut.Branch(white, "-11,0 -4,8 12,-10", 6.4f, Taper.Blunt),
            "plus" => cut.Branch(white, "-10,0 10,0", 6.4f, Taper.Blunt).Branch(white, "0,-10 0,10", 6.4f, Taper.Blunt),
            "minus" => cut.Branch(white, "-10,0 10,0", 6.4f, Taper.Blunt),
            "roll" => cut.Fill(white, "-15,-9! 13,-9! 13,9! -15,9!", shade: 3).Fill(white, Brush.Sheet(6, -13, 10, 26, radius: 5, bend: 0.3f), shade: 3)
                .Line(Pigment.Ink, "-10,-3 2,-3", 2.6f, Taper.Blunt).Line(Pigment.Ink, "-10,3 0,3", 2.6f, Taper.Blunt),
            "dice" => Dots(cut.Fill(white, Brush.Sheet(-13, -13, 26, 26, radius: 6, bend: 0.5f), shade: 3), "-6,-6 6,-6 0,0 -6,6 6,6"),
            _ => null,
        };
    }

    static Cutout Dots(Cutout on, string places)
    {
        foreach (var place in places.Split(' '))
        {
            var at = place.Split(',');
            // The place "-6,6" gives a sheet from -8.6,3.4 that is 5.2 wide; its radius is half of
            // that, so it becomes a disc around -6,6.
            on.FillOnly(Pigment.Ink, Brush.Sheet(int.Parse(at[0]) - 2.6f, int.Parse(at[1]) - 2.6f, 5.2f, 5.2f, radius: 2.6f, bend: 0));
        }
        return on;
    }
}
