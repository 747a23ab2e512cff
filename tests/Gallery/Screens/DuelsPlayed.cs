/*
 * Shows the duel windows inside the real main menu, with made-up server answers. Visit opens the
 * menu with a player, adds a ServerManager and fills the player's duel record, then leaves the
 * exhibit's action to Menus.WhenOpen. The actions feed answers straight into the menu's duel
 * control, as if a list or a rival had arrived. They share the state of GameManager, which
 * therefore has to be changed before the window that shows it is opened.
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

/// <summary>The windows of duels, opened from the main menu with answers as from a server.</summary>
static class DuelsPlayed
{
    /// <summary>
    /// The waiting exhibit opens the window without going through Open, so no leaderboard is handed
    /// over. The versus exhibits that change bet settings do so before ShowRival.
    /// </summary>
    public static IEnumerable<Exhibit> All =>
    [
        Visit("ways", () => Open(ArenaMode)),
        Visit("ways-early", () => Open(ArenaMode), 20),
        Visit("list", () => Open(PVPMainMenu)),
        Visit("list-waiting", () => PanelController.Instance!.OpenPopupAndCloseParent(PVPMainMenu)) with { PictureTime = 8 },
        Visit("versus", () => ShowRival("Vera Hotsoup")) with { PictureTime = 3 },
        Visit("versus-rude-names", () => ShowRival("[00000000]NOBOD")) with { PictureTime = 3 },
        Visit("versus-no-bets", () => { GameManager.Instance.dataAccount.betData.isEnable = false; ShowRival("Vera Hotsoup"); }) with { PictureTime = 3 },
        Visit("versus-early", () => { ObjectDataManager.Instance.dataCreatePlayer.betUnlockLevel = 70; ShowRival("Vera Hotsoup"); }) with { PictureTime = 3 },
        Visit("versus-bet", () =>
            { ShowRival("Vera Hotsoup"); for (int i = 0; i < 40; i++) { DuelMenu.controlVs.AddBetGold(); DuelMenu.controlVs.AddBetSoul(); } }) with { PictureTime = 3 },
        Visit("leave", () => { ShowRival("Vera Hotsoup"); DuelMenu.BackWindow(); }) with { PictureTime = 3 },
        Visit("left", () => { }, left: true),
        Visit("prizes", () => { Open(PVPMainMenu); DuelMenu.RewardPVPOnClick(); }),
        Visit("rules", () => { Open(PVPMainMenu); DuelMenu.RuleOnClick(); }),
        Visit("name", () => PanelController.Instance!.OpenPopupAndCloseParent(InputNamePVP)),
        Visit("week", () =>
        {
            // The times, the bet totals and the rank are all set before the prize window opens on
            // top. Rank 411 is the same as in List.
            Open(PVPMainMenu);
            ServerManager.Instance!.serverTime = new("20261221000000", "20261228000000");
            GameManager.Instance.dataAccount.betData.totalGoldBetWin = 12_500;
            GameManager.Instance.dataAccount.betData.totalSoulBetLose = 6;
            DuelMenu.UpdateRewardPVP(411);
            PanelController.Instance!.OpenPopupAndKeepParent(RewardPVP);
        }),
    ];

    static readonly string[] names = ["Nutmeg Ladder", "Otto Twohats", "Yarrow Halfbrow", "Clove [Big] Sixgeese", "Flint Wetboots", "Hob Underbed",
        "Juno Lateday"];

    /// <summary>
    /// Read anew at each use and never null-checked, so a player must have been created first.
    /// </summary>
    static DataPlayer Record => GameManager.Instance.currentDataPlayer!;
    static ControlUIPVPMainMenu DuelMenu => PanelController.Instance!.GetPanelControl<ControlUIPVPMainMenu>(PVPMainMenu)!;

    /// <param name="left">A duel was left by closing the game.</param>
    static Exhibit Visit(string name, Action then, int won = 60, bool left = false) => new("duels-played/" + name, () =>
    {
        Menus.Open(won, 2);
        new SceneObject("server").Add<ServerManager>();
        Record.namePVP = "Inka [T]";
        GameManager.Instance.dataAccount.betData.isEnable = true;
        ResourcesUtil.Instance.AddResource(TypeResources.Resources, (int)TypeResourcesValue.Gold, 48_200, save: true);
        Record.battleWin = 32;
        Record.battleLose = 20;
        Record.battleStreak = 4;
        Record.EloWeek = 1240;
        // Leaves the traces of a duel that began and did not end. This exhibit's own action is
        // empty, so whatever appears comes from these records alone.
        if (left)
        {
            LeftDuel.Begin("Vera Hotsoup");
            Record.isPlayingBattlePVP = true;
            Record.goldBet = 3000;
        }
        // Comes last, so the action finds the record and the bets already filled.
        Menus.WhenOpen(then);
    }) { PictureTime = 2 };

    static void Open(TypeWindowInMainMenu window)
    {
        if (window == PVPMainMenu)
        {
            // The waiting time and the list are handed over before the window opens, so it has its
            // rows from the start.
            ServerManager.cooldownTime = 187_869;
            DuelMenu.UpdateLeaderboard(List);
        }
        PanelController.Instance!.OpenPopupAndCloseParent(window);
    }

    static LeaderBoardData List
    {
        get
        {
            // Values fall evenly with the place so that the rows look sorted: place 0 has el 2480
            // and lv 260, place 6 has 2102 and 188. The hero h runs through 0, 3, 1, 4, 2 and then
            // starts again.
            var rows = names.Select((name, i) =>
                new BaseUserLeaderBoard { id = $"n{i}", rk = i, na = name, bc = 320 - i * 7, el = 2480 - i * 63, lv = 260 - i * 12, wr = 0.715f - i * 0.009f,
                    h = i * 3 % 5 }).ToArray();
            // The best three are sent a second time, as whole player records written to text and
            // compressed. They take hero, level and name from the rows, so both lists agree. Only
            // the first has an sn other than -1.
            var best = rows.Take(3).Select((row, i) =>
                StringCompressor.CompressString(Engine.Record.Write(new DataPlayerInGamePlay { h = row.h, l = row.lv, n = row.na, w = 60, a = 80,
                    sn = i == 0 ? 7 : -1 }))).ToArray();
            // The answer has seven fixed places instead of a list, so names needs at least seven
            // entries; an eighth would not be shown.
            return new()
            {
                er = (int)ErrorCode.Success, rk = 411, t3 = new() { t0 = best[0], t1 = best[1], t2 = best[2] },
                l7 = new() { l0 = rows[0], l1 = rows[1], l2 = rows[2], l3 = rows[3], l4 = rows[4], l5 = rows[5], l6 = rows[6] },
            };
        }
    }

    static void ShowRival(string name)
    {
        Open(PVPMainMenu);
        // Passes in a bot with the given name as the result of a search, so no search takes place.
        // The window was opened just before, because the entrance is played on its lobby view.
        DuelMenu.OnSearchingSuccess(GameManager.Instance.GetBotFindMatching(name));
        DuelMenu.Get<DuelLobbyView>()!.Versus.PlayEntrance();
    }
}
