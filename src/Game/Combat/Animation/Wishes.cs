namespace Krelo.Combat;

/// <summary>A moment of a clip may say what shall be seen or heard then: "fx_whirl", "hear_bite". This finds what it means.</summary>
public sealed class Wishes(string mark, string after = "")
{
    readonly Dictionary<string, string?> known = [];       // a clip comes round often: no new strings then

    /// <summary>Null for all other moments.</summary>
    public string? Of(string moment) =>
        known.TryGetValue(moment, out var wish)
            ? wish
            : known[moment] = moment.StartsWith(mark, StringComparison.Ordinal) ? moment[mark.Length..] + after : null;
}
