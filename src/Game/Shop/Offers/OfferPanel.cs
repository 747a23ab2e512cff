/*
 * Runs the windows for limited offers: a shared base builds an OfferView, wires its buttons and
 * handles opening, closing and language changes, while the derived windows supply title, content
 * and purchase. OnCreate has to run first, because the later steps use View. Opening calls Fill,
 * which reads the current offer and hands texts, rewards and price to the view; UpdateTimeLabel
 * then moves the countdown on. A click on Buy closes the window and calls the derived Buy, which
 * passes the pack to IAPManager.
 */
using Krelo.Data;
using Krelo.Ui;

namespace Krelo.Shop;

/// <summary>Base of the windows for one-time offers. The content is refreshed whenever the window opens.</summary>
public abstract class OfferPanel : AnimatorPanel, ILocalized
{
    protected OfferView View { get; private set; } = null!;

    /// <summary>Text key of the title.</summary>
    protected abstract string Title { get; }
    /// <summary>Name of the analytics event for closing the window; empty for none.</summary>
    protected virtual string CloseEvent => "";

    protected override void OnCreate()
    {
        View = Object.Add<OfferView>(v => v.Build(Title));
        View.Close.Clicked += Close;
        // The window closes before Buy runs, so an implementation of Buy must not rely on
        // IsOpened.
        View.Buy.Clicked += () => { Close(); Buy(); };
    }

    public override void OpenPanelOnly()
    {
        Fill();
        base.OpenPanelOnly();
    }

    public override void Close()
    {
        // IsOpened is read before base.Close, so closing a window that isn't open logs nothing.
        if (IsOpened && CloseEvent != "") Services.AnalyticManager.Instance.LogEventUserBehaviour(Services.FireBaseManager.Instance.EventOtherClick, CloseEvent);
        base.Close();
    }

    void ILocalized.OnLocalize()
    {
        // A closed window can be skipped, because OpenPanelOnly fills it again.
        if (IsOpened) Fill();
    }

    protected abstract void Fill();
    protected abstract void Buy();

    protected void Show(TimedPack pack, string words, TimeSpan? left)
    {
        View.Show(words, [.. pack.rewardData.allItem.Select(Reward.Of)], Price.Of(pack.PriceString), pack.OriginPriceString,
            $"{Text("save_word")} {pack.SavePercent}%");
        View.ShowTime(left);
    }

    /// <summary>Updates the countdown. Called every second while the offer is available.</summary>
    public void UpdateTimeLabel(TimeSpan left)
    {
        if (IsOpened) View.ShowTime(left);
    }
}

/// <summary>The starter pack: a costume and basic items.</summary>
public sealed class ControlUIStarterPackage : OfferPanel
{
    protected override string Title => "starter_bundle";
    protected override string CloseEvent => "MM_Close_Starter_Package";

    protected override void Fill()
    {
        var pack = StarterOffer.Pack;
        // The time is null without server time, and also when StarterOffer finds no running offer.
        Show(pack, Text("starter_bundle_text"), UtilityGame.serverNow is { } now ? StarterOffer.Left(now) : null);
        // The first costume in the pack is featured. A negative id stands for the hero that the
        // player has selected.
        if (pack.rewardData.allItem.Find(item => item.type == TypeResources.Skin) is { } costume)
            View.Feature(costume.id < 0 ? PlayerFacts.Instance.selectedHeroId : costume.id, costume.value);
    }

    protected override void Buy() => IAPManager.Instance.BuyIAP(StarterOffer.Pack);
}

/// <summary>An offer with a hero and items.</summary>
public sealed class ControlUiAdvancePack : OfferPanel
{
    /// <summary>
    /// The pack last shown, or null if there was none. Buy uses it instead of asking AdvanceOffer
    /// again, so the player buys what the window displayed.
    /// </summary>
    AdvancePackData? pack;

    protected override string Title => "advance_pack_title";
    protected override string CloseEvent => "MM_Close_Advance_Package";

    protected override void Fill()
    {
        if (UtilityGame.serverNow is not { } now || AdvanceOffer.Current(now) is not { } offer)
        {
            View.ShowUnavailable();
            pack = null;
            return;
        }
        pack = offer.Pack;
        Show(pack, Text("advance_pack_text_" + pack.id), offer.Left);
        View.Feature(pack.hero!.id);
    }

    protected override void Buy()
    {
        // The hero may have been unlocked since Fill, so this is checked at the click. A null pack
        // fails the pattern and nothing is bought.
        if (pack is { hero: { } hero } && !Profile.GameManager.Instance.dataPlayerCreated.IsUnlockedHero(hero.id))
            IAPManager.Instance.BuyIAP(pack);
    }
}

/// <summary>The offer for the first purchase.</summary>
public sealed class ControlUIFirstPurchase : OfferPanel
{
    /// <summary>Id of the charm that is shown large.</summary>
    public int idAccessorySpecial = 21;

    static FirstPurchaseData Pack => ObjectDataManager.Instance.generalGameData.firstPurchaseData;

    protected override string Title => "first_purchase";

    protected override void Fill()
    {
        var charm = AccessoriesHelper.GetAccessoryData(idAccessorySpecial);
        View.Show(Text("first_purchase_text"), [.. Pack.rewards.allItem.Select(Reward.Of)], Price.Of(Store.PriceText(Pack.StoreID, Pack.price)));
        // The required level itself is enough: for a charm of level 5, level 4 shows the hint and
        // level 5 doesn't.
        bool isTooEarly = Profile.GameManager.Instance.HeroLv.UILevel < charm.levelRequired;
        View.Feature(charm.spriteName, charm.NameLocalize, charm.GetStat(0), charm.GetDescription(),
            isTooEarly ? UtilityGame.LevelRequired(charm.levelRequired) : "");
        if (!FirstPurchaseOffer.IsOpen) View.ShowUnavailable();
    }

    protected override void Buy()
    {
        // Checked again here, because the offer can end while the window is open.
        if (FirstPurchaseOffer.IsOpen) IAPManager.Instance.BuyIAP(Pack);
    }
}
