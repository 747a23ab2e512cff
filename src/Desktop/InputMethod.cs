using System.Runtime.InteropServices;
using Krelo.Engine;

namespace Krelo.Desktop;

/// <summary>Passes typed text on to the game, and the unfinished text of input methods (IME), with which Chinese, Japanese and Korean are typed.</summary>
sealed unsafe class InputMethod(Input input, Engine.Screen screen)
{
    // SDL_TEXTEDITING, SDL_TEXTINPUT, SDL_TEXTEDITING_EXT
    const uint TextEditingEvent = 0x302, TextInputEvent = 0x303, LongTextEditingEvent = 0x305;
    const int TextBytes = 32;

    readonly LostKeys lost = new(input);
    delegate* unmanaged[Cdecl]<void> startTextInput, stopTextInput;
    delegate* unmanaged[Cdecl]<int*, void> setTextInputRect;
    delegate* unmanaged[Cdecl]<nint, void> free;
    Box place;
    bool isOn = true;

    /// <summary>Asks SDL to show the input method's list of candidates and to report texts of more than 32 bytes. Call it before SDL starts.</summary>
    public static void SetHints()
    {
        var set = (delegate* unmanaged[Cdecl]<nint, nint, int>)WindowLibrary.Find("SDL_SetHint");
        if (set == null) return;
        foreach (var hint in (ReadOnlySpan<string>)["SDL_IME_SHOW_UI", "SDL_IME_SUPPORT_EXTENDED_TEXT"])
        {
            nint name = Marshal.StringToCoTaskMemUTF8(hint), yes = Marshal.StringToCoTaskMemUTF8("1");
            set(name, yes);
            Marshal.FreeCoTaskMem(name);
            Marshal.FreeCoTaskMem(yes);
        }
    }

    public void Listen()
    {
        startTextInput = (delegate* unmanaged[Cdecl]<void>)WindowLibrary.Find("SDL_StartTextInput");
        stopTextInput = (delegate* unmanaged[Cdecl]<void>)WindowLibrary.Find("SDL_StopTextInput");
        setTextInputRect = (delegate* unmanaged[Cdecl]<int*, void>)WindowLibrary.Find("SDL_SetTextInputRect");
        free = (delegate* unmanaged[Cdecl]<nint, void>)WindowLibrary.Find("SDL_free");
        WindowEvents.AddListener(HandleSdlEvent);
        lost.Listen();
        input.CompositionTaken += () =>
        {
            if (stopTextInput != null) stopTextInput();                        // this discards the composition
            if (startTextInput != null) startTextInput();
        };
    }

    /// <summary>Turns the input method on only while a text field has the focus: it would swallow the keys that control the game. Call it every
    /// frame.</summary>
    /// <param name="isTyping">Whether a text field has the focus.</param>
    /// <param name="caret">The input method shows its candidates beside it.</param>
    public void FollowFocus(bool isTyping, Box? caret)
    {
        if (startTextInput == null || stopTextInput == null) return;
        if (caret is { } now && now != place) PlaceCandidates(now);
        lost.PressLostKey();
        bool on = isTyping || input.AwaitsEcho;
        if (on == isOn) return;
        lost.EnableRawEvents(on);
        if (isOn = on) startTextInput();
        else
        {
            stopTextInput();
            input.SetComposition("", 0);                             // Input ignores all keys while there is a composition
        }
    }

    void PlaceCandidates(Box caret)
    {
        place = caret;
        var (from, to) = (screen.ToPixels(new(caret.X, caret.Y)), screen.ToPixels(new(caret.Right, caret.Bottom)));
        var box = stackalloc int[] { (int)from.X, (int)from.Y, Math.Max(1, (int)(to.X - from.X)), (int)(to.Y - from.Y) };
        if (setTextInputRect != null) setTextInputRect(box);
    }

    // Byte offsets in SDL_TextInputEvent and SDL_TextEditingEvent: 12 text (32 bytes), 44 start, 48 length.
    // In SDL_TextEditingExtEvent: 16 pointer to the text, 24 start, 28 length.
    internal void HandleSdlEvent(byte* sdlEvent)
    {
        switch (*(uint*)sdlEvent)
        {
            case TextInputEvent: input.Type(Read(sdlEvent + 12)); break;
            case TextEditingEvent: ReportComposition(Read(sdlEvent + 12), (int*)(sdlEvent + 12 + TextBytes)); break;
            case LongTextEditingEvent:
                nint text = *(nint*)(sdlEvent + 16);
                ReportComposition(Read((byte*)text), (int*)(sdlEvent + 24));
                if (free != null) free(text);              // SDL leaves this to the listener
                break;
        }
    }

    internal static string Read(byte* text) => Marshal.PtrToStringUTF8((nint)text) ?? "";

    /// <param name="selection">Start and length, in Unicode characters, of the part that is being converted. The caret stands behind it.</param>
    void ReportComposition(string text, int* selection)
    {
        int caret = 0;
        for (int letters = selection[0] + selection[1]; letters > 0 && caret < text.Length; letters--)
            caret += char.IsSurrogatePair(text, caret) ? 2 : 1;
        input.SetComposition(text, caret);
    }
}
