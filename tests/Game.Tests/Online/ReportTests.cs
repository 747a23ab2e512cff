/*
 * Tests what the client reports to the server and what it gets back: log entries, ranking results,
 * exchange rates and gift codes. Requests finish only while the game is updated, so each test
 * starts them and then lets Until or Answer run the stage until the effect can be seen. The tests
 * of results and gift codes sign in first, because these belong to a player. Time on the server
 * moves only when a test changes the inherited clock.
 */
using Krelo.Engine;
using Krelo.Events;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Server;

namespace Krelo.Tests.Online;

/// <summary>Logs, results, exchange rates and gift codes.</summary>
public sealed class ReportTests : ServerTest
{
    [Fact]
    public async Task Errors_and_purchases_are_logged_one_per_line()
    {
        var folder = Directory.CreateTempSubdirectory("reports");
        try
        {
            // A server with a folder known to the test, so that its log file can be read.
            await using var far = await GameServer.Start(new() { Folder = folder.FullName });
            var file = Path.Combine(folder.FullName, "reports.log");
            Config.Instance.SetHosts(far.Address);
            // Sent without force, this must leave no line; the first line is expected to hold the
            // next error.
            client.ModuleLog.OnLogExeption("unasked", "", ServerModuleLog.LogType.Exception);
            client.ModuleLog.OnLogExeption("It broke\nin two", "at the pond", ServerModuleLog.LogType.Exception, isValidForce: true);
            Until(() => Lines(file).Length == 1);
            // The line break in the product's name must not split the entry, or the file would
            // have more than two lines.
            client.ModuleLog.LogIAP(auth_provider: 1, "somebody", "order-7", "receipt", "Ä sack\r\nof gold", "gold_1");
            Until(() => Lines(file).Length == 2);
            Assert.Contains("It broke in two", Lines(file)[0]);
            Assert.Contains("order-7", Lines(file)[1]);
            Assert.True(client.ModuleLog.isOldError(client.ModuleLog.error1));
        }
        finally { folder.Delete(true); }

        static string[] Lines(string file)
        {
            // The file may not exist before the first report arrives, which counts as no lines.
            if (!File.Exists(file)) return [];
            using var open = new StreamReader(File.Open(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite));  // the server may be writing
            return open.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries);
        }
    }

    [Fact]
    public void Unsent_results_are_sent_when_the_server_opens()
    {
        SignIn();
        void Lock(bool isLock) => Assert.True(Answer<bool>(done => client.SendSetLock(isLock, done)));
        // Returns the points of the signed-in player on one map, so a result stored twice would
        // show up as two values.
        int[] Times(int stage) =>
            [.. Answer<RankResultData>(done => new RankHelper().GetRankData(new() { type = RankType.Campaign, mapId = stage }, done)).users
                .Where(row => row.UserId == Hub.currentDataPlayer!.GetPVPId()).Select(row => row.Point)];
        // An unsent result of a different player, which must neither be sent in this player's name
        // nor be lost.
        var elsewhere = Krelo.Engine.Record.Write(new UserRanking { id = "5555555555550", tr = (int)RankType.Campaign, rp = 60, mp = 2_000_000 });
        stage.Service<Settings>().SetText("UnheardResults", elsewhere);
        Lock(true);
        // Map 2000000 gets 80 and then 70 seconds while the server is locked. Only the better
        // time, 70, is expected later.
        foreach (var (key, seconds) in new[] { (2_000_000, 80), (2_000_001, 90), (2_000_000, 70) })
            new RankHelper().SentRankPointToServer(RankType.Campaign, seconds, key);
        // No request may still be running when the lock is lifted, or it could be accepted without
        // being resent.
        Until(() => stage.Service<Web>().PendingRequests == 0);
        Lock(false);
        Assert.Empty(Times(2_000_000));
        var later = new RankHelper();
        later.ResendResults();
        later.ResendResults();                             // ignored while the first request runs
        // The text equals the stranger's entry again once the player's own results have been sent
        // and removed.
        Until(() => stage.Service<Settings>().GetText("UnheardResults") == elsewhere);
        Assert.Equal([70], Times(2_000_000));
        Assert.Equal([90], Times(2_000_001));
    }

    [Fact]
    public void Unknown_exchange_rates_are_not_reported()
    {
        float told = 0;
        client.SendGetExchangeRate("XX", rate => told = rate);
        // Asked second, so the game keeps running after the unknown country was requested.
        // Compared to three decimal places.
        Assert.Equal(0.92f, Answer<float>(done => client.SendGetExchangeRate("DE", done)), 3);
        Assert.Equal(0, told);
    }

    [Fact]
    public void Gift_code_can_be_claimed_after_its_page_was_closed()
    {
        SignIn();
        var view = new SceneObject("words").Add<GiftCodeView>(v => v.Build());
        var tab = new ControlUIGiftCode();
        tab.Connect(view, () => { });
        tab.ShowItem();
        var page = (GiftCodePage)view.OpenPage!;
        page.Code.Text = "almost village";
        page.Check.Click();
        // Hides the page while the check is still running.
        view.Object.Hide();
        // The button is enabled again only when the answer has been handled, which must also
        // happen on a hidden page.
        Until(() => stage.Service<Web>().PendingRequests == 0 && !page.Check.IsDisabled);
        view.Object.Show();
        tab.ShowItem();
        Assert.True(page.Claim.Object.IsShown);

        long before = ResourcesUtil.Instance.GetResourceGold();
        page.Claim.Click();
        // The view is gone before the claim is answered, yet the gold must still arrive.
        view.Object.Destroy();
        Until(() => ResourcesUtil.Instance.GetResourceGold() > before);
    }

    /// <summary>A claim can be repeated in case its response was lost.</summary>
    [Fact]
    public void Gift_code_is_valid_once_per_player()
    {
        SignIn();
        var office = new GiftCodeClient();
        Assert.Equal((200, 404), (Ask(office.Check("wet paint")), Ask(office.Check("dry paint"))));
        Assert.Equal((200, 200), (Ask(office.Claim("wet paint")), Ask(office.Claim("wet paint"))));
        // Two minutes are enough to end the time in which a claim may be repeated.
        now = now.AddMinutes(2);
        Assert.Equal((403, 403), (Ask(office.Claim("wet paint")), Ask(office.Check("wet paint"))));

        int Ask(System.Collections.IEnumerator question) => Answer<int>(done => client.Run(Wait(question, done)));
        // The client's calls are coroutines without a result, so the status is read after the last
        // step. Answer finishes one question before the next can overwrite it.
        System.Collections.IEnumerator Wait(System.Collections.IEnumerator question, Action<int> done)
        {
            while (question.MoveNext()) yield return question.Current;
            done(office.Status);
        }
    }
}
