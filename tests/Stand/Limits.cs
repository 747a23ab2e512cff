namespace Krelo.Stand;

/// <summary>What somebody at the keys can do.</summary>
/// <param name="Late">Seconds until he has seen something.</param>
/// <param name="Thinks">Seconds between two decisions, give or take a fifth.</param>
/// <param name="Dodges">The share of blows that he tries to get out of.</param>
/// <param name="Notices">The share of cups that he goes for.</param>
/// <param name="Goes">How far he walks for one.</param>
/// <param name="Skilful">The chance that he thinks of a ready skill in a decision.</param>
sealed record Limits(float Late, float Thinks, float Dodges, float Notices, float Goes, float Skilful)
{
    public static readonly Limits Player = new(0.25f, 0.28f, 0.33f, 0.7f, 5, 0.5f);
    public static readonly Limits Beginner = new(0.35f, 0.42f, 0.15f, 0.4f, 4, 0.2f);
    /// <summary>Walks up to the other one and holds the key to strike.</summary>
    public static readonly Limits Brawler = new(0.3f, 0.35f, 0, 0.2f, 2.5f, 0);
    public static readonly IReadOnlyDictionary<string, Limits> All = new Dictionary<string,
        Limits> { ["player"] = Player, ["beginner"] = Beginner, ["brawler"] = Brawler };
}
