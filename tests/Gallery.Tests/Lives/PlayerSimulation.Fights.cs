/*
 * Plays short matches in the different modes and leaves each through a button of its result
 * window. A table tells for each kind of fight which scene to load, how to choose the map and
 * whether to win. Fight sets the mode and the map before it loads the scene, then ends the match
 * and hands it to LeaveMatch, which duels use too.
 */
using Krelo.Core;
using Krelo.Engine;
using Krelo.Modes;

namespace Krelo.Gallery.Tests;

// Fights are cut short: some loot, all enemies fall, and the match is ended.
sealed partial class PlayerSimulation
{
    static DataSceneManager MatchSettings => DataSceneManager.Instance;

    /// <summary>
    /// Goes on counting over all visits, so that successive matches try different exits.
    /// </summary>
    int matches;

    /// <summary>
    /// Fights picks entries by position, so their order matters: the first is the won campaign
    /// stage, and the six others take turns.
    /// </summary>
    readonly Dictionary<string, (NameScene Scene, Action Choose, bool Wins)> fields = new()
    {
        ["a stage"] = (NameScene.gameplayPVEMode, ChooseStage, true),
        ["a stage in vain"] = (NameScene.gameplayPVEMode, ChooseStage, false),
        ["for gold"] = (NameScene.gameplayRaidMode, () => MatchSettings.SaveDataRaid(TypeLevelMap.Normal, mapId: 0, stageId: 2, ratioGold: 1, ratioExp: 1,
            rateDropEventCoin: 0), true),
        ["for lessons"] = (NameScene.gameplayRaidMode, () => MatchSettings.SaveDataRaid(TypeLevelMap.Normal, mapId: 1, stageId: 1, ratioGold: 1, ratioExp: 1,
            rateDropEventCoin: 0), true),
        ["for things"] = (NameScene.gameplayRaidMode, () => MatchSettings.SaveDataRaid(TypeLevelMap.Normal, mapId: 2, stageId: 0, ratioGold: 1, ratioExp: 1,
            rateDropEventCoin: 0), true),
        ["at night"] = (NameScene.gameplayServivalMode, () => MatchSettings.SaveDataSurvival([], 1, 1, 0), false),
        ["in the theatre"] = (NameScene.gameplayTrickGameMode, () => MatchSettings.SaveDataTrickMode([], 1, 1, 0), false),
    };

    /// <summary>Chooses the player's current stage of the campaign.</summary>
    static void ChooseStage()
    {
        var maps = MapLevelManager.Instance;
        // Must come before the next line, which reads the current map and stage.
        maps.SetMapProcess();
        MatchSettings.SaveDataPVE(TypeLevelMap.Normal, maps.mapProcessing, maps.stageProcessing, 0, Hub.GetRatioGold(), Hub.GetRatioExp(), 1);
    }

    /// <summary>The fights of a day: the campaign twice, and two others in turn.</summary>
    IEnumerable<string> Fights()
    {
        var all = fields.Keys.ToList();
        // The remainders give 1 to 6, never 0, and the shift by 3 keeps the two apart. On the 12th
        // they are 1 and 4: "a stage in vain" and "for things". Another entry in the table would
        // need a 7 here.
        return [all[0], all[1 + now.Day % 6], all[1 + (now.Day + 3) % 6], all[0]];
    }

    void Fight(string field)
    {
        var (scene, choose, wins) = fields[field];
        ModeManager.Instance.CurrentModePlay = scene switch
        {
            NameScene.gameplayRaidMode => TypeMode.RaidMode, NameScene.gameplayServivalMode => TypeMode.SurvivalMode,
            NameScene.gameplayTrickGameMode => TypeMode.TrickMode, _ => TypeMode.PVEMode,
        };
        choose();
        GoTo(scene);
        RunFor(1);
        var match = ManagerModeBase.Instance!;
        match.AddExpToPlayer(50, growExp: true);
        match.DropGold(23, new(4, 4), new(match.mController.positionX + 5, 1));
        // Works on a copy, as the list may change while enemies fall.
        foreach (var slip in match.listEnemies.ToArray()) slip.stat.health.Minus(float.MaxValue);
        RunFor(0.5f);
        // Enemies fall in lost matches too; there, GameOver with false decides the result.
        if (wins) match.CheckToWin();
        else match.GameOver(isEnemy: false);
        Until(() => match.canBackToMenu);
        RunFor(1.5f);
        NoteAction("sees how it has ended");
        LeaveMatch(match);
        GoHome();
    }

    /// <summary>Presses a button of the result window, after each match another one, and records where it leads.</summary>
    void LeaveMatch(ManagerModeBase match)
    {
        var exits = Buttons().FindAll(one => one.IsNear && one.Button is Pressable { IsDisabled: false });
        if (exits.Count > 0)
        {
            // On 10 January with three exits, the first match takes index 10 % 3 = 1 and the next
            // one 2.
            Try(exits[(now.DayOfYear + matches++) % exits.Count].Name);
            // Later notes thus tell by which exit the player left.
            section += ", " + pressed.Split('/')[^1];
        }
        for (int tries = 0; tries < 3 && IsIn(match); tries++)       // the button has only opened a window
            if (Popups.IsAllPopupClose) match.BackFromEnd();
            else PressBack();
        Until(() => !IsIn(match), 1);
        RunFor(0.2f);
        NoteAction("is on his way");
        // An exit can lead to the menu or straight into another match, so the old match must not
        // count as the next one.
        Until(() => Menu != null || ManagerModeBase.Instance is { } next && next != match && !IsLoading);
        home = NameScene.mainMenu;
        if (Menu != null) CloseOpenWindows();
        else RunFor(1);
        NoteAction("has arrived");
    }

    bool IsLoading => stage.Scenes.Current == nameof(NameScene.loadingScene);

    /// <summary>
    /// False as soon as the loading scene is shown, even if the old match is still the current
    /// instance.
    /// </summary>
    bool IsIn(ManagerModeBase match) => !IsLoading && ManagerModeBase.Instance == match;
}
