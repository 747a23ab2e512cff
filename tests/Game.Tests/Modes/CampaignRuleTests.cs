/*
 * Sets up progress through the managers' shared instances and the stage's services, then reads
 * back what is unlocked, where the campaign stands and which choices reach DataSceneManager for
 * the next match. Further tests check the data behind this: wind factors, recommended power,
 * potion lookup and the map descriptions. Order matters within a test, since each win or level
 * change builds on the state left by the lines before it.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;

namespace Krelo.Tests.Modes;

/// <summary>Which stages and features are unlocked, and what the menus hand over to a match.</summary>
public class CampaignRuleTests : MatchTestBase
{
    static MapLevelManager Maps => MapLevelManager.Instance;

    /// <summary>
    /// Takes the difficulty first, as IsUnlocked does, while WinStage takes it last.
    /// </summary>
    static void Win(TypeLevelMap difficulty, int map, int stage, int stars = 3) => Maps.WinStage(map, stage, stars, difficulty);

    [Fact]
    public void Stage_is_unlocked_by_the_previous_stage_or_difficulty()
    {
        Assert.True(Maps.IsUnlocked(TypeLevelMap.Normal, 0, 0));
        Assert.False(Maps.IsUnlocked(TypeLevelMap.Normal, 1, 0));
        // Stage indexes start at 0, so 14 is the last of 15. This single win opens both the next
        // map on Normal and the same stage on Hard, though stages 0 to 13 were never won.
        Win(TypeLevelMap.Normal, map: 0, stage: 14);
        Assert.True(Maps.IsUnlocked(TypeLevelMap.Normal, 1, 0));
        Assert.True(Maps.IsUnlocked(TypeLevelMap.Hard, 0, 14));
        Win(TypeLevelMap.Hard, map: 0, stage: 7);                      // the stages before it are still locked
        // Map 0 has 3 stars on Hard; the call without arguments gives 6, the 3 from Normal and the
        // 3 from Hard together.
        Assert.Equal((3, 6), (Maps.GetMapStar(0, TypeLevelMap.Hard), Maps.GetMapStar()));
        Assert.Equal(TypeLevelMap.Hard, Maps.GetLevelMapMaxPass(0, 7));
        Assert.Equal(TypeLevelMap.None, Maps.GetLevelMapMaxUnlock(3, 3));
        // The test flag lifts the same stage from None to Hell without any win.
        GameManager.Instance.isTest = true;
        Assert.Equal(TypeLevelMap.Hell, Maps.GetLevelMapMaxUnlock(3, 3));
    }

    [Fact]
    public void Campaign_position_is_the_first_stage_that_is_not_won()
    {
        Maps.SetMapProcess();
        Assert.Equal((0, 0), (Maps.mapProcessing, Maps.stageProcessing));
        // With all stages won there is no next one, so the position must stay on the last stage of
        // the last map and not run past the end.
        for (int map = 0; map < Maps.NumberMap; map++)
            for (int stage = 0; stage < 15; stage++) Win(TypeLevelMap.Normal, map, stage);
        Maps.SetMapProcess();
        Assert.Equal((Maps.NumberMap - 1, 14), (Maps.mapProcessing, Maps.stageProcessing));
    }

    /// <summary>A player who has won one stage.</summary>
    sealed class Facts : PlayerFacts
    {
        /// <summary>
        /// Won is the index of the won stage on map 3. Level counts from 1 but currentLevel from 0,
        /// so Level 26 is reported as 25.
        /// </summary>
        public int Won, Level;
        public override int currentLevel => Level - 1;
        public override int GetStarStage(TypeLevelMap typeMap, int mapId, int stageId) =>
            typeMap == TypeLevelMap.Normal && (mapId, stageId) == (3, Won) ? 1 : 0;
    }

    [Fact]
    public void Each_feature_is_unlocked_by_its_own_stage_and_level()
    {
        var modes = ModeManager.Instance;
        var player = new Facts();
        stage.Provide<PlayerFacts>(player);
        // Gives each row a stage and level of its own, derived from its id: row 5 needs stage 5 on
        // map 3 and level 25. A feature that reads another feature's row therefore shows up below.
        foreach (var row in ObjectDataManager.Instance.generalGameData.listDataUnlock)
        {
            row.mapId = 3;
            row.stageRequired = row.id;
            row.levelRequired = 20 + row.id;
        }
        // The order matches the lists of properties below, so a position here stands for the same
        // feature in each of them.
        int[] ids = [0, 2, 4, 5, 6, 7, 8];
        Assert.Equal(ids, new[] { modes.dataUnlockBlackMarket, modes.dataUnlockAccessory, modes.dataUnlockSurvival, modes.dataUnlockTrickMode,
            modes.dataUnlockPVP, modes.dataUnlockLadder, modes.dataUnlockRaid }.Select(row => row.id));
        // The black market has no level in this list, hence the ids from the second on.
        Assert.Equal(ids[1..], new[] { modes.RequireLevelToUnlockAccessory, modes.RequireLevelToUnlockSurvival, modes.RequireLevelToUnlockTrickMode,
            modes.RequireLevelToUnlockPVP, modes.RequireLevelToUnlockLadder, modes.RequireLevelToUnlockRaid }.Select(level => level - 20));
        for (int i = 0; i < ids.Length; i++)
        {
            player.Won = ids[i];
            // Compares positions, not ids: with i = 2, stage 4 is won and only the survival door,
            // at position 2, may be open.
            Assert.Equal([i], Open([modes.CanUnlockBlackMarket, modes.CanUnlockAccessory, modes.CanUnlockSurvivalMode, modes.CanUnlockTrickMode,
                modes.CanUnlockPVPMode, modes.CanUnlockLadder, modes.CanUnlockRaidMode]));
            player.Level = 20 + ids[i];
            // Survival and trick mode depend on the level alone: at id 8 the level is 28 and both
            // are playable, though only stage 8 is won. PVP and ladder also need their own stage,
            // so PVP is closed again at id 7 although level 27 is enough.
            Assert.Equal((ids[i] >= 4, ids[i] >= 5, ids[i] == 6, ids[i] == 7),
                (modes.CanPlaySurvivalMode, modes.CanPlayTrickMode, modes.CanPlayPVPMode, modes.CanPlayLadder));
            // One level below the requirement closes PVP and ladder even when their stage is won.
            player.Level--;
            Assert.False(modes.CanPlayPVPMode || modes.CanPlayLadder);
        }

        static IEnumerable<int> Open(bool[] doors) => Enumerable.Range(0, doors.Length).Where(i => doors[i]);
    }

    [Theory, InlineData(true), InlineData(false)]
    public void Campaign_stage_has_all_power_ups_if_requested(bool wanted)
    {
        Maps.StartMapLevel(TypeLevelMap.Hard, 1, 4, wanted);
        Assert.Equal(wanted ? [0, 1, 2, 3] : [], DataSceneManager.Instance.dataPowerUp);
        Assert.Equal((TypeLevelMap.Hard, 1, 4), (DataSceneManager.Instance.typeLevelMap, DataSceneManager.Instance.mapId, DataSceneManager.Instance.stageId));
    }

    [Fact]
    public void Match_uses_only_power_ups_that_the_player_owns()
    {
        ModeManager.Instance.CurrentModePlay = TypeMode.SurvivalMode;
        ResourcesUtil.Instance.AddResource(TypeResources.PowerUp, 2, 1, save: false);
        // Kinds 0 and 2 are requested, but only one item of kind 2 was added. Kind 0 is dropped,
        // and starting the match uses up the item, which leaves 0.
        Maps.StartSurvival([true, false, true, false]);
        Assert.Equal([2], DataSceneManager.Instance.dataPowerUp);
        Assert.Equal(0, Maps.GetTotalPowerUp(2));
    }

    /// <summary>
    /// On wind ground the signs decide: equal signs of way and wind give 2, opposite signs 0.5, and
    /// no wind 1. Other grounds ignore the wind.
    /// </summary>
    [Theory]
    [InlineData(TypeGround.Normal, 1, 0.5f, 1), InlineData(TypeGround.Ice, -1, 0.5f, 1), InlineData(TypeGround.Wind, 1, 0, 1)]
    [InlineData(TypeGround.Wind, 1, 0.5f, 2), InlineData(TypeGround.Wind, -1, 0.5f, 0.5f), InlineData(TypeGround.Wind, 1, -0.5f, 0.5f),
        InlineData(TypeGround.Wind, -1, -0.5f, 2)]
    public void Wind_doubles_the_speed_with_it_and_halves_it_against_it(TypeGround ground, float way, float wind, float factor) =>
        Assert.Equal(factor, MoveFactory.GetMove(ground).CalculateRatio(way, wind));

    [Fact]
    public void Recommended_power_starts_at_one_and_rises_in_each_land()
    {
        Assert.Equal(1, StagePower.RelativePower(TypeLevelMap.Normal, map: 0, stageId: 0));
        for (int map = 0; map < Maps.NumberMap; map++)
        {
            var powers = Enumerable.Range(0, UtilityGame.MAX_STAGE_IN_MAP).Select(stage => StagePower.RelativePower(TypeLevelMap.Normal, map, stage)).ToList();
            // Comparing with a sorted copy allows equal neighbours. Each map is checked by itself,
            // so a drop from one map to the next would pass.
            Assert.Equal(powers.Order(), powers);
        }
    }

    [Fact]
    public void Potion_data_is_found_by_kind()
    {
        // Asks for the same object, so two rows of one kind would fail too, as the lookup can
        // return only one of them.
        foreach (var row in ObjectDataManager.Instance.listDataPotionInGame) Assert.Same(row, ObjectDataManager.Instance.GetDataPotion(row.Kind));
    }

    [Fact]
    public void Map_descriptions_have_no_errors()
    {
        var maps = MapText.ReadAll(Path.Combine(stage.Options.Content, "stages"));
        Assert.Empty(maps.SelectMany(map => map.Faults));
        // A map needs at least as many sections as its stage with the most spawn entries.
        Assert.All(maps, map => Assert.True(map.Sections.Count >= Maps.listAllMap[map.Map].listMapState.Max(level => level.ListDataSpawnEnemy.Count)));
        Assert.Empty(from map in maps from props in map.Props.Values from prop in props
                     where !stage.Service<Art>().Has("props/" + prop.Drawing) select prop.Drawing);
        // Sections are lengths, so their sum is the end of the map. A prop exactly at 0 or at the
        // end is still allowed.
        Assert.Empty(from map in maps from level in map.Props from prop in level.Value
                     where prop.X < 0 || prop.X > map.Sections.Sum()
                     select $"{map.Land}.txt, stage {level.Key}: {prop.Drawing} {prop.X} is beyond the last section");
        // Proves that the reader does report faults; otherwise the empty list above would mean
        // little.
        Assert.NotEmpty(MapText.Read("x", "map 0\nsections 10\nlate soon\n").Faults);
    }
}
