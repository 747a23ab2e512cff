using Krelo.Engine;

namespace Krelo.Desktop;

/// <summary>Passes key events on to the game. Keys are identified by their position, so that the controls lie in the same place on every keyboard
/// layout.</summary>
sealed unsafe class Keyboard(Input input)
{
    // SDL_KEYDOWN, SDL_KEYUP; KMOD_CTRL, KMOD_ALT
    const uint Down = 0x300, Up = 0x301;
    const int ControlHeld = 0xC0, AltHeld = 0x300;

    readonly Key[] held = new Key[512];                    // by scancode: the key that a press was taken for, so that its release releases the same one
    delegate* unmanaged[Cdecl]<int, int> keyFromScancode;

    /// <summary>Receives each key press before the game, and whether Alt is held. Returns true if it has handled the key, as for full screen.</summary>
    public Func<Key, bool, bool>? Preview { get; set; }

    public void Listen()
    {
        keyFromScancode = (delegate* unmanaged[Cdecl]<int, int>)WindowLibrary.Find("SDL_GetKeyFromScancode");
        input.LayoutLabel = GetLayoutLabel;
        WindowEvents.AddListener(HandleSdlEvent);
    }

    /// <summary>Handles an SDL_KeyboardEvent. MonoGame's type for it is internal, and its public key events depend on the keyboard layout.</summary>
    // Byte offsets: 0 type, 13 repeat, 16 scancode, 20 key code in the current layout, 24 modifiers.
    internal void HandleSdlEvent(byte* sdlEvent)
    {
        if (*(uint*)sdlEvent is not (Down or Up)) return;
        int place = *(int*)(sdlEvent + 16), keyCode = *(int*)(sdlEvent + 20), modifiers = *(ushort*)(sdlEvent + 24);
        if (place is < 0 or >= 512) return;
        if (*(uint*)sdlEvent == Up)
        {
            if (held[place] != Key.None) input.Press(held[place], false);
            held[place] = Key.None;
            return;
        }
        // Shortcuts such as Ctrl+C go by the letter on the key, not by its position.
        var key = (modifiers & ControlHeld) != 0 && keyCode is >= 'a' and <= 'z' ? (Key)(keyCode - 'a' + 'A') : At(place);
        bool again = sdlEvent[13] != 0;                        // auto-repeat of a held key
        if (key == Key.None || again && held[place] == Key.None || !again && Preview?.Invoke(key, (modifiers & AltHeld) != 0) == true)
            return;
        held[place] = key;
        input.Press(key);
    }

    /// <summary>The key with this USB scancode, named after the US layout.</summary>
    static Key At(int place) => place switch
    {
        >= 4 and <= 29 => Key.A + (place - 4),
        >= 30 and <= 38 => Key.D1 + (place - 30),
        39 => Key.D0,
        40 or 88 => Key.Enter,
        41 => Key.Escape, 42 => Key.Backspace, 43 => Key.Tab, 44 => Key.Space,
        >= 58 and <= 69 => Key.F1 + (place - 58),
        73 => Key.Insert, 74 => Key.Home, 75 => Key.PageUp, 76 => Key.Delete, 77 => Key.End, 78 => Key.PageDown,
        79 => Key.Right, 80 => Key.Left, 81 => Key.Down, 82 => Key.Up,
        224 => Key.LeftControl, 225 => Key.LeftShift, 226 => Key.LeftAlt, 228 => Key.RightControl, 229 => Key.RightShift, 230 => Key.RightAlt,
        _ => Key.None,
    };

    /// <summary>The letter that the current layout has on a key; null if it is unknown or not a Latin one.</summary>
    string? GetLayoutLabel(Key key)
    {
        if (keyFromScancode == null || key is < Key.A or > Key.Z) return null;
        return Engine.Input.LabelOf(keyFromScancode(key - Key.A + 4));
    }
}
