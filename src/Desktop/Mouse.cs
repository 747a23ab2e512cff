using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Krelo.Engine;

namespace Krelo.Desktop;

/// <summary>Hears every move, press and turn of the mouse. Looking at the mouse once a frame would miss a quick tap.</summary>
sealed unsafe class Mouse(Input input, Engine.Screen screen)
{
    const uint Moved = 0x400, Pressed = 0x401, Released = 0x402, Turned = 0x403;

    /// <summary>From now on until the program ends.</summary>
    public void Listen()
    {
        var watch = (delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<nint, byte*, int>, nint, void>)WindowLibrary.Find("SDL_AddEventWatch");
        if (watch == null) Journal.Error("The mouse can't be heard: the window library was not found.");
        else watch(&Hear, GCHandle.ToIntPtr(GCHandle.Alloc(this)));
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int Hear(nint listener, byte* deed)
    {
        if (*(uint*)deed is >= Moved and <= Turned) ((Mouse)GCHandle.FromIntPtr(listener).Target!).Feed(deed);
        // a layout without Latin letters names the key after its own letter: then its place counts
        if (*(uint*)deed is 0x300 or 0x301 && *(int*)(deed + 20) is > 127 and < 0x40000000 && *(int*)(deed + 16) is >= 4 and <= 29 and var place)
            ((Mouse)GCHandle.FromIntPtr(listener).Target!).Press((Key)('A' + place - 4), *(uint*)deed == 0x300);
        return 0;
    }

    void Press(Key key, bool press) => input.Press(key, press);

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
