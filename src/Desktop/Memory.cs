using System.Runtime.InteropServices;

namespace Krelo.Desktop;

/// <summary>What the system's own allocator should know about this game.</summary>
public static class Memory
{
    const int Threshold = -3;

    [DllImport("libc")] static extern int mallopt(int option, int value);

    /// <summary>Whole pages of art come and go. Left alone, the allocator soon keeps blocks of that size for itself, and in an evening the holes between them
    /// grow to as much again as the game needs. This way each goes back to the system when it is free.</summary>
    public static void GiveBackLargeBlocks()
    {
        if (!OperatingSystem.IsLinux()) return;
        try { _ = mallopt(Threshold, 1 << 20); }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException) { }      // another allocator
    }
}
