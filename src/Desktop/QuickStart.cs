using System.Runtime;
using Krelo.Engine;

namespace Krelo.Desktop;

/// <summary>What helps from the start of the program to its first picture, and would be in the way later.</summary>
static class QuickStart
{
    public static void Begin()
    {
        Memory.TakeLargePieces();
        ProfileOptimization.SetProfileRoot(Folders.Cache);
        ProfileOptimization.StartProfile("start");         // another core compiles what the last start needed, before this one asks for it
    }

    public static void End()
    {
        ProfileOptimization.StartProfile(null);            // written down for the next start
        Memory.GiveBackLargeBlocks();
    }
}
