/*
 * Plays backups through against a test server: making them, restoring them, refusing damaged ones
 * and asking which of two games to continue. Most tests call Fill for a late game, back it up with
 * SaveCloudManager, change or wipe the local settings, and then restore or back up again.
 * FakeOnlineNeeds stands in for the user interface: it collects messages and counts, and holds the
 * question until the test calls one of its answers. The version number in the settings shows how
 * many backups the server has accepted, so several tests wait for it. Time comes from the test's
 * own clock, which must move or the data must change between backups.
 */
using Krelo.Boot;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Menu;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;
using Record = Krelo.Engine.Record;

namespace Krelo.Tests.Online;

/// <summary>Backups of the whole game, and their restoration.</summary>
public class BackupTests : ServerTest
{
    sealed class FakeOnlineNeeds : OnlineNeeds
    {
        /// <summary>
        /// Messages takes texts from both CloseWaiting and Notify, in order, so its last entry is
        /// the newest whichever way it came.
        /// </summary>
        public readonly List<string> Messages = [], Counted = [];
        /// <summary>The last question which game to continue: both games, and the actions of both answers.</summary>
        public (SavedGameInfo This, SavedGameInfo Other, Action Here, Action There)? Question;

        public override bool IsLoggedIn => true;
        public override (bool Likes, bool Joined, bool CanReceive) PageRewards { get; set; } = (true, false, true);
        public override void CloseWaiting(string? text, Action? yes)
        {
            if (text != null) Messages.Add(text);
        }
        /// <summary>
        /// The assigned tuple is never null, so this returns true: the question counts as asked,
        /// and nothing happens until a test calls Here or There.
        /// </summary>
        public override bool AskWhichGame(SavedGameInfo thisOne, SavedGameInfo other, Action keepLocal, Action restoreRemote) =>
            (Question = (thisOne, other, keepLocal, restoreRemote)) != null;
        public override void Notify(string text) => Messages.Add(text);
        public override void CountBackup(bool isSuccess) => Counted.Add($"backup {isSuccess}");
        public override void CountRestore(bool isSuccess) => Counted.Add($"restore {isSuccess}");
    }

    readonly FakeOnlineNeeds onlineNeeds = new();

    /// <summary>
    /// xUnit creates the class anew for each test, so messages, counts and question start empty.
    /// </summary>
    public BackupTests() => stage.Provide<OnlineNeeds>(onlineNeeds);

    Settings Settings => stage.Service<Settings>();
    static string Text(string key) => Localize.GetLocalizedString(key);

    /// <summary>A late game with values in all records.</summary>
    void Fill()
    {
        client.SyncTime();
        // The answer to SyncTime arrives later, and the steps below need the server's time.
        Until(() => UtilityGame.haveTimeServer);
        LateGame.Fill();
        stage.Update();
        SignIn();
        var player = Hub.dataPlayerCreated;
        var account = Hub.dataAccount;
        FillFields(account, seed: 3);
        // Set after FillFields, which makes a bool true or false by whether its number is even.
        account.achievementData.allTimeCounterData.isConvert = true;
        // FillFields has no branch for lists of records, so one quest is added by hand.
        account.questData.allQuestState = [new() { id = 3, value = 4, target = 5, wasClaim = true }];
        // The seed depends on the slot, so the same field differs by one between neighbouring
        // heroes and swapped heroes are noticed.
        foreach (var slot in player.listPlayerCreated) FillFields(slot.dataPlayer!, slot.indexCreate + 2);
        player.inventoryNew.chestItem.Add(new() { type = TypeResources.ChestItem, idItem = 2, count = 7, idOnInventory = 1 });
        player.ratioExp = 2;
        // Differs from ratioExp on purpose: the restore test expects 2 back there, but 0 here.
        player.limitedRatioExp = 5;
        player.dayCollectR = 17;
        player.accumulateSpendLocal = 12.5f;
        player.lastTimeLogin = player.lastTimeClaimPlayGift = new(now);
        player.listInvestmentPlayerPrefData.Add(new(1, 2, 3, new(now)));
        Settings.SetInt(UtilityGame.FirstTime, 1);
        Assert.Equal(0, player.UserLimitedOffer.idPackCurrent);  // starts the first round of offers
        // Saved last, so that the settings hold all the changes made above.
        Hub.SaveDataToLocalAllSlot();
        stage.Update();
    }

