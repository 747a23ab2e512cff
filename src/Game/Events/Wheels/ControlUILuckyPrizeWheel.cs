/*
 * Runs the window for whichever wheel was selected before opening. A draw checks bag space and
 * tokens, lets the wheel object settle the result, and only then plays an animation that ends on
 * the slot already drawn; the reward popup follows and can start the next draw. Changing the
 * prizes uses the same animation without a win. The isSpinning flag ties these steps together, and
 * the end of a spin redraws the whole window. A small helper at the end sells the tokens that a
 * Market draw lacks.
 */
using Krelo.Data;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>Window of the Market Wheel or the Palace Wheel. The prize is drawn, paid and saved before the animation starts.</summary>
public sealed class ControlUILuckyPrizeWheel : AnimatorPanel, ILocalized
{
    const float TimeOne = 4.5f, TimeTen = 3.5f, TimeReset = 2;
    const int RoundsOne = 6, RoundsTen = 6, RoundsReset = 3;
    /// <summary>Number of Palace Tokens that are granted in test mode, since they can't be bought.</summary>
    const int TestTokens = 100;

    LuckyWheelView view = null!;
    LuckyWheel wheel = LuckyWheel.Market;
    /// <summary>
    /// True from just before a draw, or just after a prize change, until the animation ends. It
    /// blocks closing, new draws and full redraws, while prices and the refresh countdown are still
    /// updated.
    /// </summary>
    bool isSpinning;

    /// <summary>Selects the wheel. Set it before opening the window.</summary>
    public TypeLuckyPrize type { set => wheel = value == TypeLuckyPrize.Royal ? LuckyWheel.Palace : LuckyWheel.Market; }

    public override bool CanClose => !isSpinning;

    protected override void OnCreate()
    {
        view = Object.Add<LuckyWheelView>(v => v.Build());
        view.Window.BackButton.Clicked += Close;
        view.Once.Clicked += DrawOne;
        view.TenTimes.Clicked += DrawTen;
        view.ChangePrizes.Clicked += OnClickReset;
        view.Odds.Clicked += OnClickPercent;
        view.Rules.Clicked += () => { if (!isSpinning) Controller?.OpenPopupAndKeepParent(TypeWindowInMainMenu.DescriptionLuckyWheel); };
        view.Window.Balances.MoreWanted += coin => { if (!isSpinning && coin == TypeResourcesValue.CoinNormal) Tokens.Buy(); };
        // Each second, because the time to the next free change runs down while the window is
        // open.
        CountToTimeController.EverySecond(this, () => { if (IsOpened) ShowRefresh(); });
        foreach (var change in (ReadOnlySpan<EventID>)[EventID.ChangeCoinNormal, EventID.ChangeCoinVip, EventID.ChangeSoul])
            this.RegisterListener(change, (_, _) => { if (IsOpened) ShowPrices(); });
    }

    public override void OpenPanelOnly()
    {
        UpdateUI();
        base.OpenPanelOnly();
    }

    void ILocalized.OnLocalize()
    {
        // A language change during a spin needs no redraw here, since the end of the spin calls
        // UpdateUI anyway.
        if (IsOpened && !isSpinning) UpdateUI();
    }

    void UpdateUI()
    {
        view.ShowWheel(wheel == LuckyWheel.Palace, wheel.DisplayedPrizes());
        foreach (var coin in (ReadOnlySpan<TypeResourcesValue>)[wheel.Coin, TypeResourcesValue.Soul])
            view.Window.Balances.Show(coin, ResourcesUtil.Instance.GetCountItemByIdItem(TypeResources.Resources, (int)coin));
        ShowPrices();
        ShowRefresh();
        view.ShowLuck(wheel.luckyPoint.ToString());
    }

    void ShowPrices()
    {
        // Explains why Palace Tokens can't be bought here. In test mode they are granted, so there
        // is no text.
        string? whyNot = wheel == LuckyWheel.Palace && !GameManager.Instance.isTest ? Text("palace_token_from") : null;
        view.ShowPrices(wheel.Coin, 1, LuckyWheel.Rules.coinMultiCost, wheel.Coins, whyNot);
        // Currency events can bring us here in the middle of a spin, so the spinning state is
        // applied again over the new prices.
        if (isSpinning) view.SetSpinning(true);
    }

    void ShowRefresh()
    {
        var next = wheel.NextFree();
        view.ShowRefresh(wheel.turnFreeReset, LuckyWheel.Rules.refreshPrice, ResourcesUtil.Instance.CheckResource(wheel.RefreshPrice), next);
        view.ChangePrizes.Object.Show(wheel.HasOtherPrizes);
        if (isSpinning) view.SetSpinning(true);
    }

    // ---- spinning

    void DrawOne() => Draw(wheel.DrawOne, 1, TimeOne, RoundsOne);
    void DrawTen() => Draw(wheel.DrawTen, LuckyWheel.Rules.coinMultiCost, TimeTen, RoundsTen);

