/*
 * Builds the exhibits of the Ladder without a server, by calling the same methods that take a
 * server's answers. Visit opens the main menu, adds a ServerManager, gives the hero a name and a
 * season, and runs its step when the menu is open. Most steps begin with Enter, which opens the
 * panel, stores a group of 50 members and reports a season; then they fill in leaderboards, points
 * or rewards and open a further window. "shut" and "waiting" begin with Begin alone, because they
 * show the panel before any group is known.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Pvp;
using Krelo.Ui;
using static Krelo.Ui.TypeWindowInMainMenu;

namespace Krelo.Gallery;

/// <summary>The Ladder, opened from the main menu with answers as from a server.</summary>
static class LadderPlayed
{
    const int Success = (int)ErrorCode.Success;

    /// <summary>
    /// Points are given before the shop opens, so that it shows the new amount; "shop-bought" has
    /// 5000 of them and presses the fourth price button. The leaderboards are filled before they
    /// are opened, and "leaders-gained" then switches to the third measure. "season" passes a rise
    /// from 3 to 4 and "season-down" a fall from 1 to 0.
    /// </summary>
    public static IEnumerable<Exhibit> All =>
    [
        Visit("group", () => Enter()),
        Visit("group-beaten", () => { Enter(); First<LadderGroupView>().Members.ScrollTo(38); Ladder.SelectRowDashboard(40, 40); }),
        Visit("group-early", () => Enter(wins: 0, isRunning: false), 16),
        Visit("leaders", () => { Enter(); Board.FillData(Success, CreateLeaderboards(3)); Ladder.OpenLeaderBoardLadder(); }),
        Visit("leaders-gained", () =>
            { Enter(); Board.FillData(Success, CreateLeaderboards(0)); Ladder.OpenLeaderBoardLadder(); First<LadderLeadersView>().Measures.Chosen = 2; }),
        Visit("leaders-somewhere", () => { Enter(); Board.FillData(Success, CreateLeaderboards(0)); Ladder.OpenLeaderBoardLadder(); }),
        Visit("steps", () => { Enter(); Ladder.OpenRewardLadderInfo(); }),
        Visit("shop", () => { Enter(); Give(365); Ladder.OpenShopLadder(); }),
        Visit("shop-bought", () => { Enter(); Give(5000); Ladder.OpenShopLadder(); Stage.Current.FindAll<PriceButton>()[3].Click(); }) with { PictureTime = 3 },
        Visit("season", () => { Enter(); Reward(4, 3, 43, 155); }) with { PictureTime = 3.4f, FrameInterval = 0.2f },
        Visit("season-down", () => { Enter(); Reward(0, 1, 6, 55); }) with { PictureTime = 3.4f },
        Visit("turns", () => { Enter(); Ladder.BuyTurn(); }),
        Visit("rules", () => { Enter(); Ladder.OpenNotice(); }),
        Visit("shut", () => { Begin(); Ladder.GetTimeEnd((int)ErrorCode.Maintain, season: null); }),
        Visit("waiting", () => { Begin(); PopupManager.Instance.OpenWaiting(UtilityGame.Waiting); }),
    ];

    static ControlUILadder Ladder => PanelController.Instance!.GetPanelControl<ControlUILadder>(TypeWindowInMainMenu.Ladder)!;
    /// <summary>
    /// Searches hidden objects too, since the board is filled before its window is opened.
    /// </summary>
    static ControlLadderLeaderBoard Board => Stage.Current.FindAll<ControlLadderLeaderBoard>(hidden: true)[0];
    /// <summary>
    /// Read anew at each use, so it has to be called after Menus.Open has made a player.
    /// </summary>
    static DataPlayer Hero => GameManager.Instance.currentDataPlayer!;
    static T First<T>() where T : class => Stage.Current.FindAll<T>().First();

    static Exhibit Visit(string name, Action then, int won = 60) => new("ladder-played/" + name, () =>
    {
        Menus.Open(won, 2);
        new SceneObject("server").Add<ServerManager>();
        Hero.namePVP = "Inka [T]";
        // The same number as ss in the answer that Enter gives.
        Hero.lastSeasonLadder = 8;
        Hero.numTurnBattleLadder = 17;
        Menus.WhenOpen(then);
    }) { PictureTime = 2 };

    static void Begin() => PanelController.Instance!.OpenPopupAndKeepParent(TypeWindowInMainMenu.Ladder);

    /// <summary>Opens the Ladder with a group that is already stored, so that no server is needed.</summary>
    static void Enter(int wins = 26, bool isRunning = true)
    {
        Begin();
        // The ids run from r801 to r850. With 26 wins ldid takes the first 26, up to r826, and
        // with 0 it is empty; more than 50 would throw.
        var ids = Enumerable.Range(1, 50).Select(i => $"r8{i:00}").ToList();
        var group = new AllDataGroupMem { pdt = new() { id = "me", wi = wins, rk = 3, wa = 1, tw = 140, poh = 52_000, poch = 900 }, lbid = ids,
            ldid = ids[..wins] };
        var settings = Stage.Current.Service<Settings>();
        // Both keys end with the selected slot, so the player has to exist by now. The group and
        // the time of its storing must be written before GetTimeEnd is called, which then finds
        // them instead of asking a server.
        settings.SetText(UtilityGame.KeyGroupLadder + GameManager.Instance.selectedSlotId, StringCompressor.CompressString(Record.Write(group)));
        settings.SetRecord(UtilityGame.KeyTimeGetGroupDataLadder + GameManager.Instance.selectedSlotId, new TimeInGame(Time.LocalNow));
        // Read as year to second, ts is by default earlier than ti. With isRunning false it is 4
        // hours, 14 minutes and 40 seconds later than ti, which gives "group-early" its state.
        Ladder.GetTimeEnd(Success,
            new() { er = Success, ss = 8, ts = isRunning ? "20270519000000" : "20270520070000", te = "20270522000000", ti = "20270520024520" });
    }

    static void Give(int points) => ResourcesUtil.Instance.AddResource(TypeResources.Resources, (int)TypeResourcesValue.LadderPoint, points, save: true);

    static void Reward(int now, int before, int wins, int points)
    {
        PanelController.Instance!.OpenPopupAndKeepParent(LadderReward);
        PanelController.Instance.GetPanelControl<ControlUILadderReward>(LadderReward)!.UpdateInfo(now, before, wins, 7, 8, new(2027, 5, 19), new(2027, 5, 22),
            points);
    }

    static DataLeaderBoardTabResult CreateLeaderboards(int above)
    {
        var names = ObjectDataManager.Instance.generalGameData.allName;
        // Makes 50 rows whose scores fall by step, for example from 984,000 to 136,300 with a step
        // of 17,300; most must exceed 49 steps to stay positive. The factors 7 and 11 mix first
        // and last names, and the remainder keeps the index inside the lists. With above = 3, rk
        // is 6 for rows 0 to 19, 5 for rows 20 to 39 and 4 after that; with above = 0 it stays 3.
        DataLeaderBoardTab Tab(int most, int step) => new()
        {
            dt = [.. Enumerable.Range(0, 50).Select(i => new LadderDataJsonLadder
            {
                id = $"n{i}", na = $"{names.firstName[i * 7 % names.firstName.Count]} {names.lastName[i * 11 % names.lastName.Count]}", lv = 300 - i * 3,
                rk = 3 + above - i / 20 * Math.Min(above, 1),
                poh = most - i * step, tw = most - i * step, poch = most - i * step, wi = 40 - i / 2, h = i * 3 % 5,
            })],
            dtl = new() { rk = 2 + above, poh = most, poch = 1500, wi = 20 },
        };
        return new() { bpl = Tab(984_000, 17_300), wll = Tab(390, 5), bpcl = Tab(32_000, 500) };
    }
}
