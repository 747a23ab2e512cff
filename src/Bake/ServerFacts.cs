/*
 * Collects figures from the tables, the switches and the gift codes into a Facts object, which
 * Write passes to Record.Write and whose text it returns. All the work happens in one initializer,
 * so a missing file or a malformed value aborts the whole record instead of leaving a partial one.
 */
using System.Text.Json;
using Krelo.Engine;

namespace Krelo.Bake;

/// <summary>Writes down what the game's server must know of the tables. The server itself never sees them.</summary>
static class ServerFacts
{
    /// <summary>
    /// Key into dictionaryDataUnlock; the levelRequired of that entry becomes duelsFrom.
    /// </summary>
    const int UnlockOfDuels = 6;

    public static string Write(ObjectDataManager data, string content)
    {
        var general = data.generalGameData;
        var heroes = data.heroCollection.ListHero;
        var (gear, charms) = (data.equipmentCollection.ListEquipmentDataLevel, data.accessoriesData.AccessoriesDataDict);
        // Disposed when Write returns; the strings taken from it below are separate objects and
        // outlive it.
        using var switches = JsonDocument.Parse(File.ReadAllText(Path.Combine(content, "switches.json")),
            new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true });
        // Parts 1 and 2 become lanternsFrom and lanternsUntil, so the switch must hold two
        // separators even if part 0 is of no interest here.
        var lanterns = switches.RootElement.GetProperty("event_autumn_on").GetString()!.Split('~');
        // Casts to int cut off the fraction: powers 10 and 15 average 12.5 and are stored as 12.
        return Record.Write(new Facts
        {
            eloWin = data.managerPvpData.eloWin,
            eloLose = data.managerPvpData.eloLose,
            duelsFrom = general.dictionaryDataUnlock[UnlockOfDuels].levelRequired,
            stepRewards = [.. general.listRankLadder.Select(step => step.rankReward)],
            firstNames = general.allName.firstName,
            lastNames = general.allName.lastName,
            power = [.. Enumerable.Range(0, heroes.Min(hero => hero.ListDataLevel.Count)).Select(level =>
                (int)heroes.Average(hero => hero.ListDataLevel[level].power))],
            weapons = [.. gear.Select(row => (int)(40 * row.Attack))],
            armours = [.. gear.Select(row => (int)(20 * row.Defend))],
            rings = [.. gear.Select(row => (int)row.Hp)],
            experience = [.. Enumerable.Range(0, heroes.Min(hero => hero.ListDataLevel.Count)).Select(level =>
                (int)heroes.Min(hero => hero.ListDataLevel[level].NextExp))],
            skills = [.. heroes.Select((hero, h) => hero.SkillTree.listSkills.Select((_, skill) =>
                data.GetSkill<Skill>(h, skill)?.DataLevel.ConvertAll(step => step.nextlv) ?? []).ToList())],
            charms = [.. Enumerable.Range(0, charms.Keys.Max() + 1).Select(charm => charms.TryGetValue(charm, out var row) ? row.levelRequired : int.MaxValue)],
            stageSeconds = [.. data.campaign.listAllMap.SelectMany(land => land.listMapState).Select(stage => stage.timeInMap - stage.time3Star)],
            exchangeRates = general.listExchangeRate.DistinctBy(row => row.countryCode).ToDictionary(row => row.countryCode, row => row.exchangeRate),
            lanternsFrom = lanterns[1],
            lanternsUntil = lanterns[2],
            languages = Language.All.ToDictionary(language => language.Code, language => $"{language.Type}"),
            giftCodes = JsonSerializer.Deserialize<Dictionary<string, JsonElement>>(File.ReadAllText(Path.Combine(content, "gift_codes.json")))!,
        });
    }

    sealed class Facts
    {
        public int eloWin, eloLose, duelsFrom;
        public string lanternsFrom = "", lanternsUntil = "";
        /// <summary>
        /// weapons, armours and rings run parallel, one entry per equipment row, so filtering one
        /// of them would break the match. stageSeconds counts stages through all lands in order.
        /// </summary>
        public List<int> stepRewards = [], power = [], weapons = [], armours = [], rings = [], experience = [], charms = [], stageSeconds = [];
        /// <summary>
        /// Indexed by hero, then skill, then level step. A skill that GetSkill doesn't find keeps
        /// its place as an empty list.
        /// </summary>
        public List<List<List<int>>> skills = [];
        public List<string> firstNames = [], lastNames = [];
        /// <summary>
        /// If a country code occurs twice in the table, the first row counts; without DistinctBy,
        /// ToDictionary would throw.
        /// </summary>
        public Dictionary<string, float> exchangeRates = [];
        public Dictionary<string, string> languages = [];
        public Dictionary<string, JsonElement> giftCodes = [];
    }
}
