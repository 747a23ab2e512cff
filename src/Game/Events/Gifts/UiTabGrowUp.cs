using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>Packs that a hero buys once and that pay a reward at each level: 0 in souls, 1 in shortcuts.</summary>
static class GrowUp
{
    static GameManager Hub => GameManager.Instance;
    static Settings Settings => Stage.Current.Service<Settings>();

    /// <summary>Multiplier for shortcut packs that were bought before shortcuts became more valuable: they keep their original rewards.</summary>
    const int OldPackFactor = 8;

    public static GrowUpData Pack(int id)
    {
        var pack = ObjectDataManager.Instance.generalGameData.growUpDatas[id];
        bool isOld = id == 1 && IsBought(id) && Settings.GetInt(UtilityGame.KeyGrowUpSkipIsShort + Hub.selectedSlotId) == 0;
        return isOld ? pack.Times(OldPackFactor) : pack;
    }

    public static bool IsBought(int id) => Hub.currentDataPlayer is { } hero && (id == 0 ? hero.isBoughtGrowUpPackage : hero.isBoughtGrowUpPackageSkip);
    public static bool IsClaimed(int id, GrowUpRewardData gift) =>
        Hub.currentDataPlayer is { } hero && (id == 0 ? hero.claimedGrowUpPackageId : hero.claimedGrowUpPackageSkipId).Contains(gift.Id);
    public static bool IsReady(int id, GrowUpRewardData gift) => IsBought(id) && !IsClaimed(id, gift) && gift.Level <= Hub.HeroLv.UILevel;

    /// <summary>Premium tier that is required for buying a pack.</summary>
    public static TypePremiumUser MemberRequired(int id) => id == 0 ? TypePremiumUser.Gold : TypePremiumUser.Platium;
    /// <summary>Amount of money that must be spent to reach a premium tier.</summary>
    public static float SpendingOf(TypePremiumUser member) => ObjectDataManager.Instance.listAccumulateSpendData[(int)member - 1].requireLocal;
    public static bool IsCanBuy(int id) => !IsBought(id) && GameCounter.Instance.GetAccumulateSpentLevel() >= (int)MemberRequired(id);

    static string KeySeen(int id) => id == 0 ? UtilityGame.KeyIsSeenGrowUpPackage : UtilityGame.KeyIsSeenGrowUpPackageSkip;
    public static void MarkSeen(int id) => Settings.SetInt(KeySeen(id), 1);

    /// <summary>Number of rewards that can be claimed; -1 for an affordable offer that the player hasn't seen yet; otherwise 0.</summary>
    public static int DotCount(int id) =>
        Pack(id).ListRewardData.Count(gift => IsReady(id, gift)) is > 0 and var count ? count
            : IsCanBuy(id) && Store.Instance.CanPay(Pack(id).Price) && Settings.GetInt(KeySeen(id)) == 0 ? -1 : 0;

    /// <summary>Claims the rewards of all levels already reached, right after a purchase. Returns false if there are none.</summary>
    public static bool ClaimReached()
    {
        var hub = GameManager.Instance;
        var gifts = new List<Item>();
        for (int id = 0; id < 2; id++)
            foreach (var gift in Pack(id).ListRewardData.Where(gift => IsReady(id, gift)))
            {
                hub.ClaimGrowUpPackage(id, gift.Id);
                if (gifts.Find(known => (known.type, known.id) == (gift.Item.type, gift.Item.id)) is { } same) same.value += gift.Item.value;
                else gifts.Add(new(gift.Item));
            }
        if (gifts.Count > 0) EventRewards.GrantAndShow(new() { allItem = gifts }, "grow_up");
        return gifts.Count > 0;
    }

