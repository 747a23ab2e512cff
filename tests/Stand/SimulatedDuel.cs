using Krelo.Boot;
using Krelo.Combat;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;

namespace Krelo.Stand;

/// <summary>A simulated duel and its result. Health is relative to the maximum.</summary>
sealed class SimulatedDuel(int mine, int theirs)
{
    public const float MaxSeconds = ManagerPVPMode.TimeGameOver + 5;
    const float TimeoutSeconds = ManagerPVPMode.TimeGameOver - 1;

    /// <summary>Weights to use in place of the heroes' own; null for these.</summary>
    public static DuelWeights? Weights { get; set; }

    public required Kit Kit { get; init; }

    /// <summary>1 if the player has won, 0.5 for a draw.</summary>
    public float Won { get; private set; }
    public float Seconds { get; private set; }
    public bool IsTimeout => Seconds > TimeoutSeconds;
    public Side PlayerSide { get; } = new(mine);
    public Side RivalSide { get; } = new(theirs);

    /// <summary>What happened to one of the heroes.</summary>
    public sealed class Side(int hero)
    {
        public int Hero => hero;
        public int Potions;
        public float LostToAttacks, LostToSkills, LostToEffects, Healed;
        /// <summary>Remaining health.</summary>
        public float Left = 1;
        float health;

        public float Lost => LostToAttacks + LostToSkills + LostToEffects;

        internal void Begin(PlayerController hero) => health = hero.stat.health.Hp;

        /// <summary>Attributes the health lost in this update to what the opponent is doing.</summary>
        internal void Update(PlayerController hero, PlayerController rival)
        {
            float lost = (health - hero.stat.health.Hp) / hero.stat.health.GetFinal();
            health = hero.stat.health.Hp;
            Potions = hero.potions;
            Left = hero.stat.health.Hp / hero.stat.health.GetFinal();
            if (lost < 0) Healed -= lost;
            else if (rival.isSkill) LostToSkills += lost;
            else if (rival.isAttack) LostToAttacks += lost;
            else LostToEffects += lost;
        }
    }

    /// <param name="seed">Determines the random numbers. Neighbouring seeds are independent of each other.</param>
    /// <param name="limits">Skill of the simulated player. The opponent is controlled by the game's AI.</param>
    /// <param name="aiSkill">Skill of the AI, 0 to 1.</param>
    /// <param name="rival">Equipment and skills of the opponent; by default those of the player.</param>
    public static SimulatedDuel Fight(Kit kit, int mine, int theirs, int seed, HumanLimits limits, float aiSkill = 1, DataPlayerInGamePlay? rival = null)
    {
        seed = MixSeed(seed, mine, theirs);
        using var stage = new Stage(new() { Seed = seed });
        GameParts.Register(stage);
        Weights?.Apply();
        GameManager.Instance.LoadPlayerCreated();
        GameManager.Instance.CreateHero(mine, "stand");
        GameManager.Instance.SelectPlayerStartGame(0);
        var set = DataSceneManager.Instance;
        var one = kit.CreateFighter(mine);
        var other = rival ?? kit.CreateFighter(theirs);
        ModeManager.Instance.CurrentModePlay = TypeMode.PVPMode;
        set.SaveDataPVP(seed % ManagerPVPMode.countMapRandom, other);
        set.dataPlayer = one;
        set.nameEnemy = other.n;
        set.levelEnemy = other.l + 1;
        set.practiceEnemy = aiSkill;
        var load = stage.Scenes.Load(nameof(NameScene.gameplayPVPMode))!;
        while (!load.IsDone || ManagerModeBase.Instance is not ManagerPVPMode { isStarted: true })
            stage.Update();
        var bout = new SimulatedDuel(mine, theirs) { Kit = kit };
        bout.Simulate(stage, (ManagerPVPMode)ManagerModeBase.Instance, limits, seed);
        return bout;
    }

    /// <summary>Mixes a seed with the pair, so that similar values lead to unrelated random numbers.</summary>
    static int MixSeed(int seed, int mine, int theirs)
    {
        ulong x = (ulong)(uint)seed * 25 + (ulong)(mine * 5 + theirs) + 0x9E3779B97F4A7C15;
        x = (x ^ x >> 30) * 0xBF58476D1CE4E5B9;
        x = (x ^ x >> 27) * 0x94D049BB133111EB;
        return (int)((x ^ x >> 31) & int.MaxValue);
    }

    void Simulate(Stage stage, ManagerPVPMode duel, HumanLimits limits, int seed)
    {
        var (hero, rival) = (duel.mController, duel.eController!);
        var hand = new DuelPlayer(stage, duel, limits, seed);
        PlayerSide.Begin(hero);
        RivalSide.Begin(rival);
        for (; Seconds < MaxSeconds && !duel.isGameFinished; Seconds += Clock.Tick)
        {
            hand.Play();
            stage.Update();
            PlayerSide.Update(hero, rival);
            RivalSide.Update(rival, hero);
        }
        Won = duel.isDraw ? 0.5f : hero.stat.health.GetPercent() > rival.stat.health.GetPercent() ? 1 : 0;
    }
}
