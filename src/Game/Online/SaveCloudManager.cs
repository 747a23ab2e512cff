/*
 * Packs the whole game into one text, hands it to a storage subclass, and puts a downloaded copy
 * in place of the running game. Backups go from BackupAllData or AutoBackupData through
 * BackupDataToServer to the virtual BackupData, which SaveCloudService passes on to ServerManager.
 * A restore starts in FindRemoteGame, lets RemoteGame ask the player, and comes back to
 * RestoreBackup only if he picks the remote game. Requests made by the player open a waiting
 * indicator first, so the paths that end them have to close it.
 */
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Online;

/// <summary>Creates and restores backups of the whole game.</summary>
public abstract class SaveCloudManager : SingletonMonoDontDestroy<SaveCloudManager>
{
    /// <summary>
    /// Holds the day as year * 10000 + month * 100 + day, which LastBackup takes apart again.
    /// </summary>
    public const string KeyTimeAutoBackup = "KeyTimeAutoBackup";

    static Settings Settings => Stage.Current.Service<Settings>();
    static OnlineNeeds Needs => OnlineNeeds.Instance;
    static GameManager Hub => GameManager.Instance;

    protected override void OnCreate() => className = nameof(SaveCloudManager);

    // ---- storage, implemented by subclasses

    public virtual void BackupData(bool isAuto, string data, Action? callbackSuccess, Action? callbackFail) { }
    /// <summary>
    /// Without storage a restore fails at once, whereas the base BackupData calls neither callback.
    /// </summary>
    public virtual void RestoreData(bool isNotice, Action<BackupData>? callbackSuccess, Action? callbackFail, Action? callbackError) => callbackFail?.Invoke();

    // ---- backup

    /// <summary>True if there was no automatic backup today. False while the server's time is unknown.</summary>
    public bool IsAutoBackupDue => UtilityGame.serverNow is { } now && Settings.GetInt(KeyTimeAutoBackup) != TimeInGame.DayOf(now);

    /// <summary>Time of the last backup; null if there is none.</summary>
    public TimeInGame? LastBackup
    {
        get
        {
            var asked = Hub.dataPlayerCreated.timeBackupData is { IsNever: false } time ? time : null;
            int day = Settings.GetInt(KeyTimeAutoBackup);
            // A day number ending in 0315 gives month 3 and day 15. The time is midnight, since
            // only the day is stored.
            var daily = day > 0 ? new TimeInGame(day / 10000, day / 100 % 100, day % 100, 0, 0, 0) : null;
            // A requested backup from the same day as the automatic one wins, because its time is
            // not before midnight.
            return asked != null && asked.CompareTo(daily) >= 0 ? asked : daily ?? asked;
        }
    }

    /// <summary>Creates a backup on the player's request and shows the result.</summary>
    public void BackupAllData(Action? successCallBack, Action? failedCallBack)
    {
        var player = Hub.dataPlayerCreated;
        var before = player.timeBackupData;
        // While the server's time is unknown, the previous time stays in use.
        var made = UtilityGame.serverNow is { } now ? new TimeInGame(now) : before;
        player.timeBackupData = made;                      // stored in the backup; kept in the game only after success
        Needs.OpenWaiting();
        BackupDataToServer(isAuto: false, () =>
        {
            player.timeBackupData = made;
            Hub.SaveDataPlayerCreated();
            Needs.CloseWaiting(Text("noti_backup_success"));
            Needs.CountBackup(isSuccess: true);
            successCallBack?.Invoke();
        }, () =>
        {
            // Starts over completely, so the retry packs the current state and takes a new time.
            void TryAgain() => BackupAllData(successCallBack, failedCallBack);
            // NewerBackup tells a conflict from an ordinary failure. Only the ordinary failure
            // offers a plain retry, as a conflict needs the player's choice first.
            if (ServerManager.Instance?.NewerBackup == null) Needs.CloseWaiting(Text("noti_backup_not_success"), TryAgain);
            else
            {
                Needs.CloseWaiting();
                // If the player keeps the local game, RemoteGame first continues from the remote
                // backup's number and then calls TryAgain.
                FindRemoteGame(localGameKept: TryAgain);                       // the backup belongs to another game
            }
            Needs.CountBackup(isSuccess: false);
            failedCallBack?.Invoke();
        });
        // The text is already packed when BackupDataToServer returns, so the old time can come
        // back while the reply is pending. The success callback has to run after this line, or its
        // new time would be overwritten.
        player.timeBackupData = before;
    }

    /// <summary>Creates a backup in the background.</summary>
    public void AutoBackupData(Action? successCallBack, Action? failedCallBack)
    {
        // In test mode neither callback runs.
        if (Hub.isTest) return;
        BackupDataToServer(isAuto: true, () =>
        {
            // The day is stored only after success, so a failed backup stays due and can be tried
            // again the same day.
            if (UtilityGame.serverNow is { } now) Settings.SetInt(KeyTimeAutoBackup, TimeInGame.DayOf(now));
            successCallBack?.Invoke();
        }, failedCallBack);
    }

    public void BackupDataToServer(bool isAuto, Action? successCallBack, Action? failedCallBack)
    {
        var all = new AllDataSaving();
        all.InitData();
        var text = all.Pack();
        Log.Info($"A copy of the game: {text.Length} letters");
        BackupData(isAuto, text, successCallBack, failedCallBack);
    }

    // ---- restore

    /// <summary>Downloads the backup and asks the player which game to continue.</summary>
    public void RestoreAllData() => FindRemoteGame(localGameKept: null);

