/*
 * Plays the hero trial scene in its two forms, as the tutorial match and as a trial of a chosen
 * hero. Each test sets the fields of the scene data first and calls Open afterwards, which returns
 * once the scene has loaded. From then on the tests drive the match with a simple fighter or call
 * the match manager directly, and read the outcome from the shared managers.
 */
using Krelo.Ai;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Gallery;
using Krelo.HeroRooms;
using Krelo.MatchUi;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Tests.Modes;

/// <summary>Trials of heroes, and the tutorial match.</summary>
public class TrialTests : MatchTestBase
{
    static DataSceneManager SceneData => DataSceneManager.Instance;
    /// <summary>
    /// Read anew at each use, because the instance changes with the scene. The cast throws if
    /// another mode is running.
    /// </summary>
    static ManagerHeroTryingMode Trial => (ManagerHeroTryingMode)ManagerModeBase.Instance!;

    void Open()
    {
        var load = stage.Scenes.Load(nameof(NameScene.gameplayHeroTryingMode))!;
        Until(() => load.IsDone, 30);
    }

    [Fact]
    public void Tutorial_match_leads_to_the_hero_selection()
    {
        long gold = ResourcesUtil.Instance.GetResourceGold();
        SceneData.heroId = 0;
        SceneData.isTutorialTryHero = true;
        SceneData.SaveDataHeroTryingTutorial();
        Open();
        var fighter = new SimpleFighter(stage);
        Until(() => { fighter.Play(); return Trial.isFinishGame; }, 200);
        Assert.Equal((0, false), (Trial.TotalEnemyRemaining, Hero.isDead));
        // These waits follow the order of the ending: sound, message, change of scene. Each
        // continues from the moment at which the one before it was met, so they can't be swapped
        // freely.
        Until(() => stage.Service<Sound>().NowPlaying == "victory", 3);
        Until(() => stage.FindAll<Label>().Exists(label => label.Text == Localize.GetLocalizedString("trial_lent")), 12);
        Until(() => stage.Scenes.Current == nameof(NameScene.SelectCharacter), 30);
        Wait(0.2f);
        Assert.True(SelectCharacterManager.Instance!.createWindow.IsShown);
        Assert.True(PopupManager.Instance.IsNotificationOpening);          // the message about the tutorial match, which appears once
        Assert.Equal((false, false, false, TypeMode.PVEMode),
            (SceneData.finishTutorialTryHero, SceneData.finishTryHero, SceneData.isTutorialTryHero, ModeManager.Instance.CurrentModePlay));
        Assert.Equal((gold, 0), (ResourcesUtil.Instance.GetResourceGold(), GameManager.Instance.currentDataPlayer!.Level));
        Assert.False(GameManager.Instance.isTryingHero);
    }

    /// <summary>A player who doesn't react to his first boss loses health, but has half a minute before it gets dangerous.</summary>
    [Fact]
    public void First_boss_hurts_an_idle_player_but_does_not_defeat_him()
    {
        SceneData.heroId = 0;
        SceneData.isTutorialTryHero = true;
        SceneData.SaveDataHeroTryingTutorial();
        Open();
        var fighter = new SimpleFighter(stage);
        Until(() => { fighter.Play(); return Trial.listEnemies.Exists(slip => slip is EnemyController { isBoss: true }); }, 100);
        // Keys that the fighter still holds would keep the hero moving. With them released and his
        // health full, the half minute measures only what the boss does to an idle player.
        stage.Service<Input>().ReleaseAll();
        Hero.stat.SetFullHp();
        Wait(30);
        Assert.InRange(Hero.stat.health.GetPercent(), 0.5f, 0.95f);
    }

    [Fact]
    public void Trial_can_be_left_only_once()
    {
        SceneData.SaveDataHeroTrying(1);                    // no preset was chosen before
        Open();
        Assert.Equal(1, Hero.id);
        Trial.BuyHero();
        // The first call may set this flag. Clearing it makes a second effect visible, since
        // another successful call would set it again.
        SceneData.buyTryHero = false;
        Trial.BuyHero();
        Assert.False(SceneData.buyTryHero);
    }

    [Fact]
    public void Trial_has_no_auto_play()
    {
        // Time for auto play and all its switches are given, so that only the mode itself can be
        // the reason why it stays off.
        ResourcesUtil.Instance.TotalTimeAuto = 600;
        GameManager.Instance.IsEnableAutoButton = GameManager.Instance.isActivedAutoAttack = GameManager.Instance.isActivedAutoSkill = true;
        SceneData.SaveDataHeroTrying(1);
        Open();
        Assert.False(Hero.autoController.IsAuto || stage.Find<ControlUIAuto>()!.btnAutoAttack.Object.IsShownInScene);
    }
}
