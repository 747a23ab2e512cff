namespace Krelo.Combat;

/// <summary>Maps clip events with a certain prefix, such as "fx_whirl" or "hear_bite", to the name of the effect or sound to play.</summary>
public sealed class ClipEventNames(string mark, string after = "")
{
    readonly Dictionary<string, string?> cache = [];       // cached, because clip events repeat often and each new string would be an allocation

    /// <summary>Returns the name of the effect or sound, or null if the event has another prefix.</summary>
    public string? Of(string moment) =>
        cache.TryGetValue(moment, out var name)
            ? name
            : cache[moment] = moment.StartsWith(mark, StringComparison.Ordinal) ? moment[mark.Length..] + after : null;
}
