/*
 * Checks the classes that turn SDL's mouse, composition and text events into the state of Input,
 * and the one that recovers keys lost to a Korean input method. The local Feed functions write an
 * event at SDL's byte offsets and pass it to the class under test. Input shows the result after
 * stage.Update, which two of them call themselves, while the test of lost keys calls it after
 * PressLostKey.
 */
using System.Numerics;
using System.Text;
using Krelo.Desktop;
using Krelo.Engine;

namespace Krelo.Tests.Desktop;

/// <summary>Feeds mouse and text events in SDL's binary form.</summary>
public unsafe class MouseAndTextTests
{
    /// <summary>
    /// SDL's event types for mouse motion, button down, button up, wheel, text composition and
    /// finished text.
    /// </summary>
    const int Moved = 0x400, Pressed = 0x401, Released = 0x402, Turned = 0x403, Making = 0x302, Typed = 0x303;

    [Fact]
    public void Mouse_events_set_position_wheel_and_left_button()
    {
        using var stage = new Stage();
        var input = stage.Service<Input>();
        var screen = stage.Service<Screen>();
        // The view is 1080 / 720 = 1.5 px per unit, so x = 144 + 300 becomes 300 / 1.5 = 200.
        screen.Resize(2880, 1080);                         // wider than the game's widest view: margins of 144 px on both sides
        var mouse = new Mouse(input, screen);
        byte* deed = stackalloc byte[56];
        void Feed(int what, int button, int x, int y)
        {
            // The buffer is reused, so leftovers of the previous event have to go.
            new Span<byte>(deed, 56).Clear();
            *(int*)deed = what;
            deed[16] = (byte)button;
            *(int*)(deed + 20) = x;
            *(int*)(deed + 24) = y;
            // SDL's precise vertical wheel movement. In a wheel event the bytes at 20 and 24 hold
            // no pointer position, so the 900s fed below must not move the pointer.
            if (what == Turned) *(float*)(deed + 32) = -1.5f;
            mouse.HandleSdlEvent(deed);
            stage.Update();
        }
        Feed(Moved, 0, 144 + 300, 150);
        Assert.Equal((new(200, 100), false), (Round(input.Pointer), input.PointerDown));
        Feed(Pressed, 3, 144, 0);                          // the right button does nothing
        Assert.Equal((default, false), (Round(input.Pointer), input.PointerDown));
        Feed(Pressed, 1, 144 + 30, 15);
        Assert.Equal((new(20, 10), true), (Round(input.Pointer), input.PointerDown));
        Feed(Turned, 0, 900, 900);
        Assert.Equal((new(20, 10), -1.5f, true), (Round(input.Pointer), input.Wheel, input.PointerDown));
        // Releasing another button must not end a press of the left one.
        Feed(Released, 3, 144, 0);
        Assert.True(input.PointerDown);
        Feed(Released, 1, 144, 0);
        Assert.False(input.PointerDown);
    }

    /// <summary>
    /// Hides small float errors from the division by the scale.
    /// </summary>
    static Vector2 Round(Vector2 place) => new(MathF.Round(place.X), MathF.Round(place.Y));

    [Fact]
    public void Composition_caret_counts_a_surrogate_pair_as_one_character()
    {
        using var stage = new Stage();
        var input = stage.Service<Input>();
        var method = new InputMethod(input, stage.Service<Screen>());
        byte* deed = stackalloc byte[56];
        void Feed(int what, string text, int from = 0, int length = 0)
        {
            new Span<byte>(deed, 56).Clear();
            *(int*)deed = what;
            // SDL's text field has 32 bytes and ends with a zero, which the cleared buffer
            // supplies.
            Encoding.UTF8.GetBytes(text, new Span<byte>(deed + 12, 32));
            *(int*)(deed + 44) = from;
            *(int*)(deed + 48) = length;
            method.HandleSdlEvent(deed);
            stage.Update();
        }
        // SDL counts whole characters: start 1 plus length 1 is two characters. The first takes
        // two UTF-16 units, so the caret is at 2 + 1 = 3 in the string.
        Feed(Making, "𠀋かな", 1, 1);                       // the first character is a surrogate pair
        Assert.Equal(("𠀋かな", 3, ""), (input.Composition, input.CompositionCaret, input.Typed));
        Feed(Making, "");
        Feed(Typed, "仮名");
        Assert.Equal(("", "仮名"), (input.Composition, input.Typed));
    }

    /// <summary>A Korean input method has taken the key and handed it back in a way that SDL ignores.</summary>
    [Theory]
    [InlineData("가", 22, Key.Backspace), InlineData("가", 36, Key.Enter), InlineData("가", 113, Key.Left), InlineData("a", 22, Key.None), InlineData("가", 38, Key.None)]
    public void Key_swallowed_by_a_Korean_input_method_is_pressed_again(string written, int place, Key key)
    {
        const int Raw = 0x201, KeyDown = 0x300;
        using var stage = new Stage();
        var input = stage.Service<Input>();
        var lost = new LostKeys(input);
        // The second buffer is SDL's window system message: 2 at byte 4 means X11, 2 at byte 8 a
        // key press, and byte 92 holds the X11 key code, such as 22 for Backspace.
        byte* deed = stackalloc byte[56], what = stackalloc byte[96];
        void Feed(int kind, string text = "")
        {
            new Span<byte>(deed, 56).Clear();
            *(int*)deed = kind;
            // The pointer fills bytes 8 to 15 and so overlaps the text at 12; a raw event must
            // therefore be fed with an empty text.
            if (kind == Raw) *(byte**)(deed + 8) = what;
            Encoding.UTF8.GetBytes(text, new Span<byte>(deed + 12, 32));
            lost.HandleSdlEvent(deed);
        }
        *(int*)(what + 4) = 2;
        *(int*)(what + 8) = 2;
        *(int*)(what + 92) = place;
        Feed(Typed, written);
        Feed(Raw);
        // Called once the events are in, since only then is it known that no key event followed
        // the raw one. A key is pressed again only after Korean text, and not for a letter key
        // such as 38.
        lost.PressLostKey();
        stage.Update();
        Assert.Equal(key == Key.None ? [] : [key], Enum.GetValues<Key>().Distinct().Where(input.WasPressed));
        // Lets the first press pass, so that it can't be mistaken for a result of the second part.
        for (int i = 0; i < 3; i++) stage.Update();

        Feed(Raw);                                         // SDL reports this key itself
        Feed(KeyDown);
        lost.PressLostKey();
        stage.Update();
        Assert.False(input.AnyKeyPressed);
    }
}
