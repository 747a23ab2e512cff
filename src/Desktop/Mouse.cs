using Krelo.Engine;

namespace Krelo.Desktop;

/// <summary>Passes mouse events on to the game. Polling the mouse once a frame would miss quick clicks.</summary>
sealed unsafe class Mouse(Input input, Engine.Screen screen)
{
    // SDL_MOUSEMOTION, SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP, SDL_MOUSEWHEEL
    const uint Moved = 0x400, Pressed = 0x401, Released = 0x402, Turned = 0x403;

    public void Listen() => WindowEvents.AddListener(HandleSdlEvent);

    // Byte offsets in SDL_MouseMotionEvent and SDL_MouseButtonEvent: 16 button, 20 x, 24 y. In SDL_MouseWheelEvent: 32 vertical scroll as a float.
    internal void HandleSdlEvent(byte* sdlEvent)
    {
        uint what = *(uint*)sdlEvent;
        if (what is < Moved or > Turned) return;
        if (what == Turned) { input.TurnWheel(*(float*)(sdlEvent + 32)); return; }
        input.MovePointer(screen.ToUnits(new(*(int*)(sdlEvent + 20), *(int*)(sdlEvent + 24))));
        if (sdlEvent[16] != 1) return;                         // only the left button counts
        if (what == Pressed) input.PressPointer();
        else if (what == Released) input.PressPointer(false);
    }
}
