using Krelo.Engine;

namespace Krelo.Online;

/// <summary>The way to a server that somebody else runs: it hands out this small file, and players put it beside their saves.</summary>
public sealed class Invitation
{
    public const string FileName = "server.json";

    public string address = "", password = "", phrase = "", consoleKey = "";
    /// <summary>Addresses that the server had.</summary>
    public string[] before = [];

    /// <summary>Null if there is none, or if it names no server.</summary>
    public static Invitation? Load(string? folder)
    {
        if (folder == null || Path.Combine(folder, FileName) is var path && !File.Exists(path)) return null;
        try
        {
            if (Record.TryRead<Invitation>(File.ReadAllText(path), out var card)
                && Uri.TryCreate(card.address, UriKind.Absolute, out var address)
                && address.Scheme is "http" or "https")
                return card;
        }
        catch (IOException error) { Journal.Warn(error.Message); }
        Journal.Warn($"{FileName} names no server.");
        return null;
    }
}
