/*
 * Stages duels between two prepared heroes and forces the endings that a free fight would not
 * reach on cue. Open fills the player's data, the match data and both fighters, and builds the
 * scene last. Fight adds a Play callback that hands the player's hero to the AI once the duel has
 * started, and End replaces that callback with one that triggers a given result once. Both
 * callbacks are polled and do nothing until the duel is ready.
 */
using Krelo.Boot;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;

namespace Krelo.Gallery;

/// <summary>Duels between two heroes under AI control, in every arena and with every result.</summary>
static class Duels
{
    /// <summary>
    /// The index is also the hero id that Open and Fighter use, so the order matters and each id
    /// needs an entry.
    /// </summary>
    static readonly string[] names = ["Pip Oddsock", "Otto Twohats", "Clove Sixgeese", "Flint Wetboots", "Vera Hotsoup"];

    /// <summary>
    /// The pairs include a hero against itself, so five names give 25 duels. The arena is the sum
    /// of both ids modulo the number of arenas, which keeps it in range.
    /// </summary>
    public static IEnumerable<Exhibit> All =>
    [
        .. from arena in Enumerable.Range(0, ManagerPVPMode.countMapRandom)
           select Fight("duels/arena-" + arena, 0, 4, arena) with { PictureTime = 13.9f },
        .. from mine in Enumerable.Range(0, names.Length) from theirs in Enumerable.Range(0, names.Length)
           select Fight($"duels/{mine}-{theirs}", mine, theirs, (mine + theirs) % ManagerPVPMode.countMapRandom) with { PictureTime = 12 },
        Fight("duels/ready", 0, 4, arena: 0) with { PictureTime = 1.1f },
        Fight("duels/team", 1, 3, arena: 0, TypeMode.TeamBattle) with { PictureTime = 5 },
        End("duels/apple", duel => SmartPool.Instance.Spawn(FallingTrap.Fruit, new(duel.eController!.positionX, 0)), arena: 1) with { PictureTime = 4, FrameInterval = 0.15f },
        End("duels/icicle", duel => SmartPool.Instance.Spawn(FallingTrap.Ice, new(duel.mController.positionX, 0)), arena: 2) with { PictureTime = 4, FrameInterval = 0.15f },
        EndStandingStill("duels/apart", 0, 1), EndStandingStill("duels/left", 0, 0.08f), EndStandingStill("duels/right", 0.92f, 1),
        End("duels/won", duel => duel.eController!.stat.health.Minus(float.MaxValue)),
        End("duels/lost", duel => duel.mController.stat.health.Minus(float.MaxValue)),
        End("duels/draw", duel =>
        {
            // Blows struck before this moment could have left one hero ahead, so both are filled
            // up before the time runs out.
            foreach (var hero in new[] { duel.mController, duel.eController! }) hero.stat.SetFullHp();
            duel.TimeOver();
        }),
        End("duels/ladder-won", duel => duel.eController!.stat.health.Minus(float.MaxValue), TypeMode.Ladder),
        End("duels/ladder-lost", duel => duel.mController.stat.health.Minus(float.MaxValue), TypeMode.Ladder),
    ];

    static Exhibit Fight(string name, int mine, int theirs, int arena, TypeMode mode = TypeMode.PVPMode)
    {
        // Captured by the callback below, so that the AI is added once and not on each call.
        bool isAwake = false;
        return new(name, () => Open(mine, theirs, arena, mode))
        {
            FrameInterval = 0.25f, Play = _ =>
            {
                if (isAwake || ManagerModeBase.Instance is not ManagerPVPMode { isStarted: true } duel)
                    return;
                isAwake = true;
                DuelAutoPlay.EnableAI(duel.mController);
            },
        };
    }

    static Exhibit End(string name, Action<ManagerPVPMode> end, TypeMode mode = TypeMode.PVPMode, int arena = 0)
    {
        bool ended = false;
        // This Play takes the place of the one from Fight, so the player's hero gets no AI in
        // these exhibits.
        return Fight(name, 0, 4, arena, mode) with
        {
            PictureTime = 12, FrameInterval = 0.5f, Play = _ =>
            {
                // Also waits for the duel's own clock to run, not just for its start.
                if (ended || ManagerModeBase.Instance is not ManagerPVPMode { isStarted: true, TotalTimePlay: > 0 } duel)
                    return;
                ended = true;
                end(duel);
            },
        };
    }

    /// <summary>Both heroes stand still; positions are shares of the way from the left to the right gate.</summary>
    static Exhibit EndStandingStill(string name, float mine, float theirs) => End(name, duel =>
    {
        var map = duel.mapController;
        // With gates at -10 and 10, a share of 0.08 gives -8.4, close to the left gate.
        float Place(float share) => float.Lerp(map.posGateLeft.WorldPosition.X, map.posGateRight.WorldPosition.X, share);
        foreach (var (hero, share) in new[] { (duel.mController, mine), (duel.eController!, theirs) })
        {
            // Comes before the move, or the hero could walk away from its new place.
            hero.autoController.SetAutoPlayer(false);
            hero.Object.X = Place(share);
        }
    }, arena: 1) with { PictureTime = 6 };

    static void Open(int mine, int theirs, int arena, TypeMode mode)
    {
        var stage = Stage.Current;
        GameParts.Register(stage);
        GameManager.Instance.LoadPlayerCreated();
        GameManager.Instance.CreateHero(mine, names[mine]);
        GameManager.Instance.SelectPlayerStartGame(0);
        // Needs the hero created and selected above, because currentDataPlayer is used without a
        // null check.
        GameManager.Instance.currentDataPlayer!.namePVP = names[mine];
        ResourcesUtil.Instance.AddResource(TypeResources.Resources, (int)TypeResourcesValue.Gold, 48_300, save: false);
        var set = DataSceneManager.Instance;
        ModeManager.Instance.CurrentModePlay = mode;
        set.SaveDataPVP(arena, Fighter(theirs, level: 44));
        set.dataPlayer = Fighter(mine, level: 42);
        set.nameEnemy = names[theirs];
        set.levelEnemy = 45;
        set.goldBet = 3000;
        set.soulBet = 2;
        FightingControlMode.Build();
    }

    /// <summary>
    /// Both sides differ only in hero, level and name.
    /// </summary>
    static DataPlayerInGamePlay Fighter(int hero, int level) => new()
    {
        h = hero, l = level, w = 30, a = 30, r = 30, v = 30, n = names[hero], sl = [100, 3, 500, 3, 1300, 3, 1900, 3], al = [2, 1, 8, 2],
    };
}
