using Krelo.Engine;

namespace Krelo.Desktop;

/// <summary>Hears every move, press and turn of the mouse. Looking at the mouse once a frame would miss a quick tap.</summary>
sealed unsafe class Mouse(Input input, Engine.Screen screen)
{
    const uint Moved = 0x400, Pressed = 0x401, Released = 0x402, Turned = 0x403;

    public void Listen() => WindowEvents.Hear(Feed);

    internal void Feed(byte* deed)
    {
        uint what = *(uint*)deed;
        if (what is < Moved or > Turned) return;
        if (what == Turned) { input.TurnWheel(*(float*)(deed + 32)); return; }
        input.MovePointer(screen.ToUnits(new(*(int*)(deed + 20), *(int*)(deed + 24))));
        if (deed[16] != 1) return;                         // another button, or a move without one
        if (what == Pressed) input.PressPointer();
        else if (what == Released) input.PressPointer(false);
    }
}
