using System.Runtime.InteropServices;
using Krelo.Engine;

namespace Krelo.Desktop;

/// <summary>What somebody writes, as the system puts it together from the keys: for many letters of Asia it asks a helper, the input method.</summary>
sealed unsafe class InputMethod(Input input, Engine.Screen screen)
{
    const uint Making = 0x302, Typed = 0x303, LongMaking = 0x305;
    const int LetterBytes = 32;

    readonly LostKeys lost = new(input);
    delegate* unmanaged[Cdecl]<void> begin, end;
    delegate* unmanaged[Cdecl]<int*, void> putBeside;
    delegate* unmanaged[Cdecl]<nint, void> free;
    Box place;
    bool isOn = true;

    /// <summary>To be called before the window library begins.</summary>
    public static void Invite()
    {
        var set = (delegate* unmanaged[Cdecl]<nint, nint, int>)WindowLibrary.Find("SDL_SetHint");
        if (set == null) return;
        foreach (var wish in (ReadOnlySpan<string>)["SDL_IME_SHOW_UI", "SDL_IME_SUPPORT_EXTENDED_TEXT"])       // its own list to choose from; whole sentences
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
        WindowEvents.Hear(Feed);
        lost.Listen();
        input.MakingTaken += () =>
        {
            if (end != null) end();                        // it forgets
            if (begin != null) begin();
        };
    }

    /// <summary>Input methods swallow keys: they may help only while somebody writes.</summary>
    /// <param name="caret">Beside it they show what there is to choose from.</param>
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
            input.Make("", 0);                             // or the keys would wait for it for ever
        }
    }

    void Put(Box caret)
    {
        place = caret;
        var (from, to) = (screen.ToPixels(new(caret.X, caret.Y)), screen.ToPixels(new(caret.Right, caret.Bottom)));
        var box = stackalloc int[] { (int)from.X, (int)from.Y, Math.Max(1, (int)(to.X - from.X)), (int)(to.Y - from.Y) };
        if (putBeside != null) putBeside(box);
    }

    internal void Feed(byte* deed)
    {
        switch (*(uint*)deed)
        {
            case Typed: input.Type(Read(deed + 12)); break;
            case Making: Make(Read(deed + 12), (int*)(deed + 12 + LetterBytes)); break;
            case LongMaking:
                nint text = *(nint*)(deed + 16);
                Make(Read((byte*)text), (int*)(deed + 24));
                if (free != null) free(text);              // whoever hears it has to
                break;
        }
    }

    internal static string Read(byte* text) => Marshal.PtrToStringUTF8((nint)text) ?? "";

    /// <param name="chosen">Where the piece begins that is being changed, and how long it is, in letters: the caret stands behind it.</param>
    void Make(string text, int* chosen)
    {
        int caret = 0;
        for (int letters = chosen[0] + chosen[1]; letters > 0 && caret < text.Length; letters--) caret += char.IsSurrogatePair(text, caret) ? 2 : 1;
        input.Make(text, caret);
    }
}
