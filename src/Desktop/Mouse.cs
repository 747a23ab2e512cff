using Krelo.Engine;

namespace Krelo.Desktop;

/// <summary>Passes mouse events on to the game. Polling the mouse once a frame would miss quick clicks.</summary>
sealed unsafe class Mouse(Input input, Engine.Screen screen)
{
    // SDL_MOUSEMOTION, SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP, SDL_MOUSEWHEEL
    const uint Moved = 0x400, Pressed = 0x401, Released = 0x402, Turned = 0x403;

    public void Listen() => WindowEvents.AddListener(Feed);

    // Byte offsets in SDL_MouseMotionEvent and SDL_MouseButtonEvent: 16 button, 20 x, 24 y. In SDL_MouseWheelEvent: 32 vertical scroll as a float.
    internal void Feed(byte* deed)
    {
        uint what = *(uint*)deed;
        if (what is < Moved or > Turned) return;
        if (what == Turned) { input.TurnWheel(*(float*)(deed + 32)); return; }
        input.MovePointer(screen.ToUnits(new(*(int*)(deed + 20), *(int*)(deed + 24))));
        if (deed[16] != 1) return;                         // only the left button counts
        if (what == Pressed) input.PressPointer();
        else if (what == Released) input.PressPointer(false);
    }
}
