using Krelo.Combat;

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

/// <summary>Somebody who never pays, an hour and a half a day, from the first stage to the end.</summary>
sealed class Player
{
    readonly ObjectDataManager data;
    readonly Random luck;
    readonly Hand hand;
    readonly Func<Goal, Kit, Outcome>? fight;
    readonly Warrior hero;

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
    int day, bestLevel, boughtToday, kills;
    bool evening;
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
    public Player(ObjectDataManager data, int seed, Hand hand, Func<Goal, Kit, Outcome>? fight = null)
    {
        (this.data, this.hand, this.fight, luck, hero) = (data, hand, fight, new(seed), new(data));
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
        evening = !evening;
        if (!evening) NewDay();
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
                if ((played += gift.timeRequired / 60.0) <= 2 * Habits.Sitting) Receive(gift.reward!);
        }
        Receive(data.listItemDaily[day % data.listItemDaily.Count].reward);
        (day, evening, boughtToday) = (day + 1, false, 0);
        plans.Clear();
        plans.AddRange(["raid 0", "raid 1", "arena", "raid 2", "ladder", "raid 0", "raid 1"]);
    }

    // ---- growing

    void Learn(double exp)
    {
        hero.Exp += (int)(exp * (1 + hero.Worn[(int)Gain.Exp]));
        while (hero.Level < Curve.HeroLevels - 1 && hero.Exp > data.GetHeroDataLevel(0, hero.Level).NextExp)
        {
            hero.Exp -= data.GetHeroDataLevel(0, hero.Level++).NextExp;
            if (hero.Level <= bestLevel) continue;
            bestLevel = hero.Level;
            Earn(TypeResourcesValue.Soul, data.bonusLevelUp.gem);
            Earn(TypeResourcesValue.Stamina, data.bonusLevelUp.stamina);
        }
    }

    /// <summary>Everything that can be bought now: a piece of gear, or a node of the skill tree.</summary>
    IEnumerable<(int Price, bool IsGear, int Which)> Offers
    {
        get
        {
            for (int piece = 0; piece < hero.Gear.Length; piece++)
                if (hero.Gear[piece] < Min(hero.Level, Curve.GearLevels - 1))
                    yield return (data.equipmentCollection.GetDataLevel(hero.Gear[piece])!.PriceGold, true, piece);
            for (int i = 0; i < Habits.Path.Length && (i == 0 || hero.Skills.ContainsKey(Habits.Path[i - 1])); i++)
            {
                int node = Habits.Path[i], level = hero.Skills.GetValueOrDefault(node);
                if (level < Curve.SkillLevels - 1 && hero.Level + 1 >= hero.SkillOf(node).DataLevel[level].nextlv)
                    yield return (data.GetTier(node, level).goldUpgrade, false, node);
            }
        }
    }

    /// <summary>Buys the cheapest upgrade as long as there is money for it, the way most people do.</summary>
    void Shop()
    {
        if (Open(charmsFeature)) Forge();
        while (Offers.Order().FirstOrDefault() is { Price: > 0 } offer && offer.Price <= Held(TypeResourcesValue.Gold))
        {
            Spend(TypeResourcesValue.Gold, offer.Price);
            if (offer.IsGear) hero.Gear[offer.Which]++;
            else hero.Skills[offer.Which] = hero.Skills.GetValueOrDefault(offer.Which) + 1;
            Bought.Add((Minutes, offer.Price));
            boughtToday++;
            Minutes += 0.1;
        }
        Achieve();
        SpendSoul();
    }

    /// <summary>Crafts what the recipes allow, combines copies, wears the two charms that help most.</summary>
    void Forge()
    {
        bool crafted = false;
        var tables = data.accessoriesData;
        foreach (int id in recipes.Keys.Where(id => recipes[id] > 0).OrderByDescending(id => tables.AccessoriesDataDict[id].rarity).ToList())
        {
            var recipe = tables.RecipesDataDict[id];
            if (Held(TypeResourcesValue.Gold) < recipe.craftPriceGold) continue;
            if (recipe.materialsRequired.Exists(need => materials.GetValueOrDefault(need.idMat) < need.count)) continue;
            crafted = true;
            recipes[id]--;
            Spend(TypeResourcesValue.Gold, recipe.craftPriceGold);
            foreach (var need in recipe.materialsRequired) materials[need.idMat] -= need.count;
            var rates = tables.DataUpgradeAccessoryDict[(int)tables.AccessoriesDataDict[id].rarity].combineRate;
            if (!charms.TryGetValue(id, out int level)) charms[id] = 0;
            else if (level < Curve.SkillLevels - 1) charms[id] = luck.NextDouble() < rates[level].rate ? level + 1 : Max(0, level - 1);
        }
        if (!crafted) return;
        Array.Clear(hero.Worn);
        var worn = charms.Select(charm => (charm.Key, charm.Value, Gains: Worth.Of(data, charm.Key, charm.Value))).OrderByDescending(charm => Worth.Liked(charm.Gains)).Take(2).ToList();
        hero.Charms = [.. worn.SelectMany(charm => new[] { charm.Key, charm.Value })];
        foreach (var (_, _, gains) in worn)
            for (int i = 0; i < gains.Length; i++) hero.Worn[i] += gains[i];
    }

    void Achieve()
    {
        int mapGoal = 0;
        foreach (var goal in data.listAchievement)
        {
            bool map = goal.type is >= AchievementType.CavalrymanIsNothing and <= AchievementType.InsectAgain;
            bool done = goal.type switch
            {
                AchievementType.Level => bestLevel + 1 >= goal.totalSteps,
                AchievementType.Perfectionism => stars.Values.Sum() >= goal.totalSteps,
                AchievementType.MonsterHunter => seen.Count >= goal.totalSteps,
                AchievementType.Combative => kills >= goal.totalSteps,
                _ => map && stars.ContainsKey(new(mapGoal++ % Curve.Difficulties,
                    (goal.type - AchievementType.CavalrymanIsNothing) * Curve.Stages + StagePlan.Boss)),
            };
            if (done && gifts.Add(goal)) Receive(goal.reward);
        }
    }

    /// <summary>Heroes first; with all of them at home, a costume or something from the black market now and then.</summary>
    void SpendSoul()
    {
        if (data.inAppPurchaseHero.purchaseHeroDatas.Find(next => !Heroes.ContainsKey(next.heroId)) is { } wanted)
        {
            if (!stars.ContainsKey(new(0, wanted.idMapUnlock * Curve.Stages + wanted.idStageUnlock)) || Held(TypeResourcesValue.Soul) < wanted.gem) return;
            Spend(TypeResourcesValue.Soul, wanted.gem);
            Heroes[wanted.heroId] = Minutes;
        }
        else if (Held(TypeResourcesValue.Soul) >= 250)
        {
            Spend(TypeResourcesValue.Soul, 150);
            Treats++;
        }
    }

    // ---- playing

    MapLevel StageOf(Goal goal) => data.campaign.listAllMap[goal.Place / Curve.Stages].listMapState[goal.Place % Curve.Stages];
    DataGameDifficult Difficulty(Goal goal) => data.listDataGameDifficult[UtilityGame.GetTypeMapId(StagePlan.TypeOf(goal.Difficulty))];

    bool Play(Goal goal)
    {
        var stage = StageOf(goal);
        if (Held(TypeResourcesValue.Stamina) < stage.stamina)
        {
            Dry++;
            EndSitting();                                                               // enough for today
        }
        Spend(TypeResourcesValue.Stamina, stage.stamina);
        tries[goal] = tries.GetValueOrDefault(goal) + 1;
        if (!stars.ContainsKey(goal)) Kits[goal] = (Kits.TryGetValue(goal, out var before) ? before.First : hero.Kit, hero.Kit);
        var shape = hero.Now;
        var match = fight != null && goal.Difficulty == 0 && !stars.ContainsKey(goal) ? fight(goal, hero.Kit)
            : new Match(data, shape, stage, StagePlan.TypeOf(goal.Difficulty), stage.timeInMap, luck, hand, lost == goal ? 0.9 : 1).Play();
        kills += match.Kills;
        seen.UnionWith(stage.listEnemyId.Keys);
        Learn(match.Exp);
        Earn(TypeResourcesValue.Gold, match.Gold);
        if (match.Won)
        {
            int won = FightRules.Stars((float)match.Left, stage.time3Star, stage.time2Star);
            var (gold, exp) = Bonus(goal, won);
            pay[goal] = (match.Gold, match.Exp);
            lost = null;
            if (!stars.ContainsKey(goal))
                First[goal] = new(match, Minutes, tries[goal], hero.Level + 1, hero.Gear.Average(), hero.Now, gold, match.Gold + gold, match.Exp + exp,
                    earned[(int)TypeResourcesValue.Soul]);
            stars[goal] = Max(stars.GetValueOrDefault(goal), won);
        }
        else
        {
            lost = goal;
            Defeats.Add((Minutes, goal));
        }
        Pass(match.Minutes + Habits.Menu);
        return match.Won;
    }

    /// <summary>What the stage itself pays, and what it drops.</summary>
    (int Gold, int Exp) Bonus(Goal goal, int won)
    {
        var (stage, difficulty) = (StageOf(goal), Difficulty(goal));
        int gold = FightRules.StageBonus(stage.rwGold, difficulty.gold, won), exp = FightRules.StageBonus(stage.rwExp, difficulty.exp, won);
        Earn(TypeResourcesValue.Gold, gold);
        Learn(exp);
        if (goal.Place > 0)                                                             // the very first stage drops nothing
            foreach (var group in data.accessoriesData.allMapDropData[goal.Place].GetDataDropByTypeMap(StagePlan.TypeOf(goal.Difficulty))!)
                if (group.totalRate >= 100 ? gifts.Add(group) : luck.NextDouble() * 100 < group.totalRate)
                {
                    double draw = luck.NextDouble() * group.totalRate;
                    Receive(group.reward.Find(item => item.rate > draw) ?? group.reward[^1]);
                }
        return (gold, exp);
    }

    /// <summary>The next thing to do: the story first, then the harder difficulties, then old stages for gold.</summary>
    void Step()
    {
        if (plans.Count > 0 && bestLevel > 8 && Held(TypeResourcesValue.Stamina) > 30 && luck.NextDouble() < 0.25)
        {
            Aside();
            return;
        }
        double strength = hero.Now.Strength / newcomer;
        for (int d = 0; d < Curve.Difficulties; d++)
        {
            int place = Enumerable.Range(0, StagePlan.Places).FirstOrDefault(place => !stars.ContainsKey(new(d, place)), -1);
            if (place < 0) continue;
            var goal = new Goal(d, place);
            double caution = d > 0 ? Habits.Careful : Defeats.Count > 0 ? Habits.Wary : Habits.Bold;
            if (strength < Max(caution * StagePlan.Demand(place, d), waitFor.GetValueOrDefault(goal))) continue;
            var below = goal with { Difficulty = d - 1 };
            if (d > 0 && stars.GetValueOrDefault(below) < 3)                            // the harder door opens with three stars
            {
                if (!stars.ContainsKey(below)) continue;
                Play(below);
                return;
            }
            if (!Play(goal) && tries[goal] > 1) waitFor[goal] = strength * 1.08;        // comes back stronger
            return;
        }
        var best = pay.Keys.MaxBy(goal => pay[goal].Gold + pay[goal].Exp + StageOf(goal).rwGold * Difficulty(goal).bonusGold);
        if (Held(TypeResourcesValue.Skip) < 1 || stars[best] < 3 || Held(TypeResourcesValue.Stamina) < 10)
        {
            Play(best);
            return;
        }
        Spend(TypeResourcesValue.Skip, 1);
        Spend(TypeResourcesValue.Stamina, StageOf(best).stamina);
        Earn(TypeResourcesValue.Gold, pay[best].Gold);
        Learn(pay[best].Exp);
        Bonus(best, 3);
        Pass(0.2);
    }

    /// <summary>A raid, a run in the arena or a duel between the stages; the campaign can be finished without any of them.</summary>
    void Aside()
    {
        var plan = plans[0];
        plans.RemoveAt(0);
        if (plan.StartsWith("raid") && Open(raidFeature))
        {
            var raid = data.campaign.listRaidMap[plan[^1] - '0'].listMapState.FindLast(stage => bestLevel + 1 >= stage.levelRequier)!;
            Spend(TypeResourcesValue.Stamina, 10);
            var match = new Match(data, hero.Now, raid, raid.typeMap, raid.timeInMap, luck, hand).Play();
            Earn(TypeResourcesValue.Gold, match.Gold);
            Learn(match.Exp);
            if (match.Won) raid.reward.ForEach(Receive);
            Pass(match.Minutes + Habits.Menu);
        }
        else if (plan == "arena" && Open(arenaFeature))
        {
            Spend(TypeResourcesValue.Stamina, data.survivalPlayCondition.staminaCost);
            double seconds = SidePlan.ArenaSeconds(hero.Now.Strength / newcomer), worth = 0.7 * seconds / 60 * Curve.Reward(Curve.HeroStrength(hero.Level));
            var prize = data.survivalPrize.GetPrize((int)seconds);
            Earn(TypeResourcesValue.Gold, (int)(prize.X + worth * Curve.GoldPerMinute));
            Earn(TypeResourcesValue.Soul, (int)prize.Y);
            Learn(worth * Curve.ExpPerMinute);
            Pass(seconds / 60 + Habits.Menu);
        }
        else if (plan == "ladder" && Open(ladderFeature))
        {
            Spend(TypeResourcesValue.Stamina, 15);
            Pass(2 + Habits.Menu);
        }
    }
}
