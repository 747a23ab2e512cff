using System.Text.Json;
using Krelo.Engine;

namespace Krelo.Bake;

/// <summary>Writes down what the game's server must know of the tables. The server itself never sees them.</summary>
static class ServerFacts
{
    public static string Write(ObjectDataManager data, string content)
    {
        var general = data.generalGameData;
        var heroes = data.heroCollection.ListHero;
        return Record.Write(new Facts
        {
            eloWin = data.managerPvpData.eloWin,
            eloLose = data.managerPvpData.eloLose,
            stepRewards = [.. general.listRankLadder.Select(step => step.rankReward)],
            firstNames = general.allName.firstName,
            lastNames = general.allName.lastName,
            power = [.. Enumerable.Range(0, heroes.Min(hero => hero.ListDataLevel.Count)).Select(level => (int)heroes.Average(hero => hero.ListDataLevel[level].power))],
            exchangeRates = general.listExchangeRate.DistinctBy(row => row.countryCode).ToDictionary(row => row.countryCode, row => row.exchangeRate),
            giftCodes = JsonSerializer.Deserialize<Dictionary<string, JsonElement>>(File.ReadAllText(Path.Combine(content, "gift_codes.json")))!,
        });
    }

    sealed class Facts
    {
        public int eloWin, eloLose;
        public List<int> stepRewards = [], power = [];
        public List<string> firstNames = [], lastNames = [];
        public Dictionary<string, float> exchangeRates = [];
        public Dictionary<string, JsonElement> giftCodes = [];
    }
}
