namespace Krelo.Core;

/// <summary>A supported language: its ISO 639-1 code and its name in the language itself.</summary>
public sealed record Language(LanguageType Type, string Code, string Name)
{
    /// <summary>All supported languages. The top of content/languages/English.txt explains how to add one.</summary>
    public static readonly IReadOnlyList<Language> All =
    [
        new(LanguageType.Vietnamese, "vi", "Tiếng Việt"), new(LanguageType.English, "en", "English"), new(LanguageType.French, "fr", "Français"),
        new(LanguageType.German, "de", "Deutsch"), new(LanguageType.Italian, "it", "Italiano"), new(LanguageType.Indonesian, "id", "Bahasa Indonesia"),
        new(LanguageType.Malaysia, "ms", "Bahasa Melayu"), new(LanguageType.Portuguese, "pt", "Português"), new(LanguageType.Polish, "pl", "Polski"),
        new(LanguageType.Korean, "ko", "한국어"), new(LanguageType.Russian, "ru", "Русский"), new(LanguageType.ChineseSimplified, "zh", "简体中文"),
        new(LanguageType.Thai, "th", "ไทย"), new(LanguageType.Japanese, "ja", "日本語"), new(LanguageType.Spanish, "es", "Español"),
    ];

    /// <summary>The language's code; empty if the game doesn't support it.</summary>
    public static string CodeOf(LanguageType type) => All.FirstOrDefault(l => l.Type == type)?.Code ?? "";

    /// <summary>Parses a locale such as "pt_BR.UTF-8". Unknown for a language that the game doesn't know.</summary>
    internal static LanguageType OfCode(string code)
    {
        var word = code.Split('_', '-', '.', '@')[0].ToLowerInvariant();
        if (word == "zh" && (code.Contains("TW") || code.Contains("HK") || code.Contains("Hant")))
            return LanguageType.ChineseTraditional;
        return All.FirstOrDefault(l => l.Code == word)?.Type ?? LanguageType.Unknown;
    }
}
