using System.Runtime.CompilerServices;

namespace Krelo.Gallery.Tests;

/// <summary>The game speaks the language of the machine. In these tests that is English, wherever they run.</summary>
static class Device
{
    [ModuleInitializer]
    internal static void SpeakEnglish() => Environment.SetEnvironmentVariable("LC_ALL", "en_US.UTF-8");
}
