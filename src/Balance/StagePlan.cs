namespace Krelo.Balance;

/// <summary>Generates the tables of the campaign: enemies, time limits and rewards of every stage. A place is the index of a stage, map × 15 + stage.</summary>
static class StagePlan
{
    public const int Places = Curve.Maps * Curve.Stages;

    /// <summary>Indices of the stages with a boss: the last of a map, and the tenth with a lesser boss, which players are expected to retry later.</summary>
    public const int BossStage = 14, MiniBossStage = 9;
    /// <summary>Stage by which all kinds of enemies of a land have appeared.</summary>
    const int LastNewKind = 12;

    /// <summary>By map: the number of sections between gates, and the stage that the boss crosses without a fight, so that players see it early.</summary>
    static readonly int[] sections = [4, 4, 4, 5, 5, 5], bossCrossingStages = [4, 3, 5, 5, 4, 4];

    /// <summary>Bonus for three stars at strength 1. It pays more than the kills, so that a win buys the next upgrade.</summary>
    const double bonusGold = 320, bonusExp = 80;

    public static string NameOf(int difficulty) => TypeOf(difficulty).ToString();
    public static TypeLevelMap TypeOf(int difficulty) => TypeLevelMap.Normal + difficulty;

    /// <summary>Strength of the hero expected at a place: 23 levels are gained in the first map, 9 in each later one.</summary>
    public static double Strength(int place) => Curve.HeroStrength(place <= 14 ? 1.65 * place : 23.1 + 0.63 * (place - 14));

    /// <summary>Strength that a stage requires of a hero with the usual skills and charms.</summary>
    public static double RequiredStrength(int place, int difficulty)
    {
        var on = EnemyPlan.On(difficulty);
        return Strength(place) * Sqrt(on.Health * on.Damage * (1 + place / 300.0) * (1 + place / 450.0));
    }

    /// <summary>Recommended power as a share of what the enemies demand. With all of it a player nearly always wins, with two thirds hardly ever. Stages that
    /// end with a land's boss need more.</summary>
    const double recommendedShare = 0.9, bossRecommendedShare = 1.04;

    /// <summary>Recommended power, which the stage's card displays.</summary>
    public static int RecommendedPower(int place, int difficulty = 0) =>
        Curve.RoundPrice(Curve.PowerAt(RequiredStrength(place, difficulty) * (place % Curve.Stages == BossStage ? bossRecommendedShare : recommendedShare)));

    // ---- enemies

    /// <summary>A row of a spawn table.</summary>
    /// <param name="Section">Section between two gates, from 1.</param>
    /// <param name="Turn">Wave of the section, from 1.</param>
    /// <param name="Next">The next wave begins when this many enemies are left.</param>
    public readonly record struct Line(int Section, int Turn, int Enemy, bool Special, int Level, int Count, int Next)
    {
        public object[] Cells => [Section, Turn, Enemy, Special, Level, Count, Next];

        /// <summary>Whether this is a boss that only passes by.</summary>
        public bool Passes => Special && EnemyPlan.KindOf(Enemy) == Kind.Boss;
    }

    /// <summary>Stages of the first land in which one kind takes part in every wave.</summary>
    static readonly Dictionary<int, int> recurringKinds = new() { [10] = Scarecrow, [11] = Archer, [12] = Goat };

    /// <summary>A stage of the first land whose waves consist of one kind each.</summary>
    const int SingleKindStage = 13;
    const int Woods = 1;

    const int Farmer = 0, Goat = 1, Archer = 2, Hen = 3, Guard = 4, Scarecrow = 5, General = 7;

    /// <summary>Added to the id of a special enemy. A special General only passes by.</summary>
    const int Special = 100;

