using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Krelo.Engine;

namespace Krelo.Desktop;

/// <summary>All that the window library notices, as it notices it.</summary>
static unsafe class WindowEvents
{
    /// <summary>Told what happened, in the library's own form; it begins with its kind.</summary>
    public delegate void Listener(byte* deed);

    /// <summary>From now on until the program ends.</summary>
    public static void Hear(Listener listener)
    {
        var watch = (delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<nint, byte*, int>, nint, void>)WindowLibrary.Find("SDL_AddEventWatch");
        if (watch == null) Journal.Error("Mouse and keys can't be heard: the window library was not found.");
        else watch(&Tell, GCHandle.ToIntPtr(GCHandle.Alloc(listener)));
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int Tell(nint listener, byte* deed)
    {
        try { ((Listener)GCHandle.FromIntPtr(listener).Target!)(deed); }
        catch (Exception error) { Journal.Error("A key or a move of the mouse got lost", error); }      // the library knows no exceptions
        return 0;
    }
}
