/*
 * Presses the buttons of the server page one after another and compares the last line of its log
 * with a pattern. All cases share one sign-in, one page and one server, so their order matters: a
 * version that is set shows up in later answers, the iOS lock reads 1, then 0 after unlocking, and
 * the ban succeeds only after a battle has ended.
 */
using Krelo.DevTools;
using Krelo.Engine;

namespace Krelo.Tests.DevTools;

/// <summary>The page of the developer tools that sends requests to the server.</summary>
public class ServerPageTests : ServerTest
{
    /// <summary>Buttons in the order in which they are pressed, what is typed before, and what is printed.</summary>
    static readonly (string Tool, string Typed, string Printed)[] cases =
    [
        ("Time", "", "Time: 20270303120000"), ("Season end", "", "Time End: 20270301000000, 20270308000000, 20270303120000"),
        ("Ladder time", "", """{"er":200,"ts":"20270303000000","te":"20270306000000",.*}"""), ("Version", "", "Version: "),
        ("Android version", "Current=1.2.3", "CurrentVersion: 1.2.3"), ("Version", "", "Version: 1.2.3"),
        ("Android version", "Current=new", "CurrentVersion: "), ("Version", "", "Version: 1.2.3"),
        ("iOS version", "Current=1.4.0", "CurrentVersion: 1.4.0"),
        ("Versions", "Platform=0 Current=1.4.0 Forced=1.2.0", "SendUpdateVersion: True"),
        ("Versions", "Current=1.4", "\"1.4\" is no version of three numbers."), ("Versions", "Current=1.x.0", ".*x.*"),
        ("iOS lock", "", "GetLockIos: 1"), ("Unlock iOS", "", "SetLockIos: 200"), ("iOS lock", "", "GetLockIos: 0"), ("Lock iOS", "", "SetLockIos: 200"),
        ("Ban test user", "", "BanUser: False"), ("End a battle", "", ""), ("Ban test user", "", "BanUser: True"), ("Unban test user", "", "UnbanUser: True"),
        ("Rank now", "", "SendForceUpdateRanking: True"), ("Load config", "", "UpdateConfig: True"), ("Write log", "", "WriteLog: True"),
        ("Read names", "", @"\d+ first names, \d+ last names"), ("Read bots", "", "3 kinds of bots"), ("Skill tree", "", @"\d+ skills"),
    ];

    [Fact]
    public void Tools_print_what_the_server_answers()
    {
        SignIn();
        DevToolsParts.Register(stage);
        var page = DeveloperTools.Make(stage.Find<CheatController>()!).Get<DevServerPage>()!;
        var lines = page.Log.Object.GetAllInDescendants<Label>().ToArray();
        // Wrong answers are collected, so that one run reports all of them instead of stopping at
        // the first.
        var wrong = new List<string>();
        foreach (var (tool, typed, printed) in cases)
        {
            // Only the named fields are written. "Platform=0 Current=1.4.0" fills two, and this
            // loop leaves the others as they were.
            foreach (var field in typed.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(field => field.Split('=')))
                page.Fields[field[0]].Text = field[1];
            // Empties the last line first; otherwise the wait below would take the previous answer
            // for the new one.
            page.Log.AddMessage("");
            page.Tools[tool].Click();
            // A case that prints nothing can't be recognised by its text, so it waits until no
            // request is pending.
            Until(() => lines[^1].Text != "" || printed == "" && stage.Service<Web>().PendingRequests == 0);
            // The pattern must match the whole line: "Version: " passes only while no version
            // follows.
            if (!System.Text.RegularExpressions.Regex.IsMatch(lines[^1].Text, $"^{printed}$")) wrong.Add($"{tool} ({typed}): {lines[^1].Text}");
        }
        Assert.Empty(wrong);
        lock (serverLog) Assert.Contains(serverLog, line => line.StartsWith("Asked "));  // by "Write log"
    }
}
