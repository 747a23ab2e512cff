using Krelo.Engine;

namespace Krelo.Desktop;

/// <summary>Hears the keys by their place, so that the hand lies the same way on every keyboard in the world.</summary>
sealed unsafe class Keyboard(Input input)
{
    const uint Down = 0x300, Up = 0x301;
    const int ControlHeld = 0xC0, AltHeld = 0x300;

    readonly Key[] held = new Key[512];                    // by place: what a press was taken for, so that letting go means the same
    delegate* unmanaged[Cdecl]<int, int> print;

    /// <summary>Keys for the window itself, such as full screen; told whether Alt is held. True if it took the key.</summary>
    public Func<Key, bool, bool>? First { get; set; }

    public void Listen()
    {
        print = (delegate* unmanaged[Cdecl]<int, int>)WindowLibrary.Find("SDL_GetKeyFromScancode");
        input.Prints = PrintOf;
        WindowEvents.Hear(Feed);
    }

    internal void Feed(byte* deed)
    {
        if (*(uint*)deed is not (Down or Up)) return;
        int place = *(int*)(deed + 16), letter = *(int*)(deed + 20), with = *(ushort*)(deed + 24);
        if (place is < 0 or >= 512) return;
        if (*(uint*)deed == Up)
        {
            if (held[place] != Key.None) input.Press(held[place], false);
            held[place] = Key.None;
            return;
        }
        // "Copy" is Control and whichever key says C
        var key = (with & ControlHeld) != 0 && letter is >= 'a' and <= 'z' ? (Key)(letter - 'a' + 'A') : At(place);
        bool again = deed[13] != 0;                        // still held: the system repeats it
        if (key == Key.None || again && held[place] == Key.None || !again && First?.Invoke(key, (with & AltHeld) != 0) == true) return;
        held[place] = key;
        input.Press(key);
    }

    /// <summary>The key at a place, named after the American keyboard. The numbers are those of all USB keyboards.</summary>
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

    /// <summary>What this keyboard has on a letter's key. One with other letters has the Latin ones beside them.</summary>
    string? PrintOf(Key key)
    {
        if (print == null || key is < Key.A or > Key.Z) return null;
        return Engine.Input.PrintOf(print(key - Key.A + 4));
    }
}
