/*
 * Runs the wheel page: a click checks the pumpkins and the bag, draws the prize and starts the
 * ring, and the ring's stop leads to RewardSpin after a delay. The window's spinning flag spans
 * all of this and blocks a second draw.
 */
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>Controls the wheel page of the winter event. The prize is saved before the animation starts.</summary>
sealed class TabSpin(ControlUIEventNoel window) : EventTab<WinterWheelPage>
{
    const float RunTime = 4, RewardDelay = 1;
    const int Rounds = 6;

    static WinterWheel Wheel => WinterWheel.Instance;

    PumpkinWheel.SpinResult? won;

    protected override void Init(WinterWheelPage page)
    {
        page.Light.Clicked += OnClickSpin;
        page.Ring.Stopped += _ => page.Ring.After(RewardDelay, RewardSpin);
    }

    protected override void InitData(WinterWheelPage page)
    {
        // A moving ring keeps its pictures, so they don't change before it stops.
        if (!page.Ring.IsMoving) page.Ring.Prizes = Wheel.DisplayedPrizes();
        page.ShowPrice(Wheel.Price, PumpkinWheel.Pumpkins);
        page.SetSpinning(window.isSpinning);
    }

    void OnClickSpin()
    {
        if (window.isSpinning) return;
        if (PumpkinWheel.Pumpkins < Wheel.Price)
        {
            PopupManager.Instance.OpenNotification(UtilityGame.NotiNotEnoughtPumkin);
            return;
        }
        if (EventRewards.IsBagFull(Wheel.Kinds)) return;
        // Set before the draw, so that the window's listeners don't refresh the page for coins
        // changed by it.
        window.isSpinning = true;
        won = Wheel.Spin();
        if (won is not { } prize)
        {
            window.isSpinning = false;
            return;
        }
        Page!.SetSpinning(true);
        Page.ShowPrice(Wheel.Price, PumpkinWheel.Pumpkins);
        Page.Ring.RunTo(prize.Slot, RunTime, Rounds);
    }

    void RewardSpin()
    {
        // Cleared before Refresh, because InitData passes the flag on to the page.
        window.isSpinning = false;
        Refresh();
        if (won is { } prize && window.IsOpened) Wheel.ShowPrize(prize);
        won = null;
    }
}
