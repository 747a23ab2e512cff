namespace Krelo.Quests;

/// <summary>One step of a lesson: what is said, what it is about, and what the player does then.</summary>
/// <param name="textBoxContentKey">The key of what is said.</param>
/// <param name="Target">The names that lead to the place; "@hero" and "@slip" in a fight; empty for none.</param>
/// <param name="enableActionName">The deed that ends it in a fight: "MoveRight", "Jump".</param>
public sealed record TutorialPoint(string textBoxContentKey, string Target, string enableActionName = "")
{
    public bool isUseCircle { get; init; }
    /// <summary>How many there are hangs below the things, and belongs to the place.</summary>
    public bool HasNumbersBelow { get; init; }
    /// <summary>Where the speaker stands; null: where there is more room.</summary>
    public TextBoxPosType? textBoxPosType { get; init; }
    /// <summary>A click anywhere goes on; else only one on the place itself, which then does what it always does.</summary>
    public bool EndsAnywhere { get; init; }
    /// <summary>It ends when something stands in the line that the place has.</summary>
    public bool EndsWritten { get; init; }
    /// <summary>It goes by itself after this many seconds.</summary>
    public float autoFinishTime { get; init; }

    /// <summary>The place is a row of things; the first is the one to take.</summary>
    public bool HasSeveral => Target.Contains('+');
    /// <summary>It is about a skill, which not everybody has.</summary>
    public bool IsSkill => enableActionName == Combat.InputHandler.SkillFirst;
    public bool IsFight => enableActionName != "" || autoFinishTime > 0;

    /// <summary>"tut_first_2 : stage0/seal : click round".</summary>
    public static TutorialPoint Read(string line)
    {
        if (line.Split(" : ") is not [var key, var target, var end]) throw new FormatException($"\"{line}\" is no step of a lesson.");
        var words = end.Split(' ');
        string deed = words[0] is "click" or "anywhere" or "written" or "wait" ? "" : words[0];
        var side = Enum.GetValues<TextBoxPosType>().Where(side => words.Contains(side.ToString().ToLowerInvariant())).Cast<TextBoxPosType?>().FirstOrDefault();
        return new(key, target == "-" ? "" : target, deed)
        {
            isUseCircle = words.Contains("round"), textBoxPosType = side, HasNumbersBelow = words.Contains("numbers"),
            EndsAnywhere = words[0] == "anywhere", EndsWritten = words[0] == "written", autoFinishTime = words[0] == "wait" ? 3 : 0,
        };
    }
}
