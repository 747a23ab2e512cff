/*
 * Holds the gold and soul bets for the coming duel and keeps them within limits. ResetBet needs
 * myData and enemyData of the new rival, sets both bets to zero and derives the limits; the
 * buttons then move the bets step by step. Every change ends in UpdateUIBet, which also copies the
 * bets to the player's record. ShowBets decides separately whether the player sees the dials, a
 * note or nothing.
 */
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Pvp;

// Bets. Their limits are higher for the weaker hero.
public sealed partial class ControlUIVsPVP
{
    int maxGold, maxSoul, goldBet, soulBet;

    static DataCreatePlayer Player => Hub.dataPlayerCreated;
    static UserBetData Bets => Hub.dataAccount.betData;
    /// <summary>
    /// Compared with Lv + 1, because hero levels are stored from 0: an unlock level of 10 is
    /// reached at Lv 9.
    /// </summary>
    static int UnlockLevel => Data.ObjectDataManager.Instance.dataCreatePlayer.betUnlockLevel;
    Settings Settings => Stage.Service<Settings>();

    /// <summary>Whether the hero's level unlocks bets.</summary>
    public static bool CanBet => Hub.HeroLv.Lv + 1 >= UnlockLevel;

    /// <summary>The highest bet that is allowed now; never less than one step.</summary>
    public int MaxGold { get => maxGold; private set => maxGold = Limit(value, pvpDataConfig.stepGold, pvpDataConfig.goldMax); }
    public int MaxSoul { get => maxSoul; private set => maxSoul = Limit(value, pvpDataConfig.stepSoul, pvpDataConfig.soulMax); }

    /// <summary>
    /// The cap shrinks with the ratio but not below a step. With step 100, most 1000 and ratio 0.5,
    /// a value of 800 becomes 500 and a value of -50 becomes 100.
    /// </summary>
    static int Limit(int value, int step, int most) => Math.Min(Math.Max(value, step), Math.Max((int)(Player.RatioBetLimit * most), step));

    void BuildBets()
    {
        view.Gold.More.Clicked += AddBetGold;
        view.Gold.Less.Clicked += SubBetGold;
        view.Soul.More.Clicked += AddBetSoul;
        view.Soul.Less.Clicked += SubBetSoul;
        view.ClosedBets.Clicked += OpenNotiUnlockBet;
    }

    /// <summary>Resets the bets. Their limits depend on the Elo points of both players and on what was won this week.</summary>
    public void ResetBet()
    {
        (goldBet, soulBet) = (0, 0);
        // Positive if the player has more points than the rival, which lowers his limits; negative
        // raises them.
        int better = myData.elo - enemyData.elo;
        float ratio = Player.RatioBetLimit;
        MaxGold = Less(pvpDataConfig.goldDefault, pvpDataConfig.stepGold);
        MaxSoul = Less(pvpDataConfig.soulDefault, pvpDataConfig.stepSoul);
        // The setters limit the value before and after the ratio is applied. With ratio 0.5 and a
        // cap of 500, a first value of 700 is cut to 500 and ends as 250, while 300 ends as 150.
        MaxSoul = (int)(ratio * MaxSoul);
        MaxGold = (int)(ratio * MaxGold);
        // With nothing left the limit isn't lowered here; ShowBets then shows a note in place of
        // the dials.
        if (SoulLeftThisWeek is > 0 and var left) MaxSoul = Math.Min(MaxSoul, left);
        UpdateUIBet();

        // Calculated as long and clamped, so a huge difference in points can't overflow. With
        // usual 500 and step 10, being 20 points better gives 300, being 20 worse gives 700.
        int Less(int usual, int step) => (int)Math.Clamp(usual - (long)better * step, int.MinValue, int.MaxValue);
    }

    /// <summary>
    /// Lost souls make room again: of an allowance of 1000, 700 won and 200 lost leave 500.
    /// </summary>
    static int SoulLeftThisWeek => Math.Max(0, (int)(Player.RatioBetLimit * UtilityGame.MAX_SOUL_BET_WEEK - Bets.totalSoulBetWin + Bets.totalSoulBetLose));

    public void AddBetGold()
    {
        if (goldBet >= MaxGold) return;
        // The wallet must cover the whole new bet, not just the step, because nothing is deducted
        // while betting.
        if (Has(TypeResourcesValue.Gold, goldBet + pvpDataConfig.stepGold))
        {
            goldBet += pvpDataConfig.stepGold;
            UpdateUIBet();
        }
        else IShopWindow.Open(TypeTabShop.Package);
    }

    public void AddBetSoul()
    {
        if (soulBet >= MaxSoul) return;
        // If souls are missing, the exact gap is offered: a bet of 100, a step of 50 and 120 souls
        // owned ask for 30.
        if (Has(TypeResourcesValue.Soul, soulBet + pvpDataConfig.stepSoul))
        {
            soulBet += pvpDataConfig.stepSoul;
            UpdateUIBet();
        }
        else
            Popups.OpenBuyItems(TypeResources.Resources, TypeResourcesValue.Soul,
                soulBet + pvpDataConfig.stepSoul - (int)Wallet.GetCountItemByIdItem(TypeResources.Resources, (int)TypeResourcesValue.Soul));
    }

    public void SubBetGold() => LowerBet(ref goldBet, pvpDataConfig.stepGold);
    public void SubBetSoul() => LowerBet(ref soulBet, pvpDataConfig.stepSoul);

    void LowerBet(ref int bet, int step)
    {
        if (bet <= 0) return;
        bet = Math.Max(0, bet - step);
        UpdateUIBet();
    }

    /// <summary>Shows the bets, and stores them in the record: they are charged if the game is closed during the duel.</summary>
    public void UpdateUIBet()
    {
        (Record.goldBet, Record.soulBet) = (goldBet, soulBet);
        Show(view.Gold, goldBet, MaxGold);
        Show(view.Soul, soulBet, MaxSoul);

        static void Show(BetDial dial, int bet, int most) =>
            dial.Show(UtilityGame.ConvertKMT(bet), bet >= most ? Text("bet_most") : Text("bet_up_to", UtilityGame.ConvertKMT(most)), bet == 0, bet >= most);
    }

    /// <summary>Whether bets are unlocked. They stay so on this machine, also for a hero with a lower level.</summary>
    bool UpdateCanBet()
    {
        // The stored flag comes first, so the unlock is logged just once and a later hero with a
        // lower level passes.
        if (Settings.GetInt(UtilityGame.UnlockBetFeature) == UtilityGame.TRUE) return true;
        if (!CanBet) return false;
        AnalyticManager.Instance.LogUnlockedBet();
        Settings.SetInt(UtilityGame.UnlockBetFeature, UtilityGame.TRUE);
        return true;
    }

    void ShowBets()
    {
        // The order matters: UpdateCanBet can store the unlock, and it isn't called while bets are
        // switched off.
        if (!Bets.IsEnable) view.HideBets();
        else if (!UpdateCanBet()) view.ShowBetsClosed(UtilityGame.Format(UtilityGame.RequireBet, UnlockLevel));
        else if (SoulLeftThisWeek == 0) view.ShowBetNote(Text("bets_week_full"));
        else view.ShowBets();
    }

    public void OpenNotiUnlockBet() => Popups.OpenNotification(UtilityGame.Format(UtilityGame.RequireBet, UnlockLevel));
}
