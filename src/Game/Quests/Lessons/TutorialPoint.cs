namespace Krelo.Quests;

/// <summary>A step of a tutorial: its text, the place that it refers to, and the action that ends it.</summary>
/// <param name="textBoxContentKey">Text key.</param>
/// <param name="Target">Path of object names that leads to the place; "@hero" or "@slip" (the nearest enemy) in a match; empty for none.</param>
/// <param name="enableActionName">Input action that ends the step in a match: "MoveRight", "Jump".</param>
public sealed record TutorialPoint(string textBoxContentKey, string Target, string enableActionName = "")
{
    public bool isUseCircle { get; init; }
    /// <summary>The place includes the amounts below its widgets.</summary>
    public bool HasNumbersBelow { get; init; }
    /// <summary>Position of the sheet; null for the side with more space.</summary>
    public TextBoxPosType? textBoxPosType { get; init; }
    /// <summary>A click anywhere ends the step. Otherwise only a click on the place does, which is also passed on to the widget there.</summary>
    public bool EndsAnywhere { get; init; }
    /// <summary>The step ends when the text field of its place isn't empty any more.</summary>
    public bool EndsWhenTyped { get; init; }
    /// <summary>Seconds after which the step ends by itself; 0 if it doesn't.</summary>
    public float autoFinishTime { get; init; }

    /// <summary>The place is a row of widgets, and the first one should be clicked.</summary>
    public bool HasSeveral => Target.Contains('+');
    /// <summary>The step explains a skill. It is skipped if the hero has none.</summary>
    public bool IsSkill => enableActionName == Combat.InputHandler.SkillFirst;
    public bool IsFight => enableActionName != "" || autoFinishTime > 0;

    /// <summary>Parses a line such as "tut_first_2 : stage0/seal : click round".</summary>
    public static TutorialPoint Read(string line)
    {
        if (line.Split(" : ") is not [var key, var target, var end]) throw new FormatException($"\"{line}\" is no step of a lesson.");
        var words = end.Split(' ');
        string deed = words[0] is "click" or "anywhere" or "written" or "wait" ? "" : words[0];
        var side = Enum.GetValues<TextBoxPosType>().Where(side => words.Contains(side.ToString().ToLowerInvariant())).Cast<TextBoxPosType?>().FirstOrDefault();
        return new(key, target == "-" ? "" : target, deed)
        {
            isUseCircle = words.Contains("round"), textBoxPosType = side, HasNumbersBelow = words.Contains("numbers"),
            EndsAnywhere = words[0] == "anywhere", EndsWhenTyped = words[0] == "written", autoFinishTime = words[0] == "wait" ? 3 : 0,
        };
    }
}
