namespace Krelo.Core;

/// <summary>Short access to localized texts. Imported in every file of the game.</summary>
public static class Words
{
    /// <summary>The text of a key in the current language, with its placeholders filled.</summary>
    public static string Text(string key, params object[] values) =>
        values.Length == 0 ? Localize.GetLocalizedString(key) : UtilityGame.Format(Localize.GetLocalizedString(key), values);
}
