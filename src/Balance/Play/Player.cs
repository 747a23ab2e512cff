namespace Krelo.Balance;

/// <summary>A stage on a difficulty (from 0); its place is map x 15 + stage.</summary>
readonly record struct Goal(int Difficulty, int Place)
{
    public bool Boss => Place % Curve.Stages == StagePlan.BossStage;
}

/// <summary>Records the first win of a stage.</summary>
/// <param name="At">Minutes played until then.</param>
/// <param name="Bonus">Gold of the stage's bonus alone.</param>
/// <param name="Gold">All gold of the match.</param>
/// <param name="Soul">Souls earned since the beginning.</param>
sealed record Win(Outcome Match, double At, int Tries, int Level, double Gear, HeroStats Stats, int Bonus, double Gold, double Exp, double Soul);

/// <summary>State of the wallet after some hours. Currencies are in the order gold, soul, skip, stamina.</summary>
sealed record WalletState(double Hour, double[] Held, double[] Earned, double[] Spent);

/// <summary>Simulates a player who plays an hour and a half a day, from the first stage to the end of the campaign.</summary>
sealed partial class Player
{
    readonly ObjectDataManager data;
    readonly Random luck;
    readonly PlayerSkill skill;
    readonly Func<Goal, Kit, Outcome>? fight;
    readonly SimulatedHero hero;
    readonly SpendingHabit habit;
    readonly int sessionsPerDay;

    readonly double[] wallet, earned, spent = new double[4];
    // Numbers of items by id. Charms hold their level instead.
    readonly Dictionary<int, int> materials = [], recipes = [], charms = [];
    readonly Dictionary<Goal, int> stars = [], attempts = [];
    // Strength at which a stage is tried again after a defeat.
    readonly Dictionary<Goal, double> retryStrength = [];
    readonly Dictionary<Goal, (int Gold, double Exp)> lastRewards = [];
    // Rewards that are given only once.
    readonly HashSet<object> uniqueRewards = [];
    readonly HashSet<int> metEnemies = [];
    // Strength of a new hero, which counts as 1.
    readonly double newHeroStrength;
    readonly List<string> sideModes = [];
    double sessionEnd = Assumptions.SessionMinutes;
    int day, session, bestLevel, boughtToday, kills;
    Goal? lastDefeat;

    /// <summary>Minutes played.</summary>
    public double Minutes { get; private set; }
    /// <summary>Number of sessions that ended for lack of stamina.</summary>
    public int SessionsWithoutStamina { get; private set; }
    /// <summary>Number of costumes and similar things bought.</summary>
    public int Treats { get; private set; }
    /// <summary>The first win of each stage.</summary>
    public Dictionary<Goal, Win> First { get; } = [];
    /// <summary>The hero's equipment and skills when a stage was first tried, and when it was won.</summary>
    public Dictionary<Goal, (Kit First, Kit Won)> KitsByStage { get; } = [];
    public List<(double At, Goal Goal)> Defeats { get; } = [];
    /// <summary>Upgrades bought for gold, with the minutes played until then.</summary>
    public List<(double At, double Price)> BoughtUpgrades { get; } = [];
    /// <summary>Minutes played until each hero was bought.</summary>
    public Dictionary<int, double> HeroPurchases { get; } = [];
    /// <summary>State of the wallet after each hour.</summary>
    public List<WalletState> WalletByHour { get; } = [];

    /// <param name="fight">Plays stages of Normal that aren't won yet, in place of the simulation; null to simulate all.</param>
    /// <param name="sessionsPerDay">Sessions per day.</param>
    public Player(ObjectDataManager data, int seed, PlayerSkill skill, Func<Goal, Kit, Outcome>? fight = null,
        SpendingHabit habit = SpendingHabit.Treats, int sessionsPerDay = 2)
    {
        this.data = data;
        this.skill = skill;
        this.fight = fight;
        this.habit = habit;
        this.sessionsPerDay = sessionsPerDay;
        luck = new(seed);
        hero = new(data);
        newHeroStrength = hero.Now.Strength;
        var start = data.dataCreatePlayer;
        wallet = [start.gold, start.soul, start.skip, start.stamina];
        earned = [.. wallet];
        NewDay();
        RecordWallet();
    }

