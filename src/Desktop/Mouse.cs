using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Krelo.Engine;

namespace Krelo.Desktop;

/// <summary>Hears every move, press and turn of the mouse. Looking at the mouse once a frame would miss a quick tap.</summary>
sealed unsafe class Mouse(Input input, Engine.Screen screen)
{
    const uint Moved = 0x400, Pressed = 0x401, Released = 0x402, Turned = 0x403;

    static readonly string[] libraries = ["libSDL2-2.0.so.0", "SDL2.dll", "libSDL2-2.0.0.dylib"];

    /// <summary>From now on until the program ends.</summary>
    public void Listen()
    {
        foreach (var library in libraries)
            if (NativeLibrary.TryLoad(library, typeof(Microsoft.Xna.Framework.Game).Assembly, null, out var handle))
            {
                var watch = (delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<nint, byte*, int>, nint, void>)NativeLibrary.GetExport(handle, "SDL_AddEventWatch");
                watch(&Hear, GCHandle.ToIntPtr(GCHandle.Alloc(this)));
                return;
            }
        Journal.Error("The mouse can't be heard: the window library was not found.");
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int Hear(nint listener, byte* deed)
    {
        if (*(uint*)deed is >= Moved and <= Turned) ((Mouse)GCHandle.FromIntPtr(listener).Target!).Feed(deed);
        return 0;
    }

    void Feed(byte* deed)
    {
        uint what = *(uint*)deed;
        if (what == Turned) { input.TurnWheel(*(float*)(deed + 32)); return; }
        input.MovePointer(screen.ToUnits(new(*(int*)(deed + 20), *(int*)(deed + 24))));
        if (deed[16] != 1) return;                         // another button, or a move without one
        if (what == Pressed) input.PressPointer();
        else if (what == Released) input.PressPointer(false);
    }
}
