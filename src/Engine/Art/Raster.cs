using System.Runtime.InteropServices;
using SkiaSharp;

namespace Krelo.Engine;

/// <summary>A painted picture: premultiplied RGBA pixels, and the box of the drawing that they show. An additional rim of one pixel keeps neighbours on the
/// page from bleeding in; if <paramref name="Rim"/> is set, the rim isn't shown.</summary>
readonly record struct Raster(byte[] Pixels, int Start, int Width, int Height, Box Bounds, bool Rim = false, bool Opaque = false)
{
    /// <summary>Hides the outermost pixels: next to sprites that are filled up to their edges, one empty pixel isn't enough.</summary>
    public Raster WithRim(float scale) => this with { Bounds = Bounds.Inflate(-1 / scale), Rim = true };

    /// <summary>Paints a box of a drawing at a resolution in pixels per unit. The rim is empty and shown, which smooths the edges at any angle.</summary>
    public static Raster Paint(in Box box, float scale, Action<SKCanvas> paint)
    {
        if (box.IsEmpty) return new([0, 0, 0, 0], 0, 1, 1, box with { Width = 1 / scale, Height = 1 / scale });
        int left = (int)MathF.Floor(box.X * scale + 0.01f) - 1, top = (int)MathF.Floor(box.Y * scale + 0.01f) - 1;
        int width = (int)MathF.Ceiling(box.Right * scale - 0.01f) + 1 - left, height = (int)MathF.Ceiling(box.Bottom * scale - 0.01f) + 1 - top;
        var pixels = new byte[width * height * 4];
        Paint(pixels, left, top, width, height, scale, canvas =>
        {
            // keeps the rim empty, even if the paint method clears the whole canvas
            canvas.ClipRect(new((left + 1) / scale, (top + 1) / scale, (left + width - 1) / scale, (top + height - 1) / scale));
            paint(canvas);
        });
        return new(pixels, 0, width, height, new(left / scale, top / scale, width / scale, height / scale));
    }

    public static void Paint(byte[] pixels, int left, int top, int width, int height, float scale, Action<SKCanvas> paint)
    {
        var handle = GCHandle.Alloc(pixels, GCHandleType.Pinned);
        try
        {
            using var surface = SKSurface.Create(new(width, height, SKColorType.Rgba8888, SKAlphaType.Premul), handle.AddrOfPinnedObject(), width * 4);
            var canvas = surface.Canvas;
            canvas.Translate(-left, -top);
            canvas.Scale(scale);
            Brush.KeepPathsDuring(() => paint(canvas));
            canvas.Flush();
        }
        finally { handle.Free(); }
    }
}