    /// <summary>Waves of the first nine stages, set by hand to vary in size and pace. Each stage teaches something that can't be won by holding one key. By
    /// stage, section and wave: enemies in order of appearance, and the number of survivors at which the next wave begins.</summary>
    static readonly (int[] Who, int Next)[][][] firstStages =
    [
        // Goats run over a hero who stands still: jump or dash. Slow enemies come first, because the player may still be learning to attack.
        [
            [([Farmer], 0), ([Farmer, Farmer], 0), ([Farmer, Farmer, Farmer], 0)],
            [([Goat], 0), ([Farmer, Farmer, Farmer], 0), ([Goat, Goat], 0)],
            [([Farmer, Farmer], 0), ([Farmer, Farmer, Farmer, Goat], 0)],
        ],
        // Hens are out of reach until they drop: jump at them, or wait.
        [
            [([Goat], 0), ([Farmer, Farmer], 0), ([Hen], 0)],
            [([Farmer, Farmer, Farmer], 1), ([Hen, Hen], 0)],
            [([Farmer, Farmer, Farmer, Farmer], 1), ([Hen], 0), ([Goat, Goat], 0)],
        ],
        // Archers stay behind the others: dash through.
        [
            [([Farmer, Farmer], 0), ([Archer], 0)],
            [([Farmer, Farmer, Archer], 1), ([Goat, Goat], 0)],
            [([Hen, Hen], 0), ([Farmer, Farmer, Farmer, Archer, Archer], 0)],
            [([Farmer, Goat, Farmer, Goat], 1), ([Archer], 0)],
        ],
        // Arrows: run in below them. Goats hit players who watch only the archers.
        [
            [([Archer], 0), ([Archer, Archer], 0)],
            [([Farmer, Farmer, Farmer, Archer, Archer], 1), ([Goat, Goat], 0)],
            [([Archer, Archer, Archer, Archer], 0), ([Farmer, Farmer], 0)],
            [([Farmer, Farmer, Farmer, Farmer, Farmer, Archer, Archer], 1), ([Goat, Archer, Archer], 0)],
        ],
        // The General rides by with all the goats behind. The scarecrow spins after some hits: fight it last.
        [
            [([Farmer, Farmer, Farmer, Farmer], 0)],
            [([Special + General, Goat, Goat, Goat, Goat], 0), ([Archer, Archer], 0)],
            [([Scarecrow], 0), ([Farmer, Archer, Archer, Archer], 0)],
            [([Farmer, Farmer, Goat, Goat], 1), ([Archer, Archer, Archer], 0), ([Scarecrow, Goat, Goat], 0)],
        ],
        // Hens drop, at last all at once: keep away from their shadows.
        [
            [([Farmer, Farmer], 0), ([Hen], 0)],
            [([Farmer, Farmer, Farmer], 1), ([Hen, Hen], 0)],
            [([Archer, Farmer, Farmer], 1), ([Goat, Goat], 0)],
            [([Hen, Hen, Hen], 0), ([Farmer, Farmer, Farmer, Farmer, Archer], 0), ([Special + Archer], 0)],
        ],
        // Enemies on both sides: slow ones in front, fast ones behind.
        [
            [([Goat], 0), ([Farmer, Farmer, Farmer], 0)],
            [([Archer, Archer, Goat], 0), ([Hen], 0)],
            [([Farmer, Farmer, Farmer, Archer], 0), ([Goat, Goat], 0)],
            [([Archer, Hen, Hen], 0), ([Farmer, Farmer, Goat], 0), ([Farmer, Farmer, Archer], 0)],
        ],
        // Guards don't flinch, and hit hard: attack while they salute, then retreat. First one alone, then with goats, then in front of archers, at last three
        // at once.
        [
            [([Guard], 0), ([Farmer, Farmer, Farmer, Archer], 0)],
            [([Farmer, Farmer], 0), ([Guard, Goat, Goat], 0), ([Hen], 0)],
            [([Guard, Archer, Archer], 0), ([Farmer, Farmer, Farmer, Farmer], 0)],
            [([Farmer, Farmer, Goat, Goat], 1), ([Guard, Guard, Guard], 0), ([Special + Archer], 0)],
        ],
        // A mixture of all that came before.
        [
            [([Hen, Hen], 0), ([Farmer, Farmer, Guard], 0)],
            [([Goat, Goat], 0), ([Guard, Archer, Archer], 0)],
            [([Guard, Guard], 0), ([Farmer, Farmer, Farmer, Farmer, Archer], 0)],
            [([Farmer, Hen], 0), ([Farmer, Guard, Archer, Archer], 0), ([Farmer, Goat, Goat], 0)],
        ],
    ];

