/*
 * Sends requests while earlier ones are still under way, and checks what the game makes of the
 * answers. Both tests sign in, start their calls without waiting in between, and then let Until
 * run the stage until the Web service has no pending requests. A further stage.RunFor(1) leaves
 * time for late callbacks, so that a surplus answer or a second payment is noticed too.
 */
using System.Text.Json;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Events;
using Krelo.Modes;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Pvp;
using Krelo.Services;

namespace Krelo.Tests.Online;

/// <summary>Requests that are sent again before the first answer has arrived.</summary>
public class OverlapTests : ServerTest
{
    /// <summary>
    /// The callbacks differ in shape, so each entry wraps its own into one number: 200 for success,
    /// -1 for failure. The two ladder queries also give -1 when the data are null, whatever the
    /// code says.
    /// </summary>
    [Fact]
    public void Overlapping_requests_are_all_answered_with_success()
    {
        var id = SignIn();
        SocialManager.Instance.Login(_ => { });
        client.SyncTime();
        Until(() => UtilityGame.haveTimeServer);
        Hub.currentDataPlayer!.Name = Hub.currentDataPlayer.namePVP = "Madder";
        stage.Service<Settings>().SetText("LadderFight", $"{id} 1 -\n{id} 2 -");
        (string Name, Action<Action<int>> Send)[] requests =
        [
            ("duel", done => client.SendEndBattle(DuelReport.Create(), (er, _) => done(er), isNoti: false)),
            ("hero", done => ControlUpdatePlayerData.Instance.UpdatePlayerData(done)),
            ("ladder group", done => client.ModuleLadder.GetGroupData(id, 0, (er, group) => done(group == null ? -1 : er))),
            ("ladder fights", done => UnreportedFights.Report(done)),
            ("ladder lists", done => client.ModuleLadder.GetLeaderBoardLadder((er, lists) => done(lists == null ? -1 : er))),
            ("backup", done => SaveCloudManager.Instance.BackupAllData(() => done(200), () => done(-1))),
            ("automatic backup", done => SaveCloudManager.Instance.AutoBackupData(() => done(200), () => done(-1))),
            ("friends", done => FacebookManager.Instance.LoadFriends((_, _) => done(200), () => done(-1))),
            ("score", done => SocialManager.Instance.PostScore("score", 100, isThere => done(isThere ? 200 : -1))),
        ];
        foreach (var (name, send) in requests)
        {
            // A new list per request keeps the answers of different requests apart.
            var answers = new List<string>();
            for (int turn = 1; turn <= 3; turn++) send(er => answers.Add($"{name} {er}"));
            // An empty queue alone does not prove that a callback has run, so at least one answer
            // is required as well.
            Until(() => stage.Service<Web>().PendingRequests == 0 && answers.Count > 0);
            stage.RunFor(1);
            Assert.Equal(Enumerable.Repeat($"{name} 200", 3), answers);
        }
    }

    /// <summary>The page exists twice: in the settings and among the events.</summary>
    [Fact]
    public void Gift_code_claimed_in_two_windows_at_once_pays_once()
    {
        SignIn();
        const string Code = "ALMOST VILLAGE";
        List<ControlUIGiftCode> tabs = [new(), new()];
        var pages = tabs.ConvertAll(tab =>
        {
            var view = new SceneObject("gift code").Add<GiftCodeView>(v => v.Build());
            tab.Connect(view, () => { });
            tab.ShowItem();
            return (GiftCodePage)view.OpenPage!;
        });
        // Both codes are checked before either answer is awaited, so both pages get as far as
        // offering the claim.
        foreach (var page in pages)
        {
            page.Code.Text = Code;
            page.Check.Click();
        }
        Until(() => stage.Service<Web>().PendingRequests == 0 && pages.TrueForAll(page => !page.Check.IsDisabled));
        tabs.ForEach(tab => tab.ShowItem());
        // Read after the checks and before the claims, so the difference comes from the claims
        // alone.
        long before = ResourcesUtil.Instance.GetResourceGold();
        foreach (var page in pages) page.Claim.Click();
        Until(() => stage.Service<Web>().PendingRequests == 0);
        stage.RunFor(1);
        using var gifts = JsonDocument.Parse(File.ReadAllText(Path.Combine(Folders.Content, "gift_codes.json")));
        // The amount comes from the content file, so the test survives a change of the gift.
        // Paying twice would give before plus twice the gold.
        Assert.Equal(before + gifts.RootElement.GetProperty(Code).GetProperty("gold").GetInt64(), ResourcesUtil.Instance.GetResourceGold());
    }
}
