/*
 * Plays modes other than ordinary campaign fights. PlanEvening fills plannedModes with shuffled
 * methods, and PlayMatch now and then takes one out and calls it. A result of false means that
 * nothing was played, and PlayMatch then falls back to a campaign stage. Cheap checks such as
 * stamina or turns come before any window is opened; the match itself is left to Fight, which ends
 * in the main menu.
 */
using Krelo.Charms;
using Krelo.Engine;
using Krelo.Menu;
using Krelo.Modes;
using Krelo.Pvp;
using Krelo.Ui;
using static Krelo.Ui.TypeWindowInMainMenu;

namespace Krelo.Tests.LongGame;

// Other modes: raids, survival (Long Night), tricks (Lantern Theatre), duels and the ladder.
sealed partial class SimulatedPlayer
{
    /// <summary>Stamina that must be left for other modes than the campaign.</summary>
    const int StaminaForSideModes = 30;

    readonly Queue<Func<bool>> plannedModes = [];

    static ModeManager Modes => ModeManager.Instance;

    /// <summary>Plans the other modes of an evening in random order, and goes shopping.</summary>
    void PlanEvening()
    {
        // Drops what was left over from the last plan. An entry is taken out before it is called,
        // so one that returns false isn't tried again; Raid and PlayLadder are listed twice for
        // two chances each.
        plannedModes.Clear();
        Func<bool>[] all = [Raid, PlayLadder, Night, Duel, Raid, Theatre, PlayLadder, Sweep];
        random.Shuffle(all);
        foreach (var treat in all) plannedModes.Enqueue(treat);
        GoShopping();
    }

    bool Raid()
    {
        if (!Modes.CanUnlockRaidMode || Stamina < StaminaForSideModes) return false;
        int raid = random.Next(Maps.NumberRaid);
        var rooms = Maps.listRaidMap[raid].listMapState;
        // The last room that fits: one level short and 75 % of its power are enough. A room with
        // levelRequier 10 and battleP 1000 thus takes a hero of level 9 with 750 points. -1 means
        // that none fits.
        int room = rooms.FindLastIndex(row => Hero.Level >= row.levelRequier - 1 && Hub.GetBattlePoint() >= row.battleP * MinNewShare);
        if (room < 0 || Hub.dataPlayerCreated.TurnRaid[raid] < 1) return false;
        Open(Mode);
        Menu.GetPanelControl<ControlUIMode>(Mode)!.ButtonPlayOnClickRaidMode(raid);
        RunFor(0.5f);
        HandlePopups();
        Menu.GetPanelControl<ControlUIRaidInfo>(PopupRaidInfo)!.Play(room);
        if (stage.Find<FullBagView>() != null)
        {
            Diary.AddAction("**no room in the bag**");
            GoHome();
            return false;
        }
        // The fight is played while this text is built, since Fight is called inside it.
        Diary.AddAction($"raid {raid + 1}-{room + 1}{(Fight() ? "" : " lost")}");
        return true;
    }

    bool Night() => Visit(Modes is { CanUnlockSurvivalMode: true, CanPlaySurvivalMode: true }, "night", view => view.PlaySurvival);
    bool Theatre() => Visit(Modes is { CanUnlockTrickMode: true, CanPlayTrickMode: true }, "theatre", view => view.PlayTheatre);

    bool Visit(bool isOpen, string name, Func<ModeChooserView, Button> window)
    {
        if (!isOpen || Stamina < StaminaForSideModes) return false;
        Open(Mode);
        window(stage.Find<ModeChooserView>()!).Click();
        RunFor(0.5f);
        HandlePopups();
        stage.Find<ModeRequestView>()!.Play.Click();
        RunFor(0.5f);
        if (!Popups.IsAllPopupClose) HandlePopups();             // the offer of free power-ups
        // Allows 2400 seconds instead of the default 1500. The result is ignored, so a lost visit
        // counts as played too.
        Fight(2400);
        Diary.AddAction(name);
        return true;
    }

    // ---- duels

    bool Duel()
    {
        // Enter comes last because it opens windows; the other conditions only read state.
        if (!Modes.CanPlayPVPMode || Stamina < StaminaForSideModes || !Enter(PVPMainMenu))
            return false;
        var house = Menu.GetPanelControl<ControlUIPVPMainMenu>(PVPMainMenu)!;
        house.OnClickFind();
        Until(() => house.typePopup == TypePVPPopup.Vs && !house.controlFinding.Object.IsShown, "a rival");
        if (random.Next(2) == 0) house.controlVs.AddBetGold();
        RunFor(1);
        house.OnClickFight();
        return FightRival("duel");
    }

    bool PlayLadder()
    {
        if (!Modes.CanPlayLadder || Hero.NumberTurnLadderAvailable < 1 || !Enter(Ladder)) return false;
        var ladder = Menu.GetPanelControl<ControlUILadder>(Ladder)!;
        var group = ladder.groupInfo;
        int rival = group.data!.ldtu.FindIndex(member => !group.IsDefeated(member) && member.dt.po < Hub.GetBattlePoint());
        if (rival < 0 || ladder.cooldownTimeEnd < 60) return false;
        ladder.SelectRowDashboard(rival, rival);
        RunFor(0.5f);
        ladder.FightClick();
        return FightRival("Ladder");
    }

    bool FightRival(string name)
    {
        Until(() => ManagerModeBase.Instance is ManagerPVPMode { isStarted: true }, "the duel");
        // Taken before Fight, which leaves the match. It is the rival's power relative to the
        // hero's: 1200 against 1000 is written as 120%.
        float share = (float)Hub.GetBattlePoint(DataSceneManager.Instance.dataEnemy!) / Hub.GetBattlePoint();
        bool isWon = Fight();
        seen.Duels++;
        if (isWon) seen.DuelsWon++;
        Diary.AddAction($"{name} {(isWon ? "won" : "lost")} against {share:0%}");
        return true;
    }

    /// <summary>Opens a window for duels, and logs in and enters a name if required.</summary>
    bool Enter(TypeWindowInMainMenu window)
    {
        for (int tries = 0; tries < 8; tries++)
        {
            // The login or the name sheet may come up first, so each try answers up to six
            // windows. An unexpected window ends the try, and the next one starts from home.
            Menu.GetPanelControl<IChecksFirst>(window)!.CheckToOpen();
            for (int answers = 0; answers < 6; answers++)
            {
                Until(() => !Popups.controlUIWaiting.IsWaiting && stage.Service<Web>().PendingRequests == 0, "an answer");
                RunFor(0.6f);
                HandlePopups();
                if (Menu.currentWindow == window) return true;
                if (Menu.currentWindow == Login) stage.Find<AccountView>()!.Login.Click();
                else if (Menu.currentWindow == InputNamePVP && stage.Find<DuelNameView>() is { } sheet)
                {
                    // The first word of the hero's name, then seed and slot: "Red Fox" with seed 7
                    // and slot 2 becomes "Red 72".
                    sheet.Name.Text = $"{Hero.Name!.Split(' ')[0]} {seed}{Hub.selectedSlotId}";
                    sheet.Confirm.Click();
                }
                else break;
            }
            GoHome();
        }
        AddProblem($"He isn't let into {window}.");
        return false;
    }
}
