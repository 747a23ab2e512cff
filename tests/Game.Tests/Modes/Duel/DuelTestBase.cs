/*
 * Opens duels for the tests in this folder. Open and Begin fill in default fighters and pass them
 * to DuelScene.Load, which writes the duel into the shared scene data and then starts the scene
 * that reads it. Open returns when the scene is loaded, and Begin also waits for the end of the
 * introduction.
 */
using Krelo.Core;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;

namespace Krelo.Tests.Modes;

/// <summary>Base for tests with real duels, without a window.</summary>
public abstract class DuelTestBase(int seed = 1) : MatchTestBase(seed)
{
    /// <summary>
    /// Hides the property of the base class to give the duel's own type, so it can be used only
    /// after a duel was opened.
    /// </summary>
    protected static new ManagerPVPMode Match => (ManagerPVPMode)ManagerModeBase.Instance!;
    protected static DataPlayer Record => GameManager.Instance.currentDataPlayer!;

    protected ManagerPVPMode Open(DataPlayerInGamePlay? mine = null, DataPlayerInGamePlay? theirs = null, int arena = 0, int gold = 0, int soul = 0,
        TypeMode mode = TypeMode.PVPMode)
    {
        var load = DuelScene.Load(stage, mine ?? DuelScene.Fighter(0), theirs ?? DuelScene.Fighter(1), arena, gold, soul, mode);
        Until(() => load.IsDone, 30);
        return Match;
    }

    /// <summary>Opens a duel and waits until both heroes may act.</summary>
    protected ManagerPVPMode Begin(DataPlayerInGamePlay? mine = null, DataPlayerInGamePlay? theirs = null, int arena = 0, int gold = 0, int soul = 0)
    {
        var match = Open(mine, theirs, arena, gold, soul);
        Until(() => match.isStarted, 10);
        return match;
    }
}

/// <summary>Prepares a duel as the menu does.</summary>
static class DuelScene
{
    /// <summary>
    /// Each call makes a new object with new lists, so a test can change its fighter without
    /// affecting others. The same gear number goes into all four slots.
    /// </summary>
    public static DataPlayerInGamePlay Fighter(int hero, int level = 40, int gear = 14) => new()
    {
        id = "r7", h = hero, l = level, w = gear, a = gear, r = gear, v = gear, n = "Vera Hotsoup", sl = [100, 3, 400, 3, 500, 3],
    };

    public static SceneLoad Load(Stage stage, DataPlayerInGamePlay mine, DataPlayerInGamePlay theirs, int arena, int gold = 0, int soul = 0,
        TypeMode mode = TypeMode.PVPMode)
    {
        var set = DataSceneManager.Instance;
        ModeManager.Instance.CurrentModePlay = mode;
        // All of this has to be set before the scene is loaded. The level for display is one
        // higher than the stored one, so 40 is shown as 41.
        set.SaveDataPVP(arena, theirs);
        set.dataPlayer = mine;
        set.nameEnemy = theirs.n;
        set.levelEnemy = theirs.l + 1;
        set.goldBet = gold;
        set.soulBet = soul;
        return stage.Scenes.Load(nameof(NameScene.gameplayPVPMode))!;
    }
}