    /// <summary>
    /// Shared by single and tenfold draws. The caller's function does the actual draw and returns
    /// null if it fails; the number of tokens serves only for the check beforehand.
    /// </summary>
    void Draw(Func<LuckyWheel.SpinResult?> draw, int tokens, float time, int rounds)
    {
        if (isSpinning || EventRewards.IsBagFull(wheel.Kinds)) return;
        if (wheel.Coins < tokens)
        {
            // Offers just the shortfall: with 7 tokens and a cost of 10, the purchase starts at 3.
            // Neither branch goes on to spin, so the player has to click again once the tokens are
            // there.
            if (wheel == LuckyWheel.Market) Tokens.Buy(tokens - (int)wheel.Coins);
            else if (GameManager.Instance.isTest) ResourcesUtil.Instance.AddResource(TypeResources.Resources, (int)wheel.Coin, TestTokens, save: true);
            return;
        }
        // Set before the draw, because the draw changes balances, and listeners that react to this
        // must already see a spin in progress.
        SetSpinning(true);
        if (draw() is not { } won)
        {
            SetSpinning(false);
            return;
        }
        view.Wheel.SkipsCelebration = won.Gift.allItem.Count > 1;   // ten prizes can't be marked on the wheel
        view.Wheel.SpinTo(won.Slot, time, rounds, then: () =>
        {
            // Must come before the popup: its buttons call DrawOne and DrawTen, which do nothing
            // while isSpinning is true.
            SetSpinning(false);
            RewardResource(won.Gift);
        });
    }

    void SetSpinning(bool spins)
    {
        isSpinning = spins;
        view.SetSpinning(spins);
        // Catches up on what was held back during the spin, such as balances and luck points.
        if (!spins) UpdateUI();
    }

    void RewardResource(ItemGroup gift)
    {
        var popup = Controller?.GetPanelControl<RewardItems>(gift.allItem.Count > 1 ? TypeWindowInMainMenu.ShowTenItems : TypeWindowInMainMenu.ShowOneItem);
        if (popup == null) return;
        int ten = LuckyWheel.Rules.coinMultiCost;
        bool asks = wheel == LuckyWheel.Market;            // missing Market Tokens can be bought
        // A null action means that this draw isn't offered again. Palace draws need enough tokens
        // left, while Market draws stay available because Draw offers to sell what is missing.
        popup.Open(new(gift, isShowSkinOfAllHero: true, Localize.GetLocalizedString("lucky_wheel"), descriptions: "", isKeepParent: true),
            asks || wheel.Coins >= 1 ? DrawOne : null,
            asks || wheel.Coins >= ten ? DrawTen : null, randomPosItem: true);
        popup.btnSpin1.SetPrice(wheel.Coin, 1, wheel.Coins >= 1);
        popup.btnSpin10.SetPrice(wheel.Coin, ten, wheel.Coins >= ten);
        popup.ShowEffect();
    }

    // ---- changing the prizes

    void OnClickReset()
    {
        if (isSpinning) return;
        // A free change is enough by itself; the price in souls matters only when none is left.
        if (wheel.turnFreeReset < 1 && !ResourcesUtil.Instance.CheckResource(wheel.RefreshPrice))
        {
            PopupManager.Instance.OfferMissing(TypeResourcesValue.Soul, LuckyWheel.Rules.refreshPrice);
            return;
        }
        if (!wheel.ResetSpin()) return;
        SetSpinning(true);
        // Needed here because SetSpinning(true) doesn't redraw, and the number of free changes or
        // the price may be different now.
        ShowRefresh();
        view.Wheel.SkipsCelebration = true;
        // The slot is random and wins nothing; the spin only covers the exchange of prizes.
        view.Wheel.SpinTo(RandNumber.Random(0, wheel.Slots), TimeReset, RoundsReset, then: () => SetSpinning(false));
        // The new prizes are already in force, but appear halfway, after 1 of 2 seconds, while the
        // wheel is moving.
        After(TimeReset / 2, () => view.ShowPrizes(wheel.DisplayedPrizes()));
    }

    void OnClickPercent()
    {
        var odds = wheel.Odds();
        // Opened first and filled afterwards, through the interface, so this window doesn't depend
        // on the popup's class.
        Controller?.OpenPopupAndKeepParent(TypeWindowInMainMenu.PopupPercent);
        Controller?.GetPanelControl<IShowsOdds>(TypeWindowInMainMenu.PopupPercent)?.Show(odds);
    }
}

/// <summary>Sells Market Tokens for souls.</summary>
static class Tokens
{
    /// <param name="missing">Initially selected amount: the number of tokens that are missing for a spin.</param>
    public static void Buy(int missing = 1)
    {
        PopupManager.Instance.OpenBuyTurn(TypeResources.Resources, (int)TypeResourcesValue.Soul, LuckyWheel.Rules.normalCoinPrice, 1, int.MaxValue,
            count => ResourcesUtil.Instance.AddResource(TypeResources.Resources, (int)TypeResourcesValue.CoinNormal, count, save: true), "one_token_costs");
        // The popup has to be open before its amount is set, and UpdateNumberBuy then makes it
        // show that amount.
        var choice = PopupManager.Instance.controlUiBuyTurn;
        choice.valueBuy = missing;
        choice.UpdateNumberBuy();
    }
}
