namespace Krelo.Engine;

/// <summary>What was copied last. The window connects it with the clipboard of the system; without one it keeps the text itself.</summary>
public sealed class Clipboard
{
    string own = "";

    public Func<string?>? Read { get; set; }
    public Action<string>? Write { get; set; }

    public string Text
    {
        get => Read?.Invoke() ?? own;
        set
        {
            own = value;
            Write?.Invoke(value);
        }
    }
}
