using Krelo.Engine;

namespace Krelo.Desktop;

/// <summary>Some Korean input methods take every key press and hand back the unused ones in a way that SDL ignores. This finds these keys and presses them
/// again; otherwise Backspace, Space and Enter wouldn't work in text fields.</summary>
sealed unsafe class LostKeys(Input input)
{
    // SDL_KEYDOWN, SDL_TEXTEDITING, SDL_TEXTINPUT, SDL_SYSWMEVENT
    const uint Down = 0x300, Making = 0x302, Typed = 0x303, Raw = 0x201;
    const int X11 = 2, KeyPress = 2;

    delegate* unmanaged[Cdecl]<uint, int, byte> let;
    Key asked;                                             // pressed since the last frame and not reported by SDL yet
    string making = "", before = "";
    bool typed, isKorean;

    public void Listen()
    {
        if (!OperatingSystem.IsLinux()) return;
        let = (delegate* unmanaged[Cdecl]<uint, int, byte>)WindowLibrary.Find("SDL_EventState");
        WindowEvents.AddListener(Feed);
    }

    /// <summary>Turns SDL's raw X11 events on or off, which come before the input method gets the key.</summary>
    public void Watch(bool on)
    {
        if (let != null) let(Raw, on ? 1 : 0);
    }

    // Byte offsets: 8 in SDL_SysWMEvent is a pointer to SDL_SysWMmsg; there 4 is the window system, 8 the type of the X11 event, 92 its keycode.
    internal void Feed(byte* deed)
    {
        switch (*(uint*)deed)
        {
            case Raw:
                byte* what = *(byte**)(deed + 8);
                if (*(int*)(what + 4) == X11 && *(int*)(what + 8) == KeyPress) (asked, before, typed) = (At(*(int*)(what + 92)), making, false);
                break;
            case Down: asked = Key.None; break;
            case Making: Hear(making = InputMethod.Read(deed + 12)); break;
            case Typed:
                typed = true;
                Hear(InputMethod.Read(deed + 12));
                break;
        }
    }

    void Hear(string text)
    {
        if (text != "") isKorean = text[^1] is >= 'ㄱ' and <= 'ㆎ' or >= '가' and <= '힣';
    }

    /// <summary>Presses the key that got lost, if there is one. Call it every frame.</summary>
    public void Find()
    {
        // The input method had no use for the key if nothing happened at all, or if the key only finished the syllable that was being composed.
        if (asked != Key.None && isKorean && making == "" && typed == (before != ""))
            if (asked == Key.Space) input.Type(" ");
            else input.Tap(asked);
        asked = Key.None;
    }

    /// <summary>The key with this X11 keycode, if it matters in a text field.</summary>
    static Key At(int place) => place switch
    {
        22 => Key.Backspace, 23 => Key.Tab, 36 or 104 => Key.Enter, 65 => Key.Space,
        110 => Key.Home, 111 => Key.Up, 113 => Key.Left, 114 => Key.Right, 115 => Key.End, 116 => Key.Down, 119 => Key.Delete,
        _ => Key.None,
    };
}
