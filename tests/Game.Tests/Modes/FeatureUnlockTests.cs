/*
 * Checks the balance data against the experience that the campaign gives, without playing a match.
 * LevelAfter adds up the stage bonuses and the enemies' experience up to a stage and turns the sum
 * into a level. The tests compare that level with what raids, unlocked features and accessories
 * require at the stage that opens them.
 */
using Krelo.Combat;
using Krelo.Core;
using Krelo.Data;
using Krelo.Modes;

namespace Krelo.Tests.Modes;

/// <summary>A feature can be used as soon as its stage is won.</summary>
public class FeatureUnlockTests : OnePlayerTest
{
    static ObjectDataManager Data => ObjectDataManager.Instance;

    /// <summary>Returns the displayed level of a hero who has won every stage up to this one once, with one star.</summary>
    static int LevelAfter(int map, int stageId)
    {
        var levels = Data.GetHero(0).ListDataLevel;
        var difficulty = Data.listDataGameDifficult[UtilityGame.GetTypeMapId(TypeLevelMap.Normal)];
        float learnt = 0;
        // Places count through all maps in one row, and the given stage is included. With 15
        // stages in a map, map 1 and stage 2 would end at place 17.
        for (int place = 0; place <= map * UtilityGame.MAX_STAGE_IN_MAP + stageId; place++)
        {
            var stage = MapLevelManager.Instance.GetDataStageRaw(place / UtilityGame.MAX_STAGE_IN_MAP, place % UtilityGame.MAX_STAGE_IN_MAP);
            learnt += FightRules.StageBonus(stage.rwExp, difficulty.exp, 1);
            // Counts and levels are taken from the X end of their ranges, and an enemy with
            // several phases pays for all of them.
            foreach (var enemies in stage.listDataSpawnEnemy.SelectMany(section => section.dataSpawnPoint).SelectMany(turn => turn.dataEnemyOfTurn))
                if (!enemies.isSpecial || !Data.listBossCollection.Contains(enemies.idE))          // a special boss only passes through
                    learnt += enemies.randNumEnemy.X
                        * Data.dataLevelConfigPVE[enemies.idE].dataState.Sum(phase => phase.dataLevel[(int)enemies.randomLevel.X].NextExp * difficulty.exp);
        }
        // If the first levels need 100 and 150, a sum of 220 pays the first, leaves 120 and gives
        // level 2. An exact 100 stays at level 1, because the comparison is strict.
        int level = 0;
        for (; learnt > levels[level].NextExp; level++) learnt -= levels[level].NextExp;
        return level + 1;
    }

    /// <summary>The first room must be a challenge for the hero, and not take place on the first map.</summary>
    [Fact]
    public void First_room_of_each_raid_suits_a_hero_who_has_just_unlocked_raids()
    {
        var door = ModeManager.Instance.dataUnlockRaid;
        int level = LevelAfter(door.mapId, door.stageRequired);
        // Hero data is indexed from zero, the displayed level from one.
        var hero = Data.GetHeroDataLevel(0, level - 1);
        foreach (var raid in MapLevelManager.Instance.listRaidMap)
        {
            var room = raid.listMapState[0];
            Assert.True(room.levelRequier <= level && room.idMap > 0);
            foreach (var enemies in room.listDataSpawnEnemy.SelectMany(section => section.dataSpawnPoint).SelectMany(turn => turn.dataEnemyOfTurn))
                Assert.True(Data.dataLevelConfigPVE[enemies.idE].dataState[0].dataLevel[(int)enemies.randomLevel.X].Attack > hero.Def
                    + Data.equipmentCollection.GetDataLevel(level)!.Defend);
        }
    }

    [Fact]
    public void Required_level_is_reached_when_the_stage_unlocks_a_feature()
    {
        foreach (var row in Data.generalGameData.listDataUnlock)
            Assert.True(row.levelRequired <= LevelAfter(row.mapId, row.stageRequired),
                $"{row.localName} asks for level {row.levelRequired}, and he has {LevelAfter(row.mapId, row.stageRequired)}");
        var bag = ModeManager.Instance.dataUnlockAccessory;
        // One accessory that he may wear is enough, so the lowest requirement decides.
        Assert.True(Data.accessoriesData.AccessoriesDataDict.Values.Min(charm => charm.levelRequired) <= LevelAfter(bag.mapId, bag.stageRequired));
    }
}