    /// <summary>Gives each number a different value, so that mixed-up fields are found.</summary>
    static void FillFields(object record, int seed)
    {
        foreach (var field in record.GetType().GetFields())
        {
            // Skipped before the seed rises, so such fields use up no number.
            if (field.IsStatic || field.IsLiteral || field.IsInitOnly) continue;
            // Rises even for a type without a branch below. From seed 3, the first field gets 4; a
            // bool in second place gets 5 and is false, in third place 6 and is true.
            seed++;
            // A list at seed 8 gets 8 and 9. Days are kept in range by remainders, so a TimeEvent
            // starts between 10 and 29 January. A nested record reached at seed 5 starts from 35,
            // so its first field gets 36; one that is null stays null.
            if (field.FieldType == typeof(int)) field.SetValue(record, seed);
            else if (field.FieldType == typeof(long)) field.SetValue(record, (long)seed);
            else if (field.FieldType == typeof(bool)) field.SetValue(record, seed % 2 == 0);
            else if (field.FieldType == typeof(List<int>)) field.SetValue(record, new List<int> { seed, seed + 1 });
            else if (field.FieldType == typeof(TimeEvent))
                field.SetValue(record, new TimeEvent { timeStart = $"202701{seed % 20 + 10}000000", timeEnd = "20270301000000" });
            else if (field.FieldType == typeof(TimeInGame)) field.SetValue(record, new TimeInGame(2027, 1, seed % 28 + 1, 2, 3, 4));
            else if (field.FieldType.IsClass && field.FieldType.Namespace == "Krelo.Profile" && field.GetValue(record) is { } part) FillFields(part, seed * 7);
        }
    }

    /// <summary>
    /// Both callbacks lead to the same answer, so a refused backup fails the assertion at once
    /// instead of waiting for a success that never comes.
    /// </summary>
    void BackUp() => Assert.True(Answer<bool>(done => SaveCloudManager.Instance.BackupAllData(() => done(true), () => done(false))));

    /// <summary>Waits until the player is asked which game to continue.</summary>
    void WaitForQuestion()
    {
        using var errors = new LogLines();
        // Ends on a logged error too, so that the test fails with its text and not with a timeout.
        // Question is never reset, so a second call in the same test would return at once.
        Until(() => onlineNeeds.Question != null || errors.Errors.Count > 0);
        Assert.Empty(errors.Errors);
    }

    /// <summary>Records in the settings, by key.</summary>
    Dictionary<string, string> Stored() => Hub.dataPlayerCreated.listPlayerCreated.Select(slot => UtilityGame.DataPlayerObscured + slot.indexCreate)
        .Concat([UtilityGame.DataCreatePlayerObscured, UtilityGame.DataAccountObscured]).ToDictionary(key => key, key => Settings.GetText(key));

    [Fact]
    public void Backup_restores_every_field_of_a_late_game()
    {
        Fill();
        BackUp();
        Assert.Equal(Text("noti_backup_success"), onlineNeeds.Messages[^1]);
        var before = new AllDataSaving();
        before.InitData();
        var player = Hub.dataPlayerCreated;
        // Heroes and profile are held here, because Hub has other records after the wipe and the
        // restore.
        var heroes = Hub.dataPlayerCreated.listPlayerCreated.Select(slot => slot.dataPlayer!).ToList();

        // Makes the game as empty as on a new device; the assertion below proves that no hero is
        // left which could hide a failed restore.
        Settings.RemoveAll();
        Hub.LoadPlayerCreated();
        Assert.Empty(Hub.dataPlayerCreated.listPlayerCreated);
        Hub.dataPlayerCreated.idGoogle = Account.Instance.id;
        SaveCloudManager.Instance.RestoreAllData();
        WaitForQuestion();
        // Restoring starts only with this answer, and is complete when the call returns, so
        // nothing is awaited below.
        onlineNeeds.Question!.Value.There();

        var after = new AllDataSaving();
        after.InitData();
        // All entries except the last must match as text. The last holds loose values by key and
        // is compared below.
        for (int i = 0; i < before.listDataSaving.Count - 1; i++) Assert.Equal(before.listDataSaving[i].value, after.listDataSaving[i].value);
        var loose = Record.Read<ShortDataOthers>(after.listDataSaving[^1].value).st;
        // Goes through the keys from before, so additional keys afterwards do no harm. The key is
        // part of both tuples, so that a failure names it.
        foreach (var (key, value) in Record.Read<ShortDataOthers>(before.listDataSaving[^1].value).st)
            Assert.Equal((key, value), (key, loose.GetValueOrDefault(key)));
        var found = Hub.dataPlayerCreated;
        Assert.Equal(Record.Write(player.inventoryNew), Record.Write(found.inventoryNew));
        Assert.Equal(Record.Write(player.listDataMap!), Record.Write(found.listDataMap!));
        Assert.Equal((2, 0), (found.ratioExp, found.limitedRatioExp));  // limited bonuses are not restored
        Assert.Equal(heroes.Select(hero => hero.EloLifeTime), found.listPlayerCreated.Select(slot => slot.dataPlayer!.EloLifeTime));
        // Exactly one of each: neither may be counted twice.
        Assert.Equal(["backup True", "restore True"], onlineNeeds.Counted);
    }

