/*
 * Turns the level of money spent into a membership tier and applies that tier's benefits to the
 * settings, the profile and the wallet. TrySetPremiumUser is the centre and runs on each
 * SpendMoney event: it gets the tier from GetMaxPremiumUser, compares it with the last one told to
 * the player, starts the announcement, copies the benefits from the tier's table row and grants
 * the daily gift. The announcement waits in GameCounter until a window could be opened, so it
 * outlives a closed game. Investments are entries of a list in the profile, addressed by index and
 * changed through ChangeAndSave.
 */
using System.Collections;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Profile;

// Membership benefits for the money spent, and investments.
public sealed partial class GameManager
{
    /// <summary>
    /// Seconds before each attempt to open the announcement, including the first.
    /// </summary>
    const float RetryDelay = 0.3f;

    /// <summary>
    /// The latest announcement sequence, kept so that a second rise doesn't start another one
    /// beside it.
    /// </summary>
    Sequence? announcement;

    // ---- ads and bets

    public void RemoveAdInGame()
    {
        // OnStart only checks whether this key exists, so storing it keeps ads off in later
        // sessions, while the field below covers the running one.
        Settings.SetInt(UtilityGame.RemoveAds, UtilityGame.TRUE);
        removeAds = true;
        if (UtilityGame.IsLoadedSceneMainMenu()) callRemoveAds?.Invoke();
    }

    public void UnlockBetFeature()
    {
        // TrySetPremiumUser comes here on each run; this check keeps the unlock from being logged
        // again.
        if (Settings.GetInt(UtilityGame.UnlockBetFeature) != 0) return;
        Statistics.Instance.LogUnlockedBet();
        Settings.SetInt(UtilityGame.UnlockBetFeature, UtilityGame.TRUE);
    }

    // ---- membership

    public TypePremiumUser GetMaxPremiumUser()
    {
        // A test tier bypasses the limit below and is not stored as lastPremiumUser.
        if (isTest && premiumUserTest >= 0) return (TypePremiumUser)premiumUserTest;
        // With 5 rows, a spent level of 7 gives tier 4. The inner Max keeps the upper limit at 0
        // for an empty table; a limit of -1 would make Clamp throw.
        var tier = (TypePremiumUser)Math.Clamp(GameCounter.Instance.GetAccumulateSpentLevel(), 0, Math.Max(0, Data.premiumUserDatas.Count - 1));
        if (tier != dataPlayerCreated.lastPremiumUser)
        {
            dataPlayerCreated.lastPremiumUser = tier;
            SaveDataPlayerCreated();
        }
        return tier;
    }

    /// <summary>Applies all benefits of the player's tier and announces a new one.</summary>
    public void TrySetPremiumUser()
    {
        var tier = GetMaxPremiumUser();
        var told = GameCounter.Instance.LastPremiumUser;
        if (tier > told)
        {
            Statistics.Instance.LogBecomePremiumUser((int)tier);
            GameCounter.Instance.LastPremiumUser = tier;
            DelayOpenNotiReachToVipMember((int)tier);
            // Forgets the last gift date, so that TryClaimDailyRewardVip below can grant the new
            // tier's gift although the former tier's was already taken today.
            dataPlayerCreated.timeGiftDailyRewardVip = TimeInGame.Never;
        }
        else
        {
            // Benefits follow the highest tier told so far: if 3 was told and the spent level now
            // gives 2, row 3 still applies.
            tier = told;
            // The game was closed before the tier was announced.
            if (GameCounter.Instance.PendingTierAnnouncement is not TypePremiumUser.None and var rise)
                DelayOpenNotiReachToVipMember((int)rise);
        }
        // Checked after the announcement, so an empty table only prevents the benefits.
        if (Data.premiumUserDatas.Count == 0)
        {
            Log.Error("ObjectDataManager.Instance.premiumUserData is null!");
            return;
        }
        if (tier == TypePremiumUser.None) return;
        // The tier's number is the row's index. The tier told earlier isn't limited by the present
        // table, so told tier 6 with 5 rows uses row 4.
        var row = Data.premiumUserDatas[Math.Min((int)tier, Data.premiumUserDatas.Count - 1)];
        RemoveAdInGame();
        UnlockBetFeature();
        SetRatioBetLimit(row.multiplierBetValue);
        SetMultiRewardVideo(row.multiRewardVideo);
        IsClaimGiftWithoutVideo = row.claimGiftWithoutVideo;
        isActiveAutoMode = row.autoMode;
        // Zero days selects the permanent multiplier in SetRatioExp and leaves a limited one
        // alone.
        SetRatioExp(row.multiplierEXP, 0);
        SetRatioGold(row.multiplierGold, 0);
        // The row holds the share by which a loss shrinks: 0.2 becomes a ratio of 0.8.
        SetRatioBetLose(1 - row.losePvpBetReduce);
        SetInventoryUnlockSlot(row.slotInventory);
        TryClaimDailyRewardVip(row.items.ConvertAll(GoldScaling.ScaledToLevel));
        LogSkippedTiers((int)tier);
    }

