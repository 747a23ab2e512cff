using Krelo.Data;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Pvp;

// Opening the Ladder: loads the season, pays the reward of the last one, then loads the group.
public sealed partial class ControlUILadder
{
    /// <summary>How often the hero is sent to a server that doesn't know him.</summary>
    const int Attempts = 3;
    const string KeySeasonBegun = "LadderSeasonBegun";

    int attempts;
    /// <summary>End of the countdown.</summary>
    DateTime countdownEnd;
    double seasonSeconds = 1;
    /// <summary>Shows the reward of the last season, which is paid already. Null if there is nothing to show.</summary>
    Action? unseenReward;

    /// <summary>Seconds until the season ends, and until the next one starts; -1 if that isn't counted.</summary>
    public int cooldownTimeEnd { get; private set; } = -1;
    public int cooldownTimeStart { get; private set; } = -1;
    /// <summary>Number of the season; -1 before it is known.</summary>
    public int currentSession { get; private set; } = -1;

    Settings Settings => Stage.Service<Settings>();
    static ServerModuleLadder? Server => ServerManager.Instance?.ModuleLadder;

    public void CheckToOpen() => Calculator();

    public void Calculator() =>
        EntryRequirements.Check(ModeManager.Instance.RequireLevelToUnlockLadder, CheckToOpen, name => name.isOpenLadder = true, StartPlayMode);

    /// <summary>Starts to load the Ladder. The waiting popup is open already, and closes with the last answer.</summary>
    public void StartPlayMode()
    {
        isReady = false;
        attempts = 0;
        Settings.Remove(UtilityGame.KeyTimeGetGroupDataLadder + Hub.selectedSlotId);       // a friend may have joined meanwhile
        Controller?.OpenPopupAndKeepParent(windowType);
        if (Hero.countDataBuyShopLadder.Count == 0) ResetSeasonData();
        bool isKnown = cooldownTimeStart >= 1 || cooldownTimeEnd >= 1 && Hero.lastSeasonLadder == currentSession;
        if (isKnown) AskGroup();
        else if (Server is { } server) server.GetTimeEndLadder(GetTimeEnd);
        else CloseWithError(ErrorCode.Disconnect);
        FillTurn();
        OpenMain();
    }

    /// <summary>Resets what belongs to a season: the purchases in the shop, and the stored group.</summary>
    void ResetSeasonData()
    {
        Settings.Remove(UtilityGame.KeyTimeGetGroupDataLadder + Hub.selectedSlotId);
        Settings.Remove(UtilityGame.KeySaveBotLadderData + Hub.selectedSlotId);
        Hero.countDataBuyShopLadder = [.. new int[ObjectDataManager.Instance.generalGameData.listDataLadderShop.Count]];
        Hub.SaveDataPlayer();
    }

    /// <summary>Closes the Ladder, and shows why it can't be opened.</summary>
    void CloseWithError(ErrorCode code, string? why = null)
    {
        isReady = false;
        Controller?.CloseToNonePopup();
        if (why != null) Popups.CloseWaiting(() => Popups.OpenNotification(why, actionClose: ShowReward));
        else
        {
            ServerManager.Instance?.GetErrorCode((int)code);
            Popups.CloseWaiting(ShowReward);
        }
    }

    // ---- season