    [Fact]
    public void Damaged_backup_changes_nothing_and_is_reported()
    {
        Fill();
        var stored = Stored();
        var all = new AllDataSaving();
        all.InitData();
        // Cut off in the middle, so this entry is no longer valid JSON, though the packing around
        // it is.
        all.listDataSaving[3].value = "{\"na\":";
        var entries = all.listDataSaving;
        // In order: nothing, text that was never packed, a packed but empty object, a pack with
        // the broken entry, and a pack without its first entry. Unpack must return null for each
        // and not throw.
        foreach (var spoilt in new[] { "", "nonsense", StringCompressor.CompressString("{}"), all.Pack(),
            new AllDataSaving { listDataSaving = [.. entries.Skip(1)] }.Pack() })
            Assert.Null(AllDataSaving.Unpack(spoilt));

        Assert.False(Answer<bool>(done => client.BackupData(isAuto: false, Account.Instance.id, "nonsense", done)));  // refused by the server
        entries[3].value = "{\"na\":5}";                   // valid for the server, but not for the game
        // Goes straight to the client, because SaveCloudManager would pack the intact game
        // instead.
        Assert.True(Answer<bool>(done => client.BackupData(isAuto: false, Account.Instance.id, all.Pack(), done)));
        SaveCloudManager.Instance.RestoreAllData();
        Until(() => onlineNeeds.Messages.Contains(Text("restore_damaged")));
        // The damage must be found before the player is asked, or he could choose a game that
        // cannot be loaded.
        Assert.Null(onlineNeeds.Question);
        var found = Stored();
        foreach (var (key, text) in stored) Assert.Equal(text, found[key]);
    }

    [Fact]
    public void New_device_cannot_overwrite_the_backup_of_another()
    {
        Fill();
        BackUp();
        now = now.AddSeconds(1);
        UtilityGame.currentTimeServerTimeZoneZero = now;
        BackUp();
        // Each accepted backup raises the number by one, and there were two.
        Assert.Equal(2, Settings.GetInt(ServerManager.KeyVersionData));
        var made = Hub.dataPlayerCreated.timeBackupData;
        Assert.True(made!.IsSameDay(now));

        // Both traces must go. With the list of sent backups still there, the game could recognise
        // the backup as its own, as the test of the lost response shows.
        Settings.SetInt(ServerManager.KeyVersionData, 0);  // like another device
        Settings.Remove(ServerManager.KeySentBackups);
        now = now.AddDays(1);
        Hub.dataPlayerCreated.dayCollectR++;
        // Refused whether automatic or asked for by the player.
        Assert.False(Answer<bool>(done => SaveCloudManager.Instance.AutoBackupData(() => done(true), () => done(false))));
        Assert.False(Answer<bool>(done => SaveCloudManager.Instance.BackupAllData(() => done(true), () => done(false))));
        WaitForQuestion();                                  // it describes both games
        var (mine, other, here, _) = onlineNeeds.Question!.Value;
        // Both sides are the same game, so name and level agree. The other one's time is that of
        // the second backup, a day ago, converted to UTC for the comparison.
        Assert.Equal((mine.Name, mine.Level, Environment.MachineName, now.AddDays(-1)),
            (other.Name, other.Level, other.Machine, other.At!.Value.ToUniversalTime()));
        // The refused attempts must not have moved it.
        Assert.Equal(made, Hub.dataPlayerCreated.timeBackupData);  // time of the last successful backup
        Hub.dataPlayerCreated.dayCollectR++;               // an identical backup in the same second would count as a repeated request
        here();
        // Keeping this game replaces the backup: the number continues from the server's 2 and not
        // from the local 0.
        Until(() => Settings.GetInt(ServerManager.KeyVersionData) == 3);

        var key = Account.Instance.key;
        Account.Instance.key = new('x', 32);
        // The account number alone is not enough: with a wrong key the server hands out nothing.
        Assert.False(Answer<bool>(done => client.RestoreData(Account.Instance.id, isNotice: false, (good, _, _) => done(good))));
        // Account.Instance is shared, so the real key is put back.
        Account.Instance.key = key;
    }

