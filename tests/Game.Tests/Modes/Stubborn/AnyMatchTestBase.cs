/*
 * Turns a kind of match, a place number and a hero into a loaded, running match. Open draws a
 * level, lets Fighter build the hero, stores the settings for the chosen mode in DataSceneManager,
 * loads the scene and returns its manager. Duels and ladder matches take a shorter path, since
 * DuelScene receives both fighters itself. The random choices come from one seeded generator, so
 * the order of the draws matters: an added or moved draw changes the heroes of later matches with
 * the same seed.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Modes;
using Krelo.Profile;

namespace Krelo.Tests.Modes;

/// <summary>All kinds of matches.</summary>
public enum MatchKind { Stage, Raid, Night, Theatre, Duel, Ladder, Trial, FirstFight }

/// <summary>Opens a match of any kind, with a hero whose level, skills and charms are random.</summary>
public abstract class AnyMatchTestBase(int seed = 1) : MatchTestBase(seed)
{
    const int Heroes = 5, Skills = 4, Charms = 4;

    protected readonly Random random = new(seed);

    protected ManagerModeBase Open(MatchKind ground, int place, int hero)
    {
        var set = DataSceneManager.Instance;
        // Stages get a level that rises with the place, in whole numbers: place 20 gives 2 + 60 /
        // 4 = 17.
        int level = ground == MatchKind.Stage ? 2 + place * 3 / 4 : random.Next(10, 300);
        if (random.Next(3) == 0) level = 450;                // a very strong hero clears the sections faster
        var me = Fighter(hero, level);
        NameScene scene;
        switch (ground)
        {
            // Fifteen places make one map, so place 20 is map 1, stage 5.
            case MatchKind.Stage: set.SaveDataPVE(TypeLevelMap.Normal, place / 15, place % 15, 0, 1, 1, 0); scene = NameScene.gameplayPVEMode; break;
            case MatchKind.Raid:
                var raid = place % 3;
                // The remainder picks the raid and the quotient the room, wrapped to the number of
                // rooms. Place 7 is raid 1, and room 2 if that raid has more than two rooms.
                var room = place / 3 % MapLevelManager.Instance.listRaidMap[place % 3].listMapState.Count;
                set.SaveDataRaid(MapLevelManager.Instance.listRaidMap[raid].listMapState[room].typeMap, raid, room, 1, 1, 0);
                (set.idModeRaid, set.idStageRaid) = (raid, room);
                scene = NameScene.gameplayRaidMode;
                break;
            case MatchKind.Night: set.SaveDataSurvival([], 1, 1, 0); scene = NameScene.gameplayServivalMode; break;
            case MatchKind.Theatre: set.SaveDataTrickMode([], 1, 1, 0); scene = NameScene.gameplayTrickGameMode; break;
            case MatchKind.Duel or MatchKind.Ladder:
                // The opponent is a random hero of the same level.
                var load = DuelScene.Load(stage, me, Fighter(random.Next(Heroes), level),
                    place % ManagerPVPMode.countMapRandom, mode: ground == MatchKind.Duel ? TypeMode.PVPMode : TypeMode.Ladder);
                Until(() => load.IsDone, 30);
                return ManagerModeBase.Instance!;
            default:
                GameManager.Instance.isTryingHero = true;
                set.SaveDataHeroTrying(hero);
                if (ground == MatchKind.FirstFight)
                {
                    set.isTutorialTryHero = true;
                    set.SaveDataHeroTryingTutorial();
                }
                scene = NameScene.gameplayHeroTryingMode;
                break;
        }
        set.dataPlayer = me;
        var opening = stage.Scenes.Load(scene.ToString())!;
        Until(() => opening.IsDone, 30);
        return ManagerModeBase.Instance!;
    }

    /// <summary>Creates a hero with the usual equipment for his level, and random skills and charms.</summary>
    DataPlayerInGamePlay Fighter(int hero, int level)
    {
        // The level is capped at 442 for the lookup, so a hero of level 450 gets the equipment of
        // level 442.
        int gear = Math.Min(SideRun.GearAt(Math.Min(level, 442)), UtilityGame.MAX_EQUIPMENT_LEVEL);
        var tables = ObjectDataManager.Instance;
        // Nodes without a skill give null, which is not equal to Active, and drop out together
        // with the passive ones.
        int[] skills = [.. Enumerable.Range(0, tables.GetSkillsConnection(hero).listSkills.Count)
            .Where(node => tables.GetSkill<Skill>(hero, node)?.Type == SkillType.Active)];
        int[] charms = [.. tables.accessoriesData.AccessoriesDataDict.Keys];
        // Skills and charms are flat lists of pairs: node 3 becomes 300, 1 and charm 7 becomes 7,
        // 3.
        return new()
        {
            id = "r7", n = "Vera Hotsoup", h = hero, l = level, w = gear, a = gear, r = gear, v = gear,
            sl = [.. Choose(skills, Skills).SelectMany(node => (int[])[node * 100, 1])],
            al = [.. Choose(charms, Charms).SelectMany(charm => (int[])[charm, 3])],
        };
    }

    /// <summary>
    /// Draws may repeat and duplicates are dropped, so the result can be shorter than asked: 2, 5,
    /// 2, 7 leaves three. An empty array would throw.
    /// </summary>
    IEnumerable<int> Choose(int[] all, int many) => Enumerable.Range(0, many).Select(_ => all[random.Next(all.Length)]).Distinct();
}
