/*
 * Checks that TypedText.Escape hides the characters that could start a tag, icon or placeholder,
 * and that Markup.Read gives the typed name back: a:gold:b stays text although gold is a known
 * icon.
 */
namespace Krelo.Engine.Tests.Text;

public class TypedTextTests
{
    [Theory]
    [InlineData("Pip"), InlineData("[FF0000]a:gold:b[-]"), InlineData("{0} }{")]
    public void Special_characters_typed_by_players_are_shown_as_they_are(string name)
    {
        var icons = new Dictionary<string, Sprite> { ["gold"] = new() { Name = "gold", Canvas = new(0, 0, 1, 1) } };
        var guarded = TypedText.Escape(name);
        Assert.Equal(-1, guarded.IndexOfAny([':', '[', '{', '}']));

        var markup = new Markup();
        markup.Read($"Hello {guarded}", plain: false, icons.GetAlternateLookup<ReadOnlySpan<char>>());
        Assert.Equal($"Hello {name}", markup.Text.ToString());
    }
}
