using Krelo.Engine;

namespace Krelo.Core;

/// <summary>Messages for developers. What a player should read goes to the popups.</summary>
public static class Log
{
    public static void Info(object? message) => Journal.Write(Weight.Info, $"Info : {message}");
    public static void Warning(object? message) => Journal.Write(Weight.Warning, $"Warning : {message}");
    public static void Error(object? message) => Journal.Write(Weight.Error, $"Error : {message}");
}
