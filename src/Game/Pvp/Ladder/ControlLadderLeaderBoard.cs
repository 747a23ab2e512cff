using Krelo.Engine;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Pvp;

/// <summary>The values by which the best players of a season are ranked.</summary>
public enum LeaderBoardTab { BattlePointChange, Win, BattlePoint }

/// <summary>The leaderboards of the season, with an estimate of the player's own place.</summary>
public sealed class ControlLadderLeaderBoard : Component, ILocalized
{
    /// <summary>For the estimate: number of players per rank, number of listed players, and the largest difference of ranks that counts.</summary>
    const int PlayersPerRank = 10_000, ListedPlayers = 50, MaxRankGap = 30;

    /// <summary>In the order of the tabs.</summary>
    static readonly LeaderBoardTab[] tabs = [LeaderBoardTab.BattlePoint, LeaderBoardTab.Win, LeaderBoardTab.BattlePointChange];

    readonly Dictionary<LeaderBoardTab, int> playerRank = [];
    DataLeaderBoardTabResult? allGroupDataLadder;
    /// <summary>The season of the loaded leaderboards.</summary>
    int season;
    bool isAsking;

    public ControlUILadder Ladder { get; set; } = null!;
    public LeaderBoardTab currentTab { get; private set; } = LeaderBoardTab.BattlePoint;

    LadderLeadersView View => Get<LadderLeadersView>()!;
    static DataPlayer Hero => GameManager.Instance.currentDataPlayer!;

    protected override void OnCreate() => View.Measures.Changed += tab =>
    {
        currentTab = tabs[tab];
        Show();
    };

    void ILocalized.OnLocalize() => Show();

    /// <summary>Loads the leaderboards once per visit and season, or again after a failure.</summary>
    protected override void OnEnable()
    {
        if (allGroupDataLadder != null && season == Ladder.currentSession || isAsking || ServerManager.Instance is not { } server)
            return;
        isAsking = true;
        View.ShowServerStatus(UtilityGame.Waiting, isLoading: true);
        server.ModuleLadder.GetLeaderBoardLadder(FillData);
        AnalyticManager.Instance.LogEventUserBehaviour(FireBaseManager.Instance.EventOpenLeaderBoardLadder, Hero.lastSeasonLadder);
    }

    public void FillData(int code, DataLeaderBoardTabResult? data)
    {
        isAsking = false;
        if (IsDestroyed) return;
        if (data == null)
        {
            if (!IsActive) return;                         // the page was closed meanwhile
            Ladder.OpenMain();
            ServerManager.Instance?.GetErrorCode(code);
            return;
        }
        allGroupDataLadder = data;
        season = Ladder.currentSession;
        GetPlayerRank(data, Ladder.DataLadderPlayer ?? new(), Hero.GetPVPId());
        Show();
    }

    // ---- estimated place of the player

    void GetPlayerRank(DataLeaderBoardTabResult data, DataLadderOfPlayer mine, string id)
    {
        playerRank.Clear();
        StorePlace(LeaderBoardTab.BattlePoint, data.bpl, EstimatePlace(data.bpl, mine.rk, last => last.poh - mine.poh), id);
        StorePlace(LeaderBoardTab.Win, data.wll, EstimatePlace(data.wll, mine.rk, last => last.wi - mine.tw), id);
        StorePlace(LeaderBoardTab.BattlePointChange, data.bpcl, data.bpcl.dtl is { } least && mine.poch < least.poch ? least.poch - mine.poch + ListedPlayers : null, id);
    }

    /// <summary>Stores the player's place, counted from 0: the estimate, or his row in the list.</summary>
    void StorePlace(LeaderBoardTab tab, DataLeaderBoardTab list, int? guess, string id)
    {
        int place = guess ?? Array.FindIndex(list.dt, row => row.id == id);
        if (place < 0) return;
        playerRank[tab] = place;
        if (guess == null) list.dt[place].na = Hero.namePVP;
    }

    /// <summary>Estimates the place of a player whose rank is below that of the last listed one; else returns null.</summary>
    internal static int? EstimatePlace(DataLeaderBoardTab list, int step, Func<LadderDataJsonLadder, int> lead)
    {
        if (list.dtl is not { } last || last.rk <= step) return null;
        int gap = Math.Clamp(last.rk - step, 0, MaxRankGap), behind = lead(last), rest = behind / PlayersPerRank;
        while (behind <= -PlayersPerRank && rest < -PlayersPerRank * gap) { behind = rest; rest /= PlayersPerRank; }
        return PlayersPerRank * gap + rest + ListedPlayers;
    }

    /// <summary>Rounds a high place, which is only an estimate.</summary>
    internal static string Shorten(int place) => place > PlayersPerRank ? "10K+" : place >= 1000 ? $"{place / 1000}K+" : $"{place}";

    // ---- content

    DataLeaderBoardTab CurrentData => currentTab switch
    {
        LeaderBoardTab.BattlePointChange => allGroupDataLadder!.bpcl,
        LeaderBoardTab.Win => allGroupDataLadder!.wll,
        _ => allGroupDataLadder!.bpl,
    };

    string Value(int power, int wins, int change) =>
        UtilityGame.ConvertKMT((long)(currentTab switch { LeaderBoardTab.BattlePointChange => change, LeaderBoardTab.Win => wins, _ => power }));

    void Show()
    {
        if (allGroupDataLadder == null || Ladder.DataLadderPlayer is not { } mine) return;
        var id = Hero.GetPVPId();
        var rows = CurrentData.dt;
        bool isListed = Array.Exists(rows, row => row.id == id);
        View.Show([.. rows.Select((row, i) =>
            Line(i + 1, row.na, row.rk, row.lv, Value(row.poh, row.tw, row.poch)) with { Hero = row.h, IsMine = row.id == id, Id = row.id })],
            isListed ? null : Line(0, Hero.namePVP, mine.rk, Hero.Level, Value(mine.poh, mine.tw, mine.poch)) with
            {
                Hero = GameManager.Instance.selectedHeroId,
                IsMine = true,
                PlaceText = playerRank.TryGetValue(currentTab, out int place) ? Shorten(place + 1) : "...",
            });
    }

    static RankEntry Line(int place, string name, int step, int level, string value) =>
        new(place, name, LadderSteps.NameOf(step), value) { Line = UtilityGame.Format(Localize.GetLocalizedString("level_number"), level + 1) };
}
