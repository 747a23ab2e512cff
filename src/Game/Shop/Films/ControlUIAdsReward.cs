using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Shop;

/// <summary>The rewarded videos of the day: the player watches them one after the other, and each pays its reward once.</summary>
public sealed class ControlUIAdsReward : AnimatorPanel, ILocalized
{
    public const string KeySaveRewarded = UserAdsRewardData.KeySaveRewarded;
    const float RewardDelay = 0.2f;
    const int Minute = 60;

    public sealed class SaveDataRewarded { public List<Item> valueRewarded = []; }

    readonly Dictionary<int, List<Item>> allItems = [];
    VideoRewardsView view = null!;
    /// <summary>Reward of the last video, already stored, until it is shown to the player.</summary>
    ItemGroup? unshownReward;
    int level = -1;

    static GameManager Hub => GameManager.Instance;
    static ResourcesUtil Wallet => ResourcesUtil.Instance;
    static List<CSVDataVideoRewardMain> Films => ObjectDataManager.Instance.generalGameData.listDataVideoRewardMain;
    static UserAdsRewardData SavedState => Hub.dataAccount.rewardAdsMain;

    /// <summary>Auto mode is permanently unlocked (premium players), so its remaining time isn't shown.</summary>
    static bool HasPermanentAuto => Hub.isActiveAutoMode;

    /// <summary>Another video can be watched today.</summary>
    public static bool HasNext => SavedState.countVideoMainInDay < Films.Count;

    /// <summary>Seconds until the next video may be watched.</summary>
    public static int Wait
    {
        get
        {
            if (!RemoteConfigValue.Instance.EnableFeatureWaitVideoAds
                || UtilityGame.serverNow is not { } now
                || SavedState.lastTimeWatchVideo is not { IsKnown: true })
                return 0;
            return Math.Max(0, UtilityGame.TIME_BETWEEN_VIDEO_MAIN - (int)SavedState.lastTimeWatchVideo.Passed(now).TotalSeconds);
        }
    }

    protected override void OnCreate()
    {
        view = Object.Add<VideoRewardsView>(v => v.Build());
        view.Window.BackButton.Clicked += Close;
        view.Watch.Clicked += WatchNextVideo;
        CountToTimeController.EverySecond(this, () => { if (IsOpened) Tick(); });
    }

    public override void OpenPanelOnly()
    {
        Refresh();
        base.OpenPanelOnly();
    }

    void ILocalized.OnLocalize()
    {
        if (IsOpened) Refresh();
    }

    // ---- displayed content

    /// <summary>Shows the paid rewards of watched videos. The rewards of the others are drawn again when the hero has reached another level.</summary>
    void Refresh()
    {
        var paid = StoredRewards.valueRewarded;
        bool isNew = level != Hub.HeroLv.Lv;
        level = Hub.HeroLv.Lv;
        for (int i = 0; i < Films.Count; i++)
            if (i < SavedState.countVideoMainInDay && i < paid.Count) allItems[i] = [paid[i]];
            else if (isNew || i < SavedState.countVideoMainInDay || !allItems.ContainsKey(i))
                allItems[i] = Films[i].GetRandomResource(level) is { } drawn ? [drawn] : [.. Films[i].items];
        view.Show([.. Films.Select((film, i) =>
            (Ordinal(i + 1), allItems[i] is [var first, ..] ? Reward.Of(first) : new Reward(""),
                HasPermanentAuto ? "" : UtilityGame.Format(Text("film_auto"), film.autoTime / Minute), film.isSpecial))],
            Hub.dataPlayerCreated.MultiRewardVideo);
        FadeOldVideo();
    }

    static string Ordinal(int number) => number <= 3 ? Text("ordinal_" + number) : UtilityGame.Format(Text("ordinal_n"), number);

    static SaveDataRewarded StoredRewards =>
        Stage.Current.Service<Settings>().GetText(KeySaveRewarded) is { Length: > 0 } text && Record.TryRead<SaveDataRewarded>(text, out var stored)
            ? stored
            : new();

