using System.Security.Cryptography;
using System.Text.Json;

namespace Krelo.Server;

/// <summary>Passwords and keys of a server.</summary>
/// <param name="Password">Shared by all players. Required for every change.</param>
/// <param name="Phrase">AES key of signed requests, 16 characters. Shared by all players.</param>
/// <param name="ConsoleKey">Password of the admin console, known only to the operator. Empty disables the console.</param>
public sealed record Secrets(string Password, string Phrase, string ConsoleKey = "")
{
    const string Letters = "ABCDEFGHJKLMNPQRSTUVWXYZabcdefghijkmnopqrstuvwxyz23456789";
    /// <summary>The invitation has lower-case property names.</summary>
    static readonly JsonSerializerOptions anyCase = new() { PropertyNameCaseInsensitive = true };
    const UnixFileMode ForUserOnly = UnixFileMode.UserRead | UnixFileMode.UserWrite;

    public static Secrets Generate() =>
        new(RandomNumberGenerator.GetString(Letters, 24), RandomNumberGenerator.GetString(Letters, 16), RandomNumberGenerator.GetString(Letters, 24));

    bool HasAllSecrets => Password is { Length: > 0 } && Phrase is { Length: 16 } && ConsoleKey != null;

    /// <summary>Loads the secrets of a data folder, or creates them at the first start. Damaged or missing ones are restored from the invitation if
    /// possible.</summary>
    public static Secrets Load(string folder, Action<string> log)
    {
        var path = Path.Combine(folder, "secrets.json");
        var invitation = InvitationPath(folder);
        if (Read(path) is { } known) return known;
        var made = Generate();
        if (File.Exists(path) || File.Exists(invitation))
        {
            var what = File.Exists(path) ? $"{path} was damaged and is set aside as {SetAside(path)}." : $"{path} is gone.";
            if (Read(invitation) is { } handedOut)
            {
                made = handedOut with { ConsoleKey = made.ConsoleKey };
                log($"{what} Players notice nothing, for the invitation was whole; the key of the console is a new one.");
            }
            else
                log($"{what} No invitation is good any more: end the server and put your copy of the file back, or give the new invitation to all players, who then begin anew.");
        }
        Write(path, made);
        return made;
    }

    static void Write(string path, object secrets)
    {
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = ForUserOnly;
        File.Delete(path + ".new");                        // an existing file would keep its permissions
        using (var file = new FileStream(path + ".new", options)) JsonSerializer.Serialize(file, secrets, new JsonSerializerOptions { WriteIndented = true });
        File.Move(path + ".new", path, true);
    }

    /// <summary>Path of the invitation: the file for players with the server's address, password and phrase.</summary>
    public static string InvitationPath(string folder) => Path.Combine(folder, "invitation", "server.json");

    /// <summary>Writes the invitation and returns its path. Only the current user can read it.</summary>
    /// <param name="addresses">Current address of the server, then former ones.</param>
    public string WriteInvitation(string folder, string[] addresses)
    {
        var path = InvitationPath(folder);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        Write(path, new { address = addresses[0], before = addresses[1..], password = Password, phrase = Phrase });
        return path;
    }

    static Secrets? Read(string path)
    {
        try { return File.Exists(path) && JsonSerializer.Deserialize<Secrets>(File.ReadAllText(path), anyCase) is { HasAllSecrets: true } whole ? whole : null; }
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
