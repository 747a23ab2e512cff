/*
 * Runs three windows of the autumn event: the main window, which opens the others, the wheel and
 * the shop. Each builds its view in OnCreate and then connects the buttons. The wheel gets its
 * result from AutumnWheel before anything turns, and the animation merely leads to that result.
 * IsSpinning holds off closing, further spins and price updates until Refresh clears it.
 */
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>Main window of the autumn event (Lantern Night): leads to its wheel, its shop and its ranking.</summary>
public sealed class ControlUIHaloweenPopup : SeasonalEventWindow
{
    LanternNightView view = null!;

    protected override TimeSpan? TimeLeft => Seasons.AutumnLeft;
    /// <summary>
    /// Needs the view, so OnCreate has to build it before it registers the countdown.
    /// </summary>
    protected override CountdownSign Countdown => view.Countdown;

    protected override void OnCreate()
    {
        view = Object.Add<LanternNightView>(v => v.Build());
        view.Window.BackButton.Clicked += Close;
        view.Wheel.Clicked += OnClickLuckyButton;
        view.Shop.Clicked += () => Controller?.OpenPopupAndKeepParent(TypeWindowInMainMenu.HaloweenPumkinShop);
        view.Ranks.Clicked += OnClickLeaderboardButton;
        view.Rules.Clicked += OnClickTapHere;
        CountToTimeController.EverySecond(this, CountDownTime);
    }

    /// <summary>Opens the wheel. Its price is reset every day, which requires the server time.</summary>
    void OnClickLuckyButton()
    {
        if (UtilityGame.serverNow != null) Controller?.OpenPopupAndKeepParent(TypeWindowInMainMenu.HaloweenTrickOrTreat);
        else PopupManager.Instance.OpenNotification(UtilityGame.DisconnectServer);
    }

    static void OnClickLeaderboardButton() => LeaderboardManager.Instance.TryShowPumkinRank();

    static void OnClickTapHere()
    {
        PopupManager.Instance.UpdateBigInfo(Localize.GetLocalizedString("guide"), Localize.GetLocalizedString("trick_or_treat_rule"), 0);
        PopupManager.Instance.OpenBigInfo();
    }
}

/// <summary>The wheel of the autumn event, paid in pumpkins.</summary>
public sealed class ControlUIHaloweenTrickOrTreat : AnimatorPanel
{
    const float TurnTime = 5;
    const int Rounds = 6;

    PumpkinWheelView view = null!;

    public bool IsSpinning { get; private set; }
    /// <summary>
    /// Keeps the window from being closed between the draw and the display of the prize.
    /// </summary>
    public override bool CanClose => !IsSpinning;

    static AutumnWheel Wheel => AutumnWheel.Instance;

    protected override void OnCreate()
    {
        view = Object.Add<PumpkinWheelView>(v => v.Build());
        view.Window.BackButton.Clicked += Close;
        view.SpinButton.Clicked += Rotate;
        // A change of pumpkins during a spin is skipped, because Refresh shows the current price
        // once the wheel stops.
        this.RegisterListener(EventID.ChangeEventCoin, (_, _) => { if (IsOpened && !IsSpinning) ShowPrice(); });
    }

    public override void OpenPanelOnly()
    {
        // If the wheel is still turning when the window opens, its prizes must not be exchanged;
        // the end of that turn calls Refresh anyway.
        if (!view.Wheel.IsSpinning) Refresh();
        base.OpenPanelOnly();
    }

    void Refresh()
    {
        IsSpinning = false;
        view.Wheel.Prizes = Wheel.DisplayedPrizes();
        view.SetSpinning(false);
        ShowPrice();
    }

    void ShowPrice() =>
        view.ShowPrice(Wheel.Price, PumpkinWheel.Pumpkins, UtilityGame.Format(Localize.GetLocalizedString("knock_next"), Wheel.NextPrice),
            UtilityGame.NotiNotEnoughtPumkin);

    void Rotate()
    {
        // The bag is checked before the draw, so that a full one stops the spin before a prize is
        // won.
        if (IsSpinning || EventRewards.IsBagFull(Wheel.Kinds)) return;
        // Set before Spin, so that a change of pumpkins raised while paying doesn't redraw the
        // price.
        IsSpinning = true;
        view.SetSpinning(true);
        // No result means that there is nothing to turn to: Refresh releases the button and the
        // window again.
        if (Wheel.Spin() is not { } won)
        {
            Refresh();
            return;
        }
        view.Wheel.SpinTo(won.Slot, TurnTime, Rounds, then: () =>
        {
            // Runs even if the window is no longer open, or IsSpinning would stay set and block
            // the next spin. The prize is shown only in an open window.
            Refresh();
            if (IsOpened) Wheel.ShowPrize(won);
        });
    }
}

/// <summary>The shop of the autumn event, paid in pumpkins.</summary>
public sealed class ControlUIPumkinShop : AnimatorPanel
{
    readonly PumpkinShop shop = PumpkinShop.Autumn;
    PatchShopView view = null!;

    protected override void OnCreate()
    {
        view = Object.Add<PatchShopView>(v => v.Build());
        view.Window.BackButton.Clicked += Close;
    }

    public override void OpenPanelOnly()
    {
        // Filled at each opening, before the panel appears, so that it doesn't show the state of
        // the last visit.
        shop.ShowOn(view.Stall);
        base.OpenPanelOnly();
    }
}
