using System.Runtime.InteropServices;
using Krelo.Engine;

namespace Krelo.Desktop;

/// <summary>Passes typed text on to the game, and the unfinished text of input methods (IME), with which Chinese, Japanese and Korean are typed.</summary>
sealed unsafe class InputMethod(Input input, Engine.Screen screen)
{
    // SDL_TEXTEDITING, SDL_TEXTINPUT, SDL_TEXTEDITING_EXT
    const uint Making = 0x302, Typed = 0x303, LongMaking = 0x305;
    const int LetterBytes = 32;

    readonly LostKeys lost = new(input);
    delegate* unmanaged[Cdecl]<void> begin, end;
    delegate* unmanaged[Cdecl]<int*, void> putBeside;
    delegate* unmanaged[Cdecl]<nint, void> free;
    Box place;
    bool isOn = true;

    /// <summary>Asks SDL to show the input method's list of candidates and to report texts of more than 32 bytes. Call it before SDL starts.</summary>
    public static void SetHints()
    {
        var set = (delegate* unmanaged[Cdecl]<nint, nint, int>)WindowLibrary.Find("SDL_SetHint");
        if (set == null) return;
        foreach (var wish in (ReadOnlySpan<string>)["SDL_IME_SHOW_UI", "SDL_IME_SUPPORT_EXTENDED_TEXT"])
        {
            nint name = Marshal.StringToCoTaskMemUTF8(wish), yes = Marshal.StringToCoTaskMemUTF8("1");
            set(name, yes);
            Marshal.FreeCoTaskMem(name);
            Marshal.FreeCoTaskMem(yes);
        }
    }

    public void Listen()
    {
        begin = (delegate* unmanaged[Cdecl]<void>)WindowLibrary.Find("SDL_StartTextInput");
        end = (delegate* unmanaged[Cdecl]<void>)WindowLibrary.Find("SDL_StopTextInput");
        putBeside = (delegate* unmanaged[Cdecl]<int*, void>)WindowLibrary.Find("SDL_SetTextInputRect");
        free = (delegate* unmanaged[Cdecl]<nint, void>)WindowLibrary.Find("SDL_free");
        WindowEvents.AddListener(Feed);
        lost.Listen();
        input.CompositionTaken += () =>
        {
            if (end != null) end();                        // this discards the composition
            if (begin != null) begin();
        };
    }

    /// <summary>Turns the input method on only while a text field has the focus: it would swallow the keys that control the game. Call it every
    /// frame.</summary>
    /// <param name="writes">Whether a text field has the focus.</param>
    /// <param name="caret">The input method shows its candidates beside it.</param>
    public void Follow(bool writes, Box? caret)
    {
        if (begin == null || end == null) return;
        if (caret is { } now && now != place) Put(now);
        lost.Find();
        bool on = writes || input.AwaitsEcho;
        if (on == isOn) return;
        lost.Watch(on);
        if (isOn = on) begin();
        else
        {
            end();
            input.SetComposition("", 0);                             // Input ignores all keys while there is a composition
        }
    }

    void Put(Box caret)
    {
        place = caret;
        var (from, to) = (screen.ToPixels(new(caret.X, caret.Y)), screen.ToPixels(new(caret.Right, caret.Bottom)));
        var box = stackalloc int[] { (int)from.X, (int)from.Y, Math.Max(1, (int)(to.X - from.X)), (int)(to.Y - from.Y) };
        if (putBeside != null) putBeside(box);
    }

    // Byte offsets in SDL_TextInputEvent and SDL_TextEditingEvent: 12 text (32 bytes), 44 start, 48 length.
    // In SDL_TextEditingExtEvent: 16 pointer to the text, 24 start, 28 length.
    internal void Feed(byte* deed)
    {
        switch (*(uint*)deed)
        {
            case Typed: input.Type(Read(deed + 12)); break;
            case Making: Make(Read(deed + 12), (int*)(deed + 12 + LetterBytes)); break;
            case LongMaking:
                nint text = *(nint*)(deed + 16);
                Make(Read((byte*)text), (int*)(deed + 24));
                if (free != null) free(text);              // SDL leaves this to the listener
                break;
        }
    }

    internal static string Read(byte* text) => Marshal.PtrToStringUTF8((nint)text) ?? "";

    /// <param name="chosen">Start and length, in Unicode characters, of the part that is being converted. The caret stands behind it.</param>
    void Make(string text, int* chosen)
    {
        int caret = 0;
        for (int letters = chosen[0] + chosen[1]; letters > 0 && caret < text.Length; letters--) caret += char.IsSurrogatePair(text, caret) ? 2 : 1;
        input.SetComposition(text, caret);
    }
}
