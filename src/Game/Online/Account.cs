using System.Security.Cryptography;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Server;

namespace Krelo.Online;

/// <summary>Who plays here, for the far end: a number that others may see, and a key that proves it. On somebody else's server he has another number. The file lies
/// beside the saves and outlives them; whoever takes it along to another machine is the same player there.</summary>
public sealed class Account
{
    public const string FileName = "account.json";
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
            var (desk, folder) = (Stage.Current.Service<Desk>(), Stage.Current.Options.Data);
            if (desk.Account != null) return desk.Account;
            desk.Account = Load(folder);
            if (Invitation.Load(folder) is { } card) desk.Account.id = PlayerKey.NumberFor(desk.Account.key, card.phrase);
            return desk.Account;
        }
    }

    /// <summary>The game that is stored here belongs to whoever plays here, wherever its file came from. True if it was another account's until now.</summary>
    public static bool AdoptGame()
    {
        var (id, settings, hub) = (Instance.id, Stage.Current.Service<Settings>(), GameManager.Instance);
        var before = settings.GetText(UtilityGame.KeyIdUser);
        if (before == id && hub.dataPlayerCreated.idGoogle == id) return false;
        settings.SetText(UtilityGame.KeyIdUser, id);
        hub.dataPlayerCreated.idGoogle = id;
        if (before != id)
        {
            // its copies belong to the other account, and so do their numbers; that one may have been banned
            foreach (var key in (string[])[ServerManager.KeyVersionData, SaveCloudManager.KeyTimeAutoBackup]) settings.Remove(key);
            (hub.dataPlayerCreated.timeBackupData, hub.dataPlayerCreated.isCheated) = (null, false);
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
