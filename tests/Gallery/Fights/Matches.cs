/*
 * Runs matches with a simulated player at the keys. The build action registers the game parts,
 * stores the match data and the hero in DataSceneManager, and only then builds the scene, which
 * depends on them. The player object is made after that, on the exhibit's own stage, and acts on
 * each Play call. Campaign also serves other exhibits that need an ordinary match.
 */
using Krelo.Data;
using Krelo.Boot;
using Krelo.Combat;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Modes;

namespace Krelo.Gallery;

/// <summary>Whole matches, played by <see cref="SimpleFighter"/>: "match/1-10".</summary>
static class Matches
{
    public static IEnumerable<Exhibit> All =>
    [
        .. from map in Enumerable.Range(0, World.Lands.Length)
           from number in Enumerable.Range(1, 15)
           select Play($"match/{map + 1}-{number}", () => Campaign(number, map)) with { PictureTime = number == 15 ? 46 : 16 },
        Play("match/first", BuildTutorialMatch) with { PictureTime = 12 },
        FirstSession(),
        AllStatusEffects(),
        DropExhibits.Exhibit, DropExhibits.AtTheEnd,
    ];

    /// <summary>The game from its start, played by <see cref="Newcomer"/>.</summary>
    static Exhibit FirstSession()
    {
        // Filled by the build action, so Play must not be called before the stage is built.
        Newcomer? newcomer = null;
        return new("match/evening", () => { GameParts.Begin(Stage.Current); newcomer = new(Stage.Current); }) { PictureTime = 100, FrameInterval = 5,
            Play = _ => newcomer!.Play() };
    }

    /// <summary>A hero with all status effects at once.</summary>
    static Exhibit AllStatusEffects()
    {
        bool ails = false;
        return new("match/ills", () => Campaign(3, map: 5)) { PictureTime = 8, FrameInterval = 0.5f, Play = time =>
        {
            if (ails || time < 6) return;
            ails = true;
            foreach (var cup in (TypeBonusInMap[])[TypeBonusInMap.Atk, TypeBonusInMap.Def, TypeBonusInMap.Speed])
                ManagerModeBase.Instance!.OnOffBonusUI(cup, value: true, isEnemy: false);
            // The last argument grows with the effect's number, 3 for number 0 and 11 for number
            // 4, so they differ.
            foreach (var ill in Enum.GetValues<StatusEffect>()) Battle.Instance.GetPlayer()!.statusEffects.Begin(ill, ill, 3 + 2 * (int)ill);
        } };
    }

    static Exhibit Play(string name, Action build)
    {
        SimpleFighter? fighter = null;
        return new(name, () => { build(); fighter = new(Stage.Current); }) { FrameInterval = 1, Play = _ => fighter!.Play() };
    }

    /// <summary>Usual equipment level at the beginning of each land.</summary>
    static readonly int[] gearLevels = [0, 8, 10, 12, 14, 17, 20];

    /// <summary>Starts a stage of the campaign with a hero of the usual strength.</summary>
    public static void Campaign(int number, int map = 0, int hero = 0, params int[] skills)
    {
        GameParts.Register(Stage.Current);
        // Moves from this land's level to the next one's, rounding down: stage 8 of map 1 gives 8
        // + 2 * 8 / 15 = 9. It reads map + 1, so gearLevels needs one entry more than there are
        // lands.
        int gear = gearLevels[map] + (gearLevels[map + 1] - gearLevels[map]) * number / 15;
        // Stage 5 of map 2 gives level 4 + 22 + 3 = 29 and skill 2. Skill never falls below 1.
        int level = map == 0 ? (int)(1.65f * number) : 4 + 11 * map + 11 * number / 15, skill = Math.Max(1, (level - 6) / 10);
        var set = DataSceneManager.Instance;
        // Stages count from 1 in names but from 0 here.
        set.SaveDataPVE(TypeLevelMap.Normal, map, number - 1, 0, 1, 1, 0);
        set.dataPlayer = new() { h = hero, l = level, w = gear, a = gear, r = gear, v = gear, sl = [100, skill, 400, skill, .. skills] };
        MatchScene.Build<ManagerPVEMode>(NameScene.gameplayPVEMode);
    }

    static void BuildTutorialMatch()
    {
        GameParts.Register(Stage.Current);
        var set = DataSceneManager.Instance;
        set.isTutorialTryHero = true;
        set.SaveDataHeroTryingTutorial();
        MatchScene.Build<ManagerHeroTryingMode>(NameScene.gameplayHeroTryingMode);
    }
}
