/*
 * Checks how Input turns events into states that can be asked once per update. Events such as
 * Press, Click or Type wait until stage.Update takes them in; pressed and released then hold for
 * one update, while down lasts until the release. Tests therefore send events, step the stage and
 * read the state, and the number of updates between is part of what they check.
 */
using System.Numerics;

namespace Krelo.Engine.Tests.Windows;

public class InputTests
{
    /// <summary>
    /// The letter is shown as a capital, and the dotless ı becomes a plain I. Letters of other
    /// scripts, digits, zero and numbers beyond the Unicode range give null.
    /// </summary>
    [Theory]
    [InlineData('a', "A"), InlineData('w', "W"), InlineData('ı', "I"), InlineData('ö', "Ö")]
    [InlineData('ф', null), InlineData('ش', null), InlineData('1', null), InlineData(0, null), InlineData(0x4000_0050, null)]
    public void Label_of_a_key_is_the_letter_of_the_layout_if_that_is_a_Latin_one(int letter, string? shown) =>
        Assert.Equal(shown, Input.LabelOf(letter));

    [Fact]
    public void Click_between_two_updates_is_a_press_and_a_release_where_it_happened()
    {
        using var stage = new Stage();
        var input = stage.Service<Input>();
        input.Click(new(100, 50));
        input.MovePointer(new(400, 300));

        // Press and release get an update each, so code that asks once per update sees both. The
        // later move waits until the third update; otherwise the release would happen at (400,
        // 300).
        stage.Update();
        Assert.Equal((true, true, false, new Vector2(100, 50)), (input.PointerPressed, input.PointerDown, input.PointerReleased, input.Pointer));
        stage.Update();
        Assert.Equal((false, false, true, new Vector2(100, 50)), (input.PointerPressed, input.PointerDown, input.PointerReleased, input.Pointer));
        stage.Update();
        Assert.Equal((false, false, false, new Vector2(400, 300)), (input.PointerPressed, input.PointerDown, input.PointerReleased, input.Pointer));
    }

    [Fact]
    public void Pointer_and_touch_controls_are_shown_while_the_mouse_is_in_use()
    {
        using var stage = new Stage();
        var input = stage.Service<Input>();
        void Rest()
        {
            for (int i = 0; i < 300; i++) stage.Update();
        }
        (string Deed, Action Do, bool ShowsPointer, bool IsByPointer)[] steps =
        [
            ("moved the mouse", () => input.MovePointer(new(100, 50)), true, false),
            ("the mouse rests", Rest, true, false),
            ("pressed a key", () => input.Press(Key.J), false, false),
            ("the mouse hasn't moved", () => input.MovePointer(new(100, 50)), false, false),
            ("moved the mouse again", () => input.MovePointer(new(101, 50)), true, false),
            ("pressed the mouse", () => input.PressPointer(), true, true),
            ("a button on the screen presses a key", () => input.Press(Key.K), true, true),
            ("released the mouse", () => input.PressPointer(false), true, true),
            ("pressed a key after a click", () => input.Press(Key.U), true, true),
            ("the mouse rests again", Rest, true, true),
            ("a held key repeats", () => input.Press(Key.U), true, true),
            ("pressed another key", () => input.Press(Key.I), false, false),
        ];
        // Select is lazy: the steps run while Assert.Equal goes through seen, and going through it
        // twice would play the input again.
        var seen = steps.Select(step =>
        {
            step.Do();
            stage.Update();
            return (step.Deed, input.IsPointerVisible, input.IsByPointer);
        });
        Assert.Equal(steps.Select(step => (step.Deed, step.ShowsPointer, step.IsByPointer)), seen);
    }

    [Fact]
    public void Two_quick_taps_of_a_key_are_two_presses()
    {
        using var stage = new Stage();
        var input = stage.Service<Input>();
        input.Bind("jump", Key.K, Key.Space);
        input.Tap(Key.K);
        input.Tap(Key.K);
        int presses = 0, releases = 0;
        // Six updates leave room for press, release, press and release one after another; merged
        // taps would count as one.
        for (int i = 0; i < 6; i++)
        {
            stage.Update();
            if (input.WasPressed("jump")) presses++;
            if (input.WasReleased(Key.K)) releases++;
        }
        Assert.Equal((2, 2, false), (presses, releases, input.IsDown("jump")));
    }

