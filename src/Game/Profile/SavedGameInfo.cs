using Krelo.Engine;

namespace Krelo.Profile;

/// <summary>Describes a saved game so that the player can recognize it: its best hero, and when and where it was last played.</summary>
/// <param name="Hero">Id of the best hero; -1 if there is none.</param>
/// <param name="Level">As displayed (from 1).</param>
/// <param name="At">Local time; null if unknown.</param>
/// <param name="Machine">Name of the device; empty if unknown.</param>
public sealed record SavedGameInfo(int Hero, string Name, int Level, DateTime? At, string Machine)
{
    const string KeyPlayedAt = "PlayedAt", KeyPlayedOn = "PlayedOn";

    /// <summary>Minutes of play before a session is recorded. At startup the player may be asked which saved game to continue; until then, the one on this
    /// device must not appear as the last played.</summary>
    const int MinMinutes = 3;

    static readonly string thisMachine = Environment.MachineName;

    /// <param name="at">In UTC. Older games store only when their last day began.</param>
    public static SavedGameInfo Of(DataCreatePlayer profile, DateTime? at, string machine)
    {
        if (profile.listPlayerCreated.MaxBy(slot => slot.LvPlayer) is not { } best) return new(Hero: -1, Name: "", Level: 0, At: null, Machine: "");
        at ??= profile.lastTimeLogin is { IsKnown: true } day ? day.DateTime : null;
        return new(best.idPlayer, best.Name ?? "", best.LvPlayer + 1, at is { } time ? DateTime.SpecifyKind(time, DateTimeKind.Utc).ToLocalTime() : null,
            machine);
    }

    /// <summary>Describes the game that is stored on this device.</summary>
    public static SavedGameInfo OfThisOne => Of(GameManager.Instance.dataPlayerCreated, Stage.Current.Service<Settings>());

    /// <param name="made">In UTC. Time at which a backup was made, for older ones that contain no time of play.</param>
    public static SavedGameInfo Of(DataCreatePlayer profile, Settings settings, DateTime? made = null, string machine = "") =>
        settings.GetLong(KeyPlayedAt) is > 0 and var minutes
            ? Of(profile, DateTime.UnixEpoch.AddMinutes(minutes), settings.GetText(KeyPlayedOn))
            : Of(profile, made, machine);

    /// <summary>Stores that the game is being played now on this device.</summary>
    /// <param name="minutes">Duration of the session so far.</param>
    internal static void RecordPlayTime(Settings settings, int minutes)
    {
        if (minutes < MinMinutes && settings.Has(KeyPlayedAt)) return;
        settings.SetInt(KeyPlayedAt, (long)(Time.LocalNow.ToUniversalTime() - DateTime.UnixEpoch).TotalMinutes);
        settings.SetText(KeyPlayedOn, thisMachine);
    }
}
