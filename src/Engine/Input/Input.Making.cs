namespace Krelo.Engine;

/// <summary>Letters of Asia are put together from several keys by a helper of the system, the input method. Until a syllable or a word is
/// finished, only the helper has it: it isn't typed yet, though its writer wants to see it where it will stand.</summary>
public sealed partial class Input
{
    /// <summary>For so many updates the method may still type what was taken from it.</summary>
    const int Echo = 30;

    string taken = "";
    int takenAt;

    /// <summary>What is being put together; mostly empty. As long as it isn't, all keys belong to the input method.</summary>
    public string Making { get; private set; } = "";
    /// <summary>Where in it the caret stands.</summary>
    public int MakingCaret { get; private set; }
    /// <summary>The window should listen to the input method: what was taken may come once more.</summary>
    public bool AwaitsEcho => taken != "" && update - takenAt < Echo;

    /// <summary>The input method must forget what it has: somebody has taken it.</summary>
    public event Action? MakingTaken;

    public void Make(string text, int caret) => deeds.Add(new(What.Making, new(Math.Clamp(caret, 0, text.Length), 0), Text: text));

    /// <summary>Takes it as it is, before the writer turns to something else.</summary>
    public string TakeMaking()
    {
        if (Making == "") return "";
        (taken, takenAt, Making) = (Making, update, "");
        MakingTaken?.Invoke();
        return taken;
    }

    void ShowMaking(in Deed deed)
    {
        (Making, MakingCaret) = (deed.Text, (int)deed.Place.X);
        if (Making != "") taken = "";                      // it has begun anew
    }

    /// <summary>Some methods type whatever they are told to forget.</summary>
    string WithoutEcho(string typed)
    {
        if (!AwaitsEcho || !taken.StartsWith(typed, StringComparison.Ordinal)) return typed;
        taken = taken[typed.Length..];
        return "";
    }
}