    [Fact]
    public void A_held_key_repeats_without_being_pressed_again()
    {
        using var stage = new Stage();
        var input = stage.Service<Input>();
        (bool Pressed, bool Any, bool Struck, bool Down) Now() =>
            (input.WasPressed(Key.Backspace), input.AnyKeyPressed, input.WasPressedOrRepeated(Key.Backspace), input.IsDown(Key.Backspace));
        Assert.Equal((false, false, false, false), Now()); // also before the first update
        input.Press(Key.Backspace);
        stage.Update();
        Assert.Equal((true, true, true, true), Now());
        stage.Update();
        Assert.Equal((false, false, false, true), Now());
        // All the repeats must be used up by the next update. If they were spread over updates
        // like taps, the release below would come late.
        for (int i = 0; i < 400; i++) input.Press(Key.Backspace);          // as after a second in which the machine was busy
        stage.Update();
        Assert.Equal((false, false, true, true), Now());
        input.Press(Key.Backspace, false);
        stage.Update();
        Assert.Equal((false, false, false, false), Now());
    }

    [Fact]
    public void Keys_and_buttons_on_the_screen_hold_an_action_independently()
    {
        using var stage = new Stage();
        var input = stage.Service<Input>();
        input.Bind("jump", Key.K);
        var button = new HeldAction(input, "jump");
        input.Press(Key.K);
        stage.Update();
        button.Hold(true);
        // Still true from the key; the button that joins in doesn't start a second press, as the
        // next update shows.
        Assert.True(input.WasPressed("jump"));
        stage.Update();
        Assert.Equal((true, false), (input.IsDown("jump"), input.WasPressed("jump")));
        // The action stays down as long as one of its holders remains, here the key and further
        // below the button.
        button.Hold(false);
        Assert.True(input.IsDown("jump"));
        button.Hold(true);
        input.Press(Key.K, false);
        stage.Update();
        Assert.True(input.IsDown("jump"));
        // Works at once, without an update, and makes the button let go too.
        input.ReleaseAll();
        Assert.Equal((false, false), (input.IsDown("jump"), button.IsDown));
    }

    [Fact]
    public void ReleaseAll_also_releases_what_was_just_pressed()
    {
        using var stage = new Stage();
        var input = stage.Service<Input>();
        input.Press(Key.A);
        input.PressPointer();
        stage.Update();
        // This press is still waiting when ReleaseAll is called, unlike A and the pointer, which
        // an update has taken in. Two updates follow so that a press left waiting would show.
        input.Press(Key.D);
        input.ReleaseAll();
        stage.Update();
        stage.Update();
        Assert.False(input.IsDown(Key.A) || input.IsDown(Key.D) || input.PointerDown);
    }

    [Fact]
    public void Text_and_wheel_are_reset_by_the_next_update()
    {
        using var stage = new Stage();
        var input = stage.Service<Input>();
        input.Type("Ơ");
        input.Type("n");
        input.TurnWheel(1);
        input.TurnWheel(2);
        stage.Update();
        // Within one update texts are joined and wheel turns added: 1 + 2 = 3.
        Assert.Equal(("Ơn", 3), (input.Typed, input.Wheel));
        stage.Update();
        Assert.Equal(("", 0), (input.Typed, input.Wheel));
    }

    [Fact]
    public void ClickOn_hits_a_widget_at_any_position_and_scale()
    {
        using var stage = new Stage();
        var root = new SceneObject("windows") { Position = new(30, 20), Scale = new(2) };
        root.Add<ScreenRoot>();
        int clicks = 0;
        var button = root.Put<Button>("button", new(300, 200, 40, 20));
        button.Clicked += () => clicks++;
        stage.Update();
        stage.Service<Input>().ClickOn(button);
        for (int i = 0; i < 3; i++) stage.Update();
        // The middle of the button is (320, 210) in its parent; scaled by 2 and moved by (30, 20)
        // it is (670, 440).
        Assert.Equal((1, new(670, 440)), (clicks, stage.Service<Input>().Pointer));
    }
}
