using Krelo.Desktop;
using Krelo.Engine;

namespace Krelo.Tests.Desktop;

public class KeyboardTests
{
    const int Down = 0x300, Up = 0x301, F11 = 68, D = 7;

    [Fact]
    public void A_held_key_is_repeated_for_the_game_and_not_for_the_window()
    {
        using var stage = new Stage();
        var input = stage.Service<Input>();
        int flips = 0;
        var keyboard = new Keyboard(input) { First = (key, _) => { if (key == Key.F11) flips++; return key == Key.F11; } };
        foreach (int place in new[] { F11, D })
            for (int i = 0; i < 5; i++) Feed(keyboard, Down, place, again: i > 0);
        Assert.Equal(1, flips);                            // the window would flip to and fro
        stage.Update();
        Assert.True(input.IsDown(Key.D));
        Assert.False(input.IsDown(Key.F11));

        Feed(keyboard, Up, F11);
        Feed(keyboard, Down, F11);
        Assert.Equal(2, flips);
    }

    /// <summary>In the form of the window library.</summary>
    static unsafe void Feed(Keyboard keyboard, int what, int place, bool again = false)
    {
        byte* deed = stackalloc byte[56];
        *(int*)deed = what;
        deed[13] = (byte)(again ? 1 : 0);
        *(int*)(deed + 16) = place;
        keyboard.Feed(deed);
    }
}
