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
    public static readonly HumanLimits Player = new(ReactionTime: 0.25f, DecisionInterval: 0.28f, EvadeShare: 0.33f, PotionShare: 0.7f, PotionRange: 5,
        SkillChance: 0.5f);
    public static readonly HumanLimits Beginner = new(ReactionTime: 0.35f, DecisionInterval: 0.42f, EvadeShare: 0.15f, PotionShare: 0.4f, PotionRange: 4,
        SkillChance: 0.2f);
    /// <summary>Walks up to the opponent and holds the attack key.</summary>
    public static readonly HumanLimits Brawler = new(ReactionTime: 0.3f, DecisionInterval: 0.35f, EvadeShare: 0, PotionShare: 0.2f, PotionRange: 2.5f,
        SkillChance: 0);
    public static readonly IReadOnlyDictionary<string, HumanLimits> All = new Dictionary<string,
        HumanLimits> { ["player"] = Player, ["beginner"] = Beginner, ["brawler"] = Brawler };
}
