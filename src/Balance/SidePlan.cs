namespace Krelo.Balance;

/// <summary>Raids, the arena, the trick rounds and the rivals of duels.</summary>
static class SidePlan
{
    // ---- raids

    /// <summary>The shown hero level of the ten stages of each raid.</summary>
    public static readonly int[] RaidLevels = [9, 22, 42, 60, 82, 110, 145, 190, 250, 330];

    /// <summary>A won gold raid pays as much as six minutes of campaign, twice a day: more than a stage does, also to heroes who have outgrown its
    /// step.</summary>
    const double raidMinutes = 6;

    /// <summary>How strong somebody of this shown level is. In the first lands his gear is ahead of him: who has nine levels has won fifteen stages.</summary>
    static double StrengthAt(int level) => Curve.HeroStrength(level - 1 + Max(0, 15 - 0.3 * level));

    /// <summary>The stage whose crowd fits the level: the raid borrows it, so it needs no tuning of its own. Each raid has another one. Nobody raids the
    /// village where everybody has begun.</summary>
    static (int Difficulty, int Place) RaidStage(int raid, int step)
    {
        int level = RaidLevels[step];
        double aim = (0.85 + level / 1000.0) * StrengthAt(level);        // who has just been let in can win, also without the best charms
        var places = from difficulty in Enumerable.Range(0, Curve.Difficulties) from place in Enumerable.Range(Curve.Stages, StagePlan.Places - Curve.Stages)
                     where place % Curve.Stages < StagePlan.Chief select (difficulty, place);
        return places.OrderBy(stage => Abs(Log(StagePlan.Demand(stage.place, stage.difficulty) / aim))).ElementAt(raid);
    }

    /// <summary>Nobody only passes by. The first rooms have a gate less: who comes there has just met the land, and with fewer pieces
    /// than he will have for its stages.</summary>
    static IEnumerable<StagePlan.Line> RaidSpawns(int raid, int step)
    {
        var lines = StagePlan.Spawns(RaidStage(raid, step).Place);
        int last = step == 0 ? lines.Max(line => line.Section) : int.MaxValue;
        return lines.Where(line => !line.Passes && line.Section < last);
    }

    static string RaidReward(int raid, int step)
    {
        double pay = raidMinutes * Curve.Reward(Curve.HeroStrength(RaidLevels[step] - 1));
        int grade = step / 2;
        return raid switch
        {
            0 => $"Resources:Gold:{Curve.Nice(Curve.GoldPerMinute * pay)}",
            1 => $"Resources:EXP:{Curve.Nice(Curve.ExpPerMinute * pay)}",
            _ => $"FragmentRarityAccessory:{grade}:{3 + grade}~Materials:{LootPlan.MaterialsOf(grade)[step % 4]}:{3 + step / 2}",
        };
    }

    static object[] RaidRow(int raid, int step)
    {
        var (difficulty, place) = RaidStage(raid, step);
        var bonus = StagePlan.BonusOf(place);
        const double shorter = 0.85;                       // one gate less
        return [raid, bonus.Seconds, bonus.ThreeStars, bonus.TwoStars, StagePlan.NameOf(difficulty), place / Curve.Stages, step, "survival", RaidLevels[step],
            Curve.Nice((step == 0 ? shorter : 1) * StagePlan.Asked(place, difficulty)), RaidReward(raid, step)];
    }

    // ---- the arena

    /// <summary>Seconds until the creatures of the next land join, and until the next kind of theirs does.</summary>
    const int nextLand = 76, nextKind = 18;

    /// <summary>When each kind of the village comes first, and every how many seconds it does again. They take turns, and guests come in odd seconds:
    /// a crowd by mere chance would end strong and weak heroes alike.</summary>
    static readonly (int First, int Every)[] villagers = [(2, 4), (4, 4), (5, 8), (9, 8)];
    const int firstGuest = 3, guestEvery = 24;

    /// <summary>The village hits harder in its first stages than its strength tells.</summary>
    const double fierceVillage = 1.15;

    /// <summary>A night begins a little below the strength of the hero. While more and fiercer ones join it eases a little; then it outgrows him, and at last
    /// steadily: the slower it does, the more seconds a better piece or a dumpling is worth.</summary>
    const double dusk = 0.86, eases = 150, outgrows = 272, steady = 1.6;

    /// <summary>Seconds between two steps of the growth, and how many there are.</summary>
    const int growthStep = 10, growthSteps = 150;

