using System.Globalization;

namespace Krelo.Core;

/// <summary>Formats dates and times in the style of the current language.</summary>
public static class Dates
{
    static string Pattern => Localize.CurrentLanguage switch
    {
        LanguageType.English => "d MMM yyyy, HH:mm",       // the month as a word: English readers disagree on the order of numbers
        LanguageType.German or LanguageType.Polish or LanguageType.Russian => "d.MM.yyyy, HH:mm",
        LanguageType.ChineseSimplified or LanguageType.Japanese => "yyyy年M月d日 HH:mm",
        LanguageType.Korean => "yyyy년 M월 d일 HH:mm",
        LanguageType.Vietnamese => "HH:mm, d/M/yyyy",
        LanguageType.Indonesian => "d/M/yyyy, HH.mm",
        _ => "d/MM/yyyy, HH:mm",
    };

    public static string DayAndHour(DateTime time) => time.ToString(Pattern, CultureInfo.InvariantCulture);
}
