/*
 * Connects the chest, shop and spending pages of the winter event to the logic they show. The
 * chest page hands its clicks to CrateOpener, the shop page lets PumpkinShop fill its stall, and
 * the spending page gives its base class the steps, the sum spent and the title.
 */
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>Controls the chest page of the winter event.</summary>
sealed class TabChest : EventTab<WinterChestPage>
{
    const int idChest = 3;

    /// <summary>
    /// The limit is applied before the cast, so a count above int.MaxValue can't wrap to a negative
    /// number.
    /// </summary>
    public static int Keys => (int)Math.Min(Wallet.GetCountItemByIdItem(TypeResources.KeyItem, idChest), int.MaxValue);

    protected override void Init(WinterChestPage page)
    {
        page.Once.Clicked += () => CrateOpener.Instance.Open(idChest, isMulti: false);
        page.TenTimes.Clicked += () => CrateOpener.Instance.Open(idChest, isMulti: true);
    }

    protected override void InitData(WinterChestPage page) => page.ShowKeys(Keys, Text("too_few", Wallet.GetNameLocalizeFromType(TypeResources.KeyItem, idChest)));
}

/// <summary>Controls the shop page of the winter event.</summary>
sealed class TabShopEvent : EventTab<WinterShopPage>
{
    readonly PumpkinShop shop = PumpkinShop.Winter;

    protected override void Init(WinterShopPage page) { }
    protected override void InitData(WinterShopPage page) => shop.ShowOn(page.Stall);
}

/// <summary>Controls the page with rewards for money spent during the winter event.</summary>
sealed class TabAccumulateSpendEvent : SpendTab<WinterSpendPage>
{
    static List<Data.AccumulateSpendData> EventSteps => Data.ObjectDataManager.Instance.dataNoelEvent.spendDataEvent;

    /// <summary>
    /// Static, so that the window can count the dots without a page.
    /// </summary>
    public static int Waiting => SpendSteps.Waiting(EventSteps, Player.accumulateSpendLocalEvent);

    protected override List<Data.AccumulateSpendData> Steps => EventSteps;
    protected override float Spent => Player.accumulateSpendLocalEvent;
    protected override string Title => "winter_spend";
}
