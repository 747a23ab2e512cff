using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>A kind of potion. Its numbers are in the table of potions. A new kind needs a name in <see cref="TypeBonusInMap"/>, a row here and one in that
/// table, a drawing and a text.</summary>
/// <param name="Drawing">Image of the falling potion, and of the buff's icon beside the health bar.</param>
/// <param name="MessageKey">Key of the text shown when it is picked up; empty for none.</param>
/// <param name="BuffOf">Finds the buff that the potion starts on a character; null if the character has none.</param>
/// <param name="IconSlot">Position of its icon among those of the active buffs, from the left; 0 for a potion that works at once.</param>
public sealed record PotionKind(string Drawing, string MessageKey, Func<SceneObject, Buff?> BuffOf, int IconSlot)
{
    public string Sound { get; init; } = "pickup_potion";
    /// <summary>Factor on its strength in duels.</summary>
    public float DuelFactor { get; init; } = 1;
    public bool IsHealing { get; init; }

    static readonly Dictionary<TypeBonusInMap, PotionKind> all = Enum.GetValues<TypeBonusInMap>().ToDictionary(kind => kind, Create);

    public static IEnumerable<TypeBonusInMap> All => all.Keys;

    /// <summary>The kinds with a lasting effect, in the order of their icons.</summary>
    public static IEnumerable<TypeBonusInMap> Lasting => All.Where(kind => all[kind].IconSlot > 0).OrderBy(kind => all[kind].IconSlot);

    public static PotionKind Of(TypeBonusInMap kind) => all[kind];

#pragma warning disable CS8524                             // there are no potions without a name; a name without a row is an error
    static PotionKind Create(TypeBonusInMap kind) => kind switch
    {
        TypeBonusInMap.HP => new("props/cup_warm", "", taker => taker.GetInAncestors<BuffHealth>(), 0) { DuelFactor = DuelRules.CupFactor, IsHealing = true },
        TypeBonusInMap.Def => new("props/cup_tin", "cup_tin", taker => taker.GetInAncestors<BuffDefend>(), 2),
        TypeBonusInMap.Speed => new("props/cup_cold", "cup_cold", taker => taker.GetInAncestors<BuffSpeed>(), 3),
        TypeBonusInMap.Atk => new("props/cup_red", "cup_red", taker => taker.GetInAncestors<BuffAttack>(), 1),
    };
#pragma warning restore CS8524
}