    /// <summary>Reports tiers to analytics that the player has skipped.</summary>
    void LogSkippedTiers(int tier)
    {
        // From last tracked tier 1 to tier 4, the loop reports 2 and 3, then 4 is stored. A rise
        // by a single tier reports nothing here but is stored too.
        if (dataPlayerCreated.premiumuserLastTraking >= tier) return;
        for (int passed = dataPlayerCreated.premiumuserLastTraking + 1; passed < tier; passed++)
        {
            var name = $"{(TypePremiumUser)passed}";
            Statistics.Instance.LogEventUserBehaviour("VipReach_" + name);
            Statistics.Instance.LogEventFacebook($"VipReach_{(TypePremiumUser)tier}", name, name);
        }
        dataPlayerCreated.premiumuserLastTraking = tier;
        SaveDataPlayerCreated();
    }

    public void SetRatioBetLimit(float ratio) => ChangeAndSave(() => dataPlayerCreated.RatioBetLimit = ratio);
    public void SetMultiRewardVideo(int multi) => ChangeAndSave(() => dataPlayerCreated.MultiRewardVideo = multi);
    public void SetRatioBetLose(float ratio) => ChangeAndSave(() => dataPlayerCreated.RatioBetLose = ratio);
    /// <summary>
    /// Changes the profile in memory only; the value is written with the next save.
    /// </summary>
    public void SetInventoryUnlockSlot(int slotInventory) => dataPlayerCreated.slotVipUnlock = slotInventory;

    /// <summary>
    /// Applies the change before saving, so that the written record contains it.
    /// </summary>
    void ChangeAndSave(Action change)
    {
        change();
        SaveDataPlayerCreated();
    }

    /// <summary>Announces the new tier as soon as no other message is open.</summary>
    public void DelayOpenNotiReachToVipMember(int type)
    {
        // Set before the sequence starts, because AnnounceTier reads it anew at each attempt. If
        // the tier rises from Gold to Platium while Gold still waits, only Platium is announced.
        GameCounter.Instance.PendingTierAnnouncement = (TypePremiumUser)type;
        if (announcement is null or { IsDone: true }) announcement = Run(AnnounceTier());
    }

    IEnumerator AnnounceTier()
    {
        // Waits first and then tries, until the window reports success. The pending tier is
        // cleared only afterwards, so an interrupted wait can be resumed by TrySetPremiumUser.
        do yield return Wait.Seconds(RetryDelay);
        while (!OpenNotiReachToVipMember((int)GameCounter.Instance.PendingTierAnnouncement));
        GameCounter.Instance.PendingTierAnnouncement = TypePremiumUser.None;
    }

    /// <summary>
    /// A tier without a text counts as announced; returning false would keep AnnounceTier repeating
    /// forever.
    /// </summary>
    public bool OpenNotiReachToVipMember(int levelMember) => AnnouncementKey((TypePremiumUser)levelMember) is not { } key
        || ProfileNeeds.Instance.AnnounceTier((TypePremiumUser)levelMember, Localize.GetLocalizedString(key));

