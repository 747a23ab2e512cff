using Krelo.Engine;

namespace Krelo.Data;

/// <summary>What the tables ask the platform's store. The shop puts its own answers in place of these.</summary>
public class Store
{
    /// <summary>The local price of a product; 0 for one without.</summary>
    public virtual decimal GetPriceById(string id) => 0;

    /// <summary>The price as the store writes it; empty for a product without.</summary>
    public virtual string GetPriceStringById(string id) => "";

    /// <summary>Nobody is called to something that he can't pay. A store that doesn't know what he has says yes.</summary>
    public virtual bool CanPay(float dollars) => true;

    /// <summary>The painted money that the player has. Null where money is real, or nobody counts it.</summary>
    public virtual decimal? Pocket => null;

    /// <summary>The currency's code and a blank; empty until the store knows it.</summary>
    public virtual string IsoCurrencyCode => "";

    public static Store Instance => Stage.Current.Service<Store>();

    /// <summary>Every offer has a name in each platform's store.</summary>
    public static string Pick(string android, string ios) => OperatingSystem.IsIOS() ? ios : android;

    /// <summary>The store's own text, else the dollars.</summary>
    public static string PriceText(string id, float dollars) => Instance.GetPriceStringById(id) is { Length: > 0 } text ? text : Write("", (decimal)dollars);

    /// <summary>An amount of money: $4.99, VND 109000.</summary>
    /// <param name="currency">Its code; empty for dollars.</param>
    public static string Write(string currency, decimal amount)
    {
        var number = amount.ToString(amount == decimal.Truncate(amount) ? "0" : "0.00", Numerals.Now);
        return currency.Trim() is "" or "USD" ? "$" + number : $"{currency.Trim()} {number}";
    }
}
