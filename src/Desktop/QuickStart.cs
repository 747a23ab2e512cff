using System.Runtime;
using Krelo.Engine;

namespace Krelo.Desktop;

/// <summary>Speeds up the start of the program, until the first frame.</summary>
static class QuickStart
{
    public static void Begin()
    {
        Memory.UseHugePages();
        ProfileOptimization.SetProfileRoot(Folders.Cache);
        ProfileOptimization.StartProfile("start");         // compiles on another core the methods that the last start needed
    }

    public static void End()
    {
        ProfileOptimization.StartProfile(null);            // saves the profile for the next start
        Memory.GiveBackLargeBlocks();
    }
}