    /// <summary>It may have been deleted to free disk space.</summary>
    [Fact]
    public void Missing_backup_is_reported()
    {
        // Fill and BackUp are not called, so the server has nothing for this account.
        SignIn();
        SaveCloudManager.Instance.RestoreAllData();
        Until(() => onlineNeeds.Messages.Count > 0);
        // Assert.Single also fails if the player is told twice.
        Assert.Equal(Text("restore_none"), Assert.Single(onlineNeeds.Messages));
    }

    [Fact]
    public void Backup_shows_when_the_game_was_last_played()
    {
        Fill();
        var evening = now.AddDays(-2);
        // Play and backup both see this evening, while now stays two days later. The question must
        // show the evening.
        stage.Clock.Calendar = () => evening;
        Hub.StartTimeSlotPlay();
        BackUp();
        SaveCloudManager.Instance.RestoreAllData();
        WaitForQuestion();
        Assert.Equal((evening, Environment.MachineName), (onlineNeeds.Question!.Value.Other.At, onlineNeeds.Question.Value.Other.Machine));
    }

    [Fact]
    public void Automatic_backup_runs_every_day()
    {
        Fill();
        SocialManager.Instance.Login(_ => { });
        // Reads now at each call, so the clock follows the loop.
        stage.Clock.Calendar = () => now;                  // otherwise requests count as repeated
        for (int day = 1; day <= 3; day++, now = now.AddDays(1))
        {
            // Gives each day's backup different contents.
            Hub.dataPlayerCreated.dayCollectR = day;
            UtilityGame.currentTimeServerTimeZoneZero = now;
            new SceneObject("menu").Add<DailyBackup>().AutoBackup();
            // AutoBackup returns no result, so the number tells when the backup has arrived: 1, 2,
            // then 3. A day left out would stall here.
            Until(() => Settings.GetInt(ServerManager.KeyVersionData) == day);
        }
    }

    /// <summary>A lost response must not lead to a question, but a new game on the same machine must.</summary>
    [Fact]
    public void Backup_of_another_game_is_replaced_only_after_a_question()
    {
        Fill();
        SocialManager.Instance.Login(_ => { });
        bool? isTaken = null;
        // Answer would wait for the response, but the list of sent backups has to be read before
        // that arrives.
        SaveCloudManager.Instance.AutoBackupData(() => isTaken = true, () => isTaken = false);
        var sent = Settings.GetText(ServerManager.KeySentBackups);
        Until(() => isTaken == true);
        Settings.SetInt(ServerManager.KeyVersionData, 0);  // as if the response had been lost
        // This list is what remains of the lost exchange. It lets the next backup pass without a
        // question although the number is back at 0.
        Settings.SetText(ServerManager.KeySentBackups, sent);
        Hub.dataPlayerCreated.dayCollectR++;
        Assert.True(Answer<bool>(done => SaveCloudManager.Instance.AutoBackupData(() => done(true), () => done(false))));
        int heroes = Hub.dataPlayerCreated.NumberSlotCreated;

        // From here it is a new game: neither the records nor the list of sent backups remain.
        Settings.RemoveAll();
        SignIn();
        Settings.SetInt(ServerManager.KeyVersionData, 1);  // the same number as the backup of the old game
        Assert.False(Answer<bool>(done => SaveCloudManager.Instance.AutoBackupData(() => done(true), () => done(false))));
        new SceneObject("menu").Add<DailyBackup>().AutoBackup();
        WaitForQuestion();
        onlineNeeds.Question!.Value.Here();
        // The third accepted backup, after the two of the old game.
        Until(() => Settings.GetInt(ServerManager.KeyVersionData) == 3);
        Hub.CreateHero(1, "Woad");
        // Numbering continues after the old game: if NumberSlotCreated was 4 there, the new hero
        // gets 4.
        Assert.Equal(heroes, Hub.dataPlayerCreated.listPlayerCreated[^1].indexCreate);  // ids of the old heroes are not reused
    }

