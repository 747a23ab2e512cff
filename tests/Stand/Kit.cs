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
        new(25, 10, [0, 2, 1, 2, 2, 2, 4, 2, 6, 1, 10, 1, 12, 1, 13, 1, 15, 1]),
        new(40, 13, [0, 3, 1, 3, 2, 3, 4, 3, 6, 2, 10, 2, 12, 2, 13, 2, 15, 2, 19, 1]),
        new(100, 27, [0, 4, 1, 4, 2, 4, 4, 4, 6, 3, 10, 3, 12, 3, 13, 4, 15, 3, 19, 3]),
        new(150, 43, [0, 5, 1, 5, 2, 5, 4, 5, 6, 4, 10, 4, 12, 4, 13, 5, 15, 4, 19, 4]),
    ];

    /// <summary>Returns the kit for a level. Between two levels of <see cref="All"/>, gear and skills are interpolated.</summary>
    public static Kit At(int level)
    {
        level = Math.Clamp(level, All[0].Level, All[^1].Level);
        int next = Math.Max(1, Array.FindIndex(All, kit => level <= kit.Level));
        var (low, high) = (All[next - 1], All[next]);
        if (level == low.Level || level == high.Level) return level == low.Level ? low : high;
        float share = (level - low.Level) / (float)(high.Level - low.Level);
        int Between(int from, int to) => (int)MathF.Round(float.Lerp(from, to, share));
        var skills = high.Skills.Chunk(2).Select(skill => (Node: skill[0], Level: Between(low.LevelOf(skill[0]), skill[1]))).Where(skill => skill.Level > 0);
        return new(level, Between(low.Gear, high.Gear), [.. skills.SelectMany(skill => new[] { skill.Node, skill.Level })]);
    }

    int LevelOf(int node) => Skills.Chunk(2).FirstOrDefault(skill => skill[0] == node)?[1] ?? 0;

    public DataPlayerInGamePlay CreateFighter(int hero) => new()
    {
        id = "stand", h = hero, l = Level - 1, w = Gear, a = Gear, r = Gear, v = Gear, n = HeroKind.Of(hero).Name,
        sl = [.. Skills.Select((value, i) => i % 2 == 0 ? value * 100 : value)],
        al = GameManager.Instance.RandomAccessories(Math.Max(Level, FirstCharms), hero),
    };
}
