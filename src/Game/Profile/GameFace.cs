using Krelo.Engine;

namespace Krelo.Profile;

/// <summary>What a player knows one of his games by: its best hero, and when and where it was played last.</summary>
/// <param name="Hero">-1 while there is none.</param>
/// <param name="Level">As it is shown.</param>
/// <param name="At">On this machine's clock. Null if nobody knows.</param>
/// <param name="Machine">Empty if nobody knows.</param>
public sealed record GameFace(int Hero, string Name, int Level, DateTime? At, string Machine)
{
    const string KeyPlayedAt = "PlayedAt", KeyPlayedOn = "PlayedOn";

    /// <summary>Minutes. Whoever has just come may be asked which of his games goes on: the one that he left long ago mustn't look like the
    /// one he played last.</summary>
    const int Arrival = 3;

    static readonly string here = Environment.MachineName;

    /// <param name="at">In GMT. Older games only know when their last day began.</param>
    public static GameFace Of(DataCreatePlayer profile, DateTime? at, string machine)
    {
        if (profile.listPlayerCreated.MaxBy(slot => slot.LvPlayer) is not { } best) return new(-1, "", 0, null, "");
        at ??= profile.lastTimeLogin is { IsKnown: true } day ? day.DateTime : null;
        return new(best.idPlayer, best.Name ?? "", best.LvPlayer + 1, at is { } time ? DateTime.SpecifyKind(time, DateTimeKind.Utc).ToLocalTime() : null,
            machine);
    }

    /// <summary>The game that is stored here.</summary>
    public static GameFace OfThisOne => Of(GameManager.Instance.dataPlayerCreated, Stage.Current.Service<Settings>());

    /// <param name="made">In GMT: a copy of an older version only tells when and where it was made.</param>
    public static GameFace Of(DataCreatePlayer profile, Settings settings, DateTime? made = null, string machine = "") =>
        settings.GetLong(KeyPlayedAt) is > 0 and var minutes
            ? Of(profile, DateTime.UnixEpoch.AddMinutes(minutes), settings.GetText(KeyPlayedOn))
            : Of(profile, made, machine);

    /// <summary>It is being played now.</summary>
    /// <param name="minutes">For so long.</param>
    internal static void Note(Settings settings, int minutes)
    {
        if (minutes < Arrival && settings.Has(KeyPlayedAt)) return;
        settings.SetInt(KeyPlayedAt, (long)(Time.LocalNow.ToUniversalTime() - DateTime.UnixEpoch).TotalMinutes);
        settings.SetText(KeyPlayedOn, here);
    }
}
