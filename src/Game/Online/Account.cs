using System.Security.Cryptography;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Server;

namespace Krelo.Online;

/// <summary>The player's identity on servers: a public number and a secret key. The file is stored beside the saves, is not part of them, and can be copied to
/// another machine. On servers of others the number is derived from the key.</summary>
public sealed class Account
{
    public const string FileName = "account.json";
    const string Digits = "0123456789", Letters = "ABCDEFGHJKLMNPQRSTUVWXYZabcdefghijkmnopqrstuvwxyz23456789";

    public string id = "", key = "";
    /// <summary>The account was created in this session, so no server can have a backup of it.</summary>
    [NonSerialized] public bool isNew;

    bool IsValid => id.Length == 12 && id.All(char.IsAsciiDigit) && key.Length >= 24 && key.All(char.IsAsciiLetterOrDigit);

    /// <summary>The current account. Created on first use.</summary>
    public static Account Instance
    {
        get
        {
            var cache = Stage.Current.Service<AccountCache>();
            var folder = Stage.Current.Options.Data;
            if (cache.Account != null) return cache.Account;
            cache.Account = Load(folder);
            if (Invitation.Load(folder) is { } invitation) cache.Account.id = PlayerKey.AccountNumberFor(cache.Account.key, invitation.phrase);
            return cache.Account;
        }
    }

    /// <summary>Assigns the saved game to the current account, in case its files come from another machine. Returns true if it belonged to another
    /// account.</summary>
    public static bool AdoptGame()
    {
        var id = Instance.id;
        var settings = Stage.Current.Service<Settings>();
        var hub = GameManager.Instance;
        var before = settings.GetText(UtilityGame.KeyIdUser);
        if (before == id && hub.dataPlayerCreated.idGoogle == id) return false;
        settings.SetText(UtilityGame.KeyIdUser, id);
        hub.dataPlayerCreated.idGoogle = id;
        if (before != id)
        {
            // Backups and bans belong to the former account.
            foreach (var key in (string[])[ServerManager.KeyVersionData, SaveCloudManager.KeyTimeAutoBackup])
                settings.Remove(key);
            hub.dataPlayerCreated.timeBackupData = null;
            hub.dataPlayerCreated.isCheated = false;
        }
        hub.SaveDataPlayerCreated();
        return before != "" && before != id;
    }

    sealed class AccountCache { public Account? Account; }

    static Account Load(string? folder)
    {
        if (folder == null) return Make();
        var path = Path.Combine(folder, FileName);
        try
        {
            if (File.Exists(path))
            {
                if (Record.TryRead<Account>(File.ReadAllText(path), out var known) && known.IsValid)
                    return known;
                File.Move(path, path + ".damaged", true);
            }
            var made = Make();
            // A game without its account is assigned to the new one.
            var settings = Stage.Current.Service<Settings>();
            settings.Remove(UtilityGame.KeyIdUser);
            settings.Flush();
            var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
            if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
            Directory.CreateDirectory(folder);
            using (var file = new StreamWriter(path + ".new", options)) file.Write(Record.Write(made));
            File.Move(path + ".new", path, true);
            return made;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Journal.Error("The account can't be kept", error);
            return Make();
        }
    }

    static Account Make() => new() { isNew = true, id = RandomNumberGenerator.GetString(Digits, 12), key = RandomNumberGenerator.GetString(Letters, 32) };
}
