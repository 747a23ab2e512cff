using Krelo.Ai;
using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Pvp;

/// <summary>The view before a duel: both heroes, the price of another rival, and the bets. From the moment when a rival is shown, leaving him costs
/// points.</summary>
public sealed partial class ControlUIVsPVP : Component, ILocalized
{
    const int DateLength = 8;

    VersusView view = null!;
    /// <summary>True if another rival was requested, who is paid when he is found.</summary>
    bool isFindNext;

    public DataVsPVP myData { get; private set; } = new();
    public DataVsPVP enemyData { get; private set; } = new();
    /// <summary>Price of another rival in souls.</summary>
    public int SoulFindNext { get; private set; }
    /// <summary>Server time for which the price was determined; empty if it isn't known.</summary>
    public string timeServer { get; private set; } = "";

    static GameManager Hub => GameManager.Instance;
    static DataPlayer Record => Hub.currentDataPlayer!;
    static ManagerPVPData pvpDataConfig => ObjectDataManager.Instance.managerPvpData;
    static ResourcesUtil Wallet => ResourcesUtil.Instance;
    static PopupManager Popups => PopupManager.Instance;

    public void Build(VersusView view)
    {
        this.view = view;
        BuildBets();
        foreach (var change in new[] { EventID.ChangeSoul, EventID.ChangeStamina }) this.RegisterListener(change, (_, _) => ShowPrices());
    }

    static bool Has(TypeResourcesValue coin, int amount) => Wallet.CheckResource(TypeResources.Resources, (int)coin, amount);

    // ---- a new rival

    /// <summary>Shows a rival. Returns false, without any change, if his data is invalid.</summary>
    public bool UpdateInfo(FindMatchingData data)
    {
        if (Read(data.dt) is not { } hero) return false;
        hero.n = data.na;
        Record.isPlayingBattlePVP = true;
        LeftDuel.Forget();
        ServerManager.Instance?.ExpectDuel(Record.GetPVPId());
        myData = new() { name = NameOf(Record.namePVP, Record.Level), data = DuelReport.Hero(), elo = Record.EloLifeTime, winRating = Record.WinRating,
            battleCount = Record.BattleCount };
        enemyData = new() { name = NameOf(data.na, data.lv), data = hero, elo = data.el, winRating = data.wr, battleCount = data.bc };
        if (isFindNext) PayFindNext();
        ResetBet();
        UpdateFindNextSoul();
        Hub.SaveDataPlayer();
        Show();
        return true;
    }

    static string NameOf(string name, int level) => $"{name} Lv: {level + 1}";

    static DataPlayerInGamePlay? Read(string packed)
    {
        try { return Engine.Record.Read<DataPlayerInGamePlay>(StringCompressor.DecompressString(packed)).Check(); }
        catch (Exception error)
        {
            Log.Warning($"A rival can't be read: {error.Message}");
            return null;
        }
    }

    void PayFindNext()
    {
        isFindNext = false;
        Wallet.SubResource(TypeResources.Resources, (int)TypeResourcesValue.Soul, SoulFindNext, save: false);
        Record.EloLifeTime -= pvpDataConfig.eloFindNext;
        Record.EloWeek -= pvpDataConfig.eloFindNext;
        myData.elo = Record.EloLifeTime;
        Record.battleStreak = 0;
        Record.numFindNextToday++;
        Hub.SaveDataToLocal();
    }

    // ---- content

    void ILocalized.OnLocalize()
    {
        if (!view.IsActive) return;
        Show();
        UpdateUIBet();
    }

    void Show()
    {
        view.Show(Duellist.Of(myData.data), Duellist.Of(enemyData.data), Record.battleStreak);
        var (mine, theirs) = (StrengthOf(myData.data), StrengthOf(enemyData.data));
        view.Compare(CompareNumbers("points_in_all", myData.elo, enemyData.elo), CompareWins(),
            CompareNumbers("unlock_pvp", myData.battleCount, enemyData.battleCount) with { Better = 0 }, CompareNumbers("attack_word", mine.Attack, theirs.Attack),
            CompareNumbers("defence_word", mine.Defence, theirs.Defence), CompareNumbers("health_word", mine.Health, theirs.Health));
        ShowPrices();
        ShowBets();

        // no share without a duel; else rounded to a share that is possible with this number of duels
        (string, string, string, float) CompareWins()
        {
            float mine = Share(myData), theirs = Share(enemyData);
            return (Text("duels_won"), FormatShare(mine), FormatShare(theirs), float.IsNaN(mine - theirs) ? 0 : mine - theirs);

            static float Share(DataVsPVP one) => one.battleCount < 1 ? float.NaN : MathF.Round(one.winRating * one.battleCount) / one.battleCount;
            static string FormatShare(float share) => float.IsNaN(share) ? "–" : $"{share * 100:0}%";
        }
        static (string Name, string Mine, string Theirs, float Better) CompareNumbers(string key, int mine, int theirs) =>
            (Text(key), UtilityGame.FormatNumber(mine), UtilityGame.FormatNumber(theirs), mine - theirs);
    }