    /// <summary>Plays until a stage is won, for at most 300 hours.</summary>
    public Player Until(Goal goal)
    {
        while (!stars.ContainsKey(goal) && Minutes < 300 * 60)
        {
            PlayNext();
            BuyUpgrades();
            if (Minutes / 60 >= WalletByHour.Count) RecordWallet();
        }
        return this;
    }

    void RecordWallet() => WalletByHour.Add(new(Minutes / 60, [.. wallet], [.. earned], [.. spent]));

    // ---- wallet

    double Held(TypeResourcesValue kind) => wallet[(int)kind];

    void Earn(TypeResourcesValue kind, double amount)
    {
        wallet[(int)kind] += amount;
        earned[(int)kind] += amount;
    }

    void Spend(TypeResourcesValue kind, double amount)
    {
        wallet[(int)kind] -= amount;
        spent[(int)kind] += amount;
    }

    void Receive(Item item)
    {
        if (item.type == TypeResources.Materials) materials[item.id] = materials.GetValueOrDefault(item.id) + item.value;
        else if (item.type == TypeResources.Recipes) recipes[item.id] = recipes.GetValueOrDefault(item.id) + item.value;
        else if (item.type != TypeResources.Resources) return;
        else if (item.id == (int)TypeResourcesValue.EXP) GainExp(item.value);
        else if (item.id < wallet.Length) Earn((TypeResourcesValue)item.id, item.value);
    }

    // ---- time

    /// <summary>Minutes until one unit of stamina is regenerated.</summary>
    double StaminaMinutes => data.maxTimeCDStamina.GetSecondTime() / 60.0;

    void PassTime(double minutes)
    {
        Minutes += minutes;
        if (Held(TypeResourcesValue.Stamina) < UtilityGame.MAX_STAMINA)
            wallet[(int)TypeResourcesValue.Stamina] = Min(UtilityGame.MAX_STAMINA, Held(TypeResourcesValue.Stamina) + minutes / StaminaMinutes);
        if (Minutes >= sessionEnd) EndSession();
    }

    void EndSession()
    {
        wallet[(int)TypeResourcesValue.Stamina] = Max(Held(TypeResourcesValue.Stamina), UtilityGame.MAX_STAMINA);
        sessionEnd = Minutes + Assumptions.SessionMinutes;
        if (++session < sessionsPerDay) return;
        EndDay();
        NewDay();
    }

    bool IsUnlocked(Feature feature) => bestLevel + 1 >= data.generalGameData.RequiredLevel(feature);

    void NewDay()
    {
        if (day > 0)
        {
            foreach (var quest in data.questData.listQuest)
                if (quest.type switch
                {
                    QuestType.WinPVP or QuestType.CompleteAll => IsUnlocked(Feature.PVP),
                    QuestType.PlayRaid => IsUnlocked(Feature.Raid),
                    QuestType.Craft => IsUnlocked(Feature.Accessory),
                    QuestType.UpgardeItem => boughtToday >= quest.required,
                    _ => true,
                })
                    foreach (var reward in quest.rewards) Receive(reward.GetValueGrowUp(bestLevel + 1));
            double played = 0;
            foreach (var gift in data.generalGameData.listDataOnlineGift)
                if ((played += gift.timeRequired / 60.0) <= sessionsPerDay * Assumptions.SessionMinutes)
                    Receive(GoldScaling.At(bestLevel + 1, gift.reward!));
        }
        Receive(GoldScaling.At(bestLevel + 1, data.listItemDaily[day % data.listItemDaily.Count].reward));
        SpendPocketMoney();
        day++;
        session = 0;
        boughtToday = 0;
        sideModes.Clear();
        sideModes.AddRange(["raid 0", "raid 1", "survival", "raid 2", "ladder", "raid 0", "raid 1"]);
    }
}
