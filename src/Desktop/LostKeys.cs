using Krelo.Engine;

namespace Krelo.Desktop;

/// <summary>Some Korean input methods take every key and hand back what is none of theirs, by a way that the window library doesn't know. Without
/// this, nobody who writes with them could delete a letter, write a blank or press Enter.</summary>
sealed unsafe class LostKeys(Input input)
{
    const uint Down = 0x300, Making = 0x302, Typed = 0x303, Raw = 0x201;
    const int X11 = 2, KeyPress = 2;

    delegate* unmanaged[Cdecl]<uint, int, byte> let;
    Key asked;                                             // pressed since the last picture, and not heard of since
    string making = "", before = "";
    bool typed, isKorean;

    public void Listen()
    {
        if (!OperatingSystem.IsLinux()) return;
        let = (delegate* unmanaged[Cdecl]<uint, int, byte>)WindowLibrary.Find("SDL_EventState");
        WindowEvents.Hear(Feed);
    }

    /// <summary>Whether the library should tell of keys before it asks the input method.</summary>
    public void Watch(bool on)
    {
        if (let != null) let(Raw, on ? 1 : 0);
    }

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

    /// <summary>Presses what got lost. To be called once a picture.</summary>
    public void Find()
    {
        // with nothing in the making, a key that does nothing is none of theirs; nor is one that only ends a syllable
        if (asked != Key.None && isKorean && making == "" && typed == (before != ""))
            if (asked == Key.Space) input.Type(" ");
            else input.Tap(asked);
        asked = Key.None;
    }

    static Key At(int place) => place switch
    {
        22 => Key.Backspace, 23 => Key.Tab, 36 or 104 => Key.Enter, 65 => Key.Space,
        110 => Key.Home, 111 => Key.Up, 113 => Key.Left, 114 => Key.Right, 115 => Key.End, 116 => Key.Down, 119 => Key.Delete,
        _ => Key.None,
    };
}
