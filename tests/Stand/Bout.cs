using Krelo.Boot;
using Krelo.Combat;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;

namespace Krelo.Stand;

/// <summary>One duel that nobody looks at: how it went. Health is counted in whole bars.</summary>
sealed class Bout(int mine, int theirs)
{
    public const float Longest = ManagerPVPMode.TimeGameOver + 5;
    const float ByClock = ManagerPVPMode.TimeGameOver - 1;

    /// <summary>Tries other weights than the heroes' own.</summary>
    public static DuelWeights? Weights { get; set; }

    public required Kit Kit { get; init; }

    /// <summary>1 if the first of both has won, a half for a draw.</summary>
    public float Won { get; private set; }
    public float Seconds { get; private set; }
    public bool IsByClock => Seconds > ByClock;
    public Side One { get; } = new(mine);
    public Side Other { get; } = new(theirs);

    public sealed class Side(int hero)
    {
        public int Hero => hero;
        public int Cups;
        public float ByBlows, BySkills, ByTime, Healed;
        /// <summary>Of his health, at the end.</summary>
        public float Left = 1;
        float health;

        public float Lost => ByBlows + BySkills + ByTime;

        internal void Begin(PlayerController hero) => health = hero.stat.health.Hp;

        /// <summary>Whatever was lost in this update was lost to what the other one is doing.</summary>
        internal void Look(PlayerController hero, PlayerController rival)
        {
            float lost = (health - hero.stat.health.Hp) / hero.stat.health.GetFinal();
            health = hero.stat.health.Hp;
            (Cups, Left) = (hero.cups, hero.stat.health.Hp / hero.stat.health.GetFinal());
            if (lost < 0) Healed -= lost;
            else if (rival.isSkill) BySkills += lost;
            else if (rival.isAttack) ByBlows += lost;
            else ByTime += lost;
        }
    }

    /// <param name="seed">Duels whose numbers follow each other have nothing else in common.</param>
    /// <param name="limits">Who plays the first one. The other one is a mind.</param>
    /// <param name="practice">How well it fights, from 0 to 1.</param>
    /// <param name="rival">What the other one wears and knows; the same as the first one if nothing is said.</param>
    public static Bout Fight(Kit kit, int mine, int theirs, int seed, Limits limits, float practice = 1, DataPlayerInGamePlay? rival = null)
    {
        seed = Spread(seed, mine, theirs);
        using var stage = new Stage(new() { Seed = seed });
        GameParts.Register(stage);
        Weights?.Lend();
        GameManager.Instance.LoadPlayerCreated();
        GameManager.Instance.CreateHero(mine, "stand");
        GameManager.Instance.SelectPlayerStartGame(0);
        var (set, one, other) = (DataSceneManager.Instance, kit.On(mine), rival ?? kit.On(theirs));
        ModeManager.Instance.CurrentModePlay = TypeMode.PVPMode;
        set.SaveDataPVP(seed % ManagerPVPMode.countMapRandom, other);
        (set.dataPlayer, set.nameEnemy, set.levelEnemy, set.practiceEnemy) = (one, other.n, other.l + 1, practice);
        var load = stage.Scenes.Load(nameof(NameScene.gameplayPVPMode))!;
        while (!load.IsDone || ManagerModeBase.Instance is not ManagerPVPMode { isStarted: true }) stage.Update();
        var bout = new Bout(mine, theirs) { Kit = kit };
        bout.Watch(stage, (ManagerPVPMode)ManagerModeBase.Instance, limits, seed);
        return bout;
    }

    static int Spread(int seed, int mine, int theirs)
    {
        ulong x = (ulong)(uint)seed * 25 + (ulong)(mine * 5 + theirs) + 0x9E3779B97F4A7C15;
        x = (x ^ x >> 30) * 0xBF58476D1CE4E5B9;
        x = (x ^ x >> 27) * 0x94D049BB133111EB;
        return (int)((x ^ x >> 31) & int.MaxValue);
    }

    void Watch(Stage stage, ManagerPVPMode duel, Limits limits, int seed)
    {
        var (hero, rival) = (duel.mController, duel.eController!);
        var hand = new DuelHand(stage, duel, limits, seed);
        One.Begin(hero);
        Other.Begin(rival);
        for (; Seconds < Longest && !duel.isGameFinished; Seconds += Clock.Tick)
        {
            hand.Play();
            stage.Update();
            One.Look(hero, rival);
            Other.Look(rival, hero);
        }
        Won = duel.isDraw ? 0.5f : hero.stat.health.GetPercent() > rival.stat.health.GetPercent() ? 1 : 0;
    }
}
