namespace Krelo.Engine;

/// <summary>The clipboard. The window connects it to that of the system; without a window it keeps the text itself.</summary>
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