    /// <summary>Localization key of the announcement of a tier; null without a membership.</summary>
    public static string? AnnouncementKey(TypePremiumUser tier) => tier switch
    {
        TypePremiumUser.Gold => "you_have_become_gold_member",
        TypePremiumUser.Platium => "you_have_become_platinum_member",
        TypePremiumUser.Diamond => "you_have_become_diamond_member",
        TypePremiumUser.Luxury => "you_have_become_luxury_member",
        TypePremiumUser.Supreme => "you_have_become_supreme_member",
        TypePremiumUser.BigBoss => "you_have_become_big_boss",
        _ => null,
    };

    /// <summary>Adds the membership gift once a day, by the server's date. The main menu shows it later.</summary>
    public void TryClaimDailyRewardVip(List<Item> items)
    {
        // Without a server date nothing is granted or recorded, so a later call can still grant
        // today's gift.
        if (items.Count == 0 || UtilityGame.serverNow is not { } today || !dataPlayerCreated.timeGiftDailyRewardVip.IsDayOver(today))
            return;
        // Set before AddResource is asked to save, so that the claim is already in the profile
        // when the items are stored.
        dataPlayerCreated.timeGiftDailyRewardVip = new(today.Date);
        Wallet.AddResource(items, save: true);
        // Appends to gifts that haven't been shown yet instead of replacing them.
        GameCounter.Instance.PendingGiftAnnouncement = [.. GameCounter.Instance.PendingGiftAnnouncement, .. items];
    }

    // ---- investments

    List<InvestmentPlayerPrefData> Investments => dataPlayerCreated.listInvestmentPlayerPrefData;

    /// <summary>
    /// An invalid index is logged and gives null, which ClaimInvestment treats as nothing to claim.
    /// </summary>
    public InvestmentPlayerPrefData? GetInvestmentPref(int index)
    {
        if (index >= 0 && index < Investments.Count) return Investments[index];
        Log.Error("GameManager/dataPlayerCreated.listInvestmentPlayerPrefData/Index out of range! index = " + index);
        return null;
    }

    /// <summary>
    /// Returns -1 for an empty list as well as for a missing one, so check the result before using
    /// it as an index.
    /// </summary>
    public int GetLastIndexInvestmentPrefs()
    {
        if (Investments != null) return Investments.Count - 1;
        Log.Warning("GameManager/dataPlayerCreated.listInvestmentPlayerPrefData/List null!");
        return -1;
    }

    public void AddInvestment(InvestmentPlayerPrefData data) => ChangeAndSave(() => Investments.Add(data));

    /// <summary>Claims the daily reward of an investment. Returns false if there is none today.</summary>
    public bool ClaimInvestment(int investmentIndex)
    {
        // The pattern also rejects null, so an invalid index ends here.
        if (GetInvestmentPref(investmentIndex) is not { IsCanClaim: true, IsComplete: false, Data: not null } investment)
            return false;
        ChangeAndSave(investment.Claim);
        // The investment was incomplete before Claim, so this is true only for the claim that
        // completes it, and the completion is logged once.
        if (investment.IsComplete) Statistics.Instance.LogCompleteInvestment(investment.Data?.Name ?? "", $"{investment.TotalDay}");
        return true;
    }

    /// <summary>
    /// Later entries move up, so indexes obtained before this call may no longer fit.
    /// </summary>
    public void RemoveAllCompletedInvestment() => ChangeAndSave(() => Investments.RemoveAll(investment => investment.IsComplete));

    /// <summary>
    /// Uses the same conditions as ClaimInvestment; change both together, or the game will offer a
    /// claim that fails.
    /// </summary>
    public bool IsHaveInvestmentCanClaim() => Investments.Exists(investment => investment is { IsComplete: false, IsCanClaim: true, Data: not null });
}
