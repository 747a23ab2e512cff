/*
 * Shows the other modes in play, and the windows that follow a win, a loss or a spin of the wheel.
 * Build prepares the player and the match data, then builds the manager that fits the scene. Play
 * lets a SideFighter fight and, if it was given an action, ends the fight after three seconds by
 * calling it. Ended builds on a Play that loses, and runs a second action once the result has had
 * time to appear.
 */
using Krelo.Core;
using Krelo.Engine;
using Krelo.MatchUi;
using Krelo.Modes;
using Krelo.Profile;

namespace Krelo.Gallery;

/// <summary>Matches of the other modes, played by <see cref="SideFighter"/>, and all windows at their ends.</summary>
static class SideMatches
{
    /// <summary>
    /// Seconds at which the fighting stops for the first action, and at which Ended runs its own,
    /// six seconds later.
    /// </summary>
    const float ActionTime = 3, Read = 9;

    public static IEnumerable<Exhibit> All =>
    [
        Play("night", NameScene.gameplayServivalMode) with { PictureTime = 240 },
        Play("night-late", NameScene.gameplayServivalMode) with { PictureTime = 470 },
        Play("night-12", NameScene.gameplayServivalMode, level: 11) with { PictureTime = 60, FrameInterval = 60 },
        Play("night-65", NameScene.gameplayServivalMode, level: 64) with { PictureTime = 60, FrameInterval = 60 },
        Play("theatre", NameScene.gameplayTrickGameMode) with { PictureTime = 24 },
        Play("raid", NameScene.gameplayRaidMode) with { PictureTime = 30 },
        Play("night-ranks", NameScene.gameplayServivalMode, match => ((ControlUISurvival)match.controlUI).rankingSurvival.FillTopUserData(new()
        {
            users = [new() { UserId = "a", Name = "Wren Halfbrow", Point = 842 }, new() { UserId = "b", Name = "Otto Sixgeese", Point = 5, Rank = 1 },
                new() { UserId = "c", Name = "Juno Teastain", Point = 2, Rank = 2 }],
        })) with { PictureTime = 8 },
        Play("night-end", NameScene.gameplayServivalMode, Lose) with { PictureTime = 10 },
        Play("theatre-end", NameScene.gameplayTrickGameMode, Lose) with { PictureTime = 10 },
        Play("raid-end", NameScene.gameplayRaidMode, Lose) with { PictureTime = 10 },
        Play("raid-won", NameScene.gameplayRaidMode, Win) with { PictureTime = 16 },
        Play("raid-won-things", NameScene.gameplayRaidMode, Win, raid: 2) with { PictureTime = 16 },
        Ended<ControlUITrickMode>("wheel", NameScene.gameplayTrickGameMode, hud => hud.OpenPanelSpin()),
        Ended<ControlUITrickMode>("wheel-turns", NameScene.gameplayTrickGameMode, hud => { hud.OpenPanelSpin(); hud.controlSpinTrickMode.Rotate(); }),
        Ended<ControlUITrickMode>("wheel-prize", NameScene.gameplayTrickGameMode, hud => Prize(hud, 3)),
        Ended<ControlUITrickMode>("wheel-nothing", NameScene.gameplayTrickGameMode, hud => Prize(hud, 0)),
        Ended<ControlUISurvival>("stronger", NameScene.gameplayServivalMode, hud => hud.OpenStronger()),
        Ended<ControlUITrickMode>("stronger-theatre", NameScene.gameplayTrickGameMode, hud => hud.OpenStronger()),
        Play("give-up", NameScene.gameplayTrickGameMode, match => { match.PauseGame(); ((ManagerTrickMode)match).OnClickGetLost(); }) with { PictureTime = 5 },
    ];

    /// <summary>
    /// Gives the match some rewards before it ends, so that the result has something to list.
    /// </summary>
    static void Fill(ManagerModeBase match)
    {
        match.AddValueResourcesCommon(TypeResourcesValue.Gold, 1305);
        match.AddValueResourcesCommon(TypeResourcesValue.Soul, 4);
        match.AddAccessory(TypeResources.Materials, 2, 3);
        match.AddAccessory(TypeResources.Recipes, 5, 1);
    }

