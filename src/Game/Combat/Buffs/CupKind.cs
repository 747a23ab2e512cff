using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>All there is to know about a cup but its numbers, which stand in the table of potions. A new one needs a name in TypeBonusInMap, a row here and
/// there, its drawing and its word.</summary>
/// <param name="Drawing">What falls, and the sign beside the health of who drinks it.</param>
/// <param name="Word">The key of what it says. The cup of health says nothing: one sees what it does.</param>
/// <param name="BuffOf">What it does to who drinks it; nothing to somebody who can't.</param>
/// <param name="Sign">Its place among the signs of what still works, from the left; 0 if it is over at once.</param>
public sealed record CupKind(string Drawing, string Word, Func<SceneObject, Buff?> BuffOf, int Sign)
{
    public string Sound { get; init; } = "pickup_potion";
    /// <summary>What it gives in a duel, of what it gives elsewhere.</summary>
    public float InDuels { get; init; } = 1;
    public bool IsHealing { get; init; }

    static readonly Dictionary<TypeBonusInMap, CupKind> all = Enum.GetValues<TypeBonusInMap>().ToDictionary(kind => kind, Row);

    public static IEnumerable<TypeBonusInMap> All => all.Keys;

    /// <summary>Those that work for a while, as their signs stand.</summary>
    public static IEnumerable<TypeBonusInMap> Lasting => All.Where(kind => all[kind].Sign > 0).OrderBy(kind => all[kind].Sign);

    public static CupKind Of(TypeBonusInMap kind) => all[kind];

#pragma warning disable CS8524                             // there are no cups without a name; a name without a row is an error
    static CupKind Row(TypeBonusInMap kind) => kind switch
    {
        TypeBonusInMap.HP => new("props/cup_warm", "", taker => taker.GetAbove<BuffHealth>(), 0) { InDuels = DuelRules.Sip, IsHealing = true },
        TypeBonusInMap.Def => new("props/cup_tin", "cup_tin", taker => taker.GetAbove<BuffDefend>(), 2),
        TypeBonusInMap.Speed => new("props/cup_cold", "cup_cold", taker => taker.GetAbove<BuffSpeed>(), 3),
        TypeBonusInMap.Atk => new("props/cup_red", "cup_red", taker => taker.GetAbove<BuffAttack>(), 1),
    };
#pragma warning restore CS8524
}
