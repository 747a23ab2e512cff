using Krelo.Engine;

namespace Krelo.Data;

/// <summary>Prices and balance of the platform's store. The shop replaces this service.</summary>
public class Store
{
    /// <summary>The local price of a product; 0 if it has none.</summary>
    public virtual decimal GetPriceById(string id) => 0;

    /// <summary>The price as formatted by the store; empty if the product has none.</summary>
    public virtual string GetPriceStringById(string id) => "";

    /// <summary>Whether the player's balance covers a price; also true if the store knows no balance. Offers that are too expensive aren't announced.</summary>
    public virtual bool CanPay(float dollars) => true;

    /// <summary>The player's balance of simulated money; null if payments are real or unlimited.</summary>
    public virtual decimal? Balance => null;

    /// <summary>The currency code followed by a space; empty until the store knows it.</summary>
    public virtual string IsoCurrencyCode => "";

    public static Store Instance => Stage.Current.Service<Store>();

    /// <summary>Selects the product id for the current platform's store.</summary>
    public static string ProductId(string android, string ios) => OperatingSystem.IsIOS() ? ios : android;

    /// <summary>The price as formatted by the store, or else in dollars.</summary>
    public static string PriceText(string id, float dollars) =>
        Instance.GetPriceStringById(id) is { Length: > 0 } text ? text : FormatMoney("", (decimal)dollars);

    /// <summary>Formats an amount of money, such as "$4.99" or "VND 109000".</summary>
    /// <param name="currency">The currency code; empty for dollars.</param>
    public static string FormatMoney(string currency, decimal amount)
    {
        var number = amount.ToString(amount == decimal.Truncate(amount) ? "0" : "0.00", Numerals.Current);
        return currency.Trim() is "" or "USD" ? "$" + number : $"{currency.Trim()} {number}";
    }
}
