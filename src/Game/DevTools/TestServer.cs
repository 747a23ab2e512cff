/*
 * Turns a page of buttons and text fields into a console for the server. Bind connects each named
 * button to a method through Try, which makes sure that there is a server and reports typing
 * errors. The methods read the fields at the moment of the click, send their request and return;
 * answers arrive later in callbacks, which mostly print to the page and the log. Battle results
 * are counted in success and failed instead, which the load tests read. Bind has to come before
 * anything that reads a field or prints.
 */
using System.Collections;
using Krelo.Engine;
using Krelo.Online;

namespace Krelo.DevTools;

/// <summary>A console for the server: sends requests and commands, and runs load tests.</summary>
public sealed partial class TestServer : Component
{
    const string TestUser = "1000000000000", TestName = "Umber Testcard";

    DevServerPage page = null!;

    public int countTime;
    /// <summary>
    /// Raised by the answers to SendEndBattle. They are static, so they are shared by all instances
    /// and keep their values when the console is created again.
    /// </summary>
    public static int success, failed;
    /// <summary>The result of a duel that is sent. Its id is that of the player.</summary>
    public EndBattleData endBattleData = new() { id = TestUser, na = TestName };

    /// <summary>
    /// Relies on Try having checked the instance; a method called by another route needs a server
    /// already.
    /// </summary>
    static ServerManager Server => ServerManager.Instance!;
    static ServerModuleLadder Ladder => Server.ModuleLadder;

    // ---- input fields

    int platform => int.TryParse(page.Fields["Platform"].Text, out int typed) ? typed : 0;
    /// <summary>
    /// Read from the field at each use, so a request takes what is typed at that time.
    /// </summary>
    string currentVersion => page.Fields["Current"].Text;
    string forceVersion => page.Fields["Forced"].Text;
    string idBan => page.Fields["User"].Text;
    string id => page.Fields["Winner"].Text;
    string defeatId => page.Fields["Loser"].Text;
    string data => page.Fields["Group"].Text;

    internal void Bind(DevServerPage page)
    {
        this.page = page;
        (string Tool, Action Do)[] deeds =
        [
            ("Time", GetTime), ("Season end", GetTimeEnd), ("Version", GetVersion), ("iOS lock", GetLockIos),
            ("Ladder time", GetTimmeLadder), ("Ranking", SendGetRanking), ("Ladder group", GetGroup), ("Ladder board", GetLeaderBoard),
            ("Versions", SendUpdateVersion), ("Android version", SendUpdateVersionAndroid), ("iOS version", SendUpdateVersionIOS),
            ("Lock iOS", () => SetLockIos(true)), ("Unlock iOS", () => SetLockIos(false)),
            ("Rank now", SendForceUpdateRanking), ("Load config", SendUpdateConfig), ("Write log", SendWriteLog),
            ("Ban", SetBan), ("Ban test user", SendBanUser), ("Unban test user", SendUnbanUser),
            ("Won against", UpdateWinLose), ("End a battle", SendEndBattle), ("Made-up rank", SendUpdateRanking),
            ("Ask time for ever", RequestTime), ("2,000 climbers", TestSever), ("400 battles a bot", PushUserData),
            ("Read names", LoadName), ("Read bots", LoadBot), ("Skill tree", InitTree),
        ];
        // The names have to match the keys of page.Tools, as each one is looked up here. An action
        // added to the table gets the checks of Try without further code.
        foreach (var (tool, action) in deeds) page.Tools[tool].Clicked += () => Try(action);
        // The wipe is handed to the notification as its action. Try runs inside it, so the server
        // is checked when the action is carried out and not when the question appears.
        page.Reset.Clicked += () => Ui.PopupManager.Instance.OpenNotification("Wipe all tables of the server?", () => Try(SendResetDB), isYesNo: true);
    }

    void Try(Action action)
    {
        // Checked at each click, because the server may appear after the page was bound. The catch
        // covers what is thrown before the action returns; errors in a later callback don't pass
        // through here, and other kinds of exception go on to the caller.
        if (ServerManager.Instance == null) Print("There is no server yet.", isError: true);
        else
            try { action(); }
            catch (FormatException error) { Print(error.Message, isError: true); }  // a typing error in a field
    }

    void Print(string text, bool isError = false)
    {
        // The error mark reaches the page but not the general log, which gets the bare text.
        Log.Info(text);
        page.Log.AddMessage(text, isError);
    }

