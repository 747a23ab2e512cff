namespace Krelo.Engine;

/// <summary>A web request, and its response once it has arrived. A sequence can wait for it.</summary>
public sealed class WebCall : IWaitable
{
    internal WebCall(string url) => Url = url;

    public string Url { get; }
    public bool IsDone { get; internal set; }
    /// <summary>The body of the response; empty if there is none.</summary>
    public string Text { get; internal set; } = "";
    /// <summary>The body of a response that is a picture; <see cref="Text"/> is empty then.</summary>
    public byte[] Picture { get; internal set; } = [];
    /// <summary>The HTTP status, such as 200 or 404; 0 if no server answered.</summary>
    public int Status { get; internal set; }
    /// <summary>Why the request failed: no connection, a timeout, or a status that isn't a success. Empty if it succeeded.</summary>
    public string Error { get; internal set; } = "";
    /// <summary>The headers of the response, such as "Date"; upper and lower case don't matter.</summary>
    public IReadOnlyDictionary<string, string> Headers { get; internal set; } = new Dictionary<string, string>();
}
