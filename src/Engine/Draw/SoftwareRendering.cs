using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Microsoft.Xna.Framework.Graphics;

namespace Krelo.Engine;

/// <summary>Speeds up rendering on machines without a graphics card. Their software renderer draws axis-aligned quads several times faster than others, but
/// only if textures are stored as BGRA, there is no depth buffer, no rotated quads are in the same draw call, and the call contains few quads.</summary>
sealed unsafe class SoftwareRendering
{
    const int Texture = 0xde1, Bound = 0x8069, Renderer = 0x1f01, Rgba = 0x1908, Bgra = 0x80e1, Bytes = 0x1401;

    readonly delegate* unmanaged[Cdecl]<void> flush;

    /// <summary>The number of quads per draw call up to which the fast way is used. Unlimited with a graphics card.</summary>
    public int MaxQuadsPerCall { get; } = int.MaxValue;

    public SoftwareRendering()
    {
        var tell = (delegate* unmanaged[Cdecl]<int, nint>)WindowLibrary.FindGraphics("glGetString");
        if (tell == null || Marshal.PtrToStringUTF8(tell(Renderer))?.Contains("llvmpipe") != true)
            return;
        MaxQuadsPerCall = 20;
        flush = (delegate* unmanaged[Cdecl]<void>)WindowLibrary.FindGraphics("glFlush");
    }

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "glTexture")]
    static extern ref int NumberOf(Texture texture);

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "width")]
    static extern ref int WidthOf(Texture2D texture);

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "height")]
    static extern ref int HeightOf(Texture2D texture);

    /// <summary>Creates a texture that is stored as BGRA. It begins with a single pixel: allocating a whole page twice would delay the first frame by a sixth
    /// of a second.</summary>
    public static Texture2D MakeBlueFirst(GraphicsDevice device, int width, int height)
    {
        var texture = new Texture2D(device, 1, 1);
        (WidthOf(texture), HeightOf(texture)) = (width, height);
        if (StoreBlueFirst(texture)) return texture;
        texture.Dispose();
        return new(device, width, height);
    }

    /// <summary>Stores a new texture as BGRA. Its pixels are still written and read as RGBA. Returns false if the driver's functions aren't
    /// available.</summary>
    public static bool StoreBlueFirst(Texture2D texture)
    {
        var read = (delegate* unmanaged[Cdecl]<int, int*, void>)WindowLibrary.FindGraphics("glGetIntegerv");
        var bind = (delegate* unmanaged[Cdecl]<int, int, void>)WindowLibrary.FindGraphics("glBindTexture");
        var make = (delegate* unmanaged[Cdecl]<int, int, int, int, int, int, int, int, nint, void>)WindowLibrary.FindGraphics("glTexImage2D");
        if (read == null || bind == null || make == null) return false;
        int before = 0;
        read(Bound, &before);
        bind(Texture, NumberOf(texture));
        make(Texture, 0, Rgba, texture.Width, texture.Height, 0, Bgra, Bytes, 0);
        bind(Texture, before);
        return true;
    }

    /// <summary>Makes the driver draw everything so far, so that rotated quads that follow can't slow it down.</summary>
    public void FlushDriver()
    {
        if (flush != null) flush();
    }
}