    void FadeOldVideo()
    {
        int left = Wallet.TotalTimeAuto;
        view.ShowProgress(SavedState.countVideoMainInDay, HasPermanentAuto ? Text("auto_mode_enable")
            : $"{Text("total_auto_time")} {(left is > 0 and < Minute ? UtilityGame.Format(Text("seconds"), left) : UtilityGame.Format(Text("minutes"), left / Minute))}");
        Tick();
    }

    void Tick()
    {
        view.Wait(Wait);
        view.ShowNoVideo(HasNext && !AdsManager.Instance.HaveAds());
    }

    // ---- watching

    public void WatchNextVideo()
    {
        if (!HasNext || Wait > 0) return;
        if (AdsManager.Instance.HaveAds()) AdsManager.Instance.ShowAds(AdsPlacement.ADS_MAIN, isSecondNetworkPriority: true, OnVideoEnded, GrantReward);
        else PopupManager.Instance.OpenNotification(UtilityGame.NotificationDontHaveAds);
    }

    static void StoreWatchTime()
    {
        if (UtilityGame.serverNow is { } now) SavedState.lastTimeWatchVideo = new(now);
    }

    void OnVideoEnded(AdResult end)
    {
        if (end == AdResult.Finished)
        {
            FinishClaim();
            return;
        }
        if (end == AdResult.Skipped) StoreWatchTime();
        AdsManager.Instance.RequestVideo();
        FadeOldVideo();
    }

    /// <summary>Pays the reward of the current video and saves it. Called when the video has been watched to the end.</summary>
    void GrantReward()
    {
        if (!HasNext) return;
        int film = SavedState.countVideoMainInDay, times = Math.Max(1, Hub.dataPlayerCreated.MultiRewardVideo);
        unshownReward = new() { allItem = [.. allItems[film].Select(item => new Item(item.type, item.id, item.value * times))] };
        var paid = StoredRewards;
        paid.valueRewarded.AddRange(allItems[film].Take(1));
        Stage.Service<Settings>().SetText(KeySaveRewarded, Record.Write(paid));
        StoreWatchTime();
        SavedState.countVideoMainInDay++;
        Wallet.TotalTimeAuto += Films[film].autoTime;
        Wallet.ReceiveItem(unshownReward);
        Hub.SaveDataToLocal();
        AnalyticManager.Instance.LogEventUserBehaviour("MM_Monetization_RewardVideo", SavedState.countVideoMainInDay);
    }

    /// <summary>Shows the reward after the video player has closed. Pays it first if that hasn't happened yet.</summary>
    public void FinishClaim()
    {
        if (unshownReward == null) GrantReward();
        if (unshownReward is not { } gift) return;
        unshownReward = null;
        FadeOldVideo();
        this.PostEvent(EventID.UpdateNotiEvent);
        if (gift.allItem.Count > 0)
            Hub.StartDelayMethod(RewardDelay, () =>
                this.PostEvent(EventID.ReceiveItemData, new ItemDataPost(gift, isShowSkinOfAllHero: true, Text("reward"), UtilityGame.NotificationRecieved,
                    isKeepParent: true)));
    }
}

/// <summary>Card of the rewarded videos in the main menu. Its red dot tells that one can be watched now.</summary>
sealed class VideoMenuModule : MenuModule
{
    IMenuCard card = null!;

    public override void OnMenuOpened()
    {
        card = Menu.AddCard(TypeWindowInMainMenu.AdsRewardMain, "places/film", "film");
        card.IsShown = true;
        CountToTimeController.EverySecond(who: null, UpdateDots);
    }

    public override void UpdateDots()
    {
        int wait = ControlUIAdsReward.Wait;
        card.DotCount = ControlUIAdsReward.HasNext && wait == 0 && AdsManager.Instance.HaveAds() ? -1 : 0;
    }
}
