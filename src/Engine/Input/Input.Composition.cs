namespace Krelo.Engine;

/// <summary>Composition with an input method (IME): Chinese, Japanese and Korean characters are composed from several keys. The unfinished text isn't typed
/// yet, but text fields show it at the caret.</summary>
public sealed partial class Input
{
    /// <summary>Number of updates in which the input method may still type text that was taken from it.</summary>
    const int EchoUpdates = 30;

    string takenText = "";
    int takenAt;

    /// <summary>The text that is being composed; usually empty. As long as it isn't, all keys belong to the input method.</summary>
    public string Composition { get; private set; } = "";
    /// <summary>The position of the caret in <see cref="Composition"/>.</summary>
    public int CompositionCaret { get; private set; }
    /// <summary>Whether the input method must stay on because it may still repeat text that was taken from it.</summary>
    public bool AwaitsEcho => takenText != "" && update - takenAt < EchoUpdates;

    /// <summary>Raised when the composed text is taken. The input method must then discard it.</summary>
    public event Action? CompositionTaken;

    /// <summary>Called by the window when the composed text or the caret in it has changed.</summary>
    public void SetComposition(string text, int caret) => queue.Add(new(Kind.Composition, new(Math.Clamp(caret, 0, text.Length), 0), Text: text));

    /// <summary>Returns the unfinished text and ends its composition, for a text field that loses the focus.</summary>
    public string TakeComposition()
    {
        if (Composition == "") return "";
        takenText = Composition;
        takenAt = update;
        Composition = "";
        CompositionTaken?.Invoke();
        return takenText;
    }

    void ShowComposition(in QueuedInput input)
    {
        Composition = input.Text;
        CompositionCaret = (int)input.Place.X;
        if (Composition != "") takenText = "";                      // a new composition: what it types is no repetition
    }

    /// <summary>Removes what was taken already: some input methods type the text that they were told to discard.</summary>
    string WithoutEcho(string typed)
    {
        if (!AwaitsEcho || !takenText.StartsWith(typed, StringComparison.Ordinal)) return typed;
        takenText = takenText[typed.Length..];
        return "";
    }
}
