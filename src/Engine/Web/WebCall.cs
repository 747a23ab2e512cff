namespace Krelo.Engine;

/// <summary>A web request on its way, and its reply when that has come. A sequence can wait for it.</summary>
public sealed class WebCall : IWaitable
{
    internal WebCall(string url) => Url = url;

    public string Url { get; }
    public bool IsDone { get; internal set; }
    /// <summary>The body of the reply; empty if there was none.</summary>
    public string Text { get; internal set; } = "";
    /// <summary>The body of a reply that is a picture; such a reply has no text.</summary>
    public byte[] Picture { get; internal set; } = [];
    /// <summary>The status of the reply, such as 200 or 404; 0 if no server answered.</summary>
    public int Status { get; internal set; }
    /// <summary>Why there is no good reply: no connection, too late, or a status that isn't a success. Empty if all went well.</summary>
    public string Error { get; internal set; } = "";
    /// <summary>The headers of the reply, such as "Date"; capitals don't matter.</summary>
    public IReadOnlyDictionary<string, string> Headers { get; internal set; } = new Dictionary<string, string>();
}
