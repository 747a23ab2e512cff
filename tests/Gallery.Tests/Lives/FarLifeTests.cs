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
            await using var far = new ServerRecorder(folder.FullName);
            using var life = new PlayerSimulation(() => Menus.CreatePlayer(45, 1), () => Arrive(far));
            foreach (var (day, doors) in visits)
            {
                var at = DateTime.Parse(day + "T12:00:00", System.Globalization.CultureInfo.InvariantCulture);
                await far.Begin(day, at);
                await Others(far, day);
                life.VisitFar(at, () => Connect(far), doors);
                far.Look();
            }
            var places = Notebook.Read(life.Notes.Where(note => !Barks().IsMatch(note)).Select(Plain));
            places["the server"] = [.. far.Lines.Select(line => Plain(line).TrimEnd())];
            RecordedSummary.Compare("far.txt", Notebook.Legend, places.JoinRepeated("sounds "));
        }
        finally { folder.Delete(true); }
    }

    /// <summary>Removes compressed data and the machine's name, which differ between machines.</summary>
    static string Plain(string line) => Packings().Replace(ChangeRecorder.WithoutMe(line), "(packed)").Replace("device " + Environment.MachineName, "device");

    /// <summary>Speech bubbles that appear during a wait depend on its duration.</summary>
    [GeneratedRegex(@"\t(changes |@)?(bark|says)\b")]
    private static partial Regex Barks();

    [GeneratedRegex(@"[A-Za-z0-9+/]+AB\+LC[A-Za-z0-9+/=]+")]
    private static partial Regex Packings();

    static void Arrive(ServerRecorder far)
    {
        PlayerSimulation.Own(TypeResourcesValue.Gold, 80_000);
        PlayerSimulation.Own(TypeResourcesValue.Soul, 900);
        PlayerSimulation.Own(TypeResourcesValue.Stamina, 60);
        far.Look();
    }

    static void Connect(ServerRecorder far)
    {
        var (stage, player) = (Stage.Current, GameManager.Instance.dataPlayerCreated);
        stage.Service<Web>().IsPatient = true;
        (Account.Instance.id, Account.Instance.key) = ("100000000007", "the-key-of-Inka-and-nobody-else");
        (player.isLoggedGoogle, player.idGoogle) = (true, Account.Instance.id);
        stage.Service<Settings>().SetText(UtilityGame.KeyIdUser, Account.Instance.id);
        var client = new SceneObject("server").Add<ServerManager>();
        client.configSercurity = new() { password = far.Server.Secrets.Password, passwordCrypt = far.Server.Secrets.Phrase };
        client.aesEncryption = new(far.Server.Secrets.Phrase);
        Config.Instance.SetHosts(far.Server.Address);
        new SceneObject("haste") { OutlivesScenes = true }.Add<Haste>();
    }

    /// <summary>Closes the waiting window at once, because answers arrive immediately.</summary>
    sealed class Haste : Component
    {
        protected internal override void OnUpdate() => PopupManager.Instance.controlUIWaiting.canCloseWaiting = true;
    }

    /// <summary>Two other players duel and climb the Ladder before she starts the game.</summary>
    static async Task Others(ServerRecorder far, string day)
    {
        int turn = Array.FindIndex(visits, visit => visit.Day == day) + 1;
        foreach (var (who, account, hero) in new[] { ("Umber", "100000000001", 1), ("Sienna", "100000000002", 2) })
        {
            var packed = Packed.Pack($$"""{"id":"{{account}}0","h":{{hero}},"l":{{30 + 4 * turn}},"w":12,"a":11,"r":10,"v":9,"n":"{{who}}","po":{{60_000 + 9000 * turn}},"sl":[0,1,100,1]}""");
            await far.Ask(who, "/pvp/valid_join_pvp", $"id={account}0 na={who} vs=1.2.3 pf=0");
            await far.Ask(who, "/pvp/battle_end", $"id={account}0 na={who} lel={1000 + 20 * turn} wel=1020 bc={turn} bw={turn} dt={packed}");
            await far.Ask(who, "/ladder/update_player_data", $"dt={packed}");
            await far.Ask(who, "/ladder/get_group", $"id={account}0");
            await far.Ask(who, "/ranking/post_score", $"bo=score id={account}0 na={who} hi={hero} lv=38 po={200_000 * turn * hero}");
        }
    }
}

[CollectionDefinition(nameof(Alone), DisableParallelization = true)]
public class Alone;