    /// <summary>Groups neighbouring enemies of one kind, each of which is a row of the table.</summary>
    static IEnumerable<(int Enemy, int Count)> GroupByKind(int[] who)
    {
        for (int i = 0, many; i < who.Length; i += many)
        {
            many = who.Skip(i).TakeWhile(one => one == who[i]).Count();
            yield return (who[i], many);
        }
    }

    /// <summary>Factor on the number of enemies by land: fewer where their hits are heavier.</summary>
    static readonly double[] enemyCountFactors = [1, 1, 1, 1, 0.92, 0.86];

    /// <summary>Generates the waves of a stage. New kinds appear one by one, followed by special enemies.</summary>
    public static List<Line> Spawns(int place)
    {
        var (map, stage) = DivRem(place, Curve.Stages);
        var here = Lands.EnemiesIn(map).ToList();
        var ordinary = here.FindAll(id => EnemyPlan.KindOf(id) is not (Kind.MiniBoss or Kind.Boss or Kind.Small));
        var known = ordinary[..Min(ordinary.Count, 3 + stage * Max(4, ordinary.Count - 3) / LastNewKind)];
        int boss = here.Find(id => EnemyPlan.KindOf(id) == Kind.Boss), count = sections[map];
        var lines = new List<Line>();
        double totalEnemies = 18 + 24 * (1 - Exp(-place / 9.0)) + place / 9.0;       // lasts a minute at first, later two and a half
        if (place < firstStages.Length)
        {
            foreach (var (section, waves) in firstStages[place].Index())
                foreach (var (turn, (who, next)) in waves.Index())
                    foreach (var (enemy, many) in GroupByKind(who)) Add(section, turn, enemy % Special, many, next, enemy >= Special);
            return lines;
        }
        if (stage == BossStage)
        {
            for (int section = 0; section < count - 1; section++) AddWaves(section, (int)Round(0.42 * totalEnemies / (count - 1)));
            Add(count - 1, 0, boss, 1, 0);
            return lines;
        }
        totalEnemies *= enemyCountFactors[map];
        if (stage == MiniBossStage) totalEnemies *= here.Exists(id => EnemyPlan.KindOf(id) == Kind.MiniBoss) || map == Curve.Maps - 1 ? 0.65 : 0.85;
        for (int section = 0; section < count; section++)
        {
            if (section == 1 && stage == bossCrossingStages[map]) Add(section, 0, boss, 1, 1, special: true);
            int turn = AddWaves(section, (int)Round((0.8 + 0.4 * section / (count - 1)) * totalEnemies / count));
            if (section < count - 1) continue;
            if (stage == MiniBossStage)
            {
                int chief = here.FindIndex(id => EnemyPlan.KindOf(id) == Kind.MiniBoss);
                if (chief >= 0) Add(section, turn, here[chief], 1, 0);
                else Add(section, turn, known[^1], map == Curve.Maps - 1 ? 2 : 3, 0, special: true);
            }
            else if (stage > 4 && stage % 2 == 1) Add(section, turn, known[stage / 2 % known.Count], 1, 0, special: true);
        }
        return lines;

        void Add(int section, int turn, int enemy, int many, int next, bool special = false) =>
            lines.Add(new(section + 1, turn + 1, enemy, special, stage, many, next));

        // Adds waves of three to five enemies and returns their number. The next wave begins while one enemy is left, which avoids both pauses and sudden
        // crowds. Each wave mixes two kinds; brutes are always the smaller part.
        int AddWaves(int section, int left)
        {
            int turn = 0;
            for (; left > 0; turn++)
            {
                int many = Min(left, 3 + (section + turn + stage) % 3);
                if (left - many == 1) many++;
                int first = stage + section + 2 * turn, second = first + 1 + (stage + turn) % Max(1, known.Count - 1);
                var lead = known[first % known.Count];
                var other = known[second % known.Count];
                if (recurringKinds.TryGetValue(place, out int recurringKind) && lead != recurringKind && other != recurringKind)
                    if (turn % 2 == 0) lead = recurringKind;
                    else other = recurringKind;
                int few = known.Count > 1 && place != SingleKindStage ? many / 2 : 0;
                if (EnemyPlan.KindOf(lead) == Kind.Brute || EnemyPlan.KindOf(other) == Kind.Brute)
                {
                    if (EnemyPlan.KindOf(other) != Kind.Brute) (lead, other) = (other, lead);
                    few = Min(few, 1 + stage / 8);
                    // toadstools among stumps would hide the hero
                    if (map == Woods && EnemyPlan.KindOf(lead) == Kind.Guard) lead = known[0];
                }
                Add(section, turn, lead, many - few, 1);
                if (few > 0) Add(section, turn, other, few, 1);
                left -= many;
            }
            return turn;
        }
    }

