/*
 * Condenses the loaded tables and two JSON files of the content folder into one record for the
 * server. Write is the entry: it fills a GameData in a single initializer and returns what
 * Record.Write makes of it. Some values are copied, others are reduced to one figure per level,
 * row or stage. The limits on gains per second are maxima over the plays that YieldsOf estimates
 * for each stage and difficulty, and TrickModePower supplies the theatre list, one entry per
 * cycle. No state is kept between calls.
 */
using System.Text.Json;
using Krelo.Engine;

namespace Krelo.Bake;

/// <summary>Extracts what the game server needs from the tables, which it doesn't read itself.</summary>
static class ServerData
{
    /// <summary>
    /// Upper bound on the length of theatre. The list ends earlier at the first cycle whose power
    /// doesn't fit in an int, and since the query is lazy, later cycles aren't calculated.
    /// </summary>
    const int TrickModeCycles = 70;

    public static string Write(ObjectDataManager data, string content)
    {
        var general = data.generalGameData;
        var heroes = data.heroCollection.ListHero;
        var gear = data.equipmentCollection.ListEquipmentDataLevel;
        var charms = data.accessoriesData.AccessoriesDataDict;
        // The options let switches.json contain comments and trailing commas, which the parser
        // rejects by default. gift_codes.json is read below without them, so there both raise an
        // exception.
        using var switches = JsonDocument.Parse(File.ReadAllText(Path.Combine(content, "switches.json")),
            new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true });
        // Needs at least three parts: "a~b~c" gives b as the start and c as the end, and the first
        // part is ignored. With fewer, the indexing below throws.
        var lanterns = switches.RootElement.GetProperty("event_autumn_on").GetString()!.Split('~');
        // Made a list because four maxima below walk through it; a lazy query would calculate
        // every stage anew for each.
        var plays = data.campaign.listAllMap.SelectMany((land, map) => land.listMapState.SelectMany((_, stage) => YieldsOf(data, map, stage))).ToList();
        return Record.Write(new GameData
        {
            eloWin = data.managerPvpData.eloWin,
            eloLose = data.managerPvpData.eloLose,
            duelsFrom = general.RequiredLevel(Feature.PVP),
            stepRewards = [.. general.listRankLadder.Select(step => step.rankReward)],
            firstNames = general.allName.firstName,
            lastNames = general.allName.lastName,
            power = [.. Enumerable.Range(0, heroes.Min(hero => hero.ListDataLevel.Count)).Select(level =>
                (int)heroes.Average(hero => hero.ListDataLevel[level].power))],
            // the power that a piece adds, by the formula of Power.Of
            weapons = [.. gear.Select(row => (int)(40 * row.Attack))],
            armours = [.. gear.Select(row => (int)(20 * row.Defend))],
            rings = [.. gear.Select(row => (int)row.Hp)],
            experience = [.. Enumerable.Range(0, heroes.Min(hero => hero.ListDataLevel.Count)).Select(level =>
                (int)heroes.Min(hero => hero.ListDataLevel[level].NextExp))],
            skills = [.. heroes.Select((hero, h) => hero.SkillTree.listSkills.Select((_, skill) =>
                data.GetSkill<Skill>(h, skill)?.DataLevel.ConvertAll(step => step.nextlv) ?? []).ToList())],
            charms = [.. Enumerable.Range(0, charms.Keys.Max() + 1).Select(charm => charms.TryGetValue(charm, out var row) ? row.levelRequired : int.MaxValue)],
            stageSeconds = [.. data.campaign.listAllMap.SelectMany(land => land.listMapState).Select(stage => stage.timeInMap - stage.time3Star)],
            experienceASecond = plays.Max(play => play.Experience / play.Seconds),
            scoreASecond = plays.Max(play => play.Score / play.Seconds),
            pumpkinsASecond = plays.Max(play => play.Pumpkins / play.Seconds),
            scoreAPoint = plays.Max(play => play.Score / play.Experience),
            theatre = [.. Enumerable.Range(0, TrickModeCycles).Select(cycle => TrickModePower(data, cycle))
                .TakeWhile(power => power < int.MaxValue).Select(power => (int)power)],
            exchangeRates = general.listExchangeRate.DistinctBy(row => row.countryCode).ToDictionary(row => row.countryCode, row => row.exchangeRate),
            lanternsFrom = lanterns[1],
            lanternsUntil = lanterns[2],
            languages = Language.All.ToDictionary(language => language.Code, language => $"{language.Type}"),
            giftCodes = JsonSerializer.Deserialize<Dictionary<string, JsonElement>>(File.ReadAllText(Path.Combine(content, "gift_codes.json")))!,
        });
    }

    /// <summary>Average power of the enemies in the hardest of fifteen rounds of the trick mode, in the easiest land that can be drawn for it.</summary>
    static double TrickModePower(ObjectDataManager data, int cycle) => Enumerable.Range(0, UtilityGame.MAX_STAGE_IN_MAP).Max(stage =>
    {
        // Counts rounds from 1 across cycles: with 15 stages to a map, cycle 2 and stage 3 give 2
        // * 15 + 3 + 1 = 34.
        int round = cycle * UtilityGame.MAX_STAGE_IN_MAP + stage + 1;
        // Rounds beyond the table use its last row, while PowerOf goes on growing with the real
        // round.
        var shares = data.roundMapTrickModeData.data[Math.Min(round, data.roundMapTrickModeData.data.Count - 1)].rate;
        // The shares are cumulative, so a land can be drawn only if its share exceeds the previous
        // one. With 30, 30, 100, land 1 is left out.
        return data.campaign.listAllMap.Where((_, land) => shares[land] > (land > 0 ? shares[land - 1] : 0)).Min(land =>
        {
            // Special enemies and bosses are left out, so they don't raise the average.
            var slips = land.listMapState[stage].listDataSpawnEnemy.SelectMany(section => section.dataSpawnPoint).SelectMany(wave => wave.dataEnemyOfTurn)
                .Where(foe => !foe.isSpecial && !data.listBossCollection.Contains(foe.idE)).ToList();
            // Average weighted by the upper end of each spawn count: three enemies of power 100
            // and one of 500 give 800 / 4 = 200.
            return slips.Sum(foe => foe.randNumEnemy.Y * PowerOf(foe)) / slips.Sum(foe => foe.randNumEnemy.Y);
        });

        double PowerOf(DataEnemySpawn foe)
        {
            // An enemy without a growth row gets a default one instead of failing.
            var growth = data.statEnemyRoundData.GetEnemyDataById(foe.idE) ?? new();
            // Power at the highest spawn level plus growth per round: 100 with a growth of 5 is
            // 270 in round 34. The cast keeps the product in floating point, so it can exceed the
            // int range, which the cut-off of theatre relies on.
            return data.dataLevelConfigPVE[foe.idE].dataState[0].dataLevel[(int)foe.randomLevel.Y].power
                + round * (double)Power.Of(growth.atk, growth.def, growth.hp);
        }
    });

    readonly record struct Play(double Seconds, double Experience, double Score, double Pumpkins);

    /// <summary>What a stage yields on each difficulty, and how long it usually takes.</summary>
    static IEnumerable<Play> YieldsOf(ObjectDataManager data, int land, int stage)
    {
        const int ScoreOfBoss = 3, PumpkinsOfBoss = 5, PumpkinsOfSpecial = 3;
        var map = data.campaign.listAllMap[land].listMapState[stage];
        foreach (var level in Enum.GetValues<TypeLevelMap>().Where(level => level >= TypeLevelMap.Normal))
        {
            var row = data.listDataGameDifficult[UtilityGame.GetTypeMapId(level)];
            var rate = data.eventCoinMapData.GetPVERate(level, land, stage);
            // Experience starts with the stage's own reward, scaled by difficulty; score and
            // pumpkins come from enemies alone.
            var play = new Play(map.timeInMap - map.time3Star, map.rwExp * row.bonusExp, 0, 0);
            foreach (var foe in map.listDataSpawnEnemy.SelectMany(section => section.dataSpawnPoint).SelectMany(wave => wave.dataEnemyOfTurn))
            {
                bool isBoss = data.listBossCollection.Contains(foe.idE);
                // Takes the larger end of the range, whichever way round it is given, so the yield
                // is the most that a spawn can give.
                var count = Math.Max(foe.randNumEnemy.X, foe.randNumEnemy.Y);
                var levels = data.dataLevelConfigPVE[foe.idE].dataState[0].dataLevel;
                // A level beyond the table uses the last entry: level 12 of 10 entries reads index
                // 9.
                float exp = levels[Math.Min((int)Math.Max(foe.randomLevel.X, foe.randomLevel.Y), levels.Count - 1)].NextExp;
                // For pumpkins, boss goes before special: an enemy that is both counts 5 times,
                // not 3. Its experience still gets the special factor.
                play = play with
                {
                    Experience = play.Experience + count * exp * row.exp * (foe.isSpecial ? data.dataSpecialEnemy.specialExp : 1),
                    Score = play.Score + count * data.listEnemiesScore[foe.idE] * row.score * (isBoss ? ScoreOfBoss : 1),
                    Pumpkins = play.Pumpkins + count * rate * (isBoss ? PumpkinsOfBoss : foe.isSpecial ? PumpkinsOfSpecial : 1),
                };
            }
            yield return play;
        }
    }

    sealed class GameData
    {
        /// <summary>
        /// Each maximum is taken on its own, so the four can come from different plays.
        /// </summary>
        public double experienceASecond, scoreASecond, pumpkinsASecond, scoreAPoint;
        public int eloWin, eloLose, duelsFrom;
        public string lanternsFrom = "", lanternsUntil = "";
        /// <summary>
        /// Positions carry meaning: power and experience go by level, up to the shortest hero
        /// table, and charms by id. Ids 0 and 2 alone give three charms, with int.MaxValue at 1 to
        /// keep the places aligned.
        /// </summary>
        public List<int> stepRewards = [], power = [], weapons = [], armours = [], rings = [], experience = [], charms = [], stageSeconds = [], theatre = [];
        public List<List<List<int>>> skills = [];
        public List<string> firstNames = [], lastNames = [];
        public Dictionary<string, float> exchangeRates = [];
        public Dictionary<string, string> languages = [];
        public Dictionary<string, JsonElement> giftCodes = [];
    }
}
