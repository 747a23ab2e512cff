using System.Runtime.CompilerServices;

namespace Krelo.Gallery.Tests;

/// <summary>Thousands of stages would wait for each other to write their journals, which nobody reads here.</summary>
static class Silence
{
    [ModuleInitializer]
    internal static void Keep() => Console.SetOut(TextWriter.Null);
}
