/*
 * Checks how Keyboard turns SDL key events into the game's keys. Feed writes an event into raw
 * memory and hands it to the keyboard, which offers the key to Preview and, unless that returns
 * true, passes it on to Input. The state of Input is read after stage.Update, which has to run
 * between feeding and checking.
 */
using Krelo.Desktop;
using Krelo.Engine;

namespace Krelo.Tests.Desktop;

public class KeyboardTests
{
    /// <summary>
    /// SDL's event types for a key going down and up, and the USB scancodes of two keys.
    /// </summary>
    const int Down = 0x300, Up = 0x301, F11 = 68, D = 7;

    [Fact]
    public void Auto_repeat_reaches_the_game_but_not_the_window_shortcuts()
    {
        using var stage = new Stage();
        var input = stage.Service<Input>();
        int flips = 0;
        // Returning true for F11 keeps it from the game, while D passes through.
        var keyboard = new Keyboard(input) { Preview = (key, _) => { if (key == Key.F11) flips++; return key == Key.F11; } };
        foreach (int place in new[] { F11, D })
            for (int i = 0; i < 5; i++) Feed(keyboard, Down, place, again: i > 0);
        Assert.Equal(1, flips);                            // with each repeat the window would switch between full screen and normal
        stage.Update();
        Assert.True(input.IsDown(Key.D));
        Assert.False(input.IsDown(Key.F11));

        // Only after a release does another press count as a new one and not as a repeat.
        Feed(keyboard, Up, F11);
        Feed(keyboard, Down, F11);
        Assert.Equal(2, flips);
    }

    /// <summary>The places are USB scancodes.</summary>
    [Theory]
    [InlineData(4, Key.A), InlineData(29, Key.Z), InlineData(30, Key.D1), InlineData(38, Key.D9), InlineData(39, Key.D0), InlineData(40, Key.Enter), InlineData(88, Key.Enter)]
    [InlineData(41, Key.Escape), InlineData(42, Key.Backspace), InlineData(43, Key.Tab), InlineData(44, Key.Space), InlineData(58, Key.F1), InlineData(69, Key.F12)]
    [InlineData(73, Key.Insert), InlineData(74, Key.Home), InlineData(75, Key.PageUp), InlineData(76, Key.Delete), InlineData(77, Key.End), InlineData(78, Key.PageDown)]
    [InlineData(79, Key.Right), InlineData(80, Key.Left), InlineData(81, Key.Down), InlineData(82, Key.Up), InlineData(224, Key.LeftControl), InlineData(225, Key.LeftShift)]
    [InlineData(226, Key.LeftAlt), InlineData(228, Key.RightControl), InlineData(229, Key.RightShift), InlineData(230, Key.RightAlt), InlineData(511, Key.None)]
    [InlineData(6, Key.J, 'j', 0x40), InlineData(6, Key.C, 'j'), InlineData(6, Key.C, 'ф', 0x40)]       // Ctrl goes by the letter on the key
    public void Scancode_decides_the_key_except_with_Ctrl(int place, Key key, int letter = 0, int with = 0)
    {
        using var stage = new Stage();
        var input = stage.Service<Input>();
        var keyboard = new Keyboard(input);
        // With Ctrl held (0x40) the key code decides, so 'j' on the place of C gives J. A letter
        // without a matching key, such as 'ф', falls back to the place.
        Feed(keyboard, Down, place, letter: letter, with: with);
        stage.Update();
        // Distinct is needed because names that share a value would be returned repeatedly.
        Assert.Equal(key == Key.None ? [] : [key], Enum.GetValues<Key>().Distinct().Where(input.IsDown));
        // The release carries neither letter nor Ctrl, yet J must go up. The keyboard therefore
        // can't work out the key from this event alone, but has to know what was pressed at this
        // place.
        Feed(keyboard, Up, place);                         // Ctrl may have been released before
        stage.Update();
        Assert.False(input.IsDown(key));
    }

    [Fact]
    public void Window_shortcuts_are_told_whether_Alt_is_held()
    {
        using var stage = new Stage();
        var told = new List<(Key, bool)>();
        var keyboard = new Keyboard(stage.Service<Input>()) { Preview = (key, alt) => { told.Add((key, alt)); return false; } };
        Feed(keyboard, Down, 40);
        Feed(keyboard, Up, 40);
        // 0x100 is SDL's flag for the left Alt key.
        Feed(keyboard, Down, 40, with: 0x100);
        Assert.Equal([(Key.Enter, false), (Key.Enter, true)], told);
    }

    /// <summary>Feeds an SDL_KeyboardEvent.</summary>
    static unsafe void Feed(Keyboard keyboard, int what, int place, bool again = false, int letter = 0, int with = 0)
    {
        // Room for any SDL event. The repeat flag is at byte 13, the scancode at 16, the key code
        // at 20 and the modifiers at 24; other offsets would make the keyboard read the wrong
        // fields.
        byte* deed = stackalloc byte[56];
        *(int*)deed = what;
        deed[13] = (byte)(again ? 1 : 0);
        *(int*)(deed + 16) = place;
        *(int*)(deed + 20) = letter;
        *(ushort*)(deed + 24) = (ushort)with;
        keyboard.HandleSdlEvent(deed);
    }
}
