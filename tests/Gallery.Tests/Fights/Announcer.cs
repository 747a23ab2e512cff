/*
 * Wraps a match's screen in a proxy made at run time. Between creates it and hands it the real
 * screen and the referee; from then on each call of the interface arrives in Invoke, which notes
 * the name and arguments and passes the call on. Say turns arguments into short text that reads
 * the same on each machine.
 */
using System.Collections;
using System.Globalization;
using System.Reflection;
using Krelo.Data;
using Krelo.Modes;

namespace Krelo.Gallery.Tests;

/// <summary>Stands between a match and its screen, and notes what the match tells it.</summary>
class Announcer : DispatchProxy
{
    IMatchHud screen = null!;
    Referee referee = null!;

    public static IMatchHud Between(IMatchHud screen, Referee referee)
    {
        // A proxy has only the interface it was created with, so a duel's screen must be wrapped
        // as IDuelHud to be recognised as one.
        var made = screen is IDuelHud ? Create<IDuelHud, Announcer>() : Create<IMatchHud, Announcer>();
        ((Announcer)(object)made).screen = screen;
        ((Announcer)(object)made).referee = referee;
        return made;
    }

    protected override object? Invoke(MethodInfo? told, object?[]? words)
    {
        // Noted before the call, so whatever the screen sets off is noted after it.
        referee.Note($"> {told!.Name} {string.Join(' ', (words ?? []).Select(Say))}");
        // Without this flag an exception of the screen would arrive wrapped in a
        // TargetInvocationException.
        return told.Invoke(screen, BindingFlags.DoNotWrapExceptions, null, words, CultureInfo.InvariantCulture);
    }

    /// <summary>
    /// The order matters: a string is also a row of characters and must come before IEnumerable. A
    /// list of 1, null and "a" becomes "[1 - a]".
    /// </summary>
    static string Say(object? word) => word switch
    {
        null => "-",
        float number => Referee.Round(number, 2),
        DataWinLose result => string.Join(' ', result.GetType().GetProperties()
            .Where(one => one.GetIndexParameters().Length == 0 && one.Name != "EqualityContract")
            .Select(one => $"{one.Name} {Say(one.GetValue(result))}")),
        Item thing => $"{thing.type}/{thing.id}x{thing.value}",
        string text => text.ReplaceLineEndings("/"),
        IEnumerable row => $"[{string.Join(' ', row.Cast<object?>().Select(Say))}]",
        _ when word.GetType().IsPrimitive || word is Enum => Convert.ToString(word, CultureInfo.InvariantCulture)!,
        _ => word.GetType().Name,
    };
}
