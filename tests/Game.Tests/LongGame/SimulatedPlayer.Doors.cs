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
    const int TeaForTreats = 30;

    readonly Queue<Func<bool>> treats = [];

    static ModeManager Modes => ModeManager.Instance;

    /// <summary>Plans the other modes of an evening in random order, and goes shopping.</summary>
    void Plan()
    {
        treats.Clear();
        Func<bool>[] all = [Raid, Climb, Night, Duel, Raid, Theatre, Climb, Sweep];
        mood.Shuffle(all);
        foreach (var treat in all) treats.Enqueue(treat);
        GoShopping();
    }

    bool Raid()
    {
        if (!Modes.CanUnlockRaidMode || Tea < TeaForTreats) return false;
        int raid = mood.Next(Maps.NumberRaid);
        var rooms = Maps.listRaidMap[raid].listMapState;
        int room = rooms.FindLastIndex(row => Hero.Level >= row.levelRequier - 1 && Hub.GetBattlePoint() >= row.battleP * Dares);
        if (room < 0 || Hub.dataPlayerCreated.TurnRaid[raid] < 1) return false;
        Open(Mode);
        Menu.GetPanelControl<ControlUIMode>(Mode)!.ButtonPlayOnClickRaidMode(raid);
        RunFor(0.5f);
        Attend();
        Menu.GetPanelControl<ControlUIRaidInfo>(PopupRaidInfo)!.Play(room);
        if (stage.Find<FullBagView>() != null)
        {
            Diary.Did("**no room in the bag**");
            GoHome();
            return false;
        }
        Diary.Did($"raid {raid + 1}-{room + 1}{(Fight() ? "" : " lost")}");
        return true;
    }

    bool Night() => Visit(Modes is { CanUnlockSurvivalMode: true, CanPlaySurvivalMode: true }, "night", view => view.PlayNight);
    bool Theatre() => Visit(Modes is { CanUnlockTrickMode: true, CanPlayTrickMode: true }, "theatre", view => view.PlayTheatre);

    bool Visit(bool isOpen, string name, Func<ModeChooserView, Button> door)
    {
        if (!isOpen || Tea < TeaForTreats) return false;
        Open(Mode);
        door(stage.Find<ModeChooserView>()!).Click();
        RunFor(0.5f);
        Attend();
        stage.Find<ModeRequestView>()!.Play.Click();
        RunFor(0.5f);
        if (!Popups.IsAllPopupClose) Attend();             // the offer of free power-ups
        Fight(2400);
        Diary.Did(name);
        return true;
    }

    // ---- duels

    bool Duel()
    {
        if (!Modes.CanPlayPVPMode || Tea < TeaForTreats || !Enter(PVPMainMenu)) return false;
        var house = Menu.GetPanelControl<ControlUIPVPMainMenu>(PVPMainMenu)!;
        house.OnClickFind();
        Until(() => house.typePopup == TypePVPPopup.Vs && !house.controlFinding.Object.IsShown, "a rival");
        if (mood.Next(2) == 0) house.controlVs.AddBetGold();
        RunFor(1);
        house.OnClickFight();
        return Meet("duel");
    }

    bool Climb()
    {
        if (!Modes.CanPlayLadder || Hero.NumberTurnLadderAvailable < 1 || !Enter(Ladder)) return false;
        var ladder = Menu.GetPanelControl<ControlUILadder>(Ladder)!;
        var group = ladder.groupInfo;
        int rival = group.data!.ldtu.FindIndex(member => !group.IsDefeated(member) && member.dt.po < Hub.GetBattlePoint());
        if (rival < 0 || ladder.cooldownTimeEnd < 60) return false;
        ladder.SelectRowDashboard(rival, rival);
        RunFor(0.5f);
        ladder.FightClick();
        return Meet("Ladder");
    }

    bool Meet(string name)
    {
        Until(() => ManagerModeBase.Instance is ManagerPVPMode { isStarted: true }, "the duel");
        float share = (float)Hub.GetBattlePoint(DataSceneManager.Instance.dataEnemy!) / Hub.GetBattlePoint();
        bool isWon = Fight();
        seen.Duels++;
        if (isWon) seen.DuelsWon++;
        Diary.Did($"{name} {(isWon ? "won" : "lost")} against {share:0%}");
        return true;
    }

    /// <summary>Opens a window for duels, and logs in and enters a name if required.</summary>
    bool Enter(TypeWindowInMainMenu door)
    {
        for (int tries = 0; tries < 8; tries++)
        {
            Menu.GetPanelControl<IChecksFirst>(door)!.CheckToOpen();
            for (int answers = 0; answers < 6; answers++)
            {
                Until(() => !Popups.controlUIWaiting.IsWaiting && stage.Service<Web>().PendingRequests == 0, "an answer");
                RunFor(0.6f);
                Attend();
                if (Menu.currentWindow == door) return true;
                if (Menu.currentWindow == Login) stage.Find<AccountView>()!.Login.Click();
                else if (Menu.currentWindow == InputNamePVP && stage.Find<DuelNameView>() is { } sheet)
                {
                    sheet.Name.Text = $"{Hero.Name!.Split(' ')[0]} {seed}{Hub.selectedSlotId}";
                    sheet.Confirm.Click();
                }
                else break;
            }
            GoHome();
        }
        Complain($"He isn't let into {door}.");
        return false;
    }
}
