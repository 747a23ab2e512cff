using Krelo.Engine;

namespace Krelo.Core;

/// <summary>Finds texts by key in the player's language.</summary>
public static class Localize
{
    static Languages Languages => Stage.Current.Service<Languages>();

    /// <summary>The text of a key, in English where the player's language lacks it; empty for an unknown key.</summary>
    public static string GetLocalizedString(string key) => Languages.Find(key) ?? "";
}
