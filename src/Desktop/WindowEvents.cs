using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Krelo.Engine;

namespace Krelo.Desktop;

/// <summary>Passes on all events of SDL as soon as they occur.</summary>
static unsafe class WindowEvents
{
    /// <summary>Receives a pointer to an SDL_Event, which begins with its type.</summary>
    public delegate void Listener(byte* sdlEvent);

    /// <summary>Adds a listener, which stays until the program ends.</summary>
    public static void AddListener(Listener listener)
    {
        var watch = (delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<nint, byte*, int>, nint, void>)WindowLibrary.Find("SDL_AddEventWatch");
        if (watch == null) Journal.Error("Mouse and keys can't be heard: the window library was not found.");
        else watch(&ForwardEvent, GCHandle.ToIntPtr(GCHandle.Alloc(listener)));
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int ForwardEvent(nint listener, byte* sdlEvent)
    {
        try { ((Listener)GCHandle.FromIntPtr(listener).Target!)(sdlEvent); }
        catch (Exception error) { Journal.Error("A key or a move of the mouse got lost", error); }      // exceptions must not reach SDL, which is native code
        return 0;
    }
}
