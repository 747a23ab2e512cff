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
    const UnixFileMode ForUserOnly = UnixFileMode.UserRead | UnixFileMode.UserWrite;

    public static Secrets Make() =>
        new(RandomNumberGenerator.GetString(Letters, 24), RandomNumberGenerator.GetString(Letters, 16), RandomNumberGenerator.GetString(Letters, 24));

    /// <summary>Those that a folder keeps, which are made now if there are none. Only the user himself may read their file.</summary>
    public static Secrets Of(string folder)
    {
        var path = Path.Combine(folder, "secrets.json");
        try { return JsonSerializer.Deserialize<Secrets>(File.ReadAllText(path)) ?? throw new JsonException(); }
        catch (Exception error) when (error is IOException or JsonException)
        {
            var made = Make();
            var fresh = path + ".new";
            var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
            if (!OperatingSystem.IsWindows()) options.UnixCreateMode = ForUserOnly;
            using (var file = new FileStream(fresh, options)) JsonSerializer.Serialize(file, made, new JsonSerializerOptions { WriteIndented = true });
            File.Move(fresh, path, true);
            return made;
        }
    }
}
