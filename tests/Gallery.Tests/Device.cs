using System.Runtime.CompilerServices;

namespace Krelo.Gallery.Tests;

/// <summary>The game starts in the language of the system. Sets it to English, so that tests don't depend on the machine.</summary>
static class Device
{
    [ModuleInitializer]
    internal static void SetEnglish() => Environment.SetEnvironmentVariable("LC_ALL", "en_US.UTF-8");
}