    public void GetTimeEnd(int code, TimeAndSesionLadder? season)
    {
        if (HasLeft()) return;
        if (season == null)
        {
            CloseWithError((ErrorCode)code, code == (int)ErrorCode.Maintain ? UtilityGame.ServerMaintain : UtilityGame.DisconnectServer);
            return;
        }
        var start = UtilityGame.ConvertStringTime(season.ts!);
        var end = UtilityGame.ConvertStringTime(season.te!);
        var now = UtilityGame.ConvertStringTime(season.ti!);
        currentSession = season.ss;
        seasonSeconds = Math.Max(1, (end - start).TotalSeconds);
        CancelTimer(nameof(CountDownTimeToEnd));
        CancelTimer(nameof(CountDownTimeToStart));
        if (now >= start)
        {
            cooldownTimeEnd = (int)(end - now).TotalSeconds;
            cooldownTimeStart = -1;
            countdownEnd = end;
            After(1, CountDownTimeToEnd, every: 1);
        }
        else
        {
            cooldownTimeEnd = -1;
            cooldownTimeStart = (int)(start - now).TotalSeconds;
            countdownEnd = start;
            After(1, CountDownTimeToStart, every: 1);
        }
        ShowTime();
        CountSeason();
        if (currentSession == Hero.lastSeasonLadder || cooldownTimeEnd < 1) AskGroup();
        else StartNewSeason(currentSession, start, end);
    }

    /// <summary>Starts a new count of wins for each season.</summary>
    void CountSeason()
    {
        var wins = Hub.dataAccount.dataEventLadder;
        if (wins.currentLadderSeason >= currentSession) return;
        wins.currentLadderSeason = currentSession;
        wins.winLadder.Add(0);
        Hub.SaveDataAccount();
    }

    void ShowTime() => view.ShowSeason(TimeSpan.FromSeconds(Math.Max(0, Math.Max(cooldownTimeEnd, cooldownTimeStart))), isRunning: cooldownTimeStart < 0);

    int Count(int left) => Math.Max(-1, ServerManager.CountDown(left, countdownEnd));

    void CountDownTimeToEnd()
    {
        cooldownTimeEnd = Count(cooldownTimeEnd);
        ShowTime();
        if (cooldownTimeEnd < 0) EndCount(nameof(CountDownTimeToEnd), "season_has_ended");
    }

    void CountDownTimeToStart()
    {
        cooldownTimeStart = Count(cooldownTimeStart);
        ShowTime();
        if (cooldownTimeStart < 0) EndCount(nameof(CountDownTimeToStart), "new_season_started");
    }

    void EndCount(string timer, string words)
    {
        CancelTimer(timer);
        if (!IsOpened) return;
        isReady = false;
        Controller?.CloseToNonePopup();
        Popups.OpenNotification(Text(words));
    }

    public static string getHoursString(int totalSecond) =>
        UtilityGame.Format("{0:00}h {1:00}m {2:00}s", totalSecond / 3600, totalSecond % 3600 / 60, totalSecond % 60);

    // ---- new season

    /// <summary>Resets shop and group once per season, even if the reward must be requested several times.</summary>
    void StartNewSeason(int season, DateTime timeStart, DateTime timeEnd)
    {
        var begun = KeySeasonBegun + Hub.selectedSlotId;
        if (Settings.GetInt(begun) != season)
        {
            ResetSeasonData();
            Settings.SetInt(begun, season);
        }
        GetRewardsLastSeason(season, timeStart, timeEnd);
    }

    void GetRewardsLastSeason(int season, DateTime timeStart, DateTime timeEnd)
    {
        var hero = Hero;
        Server!.GetRewardedLadder(hero.GetPVPId(), (code, text) => TakeReward(hero, code, text, season, timeStart, timeEnd), PaidBefore(hero, season));
    }

    /// <summary>Returns the number of the season up to which the player was paid. A number beyond the current season comes from another server or a wrong
    /// clock.</summary>
    static int PaidBefore(DataPlayer hero, int season) =>
        Math.Min(PaidRewards.PaidUntil(PaidRewards.Season, hero.GetPVPId(), hero.lastSeasonLadder > season ? 0 : hero.lastSeasonLadder), season);