    static double ArenaStrength(double seconds)
    {
        double late = seconds / outgrows, curved = Min(late, steady);
        return dusk * Pow(2, curved * (2 * late - curved) - seconds / eases);
    }

    /// <summary>How long a hero holds out who is as strong as usual at his level; and what that is worth, as a share of so much time in the campaign.</summary>
    public const double ArenaSeconds = 420, ArenaPay = 0.7;

    /// <summary>They come one by one, not in crowds with an empty field between them.</summary>
    static IEnumerable<object[]> ArenaEnemies =>
        from map in Enumerable.Range(0, Curve.Maps) from n in Enumerable.Range(0, 4)
        let comes = map == 0 ? villagers[n] : (First: firstGuest + nextLand * map + nextKind * n, Every: guestEvery)
        select new object[] { Lands.EnemiesIn(map)[n], comes.First, comes.Every, 1, 60, 0, 60, 0, 60, 0, 60, 0, 60, 0, 60, 0,
            Curve.Nice((map == 0 ? fierceVillage : 1) * Curve.PowerAt(StagePlan.Strength(Curve.Stages * map + 1))) };

    static object[] ArenaGrowth(int step)
    {
        double growth = ArenaStrength(growthStep * step);
        return [step, Max(0, growthStep * step - 1), Round(growth, 3), Round(ArenaPay * Curve.Reward(growth), 3)];
    }

    // ---- trick rounds

    /// <summary>What an enemy gains with each round, as a share of its first level: five rounds a map, each map three times as hard.</summary>
    static double TrickStep(int map)
    {
        int middle = 5 * map + 2;
        return Max(0.1, (1.25 * Pow(1.28, middle) / StagePlan.Strength(Curve.Stages * map) - 1.2) / middle);
    }

    static object[] TrickGrowth(int enemy)
    {
        double step = TrickStep(Lands.Of(enemy));
        return [enemy, Round(step * FoePlan.Attack(enemy, 0)), Round(step * FoePlan.Defence(enemy, 0)), Round(step * FoePlan.Health(enemy, 0))];
    }

    /// <summary>Rounds wander through the lands, five to each, and look back and ahead: the next crowd is seldom the last one.</summary>
    static object[] TrickMaps(int round)
    {
        const double sight = 1;
        double here = Min(round / 5.0, Curve.Maps - 0.5);
        double[] near = [.. Enumerable.Range(0, Curve.Maps).Select(map => Max(0, sight - Abs(map + 0.5 - here)))];
        return [round, string.Join('~', near.Select((_, map) => (int)Round(100 * near.Take(map + 1).Sum() / near.Sum())))];
    }

    // ---- rivals

    /// <summary>Bounds of the shown hero levels that wear the same.</summary>
    static readonly int[] rivals = [30, 60, 100, 160, 230, 310, 400, 501];

    static object[] RivalRow(int hero, int band)
    {
        int grade = Min(band, 5), top = Min(9, 2 + band), least = Max(0, top - 4);
        var charms = CharmPlan.All.Where(charm => charm.Grade == grade || charm.Grade == Max(0, grade - 1))
            .Where(charm => CharmPlan.OfGrade(charm.Grade).Contains(charm.Id) && CharmPlan.OnlyFor.GetValueOrDefault(charm.Id, hero) == hero)
            .Where((_, i) => i % 2 == hero % 2).Select(charm => $"{charm.Id}:1");
        var levels = string.Join('~', Enumerable.Range(least, top + 1 - least).Select(level => $"{level}:{level + 1}"));
        return [$"{rivals[band]}~{rivals[band + 1]}", string.Join('~', charms), levels, levels];
    }

    public static IEnumerable<Sheet> Sheets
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
                + "timeIncreaseDef defIncrease timeIncreaseHp hpIncrease timeIncreaseGold goldIncrease timeIncreaseExp expIncrease power", ArenaEnemies);
            yield return new("modes/survival_growth", "id time multiStats multiPrize", Enumerable.Range(0, growthSteps).Select(ArenaGrowth));
            yield return new("modes/trick_growth", "id atk def hp", Enumerable.Range(0, FoePlan.Count).Select(TrickGrowth));
            yield return new("modes/trick_maps", "round rate", Enumerable.Range(0, 31).Select(TrickMaps));
            for (int hero = 0; hero < Curve.Heroes; hero++)
            {
                int id = hero;
                yield return new($"pvp/hero{id}_accessories", "level idAccessories tierSlot1 tierSlot2",
                    Enumerable.Range(0, rivals.Length - 1).Select(band => RivalRow(id, band)));
            }
        }
    }
}
