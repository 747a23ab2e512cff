using Krelo.Engine;

namespace Krelo.Core;

/// <summary>Log messages for developers. Messages for players are shown in popups.</summary>
public static class Log
{
    public static void Info(object? message) => Journal.Write(LogLevel.Info, $"Info : {message}");
    public static void Warning(object? message) => Journal.Write(LogLevel.Warning, $"Warning : {message}");
    public static void Error(object? message) => Journal.Write(LogLevel.Error, $"Error : {message}");
}