    void TakeReward(DataPlayer hero, int code, string? text, int season, DateTime timeStart, DateTime timeEnd)
    {
        PlayerRewardLadder? reward = null;
        bool isDue = code == (int)ErrorCode.Success && Record.TryRead<PlayerRewardLadder>(text ?? "", out reward) && reward.lsr >= PaidBefore(hero, season);
        if (isDue)
        {
            GrantReward(hero, reward!, season);                 // even if the player has left the Ladder
            unseenReward = () => Show(reward!, season, timeStart, timeEnd);
        }
        if (HasLeft()) return;
        if (code == (int)ErrorCode.Disconnect || code == (int)ErrorCode.Success && reward == null)
        {
            CloseWithError(ErrorCode.Disconnect, UtilityGame.DisconnectServer);
            return;
        }
        if (!isDue && (ErrorCode)code is ErrorCode.Success or ErrorCode.Server_User_Not_Exist or ErrorCode.Normal_Error)
        {
            StoreSeason(Hero, season);
            Hub.SaveDataPlayer();
        }
        if (code is (int)ErrorCode.Success or (int)ErrorCode.Server_User_Not_Exist) LogEvent(FireBaseManager.Instance.EventJoinLadderSeason, season);
        AskGroup();
    }

    /// <summary>Credits the reward, and saves it together with the note that it was paid, so that it isn't paid twice.</summary>
    static void GrantReward(DataPlayer hero, PlayerRewardLadder reward, int season)
    {
        ResourcesUtil.Instance.AddResource(TypeResources.Resources, (int)TypeResourcesValue.LadderPoint, Math.Max(0, reward.lp), save: false);
        hero.numTurnBattleLadderBuyOnSeason = 0;
        StoreSeason(hero, season);
        Hub.SaveDataToLocalAllSlot();                      // another hero may be selected by now
    }

    static void StoreSeason(DataPlayer hero, int season)
    {
        hero.lastSeasonLadder = season;
        PaidRewards.SetPaid(PaidRewards.Season, hero.GetPVPId(), season);
    }

    void Show(PlayerRewardLadder reward, int season, DateTime timeStart, DateTime timeEnd)
    {
        Controller?.OpenPopupAndKeepParent(TypeWindowInMainMenu.LadderReward);
        Controller?.GetPanelControl<ControlUILadderReward>(TypeWindowInMainMenu.LadderReward)?.UpdateInfo(reward.cr, reward.lrr, reward.lw, reward.lsr, season,
            timeStart, timeEnd, reward.lp);
    }

    void ShowReward()
    {
        var show = unseenReward;
        unseenReward = null;
        if (!IsDestroyed) show?.Invoke();
    }

    // ---- group

    void AskGroup()
    {
        if (Server is { } server) server.GetGroupData(Hero.GetPVPId(), currentSession, FillDataGroup);
        else CloseWithError(ErrorCode.Disconnect);
    }

    /// <summary>Returns true if the player has left the Ladder, and closes the waiting popup then.</summary>
    bool HasLeft()
    {
        if (!IsDestroyed && Controller?.currentWindow == windowType) return false;
        Popups.CloseWaiting();
        return true;
    }

    void FillDataGroup(int code, AllDataGroupMem? group)
    {
        if (HasLeft()) return;
        if (group != null)
        {
            isReady = true;
            groupInfo.FillData(group, seasonShare: cooldownTimeEnd < 0 ? 0 : 1 - cooldownTimeEnd / seasonSeconds);
            FillTurn();
            FillRightInfo();
            Open();
            Popups.CloseWaiting(ShowReward);
        }
        else if (code == (int)ErrorCode.Server_User_Not_Exist && attempts++ < Attempts) SendHero();
        else if (code == (int)ErrorCode.Maintain && cooldownTimeStart >= 1)
            CloseWithError(ErrorCode.Maintain, $"{Text("new_season_start_in")} {getHoursString(cooldownTimeStart)}");
        else CloseWithError((ErrorCode)code);
    }

    /// <summary>Sends the hero to a server that doesn't know him, then requests the group again.</summary>
    void SendHero()
    {
        var sender = ControlUpdatePlayerData.Instance;
        sender.ClearOldData();
        sender.UpdatePlayerData(code =>
        {
            if (code == (int)ErrorCode.Success) AskGroup();
            else if (!HasLeft()) CloseWithError((ErrorCode)code);
        });
    }
}
