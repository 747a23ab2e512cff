/*
 * Finds SDL's clipboard functions by name and gives the engine's Clipboard two delegates that call
 * them, converting between strings and UTF-8 memory.
 */
using System.Runtime.InteropServices;
using Krelo.Engine;

namespace Krelo.Desktop;

/// <summary>Connects the clipboard of the game with that of the system.</summary>
static unsafe class SystemClipboard
{
    public static void Connect(Clipboard clipboard)
    {
        var get = (delegate* unmanaged[Cdecl]<nint>)WindowLibrary.Find("SDL_GetClipboardText");
        var set = (delegate* unmanaged[Cdecl]<nint, int>)WindowLibrary.Find("SDL_SetClipboardText");
        var free = (delegate* unmanaged[Cdecl]<nint, void>)WindowLibrary.Find("SDL_free");
        // If even one function is missing, Read and Write both stay as they were.
        if (get == null || set == null || free == null) return;
        clipboard.Read = () =>
        {
            nint text = get();
            // SDL allocated this text, so SDL_free must release it, but only after it is copied
            // into a string.
            try { return Marshal.PtrToStringUTF8(text); }
            finally { free(text); }
        };
        clipboard.Write = text =>
        {
            nint copy = Marshal.StringToCoTaskMemUTF8(text);
            set(copy);
            Marshal.FreeCoTaskMem(copy);
        };
    }
}
