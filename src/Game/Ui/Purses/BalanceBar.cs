using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>The balances of the player's currencies, in the upper right corner of the menu and of its full-screen windows, with the settings button.</summary>
public sealed class BalanceBar : Widget
{
    /// <summary>Position on a page of 1280 x 720 pixels.</summary>
    public static readonly Box Place = new(596, 16, 660, 52);
    const float Gap = 24, Cog = 52;

    static readonly TypeResourcesValue[] usual = [TypeResourcesValue.Gold, TypeResourcesValue.Soul, TypeResourcesValue.Skip, TypeResourcesValue.Stamina];

    readonly Dictionary<TypeResourcesValue, BalanceView> purses = [];
    readonly Dictionary<TypeResourcesValue, long> secrets = [];
    bool isDiscreet;

    /// <summary>Raised when a balance was clicked, to offer more of that currency.</summary>
    public event Action<TypeResourcesValue>? MoreWanted;

    public Button Settings { get; private set; } = null!;

    public BalanceView this[TypeResourcesValue coin] => purses[coin];

    /// <summary>Creates the default balances and the settings button.</summary>
    public void Build()
    {
        Settings = this.Put<Button>("settings", new(Width - Cog, 0, Cog, Cog), b =>
            (b.Shape, b.Colour, b.Icon, b.Anchors) = (ButtonShape.Round, Pigment.Night, "cog", Edges.UpperRight));
        Choose(usual);
    }

    /// <summary>Selects the displayed currencies, from left to right. The default is gold, souls, skip tickets and stamina.</summary>
    public void Choose(params ReadOnlySpan<TypeResourcesValue> coins)
    {
        if (Has(coins)) return;                            // keeps running animations
        foreach (var purse in purses.Values) purse.Object.Destroy();
        purses.Clear();
        float right = Width - Cog - 16;
        for (int i = coins.Length - 1; i >= 0; i--)
        {
            var coin = coins[i];
            float width = coin is TypeResourcesValue.Gold or TypeResourcesValue.Stamina ? 140 : 124;
            purses[coin] = this.Put<BalanceView>(coin.ToString(), new(right - width, 6, width, 40), p => (p.Coin, p.Anchors) = (coin, Edges.UpperRight));
            if (Currency.Of(coin).IsSold) purses[coin].Clicked += () => MoreWanted?.Invoke(coin);
            right -= width + Gap;
        }
    }

    bool Has(ReadOnlySpan<TypeResourcesValue> coins)
    {
        foreach (var coin in coins)
            if (!purses.ContainsKey(coin)) return false;
        return coins.Length == purses.Count;
    }

    /// <summary>Counts up or down to a balance. Ignored for currencies that aren't displayed.</summary>
    public void Show(TypeResourcesValue coin, long amount)
    {
        if (!purses.TryGetValue(coin, out var purse)) return;
        if (isDiscreet && amount > purse.Amount) secrets[coin] = amount;
        else
        {
            secrets.Remove(coin);
            purse.Show(amount);
        }
    }

    /// <summary>While a prize wheel spins, increases aren't shown, since they would reveal the prize.</summary>
    public bool HidesGains
    {
        get => isDiscreet;
        set
        {
            isDiscreet = value;
            if (value) return;
            foreach (var (coin, amount) in secrets) purses.GetValueOrDefault(coin)?.Show(amount);
            secrets.Clear();
        }
    }

    /// <summary>Shows the time until the next stamina point; null if stamina is full.</summary>
    public void ShowTeaTime(string? left)
    {
        if (purses.TryGetValue(TypeResourcesValue.Stamina, out var purse)) purse.Note = left;
    }
}
