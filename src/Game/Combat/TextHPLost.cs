using System.Globalization;
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>Floating combat text: damage, healing, misses and dodges.</summary>
public static class TextHPLost
{
    /// <param name="sumOf">The character that was hit. Its losses in quick succession are shown as one number.</param>
    /// <param name="isOwnHero">Whether the player's hero was hit. That number has a colour that stands out in a crowd.</param>
    public static void ShowHP(Vector2 at, int value, bool isCrit, object? sumOf = null, bool isOwnHero = false)
    {
        var kind = isOwnHero && value != 0 ? NumberKind.Loss : isCrit ? NumberKind.Critical : NumberKind.Damage;
        if (value == 0) FloatingNumbers.Show(at, Localize.GetLocalizedString("miss_word"), kind);
        else FloatingNumbers.Show(at, value, kind, isCrit ? Localize.GetLocalizedString("critical") : "", sumOf);
    }

    public static void ShowHPGain(Vector2 at, int value) => FloatingNumbers.Show(at, value, NumberKind.Heal);

    /// <summary>Formats a factor as "x2" or "x1.5"; nearly whole factors are rounded.</summary>
    public static void ShowMultiDamage(Vector2 at, float value) => FloatingNumbers.Show(at, FormatFactor(value), NumberKind.Combo);

    internal static string FormatFactor(float value)
    {
        string text = value.ToString(CultureInfo.InvariantCulture);
        bool whole = !text.Contains('.') || text.Contains(".0") || text.Contains(".99");
        return "x" + Numerals.Decimal(value, whole ? "0" : "0.0");
    }

    public static void ShowDodge(Vector2 at) => FloatingNumbers.Show(at, Localize.GetLocalizedString("dodge_word"), NumberKind.Heal);
    public static void ShowPowerBuff(Vector2 at) => FloatingNumbers.Show(at, Localize.GetLocalizedString("stronger_word"), NumberKind.Heal);
}