    [Theory, InlineData(true), InlineData(false)]
    public void New_game_offers_to_restore_the_backup_before_the_first_lesson(bool doesHe)
    {
        // A copy is needed, because known is Account.Instance itself and the next lines overwrite
        // its id and key, both derived from the original key.
        var player = new Account { id = Account.Instance.id, key = Account.Instance.key };
        var known = Account.Instance;
        // The other game starts from the same player key. Deriving number and key for this server
        // here puts the backup where that game will look for it.
        known.id = Krelo.Server.PlayerKey.AccountNumberFor(player.key, server.Secrets.Phrase);
        known.key = Krelo.Server.PlayerKey.For(player.key, server.Address);
        Fill();
        BackUp();
        int heroes = Hub.dataPlayerCreated.NumberSlotCreated;
        var folder = Directory.CreateTempSubdirectory("player");
        void Lay(string name, object file) => File.WriteAllText(Path.Combine(folder.FullName, name), Record.Write(file));
        Lay(Account.FileName, player);
        Lay(Invitation.FileName, new Invitation { address = server.Address, password = server.Secrets.Password, phrase = server.Secrets.Phrase });
        try
        {
            // Disposed at the end of the try block, before the folder it uses is deleted.
            using var home = CreateOtherGame(folder.FullName);
            home.Service<Settings>().SetInt(LanguageManager.KeyIsSelectedLanguage, 1);
            GameParts.Begin(home);
            Until(() => home.Find<ControlUILoadingScene>() is { panelTab.IsShown: true }, where: home);
            home.Service<Input>().Tap(Key.Space);
            var question = PopupManager.Instance.Popup<ControlUIWhichGame>();
            // Stops also if the game moves on without asking; the assertion below then fails,
            // because the question must come before loadingMenu is left.
            Until(() => question.IsOpen || home.Scenes.Current != nameof(NameScene.loadingMenu), where: home);
            Assert.Equal(nameof(NameScene.loadingMenu), home.Scenes.Current);
            if (doesHe)
            {
                question.Get<WhichGameView>()!.There.Click();
                // The restored game has as many heroes as the one backed up.
                Until(() => Hub.dataPlayerCreated.NumberSlotCreated == heroes, where: home);
                return;
            }
            question.Get<WhichGameView>()!.Here.Click();
            Until(() => home.Scenes.Current != nameof(NameScene.loadingMenu), where: home);
            SignIn();
            SocialManager.Instance.Login(_ => { });
            bool? isTaken = null;                          // backups of the new game are accepted
            SaveCloudManager.Instance.AutoBackupData(() => isTaken = true, () => isTaken = false);
            // Waits for either result, so a refusal fails the assertion below and not the wait.
            Until(() => isTaken != null, where: home);
            Assert.True(isTaken);
        }
        finally { folder.Delete(true); }
    }

    [Fact]
    public void Restoring_keeps_the_settings_of_the_machine()
    {
        Fill();
        Settings.SetText("EventWinterBegan", "20261201000000");
        Settings.SetInt("SelectedLanguage", 1);
        BackUp();
        // Changed after the backup, so each value tells where it came from. Sound and TillBook are
        // set only now and are not in the backup with these values.
        Settings.SetText("EventWinterBegan", "20271201000000");
        Settings.SetInt("SelectedLanguage", 3);
        Settings.SetFloat(UtilityGame.SoundBgm, 0.3f);
        Settings.SetText("TillBook", "{\"owned\":[\"hero\"]}");
        SaveCloudManager.Instance.RestoreAllData();
        WaitForQuestion();
        onlineNeeds.Question!.Value.There();
        // Only the start of the event returns to the backed-up 2026. Language, sound and TillBook
        // keep what the machine had just before.
        Assert.Equal(("20261201000000", 3, 0.3f, "{\"owned\":[\"hero\"]}"),
            (Settings.GetText("EventWinterBegan"), Settings.GetInt("SelectedLanguage"), Settings.GetFloat(UtilityGame.SoundBgm), Settings.GetText("TillBook")));
    }

    [Fact]
    public void Automatic_backup_is_made_once_a_day_and_silently()
    {
        Fill();
        Assert.True(SaveCloudManager.Instance.IsAutoBackupDue);
        int said = onlineNeeds.Messages.Count;
        Assert.True(Answer<bool>(done => SaveCloudManager.Instance.AutoBackupData(() => done(true), () => done(false))));
        Assert.False(SaveCloudManager.Instance.IsAutoBackupDue);
        // A backup asked for by the player adds a message; this one must not.
        Assert.Equal(said, onlineNeeds.Messages.Count);
        Assert.True(SaveCloudManager.Instance.LastBackup!.IsSameDay(now));
        UtilityGame.currentTimeServerTimeZoneZero = now.AddMonths(1);  // same day of another month
        Assert.True(SaveCloudManager.Instance.IsAutoBackupDue);
    }
}