    /// <summary>
    /// Builds a callback for commands that are answered with yes or no. A refused ban prints
    /// "BanUser: False" and is marked as an error.
    /// </summary>
    Action<bool> PrintAnswer(string what) => obeyed => Print(what + obeyed, !obeyed);

    // ---- requests

    public void GetTime() => Server.GetTime(time => Print("Time: " + time));
    public void GetTimeEnd() => Server.GetTimeEnd((_, start, end, now) => Print($"Time End: {start}, {end}, {now}"));
    public void GetVersion() => Server.GetVersion((_, version) => Print("Version: " + version));
    public void GetLockIos() => Server.GetLockIos(value => Print("GetLockIos: " + value));
    /// <summary>
    /// Without times in the answer, an empty line is printed, which still shows that the answer
    /// came.
    /// </summary>
    public void GetTimmeLadder() => Ladder.GetTimeEndLadder((_, times) => Print(times == null ? "" : Record.Write(times)));
    /// <summary>
    /// The answer is dropped here, as in the two ladder requests below; they print nothing.
    /// </summary>
    public void SendGetRanking() => Server.GetRanking(2, 0, 0, _ => { });
    public void GetGroup() => Ladder.GetGroupData(data, 0, (_, _) => { });
    public void GetLeaderBoard() => Ladder.GetLeaderBoardLadder((_, _) => { });

    // ---- settings and commands

    public void SendUpdateVersion() =>
        Server.SendSetVersion(platform, UtilityGame.ConvertVersionToNumber(currentVersion), UtilityGame.ConvertVersionToNumber(forceVersion),
            PrintAnswer("SendUpdateVersion: "));
    /// <summary>
    /// Sends the current version as typed, for one named platform, whereas SendUpdateVersion
    /// converts both versions to numbers and takes the platform from its field.
    /// </summary>
    public void SendUpdateVersionAndroid() => Server.SendUpdateVersion("Android", currentVersion, version => Print("CurrentVersion: " + version));
    public void SendUpdateVersionIOS() => Server.SendUpdateVersion("iOS", currentVersion, version => Print("CurrentVersion: " + version));
    public void SetLockIos(bool isLock) => Server.SetLockIos(isLock, code => Print("SetLockIos: " + code));
    public void SendForceUpdateRanking() => Server.ForceUpdateRanking(PrintAnswer("SendForceUpdateRanking: "));
    public void SendUpdateConfig() => Server.SendUpdateConfigFromDB(PrintAnswer("UpdateConfig: "));
    public void SendWriteLog() => Server.SendWriteLog(PrintAnswer("WriteLog: "));
    public void SendResetDB() => Server.SendResetDB(PrintAnswer("SendResetDB: "));

    // ---- players and results

    public void SetBan() => Server.SendBanUser(idBan, callback: null);
    public void SendBanUser() => Server.SendBanUser(TestUser, PrintAnswer("BanUser: "));
    public void SendUnbanUser() => Server.SendUnbanUser(TestUser, PrintAnswer("UnbanUser: "));
    public void UpdateWinLose() => Ladder.UpdateWinLose(Record.Write(new WinLoseUpdate { id = id, did = defeatId }), callback: null);

    /// <summary>Sends the result. Only what the server has accepted counts as a success.</summary>
    public void SendEndBattle() => Server.SendEndBattle(endBattleData, (_, isTaken) => _ = isTaken ? success++ : failed++, isNoti: true);

    /// <summary>
    /// Draws an id from 100,000 at each click, so that repeated clicks mostly send different
    /// players under the same name.
    /// </summary>
    public void SendUpdateRanking() => Server.UpdateRanking(Record.Write(new UserRanking
    {
        na = TestName, id = "krelo_" + RandNumber.Random(0, 100_000), lv = RandNumber.Random(0, 500), rp = 159012312, tr = 1, hi = RandNumber.Random(0, 4),
        mp = 2_000_000,
    }), isTaken => Print($"{isTaken}", !isTaken));

    /// <summary>Sends a request in every frame until the game is closed.</summary>
    public void RequestTime() => Run(RequestTimeRepeatedly());

    IEnumerator RequestTimeRepeatedly()
    {
        while (true)
        {
            // Waiting first keeps the loop to one request a frame; without it, the loop would
            // never give control back. The next request doesn't wait for an answer. The printed
            // number is raised in the callback, so it counts answers and not requests.
            yield return null;
            Server.GetTime(time => Print(UtilityGame.Format("{0}-{1}", ++countTime, time)));
        }
    }
}
