using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Modes;

/// <summary>Remembers of each hero whether the duel that counts has begun. Somebody who ended the game may only have left a rival standing at the gate.</summary>
public static class LeftDuel
{
    static string Key => "DuelBegun" + GameManager.Instance.selectedSlotId;
    static Settings Settings => Stage.Current.Service<Settings>();

    public static bool HasBegun => Settings.Has(Key);
    /// <summary>Who has won it then.</summary>
    public static string Rival => Settings.GetText(Key);

    internal static void Begin(string rival) => Settings.SetText(Key, rival);
    public static void Forget() => Settings.Remove(Key);
}
