using System.Globalization;

namespace Krelo.Core;

/// <summary>Formats numbers and plurals in the style of the current language. For display only: stored, sent and parsed texts use the invariant
/// culture.</summary>
public static class Numerals
{
    const char NoBreak = '\u00A0';

    static readonly NumberFormatInfo english = Of(',', '.'), german = Of('.', ','), french = Of(NoBreak, ',');

    static NumberFormatInfo Of(char group, char point)
    {
        var format = (NumberFormatInfo)NumberFormatInfo.InvariantInfo.Clone();
        (format.NumberGroupSeparator, format.NumberDecimalSeparator) = ($"{group}", $"{point}");
        return NumberFormatInfo.ReadOnly(format);
    }

    static LanguageType Language => Engine.Stage.Exists ? Localize.CurrentLanguage : LanguageType.English;

    public static NumberFormatInfo Current => Language switch
    {
        LanguageType.German or LanguageType.Spanish or LanguageType.Italian or LanguageType.Portuguese or LanguageType.Indonesian or LanguageType.Vietnamese =>
            german,
        LanguageType.French or LanguageType.Polish or LanguageType.Russian => french,
        _ => english,
    };

    /// <summary>Formats an integer. Digits are grouped from 10,000 on; in a shorter number, the separator could be mistaken for a decimal point.</summary>
    public static string Integer(long number) => number is > -10_000 and < 10_000 ? number.ToString(Current) : number.ToString("n0", Current);

    /// <summary>Formats an integer into a buffer, without allocating a string. Returns the length.</summary>
    public static int Write(long number, Span<char> into) =>
        number.TryFormat(into, out int length, number is > -10_000 and < 10_000 ? default : "n0", Current) ? length : 0;

    /// <param name="format">A .NET format such as "0.0" or "0.##".</param>
    public static string Decimal(double number, string format) => number.ToString(format, Current);

    /// <summary>Formats an amount with the right plural form: "1 day", "2 days". The localized text contains all forms, separated by "|".</summary>
    public static string Plural(string key, long number)
    {
        var forms = Localize.GetLocalizedString(key).Split('|');
        return UtilityGame.Format(forms[Math.Min(PluralForm(number), forms.Length - 1)], Integer(number));
    }

    static int PluralForm(long number)
    {
        long last = number % 10, two = number % 100;
        bool isFew = last is >= 2 and <= 4 && two is < 12 or > 14;
        return Language switch
        {
            LanguageType.Russian => last == 1 && two != 11 ? 0 : isFew ? 1 : 2,
            LanguageType.Polish => number == 1 ? 0 : isFew ? 1 : 2,
            LanguageType.French => number < 2 ? 0 : 1,
            _ => number == 1 ? 0 : 1,
        };
    }

    /// <summary>Formats a name with an amount, such as "Pumpkin × 18". This needs no plural form of the name.</summary>
    public static string Of(string name, string amount) => amount == "" ? name : $"{name}{NoBreak}×{NoBreak}{amount.TrimStart('x')}";
}
