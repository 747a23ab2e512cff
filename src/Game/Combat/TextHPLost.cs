using System.Globalization;
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>The short texts that rise from a fight: what a hit took, or why it took nothing.</summary>
public static class TextHPLost
{
    /// <param name="sumOf">Whoever was hit.</param>
    /// <param name="isHis">The player's own hero has lost it: in a crowd he must see that at once.</param>
    public static void ShowHP(Vector2 at, int value, bool isCrit, object? sumOf = null, bool isHis = false)
    {
        var kind = isHis && value != 0 ? NumberKind.Loss : isCrit ? NumberKind.Critical : NumberKind.Damage;
        if (value == 0) Numbers.Show(at, Localize.GetLocalizedString("miss_word"), kind);
        else Numbers.Show(at, value, kind, isCrit ? Localize.GetLocalizedString("critical") : "", sumOf);
    }

    public static void ShowHPGain(Vector2 at, int value) => Numbers.Show(at, value, NumberKind.Heal);

    /// <summary>"x2", "x1.5"; what is nearly whole counts as whole.</summary>
    public static void ShowMultiDamage(Vector2 at, float value) => Numbers.Show(at, Times(value), NumberKind.Combo);

    internal static string Times(float value)
    {
        string text = value.ToString(CultureInfo.InvariantCulture);
        bool whole = !text.Contains('.') || text.Contains(".0") || text.Contains(".99");
        return "x" + Numerals.Fraction(value, whole ? "0" : "0.0");
    }

    public static void ShowDodge(Vector2 at) => Numbers.Show(at, Localize.GetLocalizedString("dodge_word"), NumberKind.Heal);
    public static void ShowPowerBuff(Vector2 at) => Numbers.Show(at, Localize.GetLocalizedString("stronger_word"), NumberKind.Heal);
}
