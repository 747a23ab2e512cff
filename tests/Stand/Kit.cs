using Krelo.Combat;
using Krelo.Profile;

namespace Krelo.Stand;

/// <summary>Typical equipment and skills of a regular player at some levels. The charms are drawn from those usual at the level, anew for each duel.</summary>
/// <param name="Skills">Nodes of the skill tree, each followed by its level.</param>
sealed record Kit(int Level, int Gear, int[] Skills)
{
    const int FirstCharms = 30;

    public static readonly Kit[] All =
    [
        new(12, 7, [0, 1, 1, 1, 2, 1, 4, 1]),
        new(40, 13, [0, 3, 1, 3, 2, 3, 4, 3, 6, 2, 10, 2, 12, 2, 13, 2, 15, 2, 19, 1]),
        new(80, 20, [0, 3, 1, 3, 2, 3, 4, 3, 6, 3, 10, 3, 12, 3, 13, 3, 15, 3, 19, 2]),
        new(150, 43, [0, 5, 1, 5, 2, 5, 4, 5, 6, 4, 10, 4, 12, 4, 13, 5, 15, 4, 19, 4]),
    ];

    public static Kit At(int level) => All.MinBy(kit => Math.Abs(kit.Level - level))!;

    public DataPlayerInGamePlay On(int hero) => new()
    {
        id = "stand", h = hero, l = Level - 1, w = Gear, a = Gear, r = Gear, v = Gear, n = HeroKind.Of(hero).Name,
        sl = [.. Skills.Select((value, i) => i % 2 == 0 ? value * 100 : value)],
        al = GameManager.Instance.RandomAccessories(Math.Max(Level, FirstCharms), hero),
    };
}
