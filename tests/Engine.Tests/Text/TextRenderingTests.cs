/*
 * Draws text into an off-screen target, reads the pixels back and finds the box that each colour
 * fills, to compare it with the corner and size that the layout reports. Colours are matched
 * exactly, so the two fills and the outline use three different ones on white. The box drawn for a
 * missing character is checked on its outline path alone, without a device.
 */
using System.Numerics;
using Krelo.Engine.Tests.Painting;
using Xna = Microsoft.Xna.Framework;

namespace Krelo.Engine.Tests.Text;

/// <summary>Draws a text and looks where its colours appear.</summary>
public class TextRenderingTests
{
    [Theory]
    [InlineData(24, 1)]
    [InlineData(80, 1)]
    [InlineData(24, 3)]                                    // a close-up
    public void Letters_have_two_colours_and_an_outline(float size, float zoom) => SharedGraphicsDevice.Use(device =>
    {
        const float outline = 4;
        using var stage = new Stage();
        stage.Provide(device);
        var screen = stage.Service<Screen>();
        using var target = Painter.Canvas(device, screen.PixelWidth, screen.PixelHeight);
        using var painter = new Painter(device);
        var text = stage.Service<Typesetter>().Set("HIH", new(size, Face.Body, new(200, 0, 0), new(0, 0, 200), outline, Lower: new(0, 200, 0)));
        device.SetRenderTarget(target);
        painter.Begin(screen, Colour.White);
        text.Draw(painter, Matrix3x2.CreateScale(zoom) * Matrix3x2.CreateTranslation(400, 300), Colour.White);
        painter.End(isLast: true);
        // The target must be unbound before GetData can read it.
        device.SetRenderTarget(null);
        var pixels = new Xna.Color[target.Width * target.Height];
        target.GetData(pixels);

        // Gives the bounds of a colour in the text's own units by undoing the translation and then
        // the zoom: at zoom 3, pixel (430, 300) becomes (10, 0). Aggregate throws on an empty
        // list, so a colour that is missing fails the test here.
        Box Find(Xna.Color colour)
        {
            var places = pixels.Index().Where(pixel => pixel.Item == colour)
                .Select(pixel => (new Vector2(pixel.Index % target.Width, pixel.Index / target.Width) - new Vector2(400, 300)) / zoom).ToList();
            Vector2 low = places.Aggregate(Vector2.Min), high = places.Aggregate(Vector2.Max);
            return Box.FromEdges(low.X, low.Y, high.X, high.Y);
        }
        Box upper = Find(new(200, 0, 0)), lower = Find(new(0, 200, 0)), rim = Find(new(0, 0, 200));
        var corner = text.Corner;
        var room = text.Size;
        Assert.InRange(upper.X, corner.X, corner.X + size * 0.2f);
        Assert.InRange(upper.Right, corner.X + room.X - size * 0.2f, corner.X + room.X);
        Assert.InRange(upper.Y, corner.Y, corner.Y + room.Y * 0.4f);
        Assert.InRange(lower.Y - upper.Bottom, 0, 2);
        Assert.InRange(lower.Bottom, corner.Y + room.Y * 0.6f, corner.Y + room.Y);
        // The stems of the outer letters run from top to bottom, so both halves must end at the
        // same columns.
        Assert.Equal((upper.X, upper.Right), (lower.X, lower.Right));
        foreach (float wide in new[] { upper.X - rim.X, rim.Right - upper.Right, upper.Y - rim.Y, rim.Bottom - lower.Bottom })
            Assert.InRange(wide, outline * 0.5f, outline * 2);
    });

    [Fact]
    public void Character_that_no_font_has_is_drawn_as_an_empty_box()
    {
        using var font = new SkiaSharp.SKFont { Size = 40 };
        using var box = FontFace.Outline(font, 0)!;
        var frame = box.Bounds;
        // The shape is hollow in the middle and filled just inside its left edge.
        Assert.False(box.Contains(frame.MidX, frame.MidY));
        Assert.True(box.Contains(frame.Left + 1, frame.MidY));
    }
}