    /// <summary>Seconds that a hero of the expected strength needs: walking, one enemy a second, pauses between waves, and the fighting itself.</summary>
    static double ParSeconds(int place)
    {
        var lines = Spawns(place);
        int pauses = place < firstStages.Length ? firstStages[place].Sum(waves => waves.Count(wave => wave.Next == 0)) : 0;
        return 4 + pauses + 5 * lines.Select(line => line.Section).Distinct().Count() + lines.Where(line => !line.Passes)
            .Sum(line => line.Count * (0.8 + 0.45 * EnemyPlan.HitsToKill(line.Enemy) * (line.Special ? EnemyPlan.SpecialHealth : 1)));
    }

    // ---- rewards

    /// <summary>Time limits in seconds, the bonus for a win, and the stamina that a stage costs. Stars require this many seconds left.</summary>
    public readonly record struct Bonus(int Seconds, int ThreeStars, int TwoStars, int Gold, int Exp, int Stamina);

    /// <summary>Derives the limits and rewards of a stage from the time that it takes.</summary>
    public static Bonus BonusOf(int place)
    {
        double par = ParSeconds(place), pay = Curve.IncomeFactor(Strength(place));
        var (map, stage) = DivRem(place, Curve.Stages);
        int limit = 10 * (int)Ceiling(2.6 * par / 10);
        double weight = stage == BossStage ? 1.6 : stage == MiniBossStage ? 1.5 : 1;
        // the first stages have fewer enemies, but levels must not take longer there
        double earlyExpFactor = place <= MiniBossStage ? 1.35 : 1;
        return new(limit, (int)(limit - 1.15 * par), (int)(limit - 1.6 * par),
            Curve.RoundPrice(bonusGold * pay * weight), Curve.RoundPrice(bonusExp * pay * weight * earlyExpFactor),
            4 + (map + 1) / 2 + (stage == BossStage ? 2 : 0));
    }

    /// <summary>Souls for the first win, by difficulty.</summary>
    static readonly int[] firstSoul = [2, 3, 4, 5, 6], bossSoul = [10, 15, 20, 25, 30];

