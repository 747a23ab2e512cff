using System.Runtime.CompilerServices;

namespace Krelo.Gallery.Tests;

/// <summary>Discards the console output: stages that run in parallel would wait for each other to write their logs.</summary>
static class ConsoleOutput
{
    [ModuleInitializer]
    internal static void Discard() => Console.SetOut(TextWriter.Null);
}
