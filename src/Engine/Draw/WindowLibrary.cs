using System.Runtime.InteropServices;

namespace Krelo.Engine;

/// <summary>Functions of the window library that MonoGame brings along but doesn't hand on.</summary>
public static class WindowLibrary
{
    static readonly string[] names = ["libSDL2-2.0.so.0", "SDL2.dll", "libSDL2-2.0.0.dylib"];

    /// <summary>A function by its name; nothing if the library or the function is missing.</summary>
    public static nint Find(string function)
    {
        foreach (var name in names)
            if (NativeLibrary.TryLoad(name, typeof(Microsoft.Xna.Framework.Game).Assembly, null, out var library))
                return NativeLibrary.TryGetExport(library, function, out var found) ? found : 0;
        return 0;
    }

    /// <summary>The language that this machine's user chose for it, as in "pt_BR"; "" if nobody knows.</summary>
    public static unsafe string Language
    {
        get
        {
            var ask = (delegate* unmanaged[Cdecl]<nint*>)Find("SDL_GetPreferredLocales");
            nint* first = ask == null ? null : ask();      // a language and its country, then the next; some bytes that nobody takes back
            return first == null ? "" : Marshal.PtrToStringUTF8(first[0]) + "_" + Marshal.PtrToStringUTF8(first[1]);
        }
    }

    /// <summary>A function of the graphics driver; there must be a graphics device.</summary>
    public static unsafe nint FindGraphics(string function)
    {
        var find = (delegate* unmanaged[Cdecl]<nint, nint>)Find("SDL_GL_GetProcAddress");
        if (find == null) return 0;
        nint name = Marshal.StringToCoTaskMemUTF8(function);
        try { return find(name); }
        finally { Marshal.FreeCoTaskMem(name); }
    }
}
