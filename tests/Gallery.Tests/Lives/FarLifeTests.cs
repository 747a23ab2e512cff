using System.Text.RegularExpressions;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Server;
using Krelo.Tests.Online;
using Krelo.Ui;

namespace Krelo.Gallery.Tests;

/// <summary>A simulated player uses a server together with others. "far.txt" lists what she meets in duels, on the Ladder and in leaderboards, what is saved on
/// her device, and what the server stores. The test runs alone: other tests would keep all threads busy, and the server's answers would time out.</summary>
[Collection(nameof(Alone))]
public partial class FarLifeTests
{
    /// <summary>Buttons of the main menu that she uses on each day, besides fighting duels: all of them first, two on a Monday, none on the day
    /// after.</summary>
    static readonly (string Day, string[] Doors)[] visits =
        [("2027-09-30", ["rivals", "ranks_word", "friends_word", "account_word", "onward", "side-doors"]),
            ("2027-10-04", ["rivals", "account_word"]), ("2027-10-05", [])];

    [Fact]
    public async Task Online_play_matches_its_summary()
    {
        var folder = Directory.CreateTempSubdirectory("far");
        try
        {
            await using var serverRecorder = new ServerRecorder(folder.FullName);
            using var life = new PlayerSimulation(CreatePlayer, () => Arrive(serverRecorder));
            foreach (var (day, doors) in visits)
            {
                var at = DateTime.Parse(day + "T12:00:00", System.Globalization.CultureInfo.InvariantCulture);
                await serverRecorder.Begin(day, at);
                await SimulateOtherPlayers(serverRecorder, day);
                life.VisitFar(at, () => Connect(serverRecorder), doors);
                serverRecorder.RecordChangedRows();
            }
            var places = RecordedNotes.Read(life.Notes.Where(note => !SpeechBubbles().IsMatch(note)).Select(WithoutVariableParts));
            places["the server"] = [.. serverRecorder.Lines.Select(line => WithoutVariableParts(line).TrimEnd())];
            RecordedSummary.Compare("far.txt", RecordedNotes.Legend, places.JoinRepeated("sounds "));
        }
        finally { folder.Delete(true); }
    }

    /// <summary>Removes compressed data and the machine's name, which differ between machines.</summary>
    static string WithoutVariableParts(string line) => CompressedData().Replace(ChangeRecorder.WithoutUserName(line), "(packed)").Replace("device " + Environment.MachineName, "device");

    /// <summary>Speech bubbles that appear during a wait depend on its duration.</summary>
    [GeneratedRegex(@"\t(changes |@)?(bark|says)\b")]
    private static partial Regex SpeechBubbles();

    [GeneratedRegex(@"[A-Za-z0-9+/]+AB\+LC[A-Za-z0-9+/=]+")]
    private static partial Regex CompressedData();

    static void CreatePlayer()
    {
        Menus.CreatePlayer(45, 1);
        GameManager.Instance.dataAccount.betData.isEnable = true;
        GameManager.Instance.SaveDataAccount();
    }

    static void Arrive(ServerRecorder serverRecorder)
    {
        PlayerSimulation.SetBalance(TypeResourcesValue.Gold, 80_000);
        PlayerSimulation.SetBalance(TypeResourcesValue.Soul, 900);
        PlayerSimulation.SetBalance(TypeResourcesValue.Stamina, 60);
        serverRecorder.RecordChangedRows();
    }

    static void Connect(ServerRecorder serverRecorder)
    {
        var stage = Stage.Current;
        var player = GameManager.Instance.dataPlayerCreated;
        stage.Service<Web>().IsSequential = true;
        Account.Instance.id = "100000000007";
        Account.Instance.key = "the-key-of-Inka-and-nobody-else";
        player.isLoggedGoogle = true;
        player.idGoogle = Account.Instance.id;
        stage.Service<Settings>().SetText(UtilityGame.KeyIdUser, Account.Instance.id);
        var client = new SceneObject("server").Add<ServerManager>();
        client.configSercurity = new() { password = serverRecorder.Server.Secrets.Password, passwordCrypt = serverRecorder.Server.Secrets.Phrase };
        client.aesEncryption = new(serverRecorder.Server.Secrets.Phrase);
        Config.Instance.SetHosts(serverRecorder.Server.Address);
        new SceneObject("haste") { OutlivesScenes = true }.Add<WaitingWindowCloser>();
    }

    /// <summary>Closes the waiting window at once, because answers arrive immediately.</summary>
    sealed class WaitingWindowCloser : Component
    {
        protected internal override void OnUpdate() => PopupManager.Instance.controlUIWaiting.canCloseWaiting = true;
    }

    /// <summary>Two other players duel and climb the Ladder before she starts the game.</summary>
    static async Task SimulateOtherPlayers(ServerRecorder serverRecorder, string day)
    {
        int turn = Array.FindIndex(visits, visit => visit.Day == day) + 1;
        foreach (var (who, account, hero) in new[] { ("Umber", "100000000001", 1), ("Sienna", "100000000002", 2) })
        {
            var packed = CompressedText.Pack($$"""{"id":"{{account}}0","h":{{hero}},"l":{{30 + 4 * turn}},"w":12,"a":11,"r":10,"v":9,"n":"{{who}}","po":{{60_000 + 9000 * turn}},"sl":[0,1,100,1]}""");
            await serverRecorder.Ask(who, "/pvp/valid_join_pvp", $"id={account}0 na={who} vs=1.2.3 pf=0");
            await serverRecorder.Ask(who, "/pvp/battle_end", $"id={account}0 na={who} lel={1000 + 20 * turn} wel=1020 bc={turn} bw={turn} dt={packed}");
            await serverRecorder.Ask(who, "/ladder/update_player_data", $"dt={packed}");
            await serverRecorder.Ask(who, "/ladder/get_group", $"id={account}0");
            await serverRecorder.Ask(who, "/ranking/post_score", $"bo=score id={account}0 na={who} hi={hero} lv=38 po={200_000 * turn * hero}");
        }
    }
}

[CollectionDefinition(nameof(Alone), DisableParallelization = true)]
public class Alone;
