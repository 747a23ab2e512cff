/*
 * Turns a text into a time-sorted list of key presses and releases, then plays it back: each call
 * of Play sends the events that have come due to the input of the current stage. The position only
 * moves forward, so an instance plays once.
 */
using System.Globalization;
using Krelo.Engine;

namespace Krelo.Gallery;

/// <summary>Keys that are pressed at their time: "D@1.5-2.1 J@2.2" holds D for a while and then taps J.</summary>
public sealed class Script
{
    readonly List<(float Time, Key Key, bool Press)> keyEvents = [];
    int done;

    public Script(string text)
    {
        foreach (var word in text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            var key = Enum.Parse<Key>(word[..word.IndexOf('@')], true);
            var times = word[(word.IndexOf('@') + 1)..].Split('-');
            float from = float.Parse(times[0], CultureInfo.InvariantCulture);
            keyEvents.Add((from, key, true));
            keyEvents.Add((times.Length > 1 ? float.Parse(times[1], CultureInfo.InvariantCulture) : from + 0.08f, key, false));
        }
        // Sorted because holds may overlap, and Play stops at the first event that isn't due yet.
        keyEvents.Sort((a, b) => a.Time.CompareTo(b.Time));
    }

    public void Play(float time)
    {
        for (; done < keyEvents.Count && keyEvents[done].Time <= time + Clock.Tick / 2; done++)
            Stage.Current.Service<Input>().Press(keyEvents[done].Key, keyEvents[done].Press);
    }
}
