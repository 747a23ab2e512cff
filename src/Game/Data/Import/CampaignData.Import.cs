/*
 * Fills the stages of the campaign, the raids and the hero tutorials from tables.
 * LoadLevelBonusData only writes to stages that already exist and skips rows without one, whereas
 * LoadAllRaidDataSpawn can append raid stages. A raid stage created that way gets its times and
 * rewards only if the bonus data is loaded afterwards. The campaign loaders never add a map or a
 * stage.
 */
namespace Krelo.Data;

// Loads the maps. Used only by the bake.
public partial class CampaignData
{
    /// <summary>Loads time limits, star times and rewards of all stages, for the campaign and the raids.</summary>
    public void LoadLevelBonusData(TextAsset campaign, TextAsset raids)
    {
        var rows = CSVReader.Read(campaign);
        for (int i = 0; i < rows.Count; i++)
        {
            // Campaign rows carry no map or stage number that is read here; their position
            // decides. With 10 stages in a map, row 23 would be map 2, stage 3, counted from zero.
            // Removing a row therefore shifts all later ones to another stage.
            var (map, stage) = Math.DivRem(i, UtilityGame.MAX_STAGE_IN_MAP);
            if (map >= listAllMap.Count || stage >= listAllMap[map].listMapState.Count) continue;
            var row = rows[i];
            var level = listAllMap[map].listMapState[stage];
            // The id counts from 0 but the name from 1, so stage 0 is called "Stage1".
            level.stageId = stage;
            level.name = "Stage" + (stage + 1);
            level.isBoss = stage == UtilityGame.MAX_STAGE_ID;
            level.timeInMap = row.Int("timeOfLevel");
            level.time3Star = row.Int("time3Stars");
            level.time2Star = row.Int("time2Stars");
            level.rwGold = row.Float("goldBonus");
            level.rwExp = row.Float("expBonus");
            level.stamina = row.Int("staminaCost");
            level.battlePoint = row.Int("battlePoint");
        }
        foreach (var row in CSVReader.Read(raids))
        {
            // Raid rows name their own map and stage, so their order is free. Both numbers must be
            // zero or more, as the next test covers only the upper bounds.
            int map = row.Int("id"), stage = row.Int("idStage");
            if (map >= listRaidMap.Count || stage >= listRaidMap[map].listMapState.Count) continue;
            var level = listRaidMap[map].listMapState[stage];
            level.timeInMap = row.Int("timeOfLevel");
            level.time3Star = row.Int("time3Stars");
            level.time2Star = row.Int("time2Stars");
            level.typeMap = row.EnumValue<TypeLevelMap>("typeMap");
            level.idMap = row.Int("idMap");
            level.idStage = stage;
            level.bgAudio = row.String("sound");
            level.levelRequier = row.Int("levelRequier");
            level.battleP = row.Int("battlePoint");
            level.reward = row.List("reward", text => new Item(text));
        }
    }

    /// <summary>Loads the waves of all stages, map by map.</summary>
    public void LoadAllMapDataSpawn(List<List<TextAsset>> plans, ObjectDataManager data)
    {
        for (int map = 0; map < plans.Count; map++)
            for (int stage = 0; stage < plans[map].Count; stage++)
            {
                // There is no bounds test here, unlike in LoadLevelBonusData: a plan without an
                // existing map and stage throws.
                var level = listAllMap[map].listMapState[stage];
                level.LoadDataSpawnPoint(plans[map][stage], data);
                level.LoadDataPower(data);
            }
    }

    public void LoadAllRaidDataSpawn(List<List<TextAsset>> plans, ObjectDataManager data)
    {
        for (int map = 0; map < plans.Count; map++)
            for (int stage = 0; stage < plans[map].Count; stage++)
            {
                var levels = listRaidMap[map].listMapState;
                // Stages are visited from 0 upwards, so a missing one is always the next to append
                // and no gap can arise. Existing stages are reused, which keeps a second load from
                // duplicating them. The map itself must already be in listRaidMap.
                if (stage == levels.Count) levels.Add(new());
                levels[stage].LoadDataSpawnPoint(plans[map][stage], data);
                levels[stage].LoadDataPower(data);
            }
    }

    public void LoadMapDataSpawnTryHeroTutorial(List<TextAsset> plans) => mapTryHeroTutorials = [.. plans.Select(plan =>
    {
        var level = new MapLevel();
        // Tutorial levels are built without an object manager, and LoadDataPower, which the other
        // loaders call with one, is left out.
        level.LoadDataSpawnPoint(plan, objectDataManager: null);
        return level;
    })];
}
