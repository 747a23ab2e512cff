using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Online;

/// <summary>Remembers for each hero whether a rated duel has begun. After the game was closed this tells a duel that was left from one that never
/// started.</summary>
public static class LeftDuel
{
    static string Key => "DuelBegun" + GameManager.Instance.selectedSlotId;
    static Settings Settings => Stage.Current.Service<Settings>();

    public static bool HasBegun => Settings.Has(Key);
    /// <summary>Name of the rival in the last duel; empty if another rival was shown since then.</summary>
    public static string Rival => Settings.GetText(Key);

    public static void Begin(string rival) => Settings.SetText(Key, rival);
    public static void Forget() => Settings.Remove(Key);
}
