using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Microsoft.Xna.Framework.Graphics;

namespace Krelo.Engine;

/// <summary>What machines without a graphics card need to paint in time. Their driver has a way for plain boxes that is several times faster
/// than the general one, but takes it only where colours are stored blue first, where there is no depth buffer, where no turned box lies
/// among the plain ones, and where not too many come in one call.</summary>
sealed unsafe class SoftwareSpeed
{
    const int Texture = 0xde1, Bound = 0x8069, Renderer = 0x1f01, Rgba = 0x1908, Bgra = 0x80e1, Bytes = 0x1401;

    readonly delegate* unmanaged[Cdecl]<void> flush;

    /// <summary>How many quads it takes in one call.</summary>
    public int Helping { get; } = int.MaxValue;

    public SoftwareSpeed()
    {
        var tell = (delegate* unmanaged[Cdecl]<int, nint>)WindowLibrary.FindGraphics("glGetString");
        if (tell == null || Marshal.PtrToStringUTF8(tell(Renderer))?.Contains("llvmpipe") != true) return;
        Helping = 20;
        flush = (delegate* unmanaged[Cdecl]<void>)WindowLibrary.FindGraphics("glFlush");
    }

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "glTexture")]
    static extern ref int NumberOf(Texture texture);

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "width")]
    static extern ref int WidthOf(Texture2D texture);

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "height")]
    static extern ref int HeightOf(Texture2D texture);

    /// <summary>A texture that is stored blue first from the beginning. It grows from a single pixel: the room for a page, taken and given back
    /// only to be taken again, would cost the first picture a sixth of a second.</summary>
    public static Texture2D MakeBlueFirst(GraphicsDevice device, int width, int height)
    {
        var texture = new Texture2D(device, 1, 1);
        (WidthOf(texture), HeightOf(texture)) = (width, height);
        if (StoreBlueFirst(texture)) return texture;
        texture.Dispose();
        return new(device, width, height);
    }

    /// <summary>Stores a new texture blue first. Whoever writes and reads its pixels doesn't notice. False: the driver can't be asked.</summary>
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

    /// <summary>Hands over what was drawn so far, so that what comes next can't slow it down.</summary>
    public void HandOver()
    {
        if (flush != null) flush();
    }
}
