using System.Text.RegularExpressions;

namespace Krelo.Balance;

/// <summary>Generates the tables of charms: effects, recipes, fragments, upgrades and prices.</summary>
static partial class CharmPlan
{
    public static readonly string[] Grades = ["Plain", "Tinted", "Fine", "Gilded", "Sealed", "Signed"];
    static readonly string[] lands = ["Village", "Woods", "Paperwhite", "Cliffs", "Court", "Spill"];

    // The following arrays are indexed by grade.
    static readonly int[] craftGold = [400, 1500, 5000, 15000, 35000, 70000];       // two minutes of income for the first grade, fifteen for the last
    static readonly int[] sellPrice = [60, 200, 700, 2500, 8000, 25000];
    static readonly int[] power = [600, 2000, 4500, 15000, 45000, 130000];          // about 7 % of the power of a hero who finds the first charm of the grade
    static readonly int[] requiredLevel = [5, 10, 20, 40, 90, 170];      // required hero level as displayed; the first is the level that unlocks the inventory
    static readonly int[] fragments = [10, 15, 20, 30, 40, 60];                     // fragments for a random charm of the grade
    static readonly int[] ownFragments = [0, 0, 0, 0, 30, 50];                      // fragments for one particular charm; 0: there are none

    /// <summary>Materials of a recipe by grade. 0 to 3 are the materials of the charm's land from common to rare, other numbers are ids.</summary>
    static readonly (int Material, int Count)[][] materialsByGrade =
    [
        [(0, 3), (1, 2)], [(0, 5), (1, 3), (LootPlan.Glue, 1)], [(1, 6), (2, 3), (LootPlan.Glue, 2)], [(1, 8), (2, 5), (LootPlan.Leaf, 2)],
        [(2, 8), (3, 4), (LootPlan.Leaf, 4)], [(3, 10), (LootPlan.Leaf, 6), (LootPlan.Hair, 1)],
    ];

    /// <summary>Crafting price in souls. Most charms are crafted some levels above the required one.</summary>
    static int InSoul(int grade, int gold) => Curve.InSoul(gold, 1.3 * requiredLevel[grade]);

    /// <summary>Chance that combining two copies raises the level.</summary>
    static double CombineChance(int grade, int level) => Round(Max(0.30, 0.98 - 0.05 * grade - 0.06 * level), 2);

    /// <summary>Charms that only one hero can wear: id of the charm, then of the hero.</summary>
    public static readonly Dictionary<int, int> RequiredHero = new() { [43] = 2, [44] = 3, [45] = 1, [46] = 4 };

    /// <summary>Charms outside the usual drops: one comes with the first purchase, the other from the snow chest.</summary>
    const int firstPurchaseCharm = 21;
    public const int SnowChestCharm = 52;

    /// <summary>Power that the charm adds to its wearer. The purchased one is worn long before others of its grade, so it counts as one grade lower.</summary>
    static int Power(int id, int grade) => power[id == firstPurchaseCharm ? grade - 1 : grade];

    /// <summary>Growth of an effect per level, as a share of its first value; 0.1 if it isn't listed.</summary>
    static readonly Dictionary<StatType, double> growth = new()
    {
        [StatType.DropBonusItem] = -0.03, [StatType.DodgeAttackLoopTime] = -0.03, [StatType.NotInfluentedWeather] = 0,
        [StatType.TheLastBullet] = 0.05, [StatType.MultiMagicDamage] = 0,
    };

    public sealed record Charm(int Id, string Name, int Grade, int Land, List<Effect> Effects);

    /// <param name="Custom">Second value: a chance, duration or count.</param>
    /// <param name="Flat">Whether the value is an absolute number instead of a share.</param>
    public sealed record Effect(StatType Stat, double Value, double Custom, bool Flat);

    public static readonly List<Charm> All = [.. list.Split('\n').Select(Read)];

    /// <summary>Ids of the charms of a grade that drop in a land.</summary>
    public static IEnumerable<int> DropsIn(int land, int grade) => OfGrade(grade).Where(id => All[id].Land == land);
    public static IEnumerable<int> OfGrade(int grade) =>
        All.Where(charm => charm.Grade == grade && charm.Id is not (firstPurchaseCharm or SnowChestCharm)).Select(charm => charm.Id);

    /// <summary>Grade of the charms that drop in a map: Plain in the first two maps, Signed in the last maps of the hardest difficulties.</summary>
    public static int GradeIn(int map, int difficulty) => Min(5, (map + 2 * difficulty) / 2);