    static void Win(ManagerModeBase match)
    {
        Fill(match);
        match.CheckToWin();
    }

    static void Lose(ManagerModeBase match)
    {
        Fill(match);
        match.GameOver(isEnemy: false);
    }

    static void Prize(ControlUITrickMode hud, int factor)
    {
        var match = (ManagerTrickMode)ManagerModeBase.Instance!;
        // Factor 0 stands for a spin without a prize.
        if (factor > 0) match.RewardSpin(factor); else match.UnLuckySpin();
        // The result is already open when this runs, so it is closed before the reward window
        // opens.
        hud.CloseWinLoseDialog();
        hud.spinRewardController.Open();
    }

    /// <summary>A lost match. <paramref name="then"/> is called while its result is displayed.</summary>
    static Exhibit Ended<T>(string name, NameScene scene, Action<T> then) where T : ControlUIModeBase
    {
        // Remembers the stage instead of a plain flag, so that the action runs once on each stage,
        // even if the same exhibit is built again.
        Stage? wasThere = null;
        var lost = Play(name, scene, Lose);
        return lost with
        {
            PictureTime = 12,
            Play = time =>
            {
                // The inner callback must go on running, because it does the fighting and causes
                // the loss at three seconds.
                lost.Play!(time);
                if (time < Read || wasThere == Stage.Current) return;
                wasThere = Stage.Current;
                // T has to be the HUD type of the scene's mode, or this cast throws.
                then((T)ManagerModeBase.Instance!.controlUI);
            },
        };
    }

    /// <param name="then">Called after some seconds, when the player stops fighting; null to fight on.</param>
    static Exhibit Play(string name, NameScene scene, Action<ManagerModeBase>? then = null, int level = 48, int raid = 0)
    {
        // Null means that there is nothing to do: either the stage is not built yet, or the action
        // has already been called. A new build sets it again.
        SideFighter? fighter = null;
        return new("side/" + name, () => { Build(scene, level, raid); fighter = new(Stage.Current); })
        {
            FrameInterval = 1,
            Play = time =>
            {
                if (fighter == null) return;
                if (then == null || time < ActionTime) fighter.Play();
                else
                {
                    // Cleared before the call, so that the action runs once and the hero gets no
                    // further orders.
                    fighter = null;
                    then(ManagerModeBase.Instance!);
                }
            },
        };
    }

    static void Build(NameScene scene, int level, int raid)
    {
        // Creates the player whose data the next line changes, so it has to come first. The level
        // here is fixed; the parameter affects only the hero in the match.
        Menus.CreatePlayer(48);
        GameManager.Instance.currentDataPlayer!.bonusLevelUp = 100;            // no level-up to announce
        var set = DataSceneManager.Instance;
        // Only the raid stores scene data of its own; the other modes get just the hero below.
        if (scene == NameScene.gameplayRaidMode) set.SaveDataRaid(TypeLevelMap.Normal, raid, 2, 1, 1, 0);
        // Whole-number steps: level 48 gives gear 14 and skill 4, level 11 gives gear 5 and skill
        // 0, level 64 gives gear 17 and skill 5.
        int gear = 3 + level * 11 / 48, skill = level / 12;
        set.dataPlayer = new() { l = level, w = gear, a = gear, r = gear, v = gear, sl = [100, skill, 400, skill] };
        // Comes after all data is set. A scene that is neither raid nor survival is built as the
        // trick mode.
        if (scene == NameScene.gameplayRaidMode) MatchScene.Build<ManagerRaidMode>(scene);
        else if (scene == NameScene.gameplayServivalMode) MatchScene.Build<ManagerSurvivalMode>(scene);
        else MatchScene.Build<ManagerTrickMode>(scene);
    }
}
