using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>Remembers whether the duel that counts has begun. Somebody who ended the game may only have left a rival standing at the gate.</summary>
public static class LeftDuel
{
    const string Key = "DuelBegun";

    static Settings Settings => Stage.Current.Service<Settings>();

    public static bool HasBegun => Settings.Has(Key);
    /// <summary>Who has won it then.</summary>
    public static string Rival => Settings.GetText(Key);

    internal static void Begin(string rival) => Settings.SetText(Key, rival);
    public static void Forget() => Settings.Remove(Key);
}
