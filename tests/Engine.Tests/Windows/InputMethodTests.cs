/*
 * Plays the part of an input method for two text fields: Compose shows the unfinished stages, and
 * Finish clears them and types the finished syllable. The constructor clicks into name, so tests
 * start with that field active. heard collects what name reports through Changed, and
 * compositionsTaken counts how often the composition was taken over before the input method
 * finished it.
 */
namespace Krelo.Engine.Tests.Windows;

/// <summary>Korean text: an input method composes each syllable from several keys.</summary>
public sealed class InputMethodTests : WidgetTestBase
{
    readonly TextInput name, other;
    readonly List<string> heard = [];
    int compositionsTaken;

    public InputMethodTests()
    {
        name = root.Put<TextInput>("name", new(100, 100, 300, 44), t => t.MaxLength = 4);
        other = root.Put<TextInput>("other", new(100, 200, 300, 44));
        name.Changed += heard.Add;
        input.CompositionTaken += () => compositionsTaken++;
        Frames();
        Click(200, 120);
        Frames(30);                                         // so that the next click isn't a double click
    }

    void Compose(params ReadOnlySpan<string> stages)
    {
        foreach (var stage in stages)
        {
            input.SetComposition(stage, stage.Length);
            Frames();
        }
    }

    /// <summary>
    /// The composition is cleared before the text arrives, both within one update.
    /// </summary>
    void Finish(string syllable)
    {
        input.SetComposition("", 0);
        input.Type(syllable);
        Frames();
    }

    [Fact]
    public void Composed_text_is_not_entered_yet_and_its_keys_have_no_other_effect()
    {
        float start = name.Caret.X;
        Compose("ㅎ", "하", "한");
        Assert.Equal(("", true), (name.Text, name.Caret.X > start + 10));      // but it is visible
        Tap(Key.Backspace, Key.Home, Key.Enter, Key.Escape);
        Assert.True(name.IsTyping);
        Finish("한");
        Compose("ㄱ", "글");
        Finish("글");
        Tap(Key.Left, Key.Backspace);
        // Left and Backspace work again and delete the first of the two syllables. That makes
        // three changes: two syllables and one deletion.
        Assert.Equal(("글", 3, 0), (name.Text, heard.Count, compositionsTaken));
    }

    [Fact]
    public void Composition_replaces_the_selection()
    {
        name.Text = "old";
        input.Press(Key.LeftControl);
        Tap(Key.A);
        input.Press(Key.LeftControl, false);
        // The first stage already deletes the selected text, before any syllable is finished.
        Compose("ㅎ");
        Assert.Equal("", name.Text);
    }

    [Theory]
    [InlineData(700, 500, "")]                              // no widget
    [InlineData(390, 120, "")]                              // the same field
    [InlineData(200, 220, "ㄱ")]                             // the other field
    public void Click_during_a_composition_enters_the_syllable_once(float x, float y, string written)
    {
        Finish("한");
        Compose("ㄱ", "그");
        Click(x, y);
        Assert.Equal(("한그", 1), (name.Text, compositionsTaken));
        // The click has entered the syllable, so the same one arriving now must be dropped, in the
        // old field and in the new one.
        Finish("그");                                       // some input methods type what they were told to discard
        Assert.Equal(("한그", ""), (name.Text, other.Text));
        if (written == "") return;
        Compose(written);
        Finish(written);
        // Dropping is over once new text has been composed: the same syllable typed twice counts
        // twice.
        Finish(written);
        Assert.Equal(written + written, other.Text);
    }

    [Fact]
    public void Same_letter_can_be_typed_again_later()
    {
        Compose("a");
        Click(390, 120);
        // After this pause an equal letter is new input and no longer the late copy of the one
        // taken by the click.
        Frames(60);
        Finish("a");
        Assert.Equal("aa", name.Text);
    }

    [Fact]
    public void Composition_ends_when_its_field_is_destroyed()
    {
        Compose("그");
        name.Object.Destroy();
        Frames(2);
        // The unfinished syllable is lost without a Changed event.
        Assert.Equal(("", 0), (input.Composition, heard.Count));
    }

    [Fact]
    public void Text_typed_before_a_click_goes_to_the_previous_field()
    {
        // Both events wait for the same update, so their order has to be kept: the letter belongs
        // to the field that was active when it was typed.
        input.Type("a");
        input.Click(new(200, 220));
        Frames(3);
        Assert.Equal(("a", "", true), (name.Text, other.Text, other.IsTyping));
    }
}
