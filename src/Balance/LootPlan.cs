namespace Krelo.Balance;

/// <summary>Generates the tables of drops, chests and the black market.</summary>
static class LootPlan
{
    /// <summary>Ids of the materials that drop everywhere, from bosses, and only from the last boss.</summary>
    public const int Glue = 27, Leaf = 28, Hair = 29;

    /// <summary>Ids of the materials that drop only in winter.</summary>
    static readonly int[] winterMaterials = [10, 11, 12];

    /// <summary>Ids of the four materials of a map, from common to rare.</summary>
    public static int[] MaterialsOf(int map) => [.. Enumerable.Range(0, Glue).Except(winterMaterials).Skip(4 * map).Take(4)];

    /// <summary>Contents of a chest.</summary>
    /// <param name="Charms">Chance of a recipe in percent, by its grade: when one chest is opened, and when ten are.</param>
    /// <param name="LandMaterials">Materials of every land that it can hold, from common (0) to rare (3).</param>
    /// <param name="OtherMaterials">Ids of further materials.</param>
    /// <param name="Least">Minimum number of a material.</param>
    /// <param name="Most">Maximum number of a material.</param>
    sealed record Box((int Grade, int One, int Ten)[] Charms, int[] LandMaterials, int[] OtherMaterials, int Least, int Most);

    static readonly Box[] boxes =
    [
        new([(0, 16, 14), (1, 5, 12)], [0, 1], [Glue], 2, 4),
        new([(1, 16, 14), (2, 5, 12)], [0, 1, 2], [Glue], 3, 6),
        new([(2, 16, 12), (3, 5, 12), (4, 1, 3)], [1, 2], [Glue, Leaf], 4, 8),
        new([(3, 18, 22)], [], winterMaterials, 2, 5),
        new([(3, 14, 8), (4, 8, 16), (5, 2, 5)], [2, 3], [Leaf, Hair], 5, 10),
    ];
    const int snowBox = 3;

    static IEnumerable<object[]> Rates(Box box)
    {
        foreach (var (grade, one, ten) in box.Charms)
        {
            int[] inside = [.. CharmPlan.OfGrade(grade), .. box == boxes[snowBox] ? [CharmPlan.SnowChestCharm] : Array.Empty<int>()];
            foreach (int id in inside) yield return ["Recipes", id, Share(one, inside), Share(ten, inside), 1, 1];
        }
        int[] materials = [.. Enumerable.Range(0, Curve.Maps).SelectMany(map => box.LandMaterials.Select(place => MaterialsOf(map)[place])), .. box.OtherMaterials];
        foreach (int id in materials)
        {
            bool few = id is Leaf or Hair;
            yield return ["Materials", id, Share(100 - box.Charms.Sum(charm => charm.One), materials),
                Share(100 - box.Charms.Sum(charm => charm.Ten), materials),
                few ? 1 : box.Least, id == Leaf ? 2 : few ? 1 : box.Most];
        }
        static double Share(int percent, int[] among) => Round(100.0 * percent / among.Length);
    }

    /// <summary>Chances of a drop outside the campaign: in raids, in survival and in the trick mode.</summary>
    static IEnumerable<object[]> MonsterDrops => Enumerable.Range(0, EnemyPlan.Count).Select(id => EnemyPlan.KindOf(id) switch
    {
        Kind.Boss or Kind.MiniBoss => new object[] { id, 80, 12, 8 },
        Kind.Small => [id, 0, 0, 1],
        _ => [id, 8, 0.4, 91.6],
    });

    static IEnumerable<int> Droppers => Enumerable.Range(0, EnemyPlan.Count).Where(id => EnemyPlan.KindOf(id) != Kind.Small);

    static object[] MaterialRow(int enemy, int difficulty)
    {
        var of = MaterialsOf(Lands.Of(enemy));
        return [enemy, $"{of[0]}:40~{of[1]}:30~{of[2]}:20~{of[3]}:10~{Glue}:5~{string.Join('~', winterMaterials.Select(id => $"{id}:2"))}", $"{of[0]}:1~{of[1]}:1",
            $"{of[0]}:{1 + difficulty}~{of[1]}:{1 + difficulty}"];
    }