    /// <summary>Returns the stats of a hero as the menu shows them, with the health that he has in a duel.</summary>
    internal static (int Attack, int Defence, int Health) StrengthOf(DataPlayerInGamePlay hero)
    {
        var stats = StatsOf(hero);
        return (stats[StatType.PhysicalDamage], stats[StatType.PhysicalDefense], (int)(stats[StatType.Health] * UtilityGame.MULTI_HEALTH_PVP));
    }

    static Dictionary<StatType, int> StatsOf(DataPlayerInGamePlay hero)
    {
        var record = new DataPlayer { Level = hero.l };
        record.itemWeapon.level = hero.w;
        record.itemArmor.level = hero.a;
        record.itemRing.level = hero.r;
        record.skillData = [.. hero.sl.Chunk(2).Select(skill => new SkillDataPlayer(skill[0] / 100, skill[1], indexSelect: 0, isEquip: true, isSelect: false))];
        return Hub.GetHeroStat(hero.h, record, hero.al)!;
    }

    void ShowPrices()
    {
        view.Fight.SetPrice(TypeResourcesValue.Stamina, ControlUIPVPMainMenu.StaminaNeedPlayPVP,
            Has(TypeResourcesValue.Stamina, ControlUIPVPMainMenu.StaminaNeedPlayPVP));
        if (SoulFindNext == 0) view.Next.SetFree();
        else view.Next.SetPrice(TypeResourcesValue.Soul, SoulFindNext, Has(TypeResourcesValue.Soul, SoulFindNext));
    }

    // ---- searching for another rival

    /// <summary>Updates the price of another rival. The first ones of a day are free, then each costs more, up to the last price of the list.</summary>
    public void UpdateFindNextSoul() => ServerManager.Instance?.GetTime(time =>
    {
        if (IsDestroyed) return;
        timeServer = time;
        if (time == "") return;
        // server times begin with year, month and day
        bool isToday = Record.timeLastFindNext is { } last && time.Length >= DateLength && last.StartsWith(time[..DateLength]);
        if (!isToday || Record.numFindNextToday < 1) Record.numFindNextToday = 1;
        var prices = pvpDataConfig.listSoulNextFind;
        SoulFindNext = prices.Count == 0 ? 0 : prices[Math.Min(Record.numFindNextToday, prices.Count) - 1];
        Record.timeLastFindNext = time;
        Hub.SaveDataPlayer();
        ShowPrices();
    });

    /// <summary>Notes that the next rival must be paid. If the price isn't known yet, it is requested, and the method returns false.</summary>
    public bool OnFindNext(Action again)
    {
        if (timeServer != "") return isFindNext = true;
        UpdateFindNextSoul();
        Popups.OpenNotification(UtilityGame.DisconnectServer, again, isYesNo: true);
        return false;
    }

    /// <summary>Called when no rival was found, so that nothing is paid.</summary>
    public void ForgetFindNext() => isFindNext = false;

    // ---- starting and leaving

    public void StartPlayPVP()
    {
        Record.isPlayedPVP = true;
        Hub.SaveDataToLocal();                             // includes the bets: the duel counts from now on
        int arena = RandNumber.Random(0, ManagerPVPMode.countMapRandom);
        // rivals have about the player's points; a friend may have any, and plays as well as the player
        DataSceneManager.Instance.SaveDataPVP(arena, enemyData.data, PlayerAttackPlayerAI.PracticeOf(myData.elo), goldBet, soulBet);
        FightingControlMode.Enter();
    }

    /// <summary>Asks first, because leaving a rival costs points.</summary>
    public void OnClickBackVs(Action leave) => Popups.OpenNotification(UtilityGame.Format(UtilityGame.VsQuit, pvpDataConfig.eloQuit), () =>
    {
        leave();
        Record.isPlayingBattlePVP = false;
        Record.EloLifeTime -= pvpDataConfig.eloQuit;
        Record.EloWeek -= pvpDataConfig.eloQuit;
        Hub.SaveDataPlayer();
    }, isYesNo: true);
}
