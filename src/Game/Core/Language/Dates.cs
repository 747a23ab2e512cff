using System.Globalization;

namespace Krelo.Core;

/// <summary>Days and hours as the player's language writes them.</summary>
public static class Dates
{
    static string Pattern => Localize.CurrentLanguage switch
    {
        LanguageType.English => "d MMM yyyy, HH:mm",       // which of two numbers is the month depends on who reads it
        LanguageType.German or LanguageType.Polish or LanguageType.Russian => "d.MM.yyyy, HH:mm",
        LanguageType.ChineseSimplified or LanguageType.Japanese => "yyyy年M月d日 HH:mm",
        LanguageType.Korean => "yyyy년 M월 d일 HH:mm",
        LanguageType.Vietnamese => "HH:mm, d/M/yyyy",
        LanguageType.Indonesian => "d/M/yyyy, HH.mm",
        _ => "d/MM/yyyy, HH:mm",
    };

    public static string DayAndHour(DateTime time) => time.ToString(Pattern, CultureInfo.InvariantCulture);
}
