using System.Runtime.InteropServices;

namespace Krelo.Engine;

/// <summary>Native functions of SDL, the window library that MonoGame includes but doesn't expose.</summary>
public static class WindowLibrary
{
    static readonly string[] names = ["libSDL2-2.0.so.0", "SDL2.dll", "libSDL2-2.0.0.dylib"];

    /// <summary>The address of an SDL function; 0 if the library or the function is missing.</summary>
    public static nint Find(string function)
    {
        foreach (var name in names)
            if (NativeLibrary.TryLoad(name, typeof(Microsoft.Xna.Framework.Game).Assembly, null, out var library))
                return NativeLibrary.TryGetExport(library, function, out var found) ? found : 0;
        return 0;
    }

    /// <summary>The user's preferred language, as in "pt_BR"; "" if it is unknown.</summary>
    public static unsafe string Language
    {
        get
        {
            var ask = (delegate* unmanaged[Cdecl]<nint*>)Find("SDL_GetPreferredLocales");
            nint* first = ask == null ? null : ask();      // an array of languages and countries, a few bytes that are never freed
            return first == null ? "" : Marshal.PtrToStringUTF8(first[0]) + "_" + Marshal.PtrToStringUTF8(first[1]);
        }
    }

    /// <summary>The address of an OpenGL function; 0 if it is missing. There must be a graphics device.</summary>
    public static unsafe nint FindGraphics(string function)
    {
        var find = (delegate* unmanaged[Cdecl]<nint, nint>)Find("SDL_GL_GetProcAddress");
        if (find == null) return 0;
        nint name = Marshal.StringToCoTaskMemUTF8(function);
        try { return find(name); }
        finally { Marshal.FreeCoTaskMem(name); }
    }
}
