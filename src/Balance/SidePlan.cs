namespace Krelo.Balance;

/// <summary>Generates the tables of raids, survival, the trick mode and the opponents of duels.</summary>
static class SidePlan
{
    // ---- raids

    /// <summary>Displayed hero level of the ten steps of each raid.</summary>
    public static readonly int[] RaidLevels = [9, 22, 42, 60, 82, 110, 145, 190, 250, 330];

    /// <summary>Minutes of campaign income that a won gold raid pays; it can be won twice a day. That is more than a stage pays, even to heroes who have
    /// outgrown the raid's step.</summary>
    const double raidMinutes = 6;

    /// <summary>Usual strength of a hero at a displayed level. Early gear is worth up to 15 levels more; at level 50 this advantage has
    /// shrunk to nothing.</summary>
    static double StrengthAt(int level) => Curve.HeroStrength(level - 1 + Max(0, 15 - 0.3 * level));

    /// <summary>The stage whose enemies a raid borrows for a step: each raid takes another one of those whose demand fits the level. Stages of the first land
    /// and stages with bosses are excluded.</summary>
    static (int Difficulty, int Place) RaidStage(int raid, int step)
    {
        int level = RaidLevels[step];
        double aim = (0.85 + level / 1000.0) * StrengthAt(level);        // winnable as soon as it is unlocked, without the best charms
        var places = from difficulty in Enumerable.Range(0, Curve.Difficulties) from place in Enumerable.Range(Curve.Stages, StagePlan.Places - Curve.Stages)
                     where place % Curve.Stages < StagePlan.MiniBossStage select (difficulty, place);
        return places.OrderBy(stage => Abs(Log(StagePlan.RequiredStrength(stage.place, stage.difficulty) / aim))).ElementAt(raid);
    }

    /// <summary>The enemies of that stage without bosses that only pass by. The first step has one section less, because its players have just reached the land
    /// and own less gear than its stages expect.</summary>
    static IEnumerable<StagePlan.Line> RaidSpawns(int raid, int step)
    {
        var lines = StagePlan.Spawns(RaidStage(raid, step).Place);
        int last = step == 0 ? lines.Max(line => line.Section) : int.MaxValue;
        return lines.Where(line => !line.Passes && line.Section < last);
    }

    static string RaidReward(int raid, int step)
    {
        double pay = raidMinutes * Curve.IncomeFactor(Curve.HeroStrength(RaidLevels[step] - 1));
        int grade = step / 2;
        return raid switch
        {
            0 => $"Resources:Gold:{Curve.RoundPrice(Curve.GoldPerMinute * pay)}",
            1 => $"Resources:EXP:{Curve.RoundPrice(Curve.ExpPerMinute * pay)}",
            _ => $"FragmentRarityAccessory:{grade}:{3 + grade}~Materials:{LootPlan.MaterialsOf(grade)[step % 4]}:{3 + step / 2}",
        };
    }

    static object[] RaidRow(int raid, int step)
    {
        var (difficulty, place) = RaidStage(raid, step);
        var bonus = StagePlan.BonusOf(place);
        const double shorter = 0.85;                       // one section less
        return [raid, bonus.Seconds, bonus.ThreeStars, bonus.TwoStars, StagePlan.NameOf(difficulty), place / Curve.Stages, step, "survival", RaidLevels[step],
            Curve.RoundPrice((step == 0 ? shorter : 1) * StagePlan.RecommendedPower(place, difficulty)), RaidReward(raid, step)];
    }

    // ---- survival

    /// <summary>Seconds between the first enemies of two lands, and between the four kinds of a land.</summary>
    const int landDelay = 76, kindDelay = 18;

    /// <summary>When each kind of the first land first spawns, and its interval, in seconds. The times are staggered: random crowds would end strong and weak
    /// heroes alike.</summary>
    static readonly (int First, int Every)[] firstLandTimes = [(2, 4), (4, 4), (5, 8), (9, 8)];
    /// <summary>First spawn and interval of enemies of later lands, in seconds; <see cref="landDelay"/> and <see cref="kindDelay"/> delay them.</summary>
    const int firstSpawn = 3, spawnInterval = 24;

    /// <summary>Correction of the first land's power: its enemies hit harder in the first stages than the strength curve says.</summary>
    const double firstLandFactor = 1.15;

    /// <summary>Factor on the strength of enemies at the start.</summary>
    const double startFactor = 0.86;
    /// <summary>Raise it to make all later enemies stronger.</summary>
    const double halvingSeconds = 150;
    /// <summary>Raise it to make all later enemies weaker.</summary>
    const double doublingSeconds = 272;
    /// <summary>Raise it to make enemies stronger after the seventh minute, so that better gear is worth fewer seconds.</summary>
    const double steadyFrom = 1.6;

    /// <summary>Seconds between two rows of the growth table, and the number of rows.</summary>
    const int growthStep = 10, growthSteps = 150;

    /// <summary>Factor on the strength of enemies after some seconds. It falls at first, because stronger kinds join: after 0, 2, 4, 7, 10 and 15
    /// minutes it is 0.86, 0.57, 0.49, 0.64, 1.2 and 3.5.</summary>
    static double SurvivalStrength(double seconds)
    {
        double late = seconds / doublingSeconds, curved = Min(late, steadyFrom);
        return startFactor * Pow(2, curved * (2 * late - curved) - seconds / halvingSeconds);
    }

