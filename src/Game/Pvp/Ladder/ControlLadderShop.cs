/*
 * Turns the shop table into offers for the view and carries out purchases. FillData rebuilds the
 * list whenever the page is enabled, the language or the Ladder points change, or something is
 * bought. A click passes through Buy, which checks and asks for confirmation, to Purchase, which
 * checks again, pays, counts and delivers. Purchases are counted by table index, so the table's
 * order must match the saved counts.
 */
using Krelo.Data;
using Krelo.Engine;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Pvp;

/// <summary>Sells items for Ladder points. Each has a limit per season, and the better ones require a rank.</summary>
public sealed class ControlLadderShop : Component, ILocalized
{
    public ControlUILadder Ladder { get; set; } = null!;

    /// <summary>The offers that are shown, as indices of the table.</summary>
    int[] shown = [];

    static GameManager Hub => GameManager.Instance;
    static ResourcesUtil Wallet => ResourcesUtil.Instance;
    static List<ItemShopLadder> Table => ObjectDataManager.Instance.generalGameData.listDataLadderShop;
    /// <summary>
    /// Purchases this season, by table index; ControlUILadder.ResetSeasonData sets them back to
    /// zeros.
    /// </summary>
    static List<int> Bought => Hub.currentDataPlayer!.countDataBuyShopLadder;

    protected override void OnCreate()
    {
        // The view reports a position among the visible offers, which differs from the table index
        // once an unknown item is left out.
        Get<LadderShopView>()!.Bought += offer => Buy(shown[offer]);
        this.RegisterListener(EventID.ChangeLadderPoint, (_, _) => FillData());
    }

    protected override void OnEnable() => FillData();
    void ILocalized.OnLocalize() => FillData();

    public void FillData()
    {
        if (!IsActive) return;
        shown = [.. Enumerable.Range(0, Table.Count).Where(i => IsKnown(Table[i].reward))];
        Get<LadderShopView>()!.Show([.. shown.Select(Offer)]);
    }

    /// <summary>Whether the item still exists in the tables.</summary>
    static bool IsKnown(Item thing) =>
        !UtilityGame.IsItemInventory(thing.type) || AccessoriesHelper.GetItemData(thing.type, thing.id) is { } item && item.id == thing.id;

    /// <summary>
    /// A list of counts shorter than the table reads as 0 bought. With a quantity of 5 and 2
    /// bought, 3 are left.
    /// </summary>
    static int Left(int index) => Table[index].quantity - Bought.ElementAtOrDefault(index);

    /// <summary>
    /// Null means that nothing but price or inventory space can prevent the purchase; Buy handles
    /// those separately, as each has its own popup.
    /// </summary>
    string? WhyNot(int index) => Hub.IsOwned(Table[index].reward) ? Text("you_already_owned")
        : Ladder.MyRank < Table[index].rankRequired ? Text("you_need_rank_to_unlock", LadderSteps.NameOf(Table[index].rankRequired))
        : Left(index) < 1 ? Text("none_left") : null;

    LadderOffer Offer(int index)
    {
        var offer = Table[index];
        return new(Reward.Of(offer.reward), offer.price.value, Wallet.CheckResource(offer.price), $"{Text("quantity")} {Left(index)}", WhyNot(index))
            { Coin = (TypeResourcesValue)offer.price.id, IsGone = Hub.IsOwned(offer.reward) || Left(index) < 1 };
    }

    void Buy(int index)
    {
        var offer = Table[index];
        if (WhyNot(index) != null) return;
        if (!Wallet.CheckResource(offer.price))
        {
            PopupManager.Instance.OfferMissing((TypeResourcesValue)offer.price.id, offer.price.value);
            return;
        }
        if (Wallet.Inventory.IsFullSlot(offer.reward.type))
        {
            this.PostEvent(EventID.ShowFullSlotPopup, new FullSlotOutbound(callBackPlay: null, offer.reward.type));
            return;
        }
        ExpensivePurchase.Confirm(offer.price, Reward.Of(offer.reward).Name, () => Purchase(index));
    }

    void Purchase(int index)
    {
        var offer = Table[index];
        // Conditions may have changed before the confirmation. SubResource comes last because it
        // takes the payment, unsaved until the count and item are added too.
        if (WhyNot(index) != null || !Wallet.CheckResource(offer.price) || !Wallet.SubResource(offer.price, save: false))
            return;
        while (Bought.Count <= index) Bought.Add(0);
        // The loop has padded the list: for index 4 and 2 entries, it adds three zeros.
        Bought[index]++;
        var goods = new ItemGroup { allItem = [offer.reward] };
        Wallet.ReceiveItem(goods);
        Hub.SaveDataToLocal();
        FillData();
        this.PostEvent(EventID.ReceiveItemData, new ItemDataPost(goods, isShowSkinOfAllHero: false, title: "", UtilityGame.NotificationRecieved,
            isKeepParent: true));
        AnalyticManager.Instance.LogEventUserBehaviour(FireBaseManager.Instance.EventBuyShopLadder, Hub.currentDataPlayer!.lastSeasonLadder,
            "item_" + offer.id);
    }
}
