using System.Security.Cryptography;
using System.Text.Json;

namespace Krelo.Server;

/// <summary>What a server and its players know, and nobody else.</summary>
/// <param name="Password">Goes along with what changes anything.</param>
/// <param name="Phrase">16 letters that lock the headers of signed requests.</param>
/// <param name="ConsoleKey">Opens the routes that steer the server. It stays with whoever runs it; empty closes them.</param>
public sealed record Secrets(string Password, string Phrase, string ConsoleKey = "")
{
    const string Letters = "ABCDEFGHJKLMNPQRSTUVWXYZabcdefghijkmnopqrstuvwxyz23456789";
    /// <summary>The invitation writes its names small.</summary>
    static readonly JsonSerializerOptions anyCase = new() { PropertyNameCaseInsensitive = true };
    const UnixFileMode ForUserOnly = UnixFileMode.UserRead | UnixFileMode.UserWrite;

    public static Secrets Generate() =>
        new(RandomNumberGenerator.GetString(Letters, 24), RandomNumberGenerator.GetString(Letters, 16), RandomNumberGenerator.GetString(Letters, 24));

    bool IsWhole => Password is { Length: > 0 } && Phrase is { Length: 16 } && ConsoleKey != null;

    /// <summary>Those that a folder keeps, which are made now if there are none. Only the user himself may read their file.</summary>
    public static Secrets Load(string folder, Action<string> log)
    {
        var path = Path.Combine(folder, "secrets.json");
        var made = Generate();
        if (File.Exists(path))
        {
            if (Read(path) is { } known) return known;
            var aside = SetAside(path);
            if (Read(InvitationPath(folder)) is { } handedOut)
            {
                made = handedOut with { ConsoleKey = made.ConsoleKey };
                log($"{path} was damaged and is set aside as {aside}. Players notice nothing, for the invitation was whole; the key of the console is a new one.");
            }
            else
                log($"{path} was damaged and is set aside as {aside}. No invitation is good any more: end the server and put your copy of the file back, or give the new invitation to all players, who then begin anew.");
        }
        else if (File.Exists(InvitationPath(folder)))
            log($"{path} is gone. No invitation is good any more: end the server and put your copy of the file back, or give the new invitation to all players, who then begin anew.");
        Write(path, made);
        return made;
    }

    static void Write(string path, object secrets)
    {
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = ForUserOnly;
        File.Delete(path + ".new");                        // it would keep the rights that it has
        using (var file = new FileStream(path + ".new", options)) JsonSerializer.Serialize(file, secrets, new JsonSerializerOptions { WriteIndented = true });
        File.Move(path + ".new", path, true);
    }

    /// <summary>The card that players are given: it says the same, but for the key of the console.</summary>
    public static string InvitationPath(string folder) => Path.Combine(folder, "invitation", "server.json");

    /// <summary>Writes that card, and tells where. Whoever runs the server hands it out: others on his machine may not take it.</summary>
    /// <param name="addresses">Where players find the server, and where they did before.</param>
    public string WriteInvitation(string folder, string[] addresses)
    {
        var path = InvitationPath(folder);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        Write(path, new { address = addresses[0], before = addresses[1..], password = Password, phrase = Phrase });
        return path;
    }

    static Secrets? Read(string path)
    {
        try { return File.Exists(path) && JsonSerializer.Deserialize<Secrets>(File.ReadAllText(path), anyCase) is { IsWhole: true } whole ? whole : null; }
        catch (JsonException) { return null; }
    }

    static string SetAside(string path)
    {
        int number = 1;
        while (File.Exists($"{path}.damaged{number}")) number++;
        File.Move(path, $"{path}.damaged{number}");
        return $"{Path.GetFileName(path)}.damaged{number}";
    }
}
