namespace Krelo.Stand;

/// <summary>Skill of a simulated player.</summary>
/// <param name="ReactionTime">Reaction time in seconds.</param>
/// <param name="DecisionInterval">Average seconds between two decisions.</param>
/// <param name="EvadeShare">Share of attacks that the player tries to evade.</param>
/// <param name="PotionShare">Share of potions that the player tries to get.</param>
/// <param name="PotionRange">Maximum distance that the player walks for a potion.</param>
/// <param name="SkillChance">Chance to use a ready skill in a decision.</param>
sealed record HumanLimits(float ReactionTime, float DecisionInterval, float EvadeShare, float PotionShare, float PotionRange, float SkillChance)
{
    public static readonly HumanLimits Player = new(0.25f, 0.28f, 0.33f, 0.7f, 5, 0.5f);
    public static readonly HumanLimits Beginner = new(0.35f, 0.42f, 0.15f, 0.4f, 4, 0.2f);
    /// <summary>Walks up to the opponent and holds the attack key.</summary>
    public static readonly HumanLimits Brawler = new(0.3f, 0.35f, 0, 0.2f, 2.5f, 0);
    public static readonly IReadOnlyDictionary<string, HumanLimits> All = new Dictionary<string,
        HumanLimits> { ["player"] = Player, ["beginner"] = Beginner, ["brawler"] = Brawler };
}
