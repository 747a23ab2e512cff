using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>The balances of the player's currencies, in the upper right corner of the menu and of its full-screen windows, with the settings button.</summary>
public sealed class BalanceBar : Widget
{
    /// <summary>Position on a page of 1280 x 720 pixels.</summary>
    public static readonly Box Place = new(596, 16, 660, 52);
    const float Gap = 24, SettingsSize = 52;

    static readonly TypeResourcesValue[] defaultCoins = [TypeResourcesValue.Gold, TypeResourcesValue.Soul, TypeResourcesValue.Skip, TypeResourcesValue.Stamina];

    readonly Dictionary<TypeResourcesValue, BalanceView> balances = [];
    readonly Dictionary<TypeResourcesValue, long> hiddenGains = [];
    bool hidesGains;

    /// <summary>Raised when a balance was clicked, to offer more of that currency.</summary>
    public event Action<TypeResourcesValue>? MoreWanted;

    public Button Settings { get; private set; } = null!;

    public BalanceView this[TypeResourcesValue coin] => balances[coin];

    /// <summary>Creates the default balances and the settings button.</summary>
    public void Build()
    {
        Settings = this.Put<Button>("settings", new(Width - SettingsSize, 0, SettingsSize, SettingsSize), b =>
        {
            b.Shape = ButtonShape.Round;
            b.Colour = Pigment.Night;
            b.Icon = "cog";
            b.Anchors = Edges.UpperRight;
        });
        Choose(defaultCoins);
    }

    /// <summary>Selects the displayed currencies, from left to right. The default is gold, souls, skip tickets and stamina.</summary>
    public void Choose(params ReadOnlySpan<TypeResourcesValue> coins)
    {
        if (Has(coins)) return;                            // keeps running animations
        foreach (var balance in balances.Values) balance.Object.Destroy();
        balances.Clear();
        float right = Width - SettingsSize - 16;
        for (int i = coins.Length - 1; i >= 0; i--)
        {
            var coin = coins[i];
            float width = coin is TypeResourcesValue.Gold or TypeResourcesValue.Stamina ? 140 : 124;
            balances[coin] = this.Put<BalanceView>(coin.ToString(), new(right - width, 6, width, 40), p =>
            {
                p.Coin = coin;
                p.Anchors = Edges.UpperRight;
            });
            if (Currency.Of(coin).IsSold) balances[coin].Clicked += () => MoreWanted?.Invoke(coin);
            right -= width + Gap;
        }
    }

    bool Has(ReadOnlySpan<TypeResourcesValue> coins)
    {
        foreach (var coin in coins)
            if (!balances.ContainsKey(coin)) return false;
        return coins.Length == balances.Count;
    }

    /// <summary>Counts up or down to a balance. Ignored for currencies that aren't displayed.</summary>
    public void Show(TypeResourcesValue coin, long amount)
    {
        if (!balances.TryGetValue(coin, out var balance)) return;
        if (hidesGains && amount > balance.Amount) hiddenGains[coin] = amount;
        else
        {
            hiddenGains.Remove(coin);
            balance.Show(amount);
        }
    }

    /// <summary>While a prize wheel spins, increases aren't shown, since they would reveal the prize.</summary>
    public bool HidesGains
    {
        get => hidesGains;
        set
        {
            hidesGains = value;
            if (value) return;
            foreach (var (coin, amount) in hiddenGains) balances.GetValueOrDefault(coin)?.Show(amount);
            hiddenGains.Clear();
        }
    }

    /// <summary>Shows the time until the next stamina point; null if stamina is full.</summary>
    public void ShowStaminaTime(string? left)
    {
        if (balances.TryGetValue(TypeResourcesValue.Stamina, out var balance)) balance.Note = left;
    }
}
