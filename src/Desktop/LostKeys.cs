using Krelo.Engine;

namespace Krelo.Desktop;

/// <summary>Some Korean input methods take every key press and hand back the unused ones in a way that SDL ignores. This finds these keys and presses them
/// again; otherwise Backspace, Space and Enter wouldn't work in text fields.</summary>
sealed unsafe class LostKeys(Input input)
{
    // SDL_KEYDOWN, SDL_TEXTEDITING, SDL_TEXTINPUT, SDL_SYSWMEVENT
    const uint Down = 0x300, TextEditingEvent = 0x302, TextInputEvent = 0x303, SystemEvent = 0x201;
    const int X11 = 2, KeyPress = 2;

    delegate* unmanaged[Cdecl]<uint, int, byte> setEventState;
    Key pressedKey;                                             // pressed since the last frame and not reported by SDL yet
    string composition = "", before = "";
    bool typed, isKorean;

    public void Listen()
    {
        if (!OperatingSystem.IsLinux()) return;
        setEventState = (delegate* unmanaged[Cdecl]<uint, int, byte>)WindowLibrary.Find("SDL_EventState");
        WindowEvents.AddListener(HandleSdlEvent);
    }

    /// <summary>Turns SDL's raw X11 events on or off, which come before the input method gets the key.</summary>
    public void EnableRawEvents(bool on)
    {
        if (setEventState != null) setEventState(SystemEvent, on ? 1 : 0);
    }

    // Byte offsets: 8 in SDL_SysWMEvent is a pointer to SDL_SysWMmsg; there 4 is the window system, 8 the type of the X11 event, 92 its keycode.
    internal void HandleSdlEvent(byte* sdlEvent)
    {
        switch (*(uint*)sdlEvent)
        {
            case SystemEvent:
                byte* message = *(byte**)(sdlEvent + 8);
                if (*(int*)(message + 4) == X11 && *(int*)(message + 8) == KeyPress)
                {
                    pressedKey = At(*(int*)(message + 92));
                    before = composition;
                    typed = false;
                }
                break;
            case Down: pressedKey = Key.None; break;
            case TextEditingEvent: DetectKorean(composition = InputMethod.Read(sdlEvent + 12)); break;
            case TextInputEvent:
                typed = true;
                DetectKorean(InputMethod.Read(sdlEvent + 12));
                break;
        }
    }

    void DetectKorean(string text)
    {
        if (text != "") isKorean = text[^1] is >= 'ㄱ' and <= 'ㆎ' or >= '가' and <= '힣';
    }

    /// <summary>Presses the key that got lost, if there is one. Call it every frame.</summary>
    public void PressLostKey()
    {
        // The input method had no use for the key if nothing happened at all, or if the key only finished the syllable that was being composed.
        if (pressedKey != Key.None && isKorean && composition == "" && typed == (before != ""))
            if (pressedKey == Key.Space) input.Type(" ");
            else input.Tap(pressedKey);
        pressedKey = Key.None;
    }

    /// <summary>The key with this X11 keycode, if it matters in a text field.</summary>
    static Key At(int place) => place switch
    {
        22 => Key.Backspace, 23 => Key.Tab, 36 or 104 => Key.Enter, 65 => Key.Space,
        110 => Key.Home, 111 => Key.Up, 113 => Key.Left, 114 => Key.Right, 115 => Key.End, 116 => Key.Down, 119 => Key.Delete,
        _ => Key.None,
    };
}