    /// <summary>Groups of items with their chances in percent. A group of 100 or more is given exactly once in an account's life.</summary>
    static IEnumerable<(string Item, int Rate)[]> Drops(int place, int difficulty)
    {
        var (map, stage) = DivRem(place, Curve.Stages);
        int grade = CharmPlan.GradeIn(map, difficulty);
        int[] charmIds = [.. CharmPlan.DropsIn(map, grade), .. CharmPlan.DropsIn(map, Max(0, grade - 1))];
        // Few kinds, so that copies to combine turn up. The first ones differ from those of the Welcome Basket, which every player wears already.
        int CharmAt(int number) => charmIds[(place < Curve.Stages && difficulty == 0 ? 2 * number + 1 : number) % charmIds.Length];
        yield return [($"Resources:Soul:{(stage == BossStage ? bossSoul : firstSoul)[difficulty]}", 100)];
        if (Array.IndexOf([4, MiniBossStage, BossStage], stage) is >= 0 and var gift) yield return [($"Recipes:{CharmAt(gift)}:1", 100)];
        int count = 1 + (difficulty + 1) / 2;
        var materials = LootPlan.MaterialsOf(map);
        int lead = materials[stage % 2], other = materials[1 - stage % 2];
        yield return [($"Materials:{lead}:{2 * count}", 40), ($"Materials:{other}:{count}", 25), ($"Materials:{materials[2]}:{count}", 15),
            ($"Materials:{materials[3]}:{count}", 10)];
        yield return [($"Materials:{LootPlan.Glue}:1", 15)];
        if (stage == BossStage) yield return [($"Materials:{LootPlan.Leaf}:1", 40)];
        if (place == Places - 1) yield return [($"Materials:{LootPlan.Hair}:1", 15)];
        yield return [($"Recipes:{CharmAt(stage % 3)}:1", 5)];
        yield return [("Cards:0:1", 2), ("Cards:1:1", 1), ($"Crystals:{Min(difficulty, 3)}:1", 2), ("KeyItem:0:1", 4)];
    }

    static IEnumerable<object[]> DropRows(int place) =>
        from difficulty in Enumerable.Range(0, Curve.Difficulties)
        from grouped in Drops(place, difficulty).Index()
        from drop in grouped.Item
        select new object[] { NameOf(difficulty), grouped.Index + 1, drop.Item, drop.Rate };

    public static IEnumerable<GeneratedTable> Tables
    {
        get
        {
            var places = Enumerable.Range(0, Places);
            yield return new("stages/bonus", "timeOfLevel time3Stars time2Stars goldBonus expBonus screenCapturePrize staminaCost battlePoint",
                places.Select(place =>
                {
                    var bonus = BonusOf(place);
                    return new object[]
                    {
                        bonus.Seconds, bonus.ThreeStars, bonus.TwoStars, bonus.Gold, bonus.Exp, "Resources:Gold:0", bonus.Stamina, RecommendedPower(place),
                    };
                }));
            foreach (int place in places)
            {
                var name = $"map{place / Curve.Stages + 1}_stage{place % Curve.Stages + 1:00}";
                yield return new($"stages/spawn_{name}", "", Spawns(place).Select(line => line.Cells));
                yield return new($"stages/drops_{name}", "typeMap group reward_range rate", DropRows(place));
            }
            yield return new("stages/reward_unlock", "map stage idDrop", places.Select(place =>
                new object[] { place / Curve.Stages, place % Curve.Stages, LootPlan.MaterialsOf(place / Curve.Stages)[place % Curve.Stages % 4] }));
            yield return new("stages/revive_prices", "level gameOverRevive valueGameOver timeOverRevive valueTimeOver",
                places.Select(place => new object[] { place, 3 + place / 15, "soul", 2 + place / 15, "soul" }));
            yield return new("stages/power_ups", "levelMap percentHP priceHP percentDamage priceDamage percentDef priceDef percentSpeed priceSpeed",
                places.Select(place => new object[] { place, 0.25, 2, 0.25, 3, 0.25, 2, 0.15, 3 }));
            yield return new("stages/video_gifts", "level goldRewardMin goldRewardMax goldRewardRate soulRewardMin soulRewardMax soulRewardRate "
                + "staminaRewardMin staminaRewardMax staminaRewardRate",
                places.Select(place => new object[] { place, BonusOf(place).Gold / 2, BonusOf(place).Gold, 70, 1, 2, 10, 5, 10, 20 }));
        }
    }
}
