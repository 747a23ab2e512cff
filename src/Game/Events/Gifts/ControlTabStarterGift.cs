using Krelo.Data;
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>Controls the daily gifts: thirty gifts, one for each day with a visit, by server time.</summary>
sealed class ControlTabStarterGift : EventTab<DailyGiftsPage>
{
    static List<ItemDaily> Days => ObjectDataManager.Instance.listItemDaily;

    static Item GiftAt(int day) => Days[day].reward.ScaledToLevel();

    bool wasCollected;

    static GoalState StateOf(int day) =>
        day < Player.dayCollectR ? GoalState.Claimed : day == Player.dayCollectR && !Hub.IsCollectedDailyReward() ? GoalState.Ready : GoalState.NotReached;

    protected override void Init(DailyGiftsPage page) => page.Picked += day => OnClickButton(page, day);

    protected override void InitData(DailyGiftsPage page)
    {
        wasCollected = Hub.IsCollectedDailyReward();
        for (int i = 0; i < Days.Count; i++)
            page.Day(i).Show(Text("day_number", i + 1), EventRewards.IconOf(GiftAt(i)), Days[i].isSpecial, StateOf(i),
                IsMultiplied(GiftAt(i)) && Player.RatioDailyGift > 1 ? "x" + Player.RatioDailyGift : "");
        FindSpecialLast(page);
    }

    /// <summary>Refreshes the page when a new day has begun or the server time has become known.</summary>
    public override void Tick()
    {
        if (wasCollected != Hub.IsCollectedDailyReward()) Refresh();
    }

    /// <summary>Shows the next special gift; the last one if all have been claimed.</summary>
    static void FindSpecialLast(DailyGiftsPage page)
    {
        int special = Days.FindIndex(Math.Min(Player.dayCollectR, Days.Count), day => day.isSpecial);
        if (special < 0) special = Math.Max(0, Days.FindLastIndex(day => day.isSpecial));
        var gift = GiftAt(special);
        // days until the gift, counted from tomorrow if today's is claimed
        int daysLeft = special - Player.dayCollectR + (Hub.IsCollectedDailyReward() ? 1 : 0);
        string words = gift.type != TypeResources.Skin && AccessoriesHelper.GetItemData(gift.type, gift.id) is { } thing ? thing.GetDescription()
            : special >= Player.dayCollectR && daysLeft > 0 ? Text("starter_gift_sleeps", daysLeft)
            : "";
        bool isCostume = gift.type == TypeResources.Skin;
        page.ShowSpecial(Text("day_number", special + 1), Reward.Of(GiftOf(gift).allItem.FirstOrDefault() ?? gift), words,
            isCostume ? gift.id < 0 ? Hub.selectedHeroId : gift.id : -1, isCostume ? gift.value : -1);
    }

    /// <summary>Whether premium players get a multiple of the gift.</summary>
    static bool IsMultiplied(Item gift) =>
        gift.type is TypeResources.Resources or TypeResources.PowerUp or TypeResources.Materials
            or TypeResources.Recipes or TypeResources.Cards or TypeResources.Crystals or TypeResources.KeyItem;

    static ItemGroup GiftOf(Item gift)
    {
        int amount = IsMultiplied(gift) ? gift.value * Player.RatioDailyGift : gift.value;
        return gift.type == TypeResources.PowerUp ? new() { pu = amount } : new() { allItem = [new(gift) { value = amount }] };
    }

    static string WhyNot(int day) => !UtilityGame.haveTimeServer ? UtilityGame.NotificationDailyGiftRequireNetwork
        : day == Player.dayCollectR ? UtilityGame.SorryDailyGift
        : Text("starter_gift_sleeps", day - Player.dayCollectR + (Hub.IsCollectedDailyReward() ? 1 : 0));

    void OnClickButton(DailyGiftsPage page, int day)
    {
        if (StateOf(day) == GoalState.NotReached) Hub.Stage.Service<WidgetInput>().ShowTooltip(page.Day(day), WhyNot(day));
        if (StateOf(day) != GoalState.Ready) return;
        var gift = GiftOf(GiftAt(day));
        Hub.ClampDailyReward();
        if (!Hub.IsCollectedDailyReward()) return;         // the server time was lost meanwhile
        EventRewards.GrantAndShow(gift, "daily_gift_title");
        Refresh();
    }
}