    /// <summary>Seconds that a hero of the usual strength survives, and what they pay, as a share of the campaign's income in that time.</summary>
    public const double SurvivalSeconds = 420, SurvivalPay = 0.7;

    /// <summary>Spawn times by kind. Enemies come one by one instead of in waves with an empty field between them.</summary>
    static IEnumerable<object[]> SurvivalEnemies =>
        from map in Enumerable.Range(0, Curve.Maps) from n in Enumerable.Range(0, 4)
        let comes = map == 0 ? firstLandTimes[n] : (First: firstSpawn + landDelay * map + kindDelay * n, Every: spawnInterval)
        select new object[] { Lands.EnemiesIn(map)[n], comes.First, comes.Every, 1, 60, 0, 60, 0, 60, 0, 60, 0, 60, 0, 60, 0,
            Curve.RoundPrice((map == 0 ? firstLandFactor : 1) * Curve.PowerAt(StagePlan.Strength(Curve.Stages * map + 1))) };

    static object[] SurvivalGrowth(int step)
    {
        double growth = SurvivalStrength(growthStep * step);
        return [step, Max(0, growthStep * step - 1), Round(growth, 3), Round(SurvivalPay * Curve.IncomeFactor(growth), 3)];
    }

    // ---- trick mode

    /// <summary>Growth of an enemy with each round, as a share of its stats at the first level. Each map has five rounds and is three times as hard as the one
    /// before.</summary>
    static double TrickStep(int map)
    {
        int middle = 5 * map + 2;
        return Max(0.1, (1.25 * Pow(1.28, middle) / StagePlan.Strength(Curve.Stages * map) - 1.2) / middle);
    }

    static object[] TrickGrowth(int enemy)
    {
        double step = TrickStep(Lands.Of(enemy));
        return [enemy, Round(step * EnemyPlan.Attack(enemy, level: 0)), Round(step * EnemyPlan.Defence(enemy, level: 0)),
            Round(step * EnemyPlan.Health(enemy, level: 0))];
    }

    /// <summary>Chances of the maps in a round. The centre moves on by a map every five rounds; neighbouring maps are possible too, for variety.</summary>
    static object[] TrickMaps(int round)
    {
        const double sight = 1;
        double here = Min(round / 5.0, Curve.Maps - 0.5);
        double[] near = [.. Enumerable.Range(0, Curve.Maps).Select(map => Max(0, sight - Abs(map + 0.5 - here)))];
        return [round, string.Join('~', near.Select((_, map) => (int)Round(100 * near.Take(map + 1).Sum() / near.Sum())))];
    }

    // ---- opponents of duels

    /// <summary>Bounds of the displayed hero levels at which opponents wear the same charms.</summary>
    static readonly int[] opponentLevels = [30, 60, 100, 160, 230, 310, 400, 501];

    static object[] RivalRow(int hero, int band)
    {
        int grade = Min(band, 5), top = Min(9, 2 + band), least = Max(0, top - 4);
        var charms = CharmPlan.All.Where(charm => charm.Grade == grade || charm.Grade == Max(0, grade - 1))
            .Where(charm => CharmPlan.OfGrade(charm.Grade).Contains(charm.Id) && CharmPlan.RequiredHero.GetValueOrDefault(charm.Id, hero) == hero)
            .Where((_, i) => i % 2 == hero % 2).Select(charm => $"{charm.Id}:1");
        var levels = string.Join('~', Enumerable.Range(least, top + 1 - least).Select(level => $"{level}:{level + 1}"));
        return [$"{opponentLevels[band]}~{opponentLevels[band + 1]}", string.Join('~', charms), levels, levels];
    }

    public static IEnumerable<GeneratedTable> Tables
    {
        get
        {
            var steps = Enumerable.Range(0, RaidLevels.Length);
            yield return new("raids/stages", "id timeOfLevel time3Stars time2Stars typeMap idMap idStage sound levelRequier battlePoint reward",
                from raid in Enumerable.Range(0, 3) from step in steps select RaidRow(raid, step));
            for (int raid = 0; raid < 3; raid++)
            {
                int number = raid;
                foreach (int step in steps)
                    yield return new($"raids/spawn_{raid}_{step + 1:00}", "", RaidSpawns(number, step).Select(line => line.Cells));
            }
            yield return new("modes/survival_enemies", "id firstSpawn spawnFrequency numberMonster timeIncreaseLevel levelIncrease timeIncreaseAtk atkIncrease "
                + "timeIncreaseDef defIncrease timeIncreaseHp hpIncrease timeIncreaseGold goldIncrease timeIncreaseExp expIncrease power", SurvivalEnemies);
            yield return new("modes/survival_growth", "id time multiStats multiPrize", Enumerable.Range(0, growthSteps).Select(SurvivalGrowth));
            yield return new("modes/trick_growth", "id atk def hp", Enumerable.Range(0, EnemyPlan.Count).Select(TrickGrowth));
            yield return new("modes/trick_maps", "round rate", Enumerable.Range(0, 31).Select(TrickMaps));
            for (int hero = 0; hero < Curve.Heroes; hero++)
            {
                int id = hero;
                yield return new($"pvp/hero{id}_accessories", "level idAccessories tierSlot1 tierSlot2",
                    Enumerable.Range(0, opponentLevels.Length - 1).Select(band => RivalRow(id, band)));
            }
        }
    }
}