    void FindRemoteGame(Action? localGameKept)
    {
        Needs.OpenWaiting();
        RestoreData(isNotice: true, reply =>
        {
            if (RemoteGame.Read(reply) is not { } game)
            {
                Needs.CloseWaiting(Text("restore_damaged"));
                Needs.CountRestore(isSuccess: false);
                return;
            }
            Needs.AfterWaiting(() => game.AskWhichToContinue(localGameKept));
            // Counts a readable download as a success, whichever game the player then chooses.
            Needs.CountRestore(isSuccess: true);
        }, () => Needs.CountRestore(isSuccess: false), () =>
        {
            Needs.CloseWaiting(Text("noti_restore_not_success"), () => FindRemoteGame(localGameKept));
            Needs.CountRestore(isSuccess: false);
        });
    }

    /// <summary>Replaces the local game by a backup and reloads it.</summary>
    public void RestoreBackup(GameBackup copy, BackupData reply)
    {
        // New heroes in the restored game must not reuse the slot ids of the game it replaces.
        // KeepLocalGame does the same in the other direction.
        copy.Profile.ReserveSlotIdsOf(Hub.dataPlayerCreated);
        try
        {
            Settings.ChangeAtomically(() =>
            {
                WriteDataToLocal(copy);
                Settings.SetInt(ServerManager.KeyEnableRestore, 1);
                ServerManager.Instance?.ContinueFrom(reply);
                Hub.LoadPlayerCreated();
                // Throwing inside the atomic change makes a failed save abandon the whole restore
                // instead of leaving it only in memory.
                if (Settings.IsPersistent && !Settings.Flush()) throw new IOException("The game that was brought back can't be saved.");
            });
        }
        catch (Exception error)
        {
            Journal.Error("The copy can't take the place of this game, which stays as it is", error);
            // The copy may already have been loaded above, so the player data are read again from
            // the settings.
            Hub.LoadPlayerCreated();
            Needs.Notify(Text("restore_damaged"));
            return;
        }
        Needs.OpenWaiting();
        Needs.RestorePurchases();
        Hub.selectedSlotIndex = 0;
        // Selects the first hero of the copy, or 0 if it has none.
        Hub.selectedHeroId = copy.Profile.listPlayerCreated.FirstOrDefault()?.idPlayer ?? 0;
        SceneManager.Instance.LoadScence(NameScene.loadingMenu, SysnScene: true);
        Needs.GameChanged();
        // Closes the indicator opened above with a delay, so that it covers the loading scene.
        After(2, CloseWaiting);
    }

    public void CloseWaiting() => Needs.CloseWaiting();

    /// <summary>Writes a backup to the settings. Settings of the device are kept.</summary>
    void WriteDataToLocal(GameBackup copy)
    {
        // Must come first, since it would otherwise remove the values written below.
        Settings.RemoveAll(keep: UtilityGame.IsDeviceSetting);
        // The copy takes the id of the current account, the same one stored under KeyIdUser below.
        copy.Profile.idGoogle = Account.Instance.id;
        UtilityGame.SaveUserData(copy.Profile);
        UtilityGame.SaveDataAccount(copy.Account);
        foreach (var (slot, record) in copy.Heroes) Settings.SetRecord(UtilityGame.DataPlayerObscured + slot, record);
        Settings.SetText(UtilityGame.KeyIdUser, Account.Instance.id);
        copy.Others.GetData(copy.Profile.listPlayerCreated);
        // These counters live in memory, so clearing the settings doesn't reset them.
        var counter = GameCounter.Instance;                // counters of the former game
        counter.allSlotDailyCounterData = new();
        counter.allTimeAllSlotCounterData = new();
        counter.eventWheelCounterData = new();
        GameCounter.Instance.LastPremiumUser = (TypePremiumUser)GameCounter.Instance.GetAccumulateSpentLevel(copy.Profile.accumulateSpendLocal);
    }
}

/// <summary>Stores backups on the game server.</summary>
public sealed class SaveCloudService : SaveCloudManager
{
    static string Account => GameManager.Instance.dataPlayerCreated.GetSocialId();

    public override void BackupData(bool isAuto, string data, Action? callbackSuccess, Action? callbackFail)
    {
        if (!OnlineNeeds.Instance.IsLoggedIn || ServerManager.Instance is not { } server)
        {
            // Only an automatic backup reports the failure. For a requested one the message closes
            // the indicator and no callback runs.
            if (isAuto) callbackFail?.Invoke();
            else OnlineNeeds.Instance.CloseWaiting(Localize.GetLocalizedString("you_need_login_to_backup_and_restore_data"));
            return;
        }
        server.BackupData(isAuto, Account, data, success => (success ? callbackSuccess : callbackFail)?.Invoke());
    }

    public override void RestoreData(bool isNotice, Action<BackupData>? callbackSuccess, Action? callbackFail, Action? callbackError)
    {
        // Test mode replaces the login but not the server: without a ServerManager the request
        // ends here, and no callback runs.
        if (!OnlineNeeds.Instance.IsLoggedIn && !GameManager.Instance.isTest || ServerManager.Instance is not { } server)
        {
            OnlineNeeds.Instance.CloseWaiting(Localize.GetLocalizedString("you_need_login_to_backup_and_restore_data"));
            return;
        }
        server.RestoreData(Account, isNotice, (success, reply, isError) =>
        {
            // A reply is expected only with success. Otherwise isError chooses between the error
            // callback, which offers a retry, and the plain failure, which is only counted.
            if (success) callbackSuccess?.Invoke(reply!);
            else (isError ? callbackError : callbackFail)?.Invoke();
        });
    }
}
