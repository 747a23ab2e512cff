using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Shop;

/// <summary>The films of the day: each pays once, one after the other, until all are seen.</summary>
public sealed class ControlUIAdsReward : AnimatorPanel, ILocalized
{
    /// <summary>What the films of today have paid. A new day forgets it.</summary>
    public const string KeySaveRewarded = "RewardedInDay";
    const float Applause = 0.2f;
    const int Minute = 60;

    public sealed class SaveDataRewarded { public List<Item> valueRewarded = []; }

    readonly Dictionary<int, List<Item>> allItems = [];
    VideoRewardsView view = null!;
    /// <summary>Paid by the film that still hangs there.</summary>
    ItemGroup? handed;
    int level = -1;

    static GameManager Hub => GameManager.Instance;
    static ResourcesUtil Wallet => ResourcesUtil.Instance;
    static List<CSVDataVideoRewardMain> Films => ObjectDataManager.Instance.generalGameData.listDataVideoRewardMain;
    static UserAdsRewardData Mine => Hub.dataAccount.rewardAdsMain;

    /// <summary>Patrons need no time for it.</summary>
    static bool HasAutoForEver => Hub.isActiveAutoMode;

    /// <summary>There is another one today.</summary>
    public static bool HasNext => Mine.countVideoMainInDay < Films.Count;

    /// <summary>Seconds until the next one may begin.</summary>
    public static int Wait
    {
        get
        {
            if (!RemoteConfigValue.Instance.EnableFeatureWaitVideoAds
                || UtilityGame.serverNow is not { } now
                || Mine.lastTimeWatchVideo is not { IsKnown: true })
                return 0;
            return Math.Max(0, UtilityGame.TIME_BETWEEN_VIDEO_MAIN - (int)Mine.lastTimeWatchVideo.Passed(now).TotalSeconds);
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

    // ---- what is shown

    /// <summary>What has been seen shows what it paid; the rest is drawn anew when the hero has grown.</summary>
    void Refresh()
    {
        var paid = Paid.valueRewarded;
        bool isNew = level != Hub.HeroLv.Lv;
        level = Hub.HeroLv.Lv;
        for (int i = 0; i < Films.Count; i++)
            if (i < Mine.countVideoMainInDay && i < paid.Count) allItems[i] = [paid[i]];
            else if (isNew || i < Mine.countVideoMainInDay || !allItems.ContainsKey(i))
                allItems[i] = Films[i].GetRandomResource(level) is { } drawn ? [drawn] : [.. Films[i].items];
        view.Show([.. Films.Select((film, i) =>
            (Ordinal(i + 1), allItems[i] is [var first, ..] ? Reward.Of(first) : new Reward(""),
                HasAutoForEver ? "" : UtilityGame.Format(Text("film_auto"), film.autoTime / Minute), film.isSpecial))],
            Hub.dataPlayerCreated.MultiRewardVideo);
        FadeOldVideo();
    }

    static string Ordinal(int number) => number <= 3 ? Text("ordinal_" + number) : UtilityGame.Format(Text("ordinal_n"), number);

    static SaveDataRewarded Paid =>
        Stage.Current.Service<Settings>().GetText(KeySaveRewarded) is { Length: > 0 } text && Record.TryRead<SaveDataRewarded>(text, out var stored)
            ? stored
            : new();

    void FadeOldVideo()
    {
        int left = Wallet.TotalTimeAuto;
        view.Stand(Mine.countVideoMainInDay, HasAutoForEver ? Text("auto_mode_enable")
            : $"{Text("total_auto_time")} {(left is > 0 and < Minute ? UtilityGame.Format(Text("seconds"), left) : UtilityGame.Format(Text("minutes"), left / Minute))}");
        Tick();
    }

    void Tick()
    {
        view.Wait(Wait);
        view.ShowNone(HasNext && !AdsManager.Instance.HaveAds());
    }

    // ---- watching

    public void WatchNextVideo()
    {
        if (!HasNext || Wait > 0) return;
        if (AdsManager.Instance.HaveAds()) AdsManager.Instance.ShowAds(AdsPlacement.ADS_MAIN, true, Ended, Pay);
        else PopupManager.Instance.OpenNotification(UtilityGame.NotificationDontHaveAds);
    }

    static void Stamp()
    {
        if (UtilityGame.serverNow is { } now) Mine.lastTimeWatchVideo = new(now);
    }

    void Ended(FilmEnd end)
    {
        if (end == FilmEnd.Finished)
        {
            FinishClaim();
            return;
        }
        if (end == FilmEnd.Skipped) Stamp();
        AdsManager.Instance.RequestVideo();
        FadeOldVideo();
    }

    /// <summary>Pays the film that was seen to its end.</summary>
    void Pay()
    {
        if (!HasNext) return;
        int film = Mine.countVideoMainInDay, times = Math.Max(1, Hub.dataPlayerCreated.MultiRewardVideo);
        handed = new() { allItem = [.. allItems[film].Select(item => new Item(item.type, item.id, item.value * times))] };
        var paid = Paid;
        paid.valueRewarded.AddRange(allItems[film].Take(1));
        Stage.Service<Settings>().SetText(KeySaveRewarded, Record.Write(paid));
        Stamp();
        Mine.countVideoMainInDay++;
        Wallet.TotalTimeAuto += Films[film].autoTime;
        Wallet.ReceiveItem(handed);
        Hub.SaveDataToLocal();
        AnalyticManager.Instance.LogEventUserBehaviour("MM_Monetization_RewardVideo", Mine.countVideoMainInDay);
    }

    /// <summary>It has gone: shows what it has paid.</summary>
    public void FinishClaim()
    {
        if (handed == null) Pay();
        if (handed is not { } gift) return;
        handed = null;
        FadeOldVideo();
        this.PostEvent(EventID.UpdateNotiEvent);
        if (gift.allItem.Count > 0)
            Hub.StartDelayMethod(Applause, () =>
                this.PostEvent(EventID.ReceiveItemData, new ItemDataPost(gift, true, Text("reward"), UtilityGame.NotificationRecieved, true)));
    }
}

/// <summary>The card of the films: its dot says that one may be watched now.</summary>
sealed class FilmGuest : MenuGuest
{
    IStreetCard card = null!;

    public override void Enter()
    {
        card = Street.Hang(TypeWindowInMainMenu.AdsRewardMain, "places/film", "film");
        card.IsShown = true;
        CountToTimeController.EverySecond(null, Look);
    }

    public override void Look()
    {
        int wait = ControlUIAdsReward.Wait;
        card.News = ControlUIAdsReward.HasNext && wait == 0 && AdsManager.Instance.HaveAds() ? -1 : 0;
    }
}