    static Charm Read(string line)
    {
        var parts = Regex.Split(line, @"\s{2,}");
        int grade = Array.IndexOf(Grades, parts[2]), land = Array.IndexOf(lands, parts[3]);
        int first = Enumerable.Range(0, 9).First(difficulty => GradeIn(land, difficulty) >= grade);
        double blow = Curve.BaseStats.Damage * StagePlan.RequiredStrength(Curve.Stages * land + 7, Min(first, 4));
        return new(int.Parse(parts[0]), parts[1], grade, land, [.. EffectText().Matches(parts[4]).Select(match =>
        {
            string Part(int group) => match.Groups[group].Value;
            double value = double.Parse(Part(2)), custom = Part(4) == "" ? 0 : double.Parse(Part(4));
            value = Part(3) switch { "x" => Curve.RoundPrice(value * blow), "%" => Round(value * 0.01, 4), _ => Round(value, 4) };
            return new Effect(Enum.Parse<StatType>(Part(1)), value, Part(5) == "%" ? Round(custom * 0.01, 4) : custom, Part(3) != "%");
        })]);
    }

    [GeneratedRegex(@"(\w+) (-?[\d.]+)([%x]?)(?: \(([\d.]+)(%?)\))?")]
    private static partial Regex EffectText();

    /// <summary>Factor on the growth that a level adds. The first levels add more, because copies to combine are still rare then.</summary>
    static double GrowthFactor(int level) => level switch { 0 => 0, < 4 => 2.5, < 7 => 1.5, _ => 1 };

    /// <summary>Growth that each level adds, in the format of the table: 0:0~1:0.01~…</summary>
    static string Growth(Effect effect)
    {
        double step = effect.Value * growth.GetValueOrDefault(effect.Stat, 0.1);
        return string.Join('~', Enumerable.Range(0, Curve.SkillLevels).Select(level => $"{level}:{Round(step * GrowthFactor(level), 6):G6}"));
    }

    static string Key(string kind, string name) => $"{kind}_{name.ToLowerInvariant().Replace(' ', '_').Replace('-', '_')}";
    static string Drawing(string name) => name.ToLowerInvariant().Replace(' ', '-');

    public static IEnumerable<GeneratedTable> Tables
    {
        get
        {
            List<object[]> properties = [], charms = [], recipes = [], torn = [], upgrades = [];
            foreach (var (id, name, grade, land, effects) in All)
            {
                int hero = RequiredHero.GetValueOrDefault(id, -1);
                var word = Key("charm", name);
                var own = string.Join('~', Enumerable.Range(properties.Count, effects.Count));
                foreach (var effect in effects)
                    properties.Add([properties.Count, effect.Flat, effect.Custom >= 1, $"stat_{(int)effect.Stat}", effect.Value, effect.Custom, Growth(effect),
                        effect.Stat, "ALL", hero]);
                charms.Add([id, name, word, word + "_text", "items/charms/" + Drawing(name), grade, own, hero, requiredLevel[grade],
                    $"Resources:Gold:{sellPrice[grade]}", Power(id, grade), Power(id, grade) / 10, id is firstPurchaseCharm or SnowChestCharm ? 1 : 10]);
                var materials = materialsByGrade[grade]
                    .Select(need => $"{(need.Material < 4 ? LootPlan.MaterialsOf(land)[need.Material] : need.Material)}:{need.Count}");
                recipes.Add([id, id, "items/overlays/pattern_" + Rarity(grade), name + " Pattern", "recipe_text", craftGold[grade],
                    InSoul(grade, craftGold[grade]), string.Join('~', materials), sellPrice[grade] / 4]);
                if (ownFragments[grade] > 0) torn.Add([id, "Torn " + name, id, ownFragments[grade], "items/overlays/fragment", sellPrice[grade] / 80]);
            }
            for (int grade = 0; grade < Grades.Length; grade++)
                for (int level = 0; level < Curve.SkillLevels; level++)
                {
                    int gold = Curve.RoundPrice(craftGold[grade] * (0.2 + 0.1 * level));
                    upgrades.Add([grade, $"Resources:Gold:{gold}", $"Resources:Soul:{InSoul(grade, gold)}", CombineChance(grade, level)]);
                }
            yield return new("accessories/properties",
                "id isNormal customIsNormal localize valueBasic valueCustom valueIncreaseDetail statType applyToUnit applyToHero", properties);
            yield return new("accessories/accessories", "id name localizeName localize spriteName rarity listIdsProperty heroIdRequired levelRequired price "
                + "battlePoint battlePointInc fragmentRate", charms);
            yield return new("accessories/recipes", "id idAccessory sprite_name name localize craftPriceGold craftPriceSoul materialsRequired sellGold",
                recipes);
            yield return new("accessories/fragments", "id name idAccessory fragmentNeed sprite_name fragmentSellPrice", torn);
            yield return new("accessories/rarity_fragments", "idRarity fragmentName fragmentNeed spriteName fragmentSellPrice", Grades.Select((name, grade) =>
                new object[] { grade, $"Torn {name} Charm", fragments[grade], "items/torn/torn_" + Rarity(grade), sellPrice[grade] / 2 / fragments[grade] }));
            yield return new("accessories/upgrades", "idRarity price_1 price_2 combineRate", upgrades);
        }
    }

    /// <summary>Name of the grade in the file names of drawings.</summary>
    static string Rarity(int grade) => new[] { "basic", "common", "elite", "unique", "legendary", "relic" }[grade];
}
