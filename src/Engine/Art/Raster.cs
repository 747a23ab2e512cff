using System.Runtime.InteropServices;
using SkiaSharp;

namespace Krelo.Engine;

/// <summary>A painted picture: premultiplied pixels, red first, and the box of its drawing that they cover.</summary>
readonly record struct Raster(byte[] Pixels, int Start, int Width, int Height, Box Bounds)
{
    /// <summary>Paints a box of a drawing at a number of pixels a unit. One empty pixel stays around it, so that its edges are smooth at any angle.</summary>
    public static Raster Paint(in Box box, float scale, Action<SKCanvas> paint)
    {
        int left = (int)MathF.Floor(box.X * scale) - 1, top = (int)MathF.Floor(box.Y * scale) - 1;
        int width = (int)MathF.Ceiling(box.Right * scale) + 1 - left, height = (int)MathF.Ceiling(box.Bottom * scale) + 1 - top;
        var pixels = new byte[width * height * 4];
        var handle = GCHandle.Alloc(pixels, GCHandleType.Pinned);
        try
        {
            using var surface = SKSurface.Create(new(width, height, SKColorType.Rgba8888, SKAlphaType.Premul), handle.AddrOfPinnedObject(), width * 4);
            var canvas = surface.Canvas;
            canvas.Translate(-left, -top);
            canvas.Scale(scale);
            paint(canvas);
            canvas.Flush();
        }
        finally { handle.Free(); }
        return new(pixels, 0, width, height, new(left / scale, top / scale, width / scale, height / scale));
    }
}
