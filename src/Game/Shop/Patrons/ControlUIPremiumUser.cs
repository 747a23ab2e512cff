/*
 * Connects the tier tables and the player's account to a MembershipView, and sells the daily pack
 * of the displayed tier. Opening or a language change calls Show, which reads the reached tier and
 * builds the display data. The view raises TierShown on each selection, and ShowDay then chooses
 * between price and countdown; a timer repeats this every second while the window is open. Buy
 * checks the conditions, asks for confirmation, checks again and calls Purchase.
 */
using Krelo.Data;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Shop;

/// <summary>Window of the premium tiers, with the pack that each tier can buy once a day. The day changes at midnight, server time.</summary>
public sealed class ControlUIPremiumUser : AnimatorPanel, ILocalized
{
    MembershipView view = null!;
    /// <summary>
    /// The player's tier when Show last ran, counted from 1; 0 for none.
    /// </summary>
    int reached;

    static GameManager Hub => GameManager.Instance;
    static GameCounter Counter => GameCounter.Instance;
    static ResourcesUtil Wallet => ResourcesUtil.Instance;
    /// <summary>
    /// Entry 0 holds the values of players without a tier, so a tier counted from 1 is directly its
    /// index.
    /// </summary>
    static List<PremiumUserData> Tiers => ObjectDataManager.Instance.generalGameData.premiumUserDatas;
    static List<AccumulateSpendData> Steps => ObjectDataManager.Instance.listAccumulateSpendData;
    /// <summary>
    /// Math.Round takes a half to the even digit: 0.125 becomes 0.12.
    /// </summary>
    static string Money(float amount) => Store.FormatMoney(Store.Instance.IsoCurrencyCode, Math.Round((decimal)amount, 2));

    /// <summary>The displayed tier, counted from 1.</summary>
    int Tier => view.ShownTier + 1;

    /// <summary>Time until midnight, server time; null if that is unknown.</summary>
    static TimeSpan? DayLeft => UtilityGame.serverNow is { } now ? now.Date.AddDays(1) - now : null;

    protected override void OnCreate()
    {
        view = Object.Add<MembershipView>(v => v.Build());
        view.Window.BackButton.Clicked += Close;
        view.Buy.Clicked += Buy;
        view.TierShown += _ => ShowDay();
        view.Daily.Picked += index => ItemGiftCode.ShowDetails(Tiers[Tier].listItem[index]);
        CountToTimeController.EverySecond(this, () => { if (IsOpened) ShowDay(); });
        // The view sets the price when a tier is selected, so a later change has to set it again.
        this.RegisterListener(EventID.ChangeSoul, (_, _) => { if (IsOpened) view.Buy.SetPrice(ShopGoods.In(Tiers[Tier].pricePackage)); });
    }

    public override void OpenPanelOnly()
    {
        // The menu's red dot depends on this flag; opening the window counts as having seen the
        // new tier.
        Hub.isNewPremiumUser = false;
        Show();
        view.Goat.Say(Text("goat_patrons"));
        base.OpenPanelOnly();
    }

    void Show()
    {
        // Must be set before view.Show, which raises TierShown and so runs ShowDay, where it is
        // read.
        reached = (int)Hub.GetMaxPremiumUser();
        view.Show([.. Tiers.Skip(1).Select(row =>
        {
            var tier = (TypePremiumUser)row.id;
            // Steps has no entry for "no tier", hence the shift: tier 1 uses Steps[0]. With 50
            // required and 30 spent, the text below names 20.
            var from = Steps[row.id - 1].requireLocal;
            return new MembershipTier(MembershipBenefits.Picture(tier), UtilityGame.GetLocalizeMember(tier),
                row.id == reached ? Text(GameManager.AnnouncementKey(tier)!) : UtilityGame.Format(UtilityGame.PremiumUserConditionAccumulateSpentLevel, Money(from)),
                MembershipBenefits.Of(tier), [.. row.listItem.Select(Reward.Of)], ShopGoods.In(row.pricePackage),
                UtilityGame.Format(Text("bill_to_go"), Money(from - Hub.dataPlayerCreated.accumulateSpendLocal)));
        })], reached);
    }

    void ILocalized.OnLocalize()
    {
        if (IsOpened) Show();
    }

    bool IsBought => !Counter.IsValidBuyItemPremiumUserData(Tier);

    /// <summary>Shows the price of the daily pack, or the time until the next one. Tiers that the player hasn't reached show neither.</summary>
    void ShowDay()
    {
        // The view has already put the missing amount in place of the button, and that must stay.
        if (Tier > reached) return;
        if (IsBought) view.ShowBought(DayLeft ?? TimeSpan.FromDays(1));
        else view.ShowPrice(Tiers[Tier].listItem.Count > 0);
    }

    bool CanBuy => Tier <= reached && !IsBought && Tiers[Tier].listItem.Count > 0;

    void Buy()
    {
        var row = Tiers[Tier];
        if (!CanBuy) return;
        if (!Wallet.CheckResource(row.pricePackage))
        {
            SoundManager.Instance.PlayAudioSE(TypeSoundSE.Deined);
            PopupManager.Instance.OfferMissing((TypeResourcesValue)row.pricePackage.id, row.pricePackage.value);
            return;
        }
        ExpensivePurchase.Confirm(row.pricePackage, Text("patron_daily"), () =>
        {
            // The balance and the day's counter can change while the confirmation is open, so both
            // are tested again.
            if (CanBuy && Wallet.CheckResource(row.pricePackage)) Purchase(row);
        });
    }

    void Purchase(PremiumUserData row)
    {
        // Counted before ShowDay below, which reads the counter to switch from price to countdown.
        Counter.AddBuyItemPremiumUserData(Tier);
        Wallet.SubResource(row.pricePackage, save: false);
        // A new list keeps receivers from changing the list in the table; the items in it are
        // shared.
        var goods = new ItemGroup { allItem = [.. row.listItem] };
        Wallet.ReceiveItem(goods);
        ShowDay();
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.BuyPackage);
        this.PostEvent(EventID.ReceiveItemData, new ItemDataPost(goods, isShowSkinOfAllHero: true, Text("premium_user"), UtilityGame.NotificationRecieved,
            isKeepParent: true));
        this.PostEvent(EventID.UpdateNotiEvent);
    }
}
