/*
 * Checks which stage request a map button sends when it is clicked. Each test records wins in
 * MapLevelManager, creates a LevelMapSelect on its own, collects what its Requested event
 * delivers, and sets its state with UpdateInfo before calling ClickStart. The wins and the hero's
 * level must be in place before the click, because the difficulty that is asked for depends on
 * them.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Menu;
using Krelo.Modes;
using Krelo.Profile;

namespace Krelo.Tests.Modes;

/// <summary>The stage buttons on the campaign map.</summary>
public class StageButtonTests : MatchTestBase
{
    [Fact]
    public void Click_requests_the_highest_difficulty_that_was_won()
    {
        GameManager.Instance.currentDataPlayer!.Level = 40;
        var maps = MapLevelManager.Instance;
        maps.WinStage(0, 6);
        maps.WinStage(0, 6, stars: 1, TypeLevelMap.Hard);
        var seal = new SceneObject("seal").Add<LevelMapSelect>();
        var asked = new List<StageRequest>();
        seal.Requested += asked.Add;

        seal.UpdateInfo(TypeLevelMap.Normal, mapId: 0, stageId: 6, numberStar: 0, isUnlock: false, isBoss: false, isSpecial: false);
        seal.ClickStart();
        Assert.Empty(asked);                               // the stage is locked

        // Stage 6 was won on Hard with one star, so the click must ask for Hard although the
        // button is given Normal.
        seal.UpdateInfo(TypeLevelMap.Normal, mapId: 0, stageId: 6, numberStar: 3, isUnlock: true, isBoss: false, isSpecial: false);
        seal.ClickStart();
        var stage = maps.GetDataStageRaw(0, 6);
        float pay = ObjectDataManager.Instance.listDataGameDifficult[2].bonusGold;
        // Gold and experience are the stage's base values times the bonuses of entry 2, while
        // stamina is not scaled.
        Assert.Equal(new(TypeLevelMap.Hard, 0, 6, Localize.GetLocalizedString("map_name_0"), Localize.GetLocalizedString("stage_description_map_0_group_1"),
            stage.rwGold * pay, stage.rwExp * ObjectDataManager.Instance.listDataGameDifficult[2].bonusExp, stage.stamina), asked.Single());
        Assert.Equal((0, 6), (maps.mapIdSelected, maps.stageIdSelected));
    }

    [Fact]
    public void Click_requests_no_difficulty_that_is_too_hard_for_the_hero()
    {
        var maps = MapLevelManager.Instance;
        foreach (var level in UtilityGame.listTypeMap) maps.WinStage(0, 6, difficulty: level);
        var seal = new SceneObject("seal").Add<LevelMapSelect>();
        var asked = new List<TypeLevelMap>();
        seal.Requested += request => asked.Add(request.Difficulty);
        seal.UpdateInfo(TypeLevelMap.Hell, mapId: 0, stageId: 6, numberStar: 3, isUnlock: true, isBoss: false, isSpecial: false);
        // With wins on all listed difficulties, only the level decides: 0 gives Normal, 40 gives
        // Hard and 400 gives Hell.
        foreach (int level in (int[])[0, 40, 400])
        {
            GameManager.Instance.currentDataPlayer!.Level = level;
            seal.ClickStart();
        }
        Assert.Equal([TypeLevelMap.Normal, TypeLevelMap.Hard, TypeLevelMap.Hell], asked);
    }
}
