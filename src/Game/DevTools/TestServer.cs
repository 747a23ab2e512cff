using System.Collections;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Online;

namespace Krelo.DevTools;

/// <summary>The console of whoever runs a server: asks and sets whatever it knows, and puts weight on it.</summary>
public sealed partial class TestServer : Component
{
    const string TestUser = "1000000000000", TestName = "Umber Testcard";

    DevServerPage page = null!;

    public int countTime;
    public static int success, failed;
    /// <summary>The result of a duel that is sent; its id is whose it is.</summary>
    public EndBattleData endBattleData = new() { id = TestUser, na = TestName };

    static ServerManager Server => ServerManager.Instance!;
    static ServerModuleLadder Ladder => Server.ModuleLadder;
    string Typed(string field) => page.Fields[field].Text;

    internal void Bind(DevServerPage page)
    {
        this.page = page;
        (string Tool, Action Do)[] deeds =
        [
            ("Time", () => Server.GetTime(time => Say("Time: " + time))),
            ("Season end", () => Server.GetTimeEnd((_, start, end, now) => Say($"Time End: {start}, {end}, {now}"))),
            ("Version", () => Server.GetVersion((_, version) => Say("Version: " + version))),
            ("iOS lock", () => Server.GetLockIos(value => Say("GetLockIos: " + value))),
            ("Ladder time", () => Ladder.GetTimeEndLadder((_, times) => Say(times == null ? "" : Record.Write(times)))),
            ("Ranking", () => Server.GetRanking(2, 0, 0, _ => { })),
            ("Ladder group", () => Ladder.GetGroupData(Typed("Group"), 0, (_, _) => { })),
            ("Ladder board", () => Ladder.GetLeaderBoardLadder((_, _) => { })),
            ("Versions", () => Server.SendSetVersion(int.TryParse(Typed("Platform"), out int platform) ? platform : 0, Number("Current"), Number("Forced"), Tell("SendUpdateVersion: "))),
            ("Android version", () => Server.SendUpdateVersion("Android", Typed("Current"), version => Say("CurrentVersion: " + version))),
            ("iOS version", () => Server.SendUpdateVersion("iOS", Typed("Current"), version => Say("CurrentVersion: " + version))),
            ("Lock iOS", () => Server.SetLockIos(true, code => Say("SetLockIos: " + code))),
            ("Unlock iOS", () => Server.SetLockIos(false, code => Say("SetLockIos: " + code))),
            ("Rank now", () => Server.ForceUpdateRanking(Tell("SendForceUpdateRanking: "))),
            ("Load config", () => Server.SendUpdateConfigFromDB(Tell("UpdateConfig: "))),
            ("Write log", () => Server.SendWriteLog(Tell("WriteLog: "))),
            ("Ban", () => Server.SendBanUser(Typed("User"), null)),
            ("Ban test user", () => Server.SendBanUser(TestUser, Tell("BanUser: "))),
            ("Unban test user", () => Server.SendUnbanUser(TestUser, Tell("UnbanUser: "))),
            ("Won against", () => Ladder.UpdateWinLose(Record.Write(new WinLoseUpdate { id = Typed("Winner"), did = Typed("Loser") }), null)),
            ("End a battle", SendEndBattle),
            ("Made-up rank", SendUpdateRanking),
            ("Ask time for ever", RequestTime),
            ("2,000 climbers", TestSever),
            ("400 battles a bot", PushUserData),
            ("Read names", LoadName),
            ("Read bots", LoadBot),
            ("Skill tree", InitTree),
        ];
        foreach (var (tool, deed) in deeds) page.Tools[tool].Clicked += () => Try(deed);
        page.Reset.Clicked += () => Ui.PopupManager.Instance.OpenNotification("Wipe all tables of the server?", () => Try(() => Server.SendResetDB(Tell("SendResetDB: "))), true);
    }

    int Number(string field) => UtilityGame.ConvertVersionToNumber(Typed(field));

    void Try(Action deed)
    {
        if (ServerManager.Instance == null) Say("There is no server yet.", isError: true);
        else deed();
    }

    void Say(string text, bool isError = false)
    {
        Log.Info(text);
        page.Log.Say(text, isError);
    }

    Action<bool> Tell(string what) => obeyed => Say(what + obeyed, !obeyed);

    /// <summary>Sends the result as it stands; only what the server really took counts as a success.</summary>
    public void SendEndBattle() => Server.SendEndBattle(endBattleData, (_, isTaken) => _ = isTaken ? success++ : failed++, true);

    void SendUpdateRanking() => Server.UpdateRanking(Record.Write(new UserRanking
    {
        na = TestName, id = "krelo_" + RandNumber.Random(0, 100_000), lv = RandNumber.Random(0, 500), rp = 159012312, tr = 1, hi = RandNumber.Random(0, 4), mp = 2_000_000,
    }), isTaken => Say($"{isTaken}", !isTaken));

    /// <summary>A question each frame, until the game ends.</summary>
    public void RequestTime() => Run(AskForEver());

    IEnumerator AskForEver()
    {
        while (true)
        {
            yield return null;
            Server.GetTime(time => Say(UtilityGame.Format("{0}-{1}", ++countTime, time)));
        }
    }
}