    /// <summary>How many times more the pack pays than the shop sells for the same money; 0 if unknown. Uses the prices of the tables if the store has
    /// none.</summary>
    public static int ValueFactor(int id)
    {
        var pack = Pack(id);
        var row = (id == 0 ? ObjectDataManager.Instance.listItemShopTabSoul : ObjectDataManager.Instance.listItemShopTabSkip).FirstOrDefault();
        // a row that is sold for souls is valued by the price of souls
        var paid = row is { isSoul: true } ? ObjectDataManager.Instance.listItemShopTabSoul.Find(soul => !soul.isSoul) : row;
        if (row == null || paid == null) return 0;
        float shop = (float)Store.Instance.GetPriceById(paid.idStore), own = (float)pack.LocalPrice;
        if (shop <= 0 || own <= 0) { shop = paid.price; own = pack.Price; }
        int same = (int)(own / shop * (row == paid ? 1 : paid.value / row.price) * row.value);
        return same > 0 ? Total(id) / same : 0;
    }

    public static int Total(int id) => Pack(id).ListRewardData.Sum(gift => gift.Item.value);
}

/// <summary>Controls the page of one of the packs.</summary>
sealed class UiTabGrowUp(int id) : EventTab
{
    GrowUpPage? page;

    public override void ShowItem()
    {
        View.Open<GrowUpPage>(page =>
        {
            if (this.page == null)
            {
                this.page = page;
                page.Buy.Clicked += () => { if (page.Pack == id) OnClickBuyButton(); };
                page.Claimed += stair => { if (page.Pack == id) OnClickClaimButton(stair); };
            }
            page.Pack = id;
            InitData(page);
        });
        if (GrowUp.IsCanBuy(id)) GrowUp.MarkSeen(id);           // otherwise it stays new until the player can buy it
        RaiseChanged();
    }

    void InitData(GrowUpPage page)
    {
        var pack = GrowUp.Pack(id);
        string symbol = id == 0 ? UtilityGame.SoulSymbol : UtilityGame.SkipSymbol, member = UtilityGame.GetLocalizeMember(GrowUp.MemberRequired(id));
        // the comparison would be wrong while the first purchase in the shop is doubled
        int worth = PopupNeeds.Instance.IsNextPackDoubled(id == 0 ? TypeTabShop.Soul : TypeTabShop.Skip) ? 0 : GrowUp.ValueFactor(id), level = Hub.HeroLv.UILevel;
        long atOnce = pack.ListRewardData.Where(gift => gift.Level <= level).Sum(gift => (long)gift.Item.value);
        page.Show(Text(id == 0 ? "grow_up" : "grow_up_2"),
            Text(worth > 1 ? "grow_up_describe" : "grow_up_pays", symbol, UtilityGame.FormatNumber(GrowUp.Total(id)), worth, member),
            Price.Of(pack.PriceString), GrowUp.IsBought(id),
            atOnce > 0 ? Text("grow_up_at_once", symbol, UtilityGame.FormatNumber(atOnce)) : "", GrowUp.IsCanBuy(id) ? null : $"{member}: {UtilityGame.Format(UtilityGame.PremiumUserConditionAccumulateSpentLevel, SpendSteps.Money(GrowUp.SpendingOf(GrowUp.MemberRequired(id))))}");
        page.ShowStairs([.. pack.ListRewardData.Select(gift =>
            new GrownGift(gift.Level, Reward.Of(gift.Item),
                GrowUp.IsClaimed(id, gift) ? RewardState.Claimed : GrowUp.IsReady(id, gift) ? RewardState.Ready : RewardState.Plain))],
            level, PopupNeeds.Instance.Dress);
    }

    void OnClickBuyButton()
    {
        if (GrowUp.IsCanBuy(id)) PurchaseService.Instance.Buy(GrowUp.Pack(id));
    }

    void OnClickClaimButton(int stair)
    {
        var gift = GrowUp.Pack(id).ListRewardData[stair];
        if (!GrowUp.IsReady(id, gift))
        {
            ItemGiftCode.ShowDetails(gift.Item);
            return;
        }
        Hub.ClaimGrowUpPackage(id, gift.Id);
        EventRewards.GrantAndShow(new() { allItem = [gift.Item] }, id == 0 ? "grow_up" : "grow_up_2");
        InitData(page!);
        RaiseChanged();
    }
}
