/*
 * Feeds small scripts to AIScriptReader and checks the faults it reports and the states it links
 * together. Read writes the text as hero.txt into a temporary folder of the test and has the whole
 * folder read, so other files must be written before it is called. Dispose deletes the folder with
 * its content.
 */
using Krelo.Ai;

namespace Krelo.Tests.Ai;

public class AIScriptReaderTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory().FullName;

    public void Dispose() => Directory.Delete(folder, true);

    AIScriptReader Read(string text)
    {
        File.WriteAllText(Path.Combine(folder, "hero.txt"), text);
        return AIScriptReader.ReadAll(folder);
    }

    [Theory]
    [InlineData("start\n    if CanDash then a\n\na\n    if CanJump then start", 1, "the mind runs in a circle: start > a > start")]
    [InlineData("start\n    if CanDash then leav\n\nleave\n    do Dash", 2, "there is no state \"leav\". Did you mean \"leave\"?")]
    [InlineData("start\n    if CanDash then leave\n\nleave", 4, "this state neither does nor asks anything")]
    [InlineData("start\n    do Atack", 2, "nobody knows \"Atack\". Did you mean \"Attack\"?")]
    [InlineData("start\n    do Move methd Far", 2, "Move has no \"methd\". Did you mean \"method\"?")]
    [InlineData("start\n    do Idle time long", 2, "\"time\" needs a number, not \"long\"")]
    [InlineData("start\n    do Attack\n\nalone\n    do Dash", 4, "nothing leads to this state")]
    [InlineData("start\n    CanDash", 2, "a line is \"do Attack\", or \"if CanDash then leave else strike\"")]
    public void Errors_are_reported_with_file_and_line(string text, int line, string message) =>
        Assert.Contains(("hero.txt", line, message), Read(text).Faults);

    [Fact]
    public void States_of_the_common_file_can_be_used_in_all_scripts()
    {
        File.WriteAllText(Path.Combine(folder, "common.txt"), "leave\n    do Dash");
        var reader = Read("start\n    if enemy IsSkill then leave");
        Assert.Empty(reader.Faults);
        // The script has no else, so the way for a false answer leads to the End state instead of
        // being null.
        var way = reader.Find("hero")!.transitions[0];
        Assert.Equal((AIDecision.Type.Enemy, AIState.End), (way.decision!.applyFor, way.falseState!.name));
        Assert.IsType<Dash>(way.trueState!.action);
    }
}
