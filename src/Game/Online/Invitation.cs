using Krelo.Engine;

namespace Krelo.Online;

/// <summary>Address and passwords of a server for players. Its operator hands out the file, and players put it beside their saves.</summary>
public sealed class Invitation
{
    public const string FileName = "server.json";

    public string address = "", password = "", phrase = "", consoleKey = "";
    /// <summary>Former addresses of the server.</summary>
    public string[] before = [];

    /// <summary>Returns null if there is no file, or no valid address in it.</summary>
    public static Invitation? Load(string? folder)
    {
        if (folder == null) return null;
        var path = Path.Combine(folder, FileName);
        if (!File.Exists(path)) return null;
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
