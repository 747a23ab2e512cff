namespace Krelo.Core;

/// <summary>What every file of the game can say without naming this class.</summary>
public static class Words
{
    /// <summary>The text of a key in the player's language, and in its places what belongs there.</summary>
    public static string Text(string key, params object[] values) =>
        values.Length == 0 ? Localize.GetLocalizedString(key) : UtilityGame.Format(Localize.GetLocalizedString(key), values);
}
