/*
 * Holds three panels around the wheels: the choice between the two wheels, their rules, and a
 * table of probabilities. The choice panel passes the selected type to the wheel window and then
 * opens it. The probability panel knows nothing about wheels; it gets names and weights from
 * whoever opened it.
 */
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>Lets the player choose between the Market Wheel and the Palace Wheel.</summary>
public sealed class ControlUILuckyPrize : AnimatorPanel
{
    WheelChoiceView view = null!;

    protected override void OnCreate()
    {
        view = Object.Add<WheelChoiceView>(v => v.Build());
        view.Window.BackButton.Clicked += Close;
        view.Market.Clicked += () => OnClick(TypeLuckyPrize.Peasant);
        view.Palace.Clicked += () => OnClick(TypeLuckyPrize.Royal);
        // Only Market Tokens are for sale; requests for other currencies are ignored.
        view.Window.Balances.MoreWanted += coin => { if (coin == TypeResourcesValue.CoinNormal) Tokens.Buy(); };
    }

    public override void OpenPanelOnly()
    {
        view.ShowPrizes(LuckyWheel.Market.DisplayedPrizes(), LuckyWheel.Palace.DisplayedPrizes());
        base.OpenPanelOnly();
    }

    void OnClick(TypeLuckyPrize type)
    {
        // Set before the window opens, because opening it draws whichever wheel is selected at
        // that moment.
        if (Controller?.GetPanelControl<ControlUILuckyPrizeWheel>(TypeWindowInMainMenu.LuckyPrizeWheel) is { } wheel)
            wheel.type = type;
        Controller?.OpenPopupAndCloseParent(TypeWindowInMainMenu.LuckyPrizeWheel);
    }
}

/// <summary>Popup with the rules of the wheels.</summary>
public sealed class ControlUIDescriptionLuckyWheel : AnimatorPanel
{
    protected override void OnCreate() => Object.Add<WheelRulesView>(v => v.Build()).Close.Clicked += Close;
}

/// <summary>Popup with the probabilities of a random draw, for all windows that have one.</summary>
public sealed class ControlUIPopupPercent : AnimatorPanel, IShowsOdds
{
    OddsView view = null!;

    protected override void OnCreate()
    {
        view = Object.Add<OddsView>(v => v.Build());
        view.Close.Clicked += Close;
    }

    public void Show(IReadOnlyList<(string Name, float Weight)> weights)
    {
        // Weights needn't add up to 1: weights 1 and 3 become 0.25 and 0.75. A sum of 0 gives
        // zeros and avoids a division by zero.
        float sum = weights.Sum(row => row.Weight);
        view.Show([.. weights.Select(row => (row.Name, sum > 0 ? row.Weight / sum : 0))]);
    }
}
