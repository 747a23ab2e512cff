namespace Krelo.Balance;

/// <summary>A stage on a difficulty (from 0); its place is map x 15 + stage.</summary>
readonly record struct Goal(int Difficulty, int Place)
{
    public bool Boss => Place % Curve.Stages == StagePlan.Boss;
}

/// <summary>The moment a stage first fell.</summary>
/// <param name="Bonus">Gold of the stage alone.</param>
/// <param name="Gold">Everything it paid.</param>
sealed record Win(Outcome Match, double At, int Tries, int Level, double Gear, Shape Shape, int Bonus, double Gold, double Exp, double Soul);

/// <summary>A look into the purse. Currencies stand in the order gold, soul, skip tickets, stamina.</summary>
sealed record Books(double Hour, double[] Held, double[] Earned, double[] Spent);

/// <summary>Somebody who plays an hour and a half a day, from the first stage to the end.</summary>
sealed partial class Player
{
    readonly ObjectDataManager data;
    readonly Random luck;
    readonly Hand hand;
    readonly Func<Goal, Kit, Outcome>? fight;
    readonly Warrior hero;
    readonly Spree spree;
    readonly int sittings;

    readonly double[] purse, earned, spent = new double[4];
    readonly Dictionary<int, int> materials = [], recipes = [], charms = [];
    readonly Dictionary<Goal, int> stars = [], tries = [];
    readonly Dictionary<Goal, double> waitFor = [];
    readonly Dictionary<Goal, (int Gold, double Exp)> pay = [];
    readonly HashSet<object> gifts = [];
    readonly HashSet<int> seen = [];
    readonly double newcomer;
    readonly List<string> plans = [];
    double sittingEnd = Habits.Sitting;
    int day, sitting, bestLevel, boughtToday, kills;
    Goal? lost;

    public double Minutes { get; private set; }
    /// <summary>Evenings that ended for want of stamina, and costumes and other treats.</summary>
    public int Dry { get; private set; }
    public int Treats { get; private set; }
    public Dictionary<Goal, Win> First { get; } = [];
    /// <summary>With what he tried a stage for the first time, and with what he won it.</summary>
    public Dictionary<Goal, (Kit First, Kit Won)> Kits { get; } = [];
    public List<(double At, Goal Goal)> Defeats { get; } = [];
    public List<(double At, double Price)> Bought { get; } = [];
    public Dictionary<int, double> Heroes { get; } = [];
    public List<Books> Purses { get; } = [];

    /// <param name="fight">Fights the stages of Normal that he has not won yet, if somebody else shall do it.</param>
    /// <param name="sittings">How often he comes on a day.</param>
    public Player(ObjectDataManager data, int seed, Hand hand, Func<Goal, Kit, Outcome>? fight = null, Spree spree = Spree.Treats, int sittings = 2)
    {
        (this.data, this.hand, this.fight, this.spree, this.sittings, luck, hero) = (data, hand, fight, spree, sittings, new(seed), new(data));
        newcomer = hero.Now.Strength;
        var start = data.dataCreatePlayer;
        purse = [start.gold, start.soul, start.skip, start.stamina];
        earned = [.. purse];
        NewDay();
        LookIntoPurse();
    }

    /// <summary>Plays until a stage is won, or for 300 hours.</summary>
    public Player Until(Goal goal)
    {
        while (!stars.ContainsKey(goal) && Minutes < 300 * 60)
        {
            Step();
            Shop();
            if (Minutes / 60 >= Purses.Count) LookIntoPurse();
        }
        return this;
    }

    void LookIntoPurse() => Purses.Add(new(Minutes / 60, [.. purse], [.. earned], [.. spent]));

    // ---- the purse

    double Held(TypeResourcesValue kind) => purse[(int)kind];

    void Earn(TypeResourcesValue kind, double amount)
    {
        purse[(int)kind] += amount;
        earned[(int)kind] += amount;
    }

    void Spend(TypeResourcesValue kind, double amount)
    {
        purse[(int)kind] -= amount;
        spent[(int)kind] += amount;
    }

    void Receive(Item item)
    {
        if (item.type == TypeResources.Materials) materials[item.id] = materials.GetValueOrDefault(item.id) + item.value;
        else if (item.type == TypeResources.Recipes) recipes[item.id] = recipes.GetValueOrDefault(item.id) + item.value;
        else if (item.type != TypeResources.Resources) return;
        else if (item.id == (int)TypeResourcesValue.EXP) Learn(item.value);
        else if (item.id < purse.Length) Earn((TypeResourcesValue)item.id, item.value);
    }

    // ---- time

    const double staminaCap = 100, staminaMinutes = 2.5;

    void Pass(double minutes)
    {
        Minutes += minutes;
        if (Held(TypeResourcesValue.Stamina) < staminaCap)
            purse[(int)TypeResourcesValue.Stamina] = Min(staminaCap, Held(TypeResourcesValue.Stamina) + minutes / staminaMinutes);
        if (Minutes >= sittingEnd) EndSitting();
    }

    void EndSitting()
    {
        purse[(int)TypeResourcesValue.Stamina] = Max(Held(TypeResourcesValue.Stamina), staminaCap);
        sittingEnd = Minutes + Habits.Sitting;
        if (++sitting < sittings) return;
        EndDay();
        NewDay();
    }

    bool Open(int feature) => bestLevel + 1 >= data.generalGameData.dictionaryDataUnlock[feature].levelRequired;
    const int charmsFeature = 2, arenaFeature = 4, duelFeature = 6, ladderFeature = 7, raidFeature = 8;

    void NewDay()
    {
        if (day > 0)
        {
            foreach (var quest in data.questData.listQuest)
                if (quest.type switch
                {
                    QuestType.WinPVP or QuestType.CompleteAll => Open(duelFeature),
                    QuestType.PlayRaid => Open(raidFeature),
                    QuestType.Craft => Open(charmsFeature),
                    QuestType.UpgardeItem => boughtToday >= quest.required,
                    _ => true,
                })
                    foreach (var reward in quest.rewards) Receive(reward.GetValueGrowUp(bestLevel + 1));
            double played = 0;
            foreach (var gift in data.generalGameData.listDataOnlineGift)
                if ((played += gift.timeRequired / 60.0) <= sittings * Habits.Sitting) Receive(GoldToday.At(bestLevel + 1, gift.reward!));
        }
        Receive(GoldToday.At(bestLevel + 1, data.listItemDaily[day % data.listItemDaily.Count].reward));
        SpendPocketMoney();
        (day, sitting, boughtToday) = (day + 1, 0, 0);
        plans.Clear();
        plans.AddRange(["raid 0", "raid 1", "arena", "raid 2", "ladder", "raid 0", "raid 1"]);
    }
}
