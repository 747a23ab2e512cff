using Krelo.Data;

namespace Krelo.Charms;

/// <summary>Draws the offers of the black market. Each offer has separate weights for its first copy, its second, and so on.</summary>
static class MarketDraw
{
    static Dictionary<int, BlackMarketData> Offers => ObjectDataManager.Instance.accessoriesData.BlackMarketDataDict;

    public static List<int> DrawOffers(int count)
    {
        var drawn = new List<int>(count);
        while (drawn.Count < count && Offers.Count > 0) drawn.Add(Draw(drawn));
        return drawn;
    }

    static int Draw(List<int> drawn)
    {
        float left = RandNumber.Random(0f, Offers.Values.Sum(offer => GetCurrentRate(drawn, offer.id)));
        int last = -1;
        foreach (int id in Offers.Keys)
        {
            float rate = GetCurrentRate(drawn, id);
            if (rate <= 0) continue;
            last = id;
            if ((left -= rate) < 0) break;
        }
        return last >= 0 ? last : Offers.Keys.First();
    }

    /// <summary>Weight of one more copy of an offer; 0 if there can't be another one.</summary>
    public static float GetCurrentRate(List<int> drawn, int id) => Offers[id].rate.ElementAtOrDefault(drawn.Count(known => known == id));
}
