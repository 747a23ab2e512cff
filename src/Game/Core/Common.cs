/*
 * Turns broken conditions into InvalidOperationException and passes warnings to Journal; the other
 * warning overloads all end in the first LogWarning.
 */
using Krelo.Engine;

namespace Krelo.Core;

/// <summary>Assertions and warnings.</summary>
public static class Common
{
    /// <summary>Does nothing. A hook for messages that matter only in a debugger.</summary>
    public static void Log(string message, params object?[] args) { }

    /// <summary>
    /// With a context, its object is appended in brackets, as in "message (object)".
    /// </summary>
    public static void LogWarning(string message, Component? context) => Journal.Warn(context == null ? message : $"{message} ({context.Object})");
    public static void LogWarning(string format, object?[] args, Component? context) => LogWarning(UtilityGame.Format(format, args), context);

    public static void Warning(string message, Component? context = null) => LogWarning(message, context);
    public static void Warning(string format, object?[] args, Component? context) => LogWarning(format, args, context);

    public static void Assert(bool condition, string message = "A condition of the game does not hold.")
    {
        if (!condition) throw new InvalidOperationException(message);
    }

    /// <summary>
    /// A call with only a message binds to the overload above, so its braces aren't formatted.
    /// Arguments are evaluated even if the condition holds.
    /// </summary>
    public static void Assert(bool condition, string format, params object?[] args)
    {
        if (!condition) throw new InvalidOperationException(UtilityGame.Format(format, args));
    }
}
