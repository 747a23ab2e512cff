using System.Security.Cryptography;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Server;

namespace Krelo.Online;

/// <summary>Who plays here, for the far end: a number that others may see, and a key that proves it. The file lies beside the saves and outlives
/// them; whoever takes it along to another machine is the same player there.</summary>
public sealed class Account
{
    public const string FileName = "account.json";
    /// <summary>The server that keeps this game's copies; nothing for the game's own.</summary>
    internal const string KeyCopiesAt = "CopiesAt";
    /// <summary>The server that heard this account's own key from an older game, and may know no other yet.</summary>
    internal const string KeyToldAt = "ToldAt";
    const string Digits = "0123456789", Letters = "ABCDEFGHJKLMNPQRSTUVWXYZabcdefghijkmnopqrstuvwxyz23456789";

    public string id = "", key = "";
    /// <summary>He was made in this very run: nothing of him can be anywhere yet.</summary>
    [NonSerialized] public bool isNew;

    bool IsGood => id.Length == 12 && id.All(char.IsAsciiDigit) && key.Length >= 24 && key.All(char.IsAsciiLetterOrDigit);

    /// <summary>This player. He is made at the first question.</summary>
    public static Account Instance
    {
        get
        {
            var desk = Stage.Current.Service<Desk>();
            return desk.Account ??= Load(Stage.Current.Options.Data);
        }
    }

    /// <summary>What proves to a server who this is. No other server knows it by that.</summary>
    public string KeyFor(string address) => address == ToldAt ? key : PlayerKey.For(key, address);

    /// <summary>Until today's games noted it, it was the one that kept the copies.</summary>
    static string ToldAt
    {
        get => Settings.GetText(Settings.Has(KeyToldAt) ? KeyToldAt : KeyCopiesAt);
        set => Settings.SetText(KeyToldAt, value);
    }

    static Settings Settings => Stage.Current.Service<Settings>();

    /// <summary>The server there knows this player by a key of its own: it never hears another one again.</summary>
    public void Forget(string address)
    {
        if (ToldAt == address) ToldAt = "";
    }

    /// <summary>The game that is stored here belongs to whoever plays here, wherever its file came from. True if it was another account's until now.</summary>
    public static bool TieGame()
    {
        var (id, settings, hub) = (Instance.id, Stage.Current.Service<Settings>(), GameManager.Instance);
        var (before, keeper) = (settings.GetText(UtilityGame.KeyIdUser), ServerManager.Instance is { IsGuest: true } ? Config.Instance.PvpHost : "");
        ToldAt = before == id ? ToldAt : "";
        bool hasMoved = settings.Has(KeyCopiesAt) && settings.GetText(KeyCopiesAt) != keeper;
        settings.SetText(KeyCopiesAt, keeper);
        if (before == id && hub.dataPlayerCreated.idGoogle == id && !hasMoved) return false;
        settings.SetText(UtilityGame.KeyIdUser, id);
        hub.dataPlayerCreated.idGoogle = id;
        if (before != id || hasMoved)
        {
            // its copies lie with the other account or on the other server, and so do their numbers
            foreach (var key in (string[])[ServerManager.KeyVersionData, SaveCloudManager.KeyTimeAutoBackup]) settings.Remove(key);
            hub.dataPlayerCreated.timeBackupData = null;
            hub.dataPlayerCreated.isCheated = false;       // that one may have banned him
        }
        hub.SaveDataPlayerCreated();
        return before != "" && before != id;
    }

    sealed class Desk { public Account? Account; }

    static Account Load(string? folder)
    {
        if (folder == null) return Make();
        var path = Path.Combine(folder, FileName);
        try
        {
            if (File.Exists(path))
            {
                if (Record.TryRead<Account>(File.ReadAllText(path), out var known) && known.IsGood) return known;
                File.Move(path, path + ".damaged", true);
            }
            var made = Make();
            // a game whose account is lost goes on with the new one
            Settings.Remove(UtilityGame.KeyIdUser);
            ToldAt = "";
            Settings.Flush();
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
