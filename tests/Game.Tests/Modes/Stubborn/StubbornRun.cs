using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Gallery;
using Krelo.Modes;
using Krelo.Profile;

namespace Krelo.Tests.Modes;

/// <summary>Where a stubborn player goes.</summary>
enum Ground { Stage, Raid, Night, Theatre, Duel, Ladder, Trial, FirstFight }

/// <summary>One fight of a stubborn player. Some time it is his; then he plays as others do, and the fight must come to its end.</summary>
sealed class StubbornRun(int seed) : MatchRoom(seed)
{
    const int Heroes = 5, Skills = 4, Charms = 4;
    const int Harder = 60, Mishaps = 120, InDash = 20;     // rounds of the theatre; updates between two of them
    const float LongestEnd = 260, Mighty = 1e6f;

    readonly int number = seed;
    readonly Random mood = new(seed);

    /// <summary>Null if all went as it must.</summary>
    /// <param name="place">A stage from 0 to 89, a room of a raid, an arena, or nothing.</param>
    public string? Play(Ground ground, int place, int hero, float stubborn)
    {
        var match = Open(ground, place, hero);
        var (hand, laws) = (new StubbornHand(stage, mood), new FightLaws(stage));
        string Where(string what) => $"{ground} {place}, hero {hero}, seed {number}, after {stage.Clock.Now:0} s: {what}. {hand.Whim}.";
        for (float t = 0; t < stubborn && !match.isFinishGame; t += Clock.Tick)
        {
            hand.Play();
            if (mood.Next(match.mController.inputHandler.isDash ? InDash : Mishaps) == 0) match.mController.Stun(0.2f);         // webs, ice, a ladle
            stage.Update();
            match.mController.stat.SetFullHp();
            match.TotalTimePlay = 0;
            if (laws.Broken() is { } broken) return Where(broken);
        }
        return End(match, hand, laws) is { } stuck ? Where(stuck) : null;
    }

    /// <summary>Now he wants to see the end of it. Where nobody can win he waits to be beaten; the theatre only goes on for whoever plays.</summary>
    string? End(ManagerModeBase match, StubbornHand hand, FightLaws laws)
    {
        var fighter = new SideFighter(stage);
        bool canWin = match is ManagerStageMode;
        if (match is ManagerTrickMode theatre) theatre.CheatRound(theatre.Round + Harder);
        for (float t = 0; !match.canBackToMenu; t += Clock.Tick)
        {
            if (t > LongestEnd) return $"the fight doesn't end; {match.listEnemies.Count} are left";
            if (hand.IsAsked || !canWin && match is not ManagerTrickMode) hand.Rest();
            else fighter.Play();
            stage.Update();
            if (canWin && !match.isFinishGame)
            {
                match.mController.stat.SetFullHp();
                match.mController.bonusAttack = Mighty;
            }
            if (laws.Broken() is { } broken) return broken;
        }
        return match.typeGameOver == TypeGameOver.TimeOver ? $"he ran out of time; {match.listEnemies.Count} are left" : null;
    }

    ManagerModeBase Open(Ground ground, int place, int hero)
    {
        var set = DataSceneManager.Instance;
        int level = ground == Ground.Stage ? 2 + place * 3 / 4 : mood.Next(10, 300);
        if (mood.Next(3) == 0) level = 450;                // doors open more quickly to a giant
        var me = Fighter(hero, level);
        NameScene scene;
        switch (ground)
        {
            case Ground.Stage: set.SaveDataPVE(TypeLevelMap.Normal, place / 15, place % 15, 0, 1, 1, 0); scene = NameScene.gameplayPVEMode; break;
            case Ground.Raid:
                var (raid, room) = (place % 3, place / 3 % MapLevelManager.Instance.listRaidMap[place % 3].listMapState.Count);
                set.SaveDataRaid(MapLevelManager.Instance.listRaidMap[raid].listMapState[room].typeMap, raid, room, 1, 1, 0);
                (set.idModeRaid, set.idStageRaid) = (raid, room);
                scene = NameScene.gameplayRaidMode;
                break;
            case Ground.Night: set.SaveDataSurvival([], 1, 1, 0); scene = NameScene.gameplayServivalMode; break;
            case Ground.Theatre: set.SaveDataTrickMode([], 1, 1, 0); scene = NameScene.gameplayTrickGameMode; break;
            case Ground.Duel or Ground.Ladder:
                var load = DuelScene.Load(stage, me, Fighter(mood.Next(Heroes), level), place % ManagerPVPMode.countMapRandom, mode: ground == Ground.Duel ? TypeMode.PVPMode : TypeMode.Ladder);
                Until(() => load.IsDone, 30);
                return ManagerModeBase.Instance!;
            default:
                GameManager.Instance.isTryingHero = true;
                set.SaveDataHeroTrying(hero);
                if (ground == Ground.FirstFight)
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

    /// <summary>Dressed as his level lets him, with whatever skills and charms.</summary>
    DataPlayerInGamePlay Fighter(int hero, int level)
    {
        int gear = Math.Min(SideRun.GearAt(Math.Min(level, 442)), UtilityGame.MAX_EQUIPMENT_LEVEL);
        var tables = ObjectDataManager.Instance;
        int[] skills = [.. Enumerable.Range(0, tables.GetSkillsConnection(hero).listSkills.Count).Where(node => tables.GetSkill<Skill>(hero, node)?.Type == SkillType.Active)];
        int[] charms = [.. tables.accessoriesData.AccessoriesDataDict.Keys];
        return new()
        {
            id = "r7", n = "Vera Hotsoup", h = hero, l = level, w = gear, a = gear, r = gear, v = gear,
            sl = [.. Some(skills, Skills).SelectMany(node => (int[])[node * 100, 1])],
            al = [.. Some(charms, Charms).SelectMany(charm => (int[])[charm, 3])],
        };
    }

    IEnumerable<int> Some(int[] all, int many) => Enumerable.Range(0, many).Select(_ => all[mood.Next(all.Length)]).Distinct();
}