    static object[] RecipeRow(int enemy, int difficulty) =>
        [enemy, string.Join('~', CharmPlan.DropsIn(Lands.Of(enemy), CharmPlan.GradeIn(Lands.Of(enemy), difficulty)).Select(id => $"{id}:1")), "", ""];

    /// <summary>Price of a recipe in souls, by grade.</summary>
    static readonly int[] recipePrices = [8, 15, 30, 60, 120, 200];

    /// <summary>Offers of the black market. None is gold: an amount that suits a beginner is nothing to a veteran. The shop sells it in amounts that grow with
    /// the level.</summary>
    static IEnumerable<(string Item, int Soul)> Offers =>
    [
        ("KeyItem:1:5", 55), ("Resources:Stamina:200", 25), ("Resources:Skip:30", 45), ("Resources:Skip:5", 9), ("Resources:Stamina:60", 10),
        ("KeyItem:1:1", 12), ("KeyItem:2:1", 35), ("KeyItem:4:1", 90), ("Crystals:1:2", 12), ("Crystals:2:1", 15), ("Crystals:3:1", 30), ("Cards:0:2", 12),
        ("Cards:1:1", 10), ($"Materials:{Glue}:3", 8), ($"Materials:{Leaf}:2", 20),
        .. new[] { 2, 3, 4 }.SelectMany(CharmPlan.OfGrade).Where(id => id % 2 == 1).Order()
            .Select(id => ($"Recipes:{id}:1", recipePrices[CharmPlan.All[id].Grade])),
        .. Enumerable.Range(0, Curve.Maps).Select(map => ($"Materials:{MaterialsOf(map)[3]}:5", 5 + 4 * map)),
    ];

    /// <summary>Weights of an offer's first, second and third copy.</summary>
    const string UsualWeights = "40:10:0", FragmentWeights = "6:0:0", RetiredWeights = "0:0:0";

    /// <summary>Offers that are too cheap and no longer drawn. Saved games refer to offers by row number, so their rows stay, and their successors follow at
    /// the end.</summary>
    static readonly string[] retiredOffers = ["Resources:Skip:30", "Resources:Skip:5"];
    static IEnumerable<(string Item, int Soul)> Later => [("Resources:Skip:10", 400), ("Resources:Skip:3", 125)];

    /// <summary>Fragments of single charms, ten at a time. There are many kinds, so each has a low weight.</summary>
    static IEnumerable<(string Item, int Soul)> FragmentOffers =>
        new[] { 4, 5 }.SelectMany(CharmPlan.OfGrade).Order().Select(id => ($"FragmentAccessory:{id}:10", CharmPlan.All[id].Grade == 4 ? 45 : 60));

    public static IEnumerable<GeneratedTable> Tables
    {
        get
        {
            foreach (var (i, box) in boxes.Index())
                yield return new($"accessories/crate{i}_rates", "type id singleRate multiRate minNumberMaterial maxNumberMaterial", Rates(box));
            yield return new("accessories/monster_drops", "monsterId materialDrop recipeDrop none", MonsterDrops);
            foreach (var (name, difficulty) in new[] { ("easy", 0), ("normal", 0), ("hard", 1), ("extreme", 2), ("nightmare", 3), ("hell", 4) })
            {
                const string columns = "monsterID dropRate count_min count_max";
                yield return new($"accessories/drops_materials_{name}", columns, Droppers.Select(id => MaterialRow(id, difficulty)));
                yield return new($"accessories/drops_recipes_{name}", columns, Droppers.Select(id => RecipeRow(id, difficulty)));
            }
            yield return new("accessories/black_market", "id reward price money_price rate idStoreAndroid idStoreIOS",
                Offers.Select(offer => (offer, retiredOffers.Contains(offer.Item) ? RetiredWeights : UsualWeights))
                    .Concat(FragmentOffers.Select(offer => (offer, FragmentWeights)))
                    .Concat(Later.Select(offer => (offer, UsualWeights))).Select((row, i) =>
                    new object[] { i, row.Item1.Item, $"Resources:Soul:{row.Item1.Soul}", 0, row.Item2, "", "" }));
        }
    }
}
