using System.Runtime.InteropServices;

namespace Krelo.Desktop;

/// <summary>What the system's own allocator should know about this game.</summary>
public static class Memory
{
    const int TrimThreshold = -1, TopPad = -2, MapThreshold = -3, Usual = 128 << 10;

    [DllImport("libc")] static extern int mallopt(int option, int value);
    [DllImport("libc")] static extern nint malloc(nint size);
    [DllImport("libc")] static extern void free(nint block);
    [DllImport("libc")] static extern nint sbrk(nint by);
    [DllImport("libc")] static extern int madvise(nint start, nint size, int advice);

    /// <summary>For the start. A window without a graphics card and its first pages of art fill some 40 MB. The system would hand them out in ten thousand pieces
    /// of 4 KB, which takes a tenth of the start: it is asked for pieces of 2 MB. To be called on the thread that opens the window.</summary>
    public static void TakeLargePieces()
    {
        const int Room = 40 << 20, Piece = 2 << 20, HugePages = 14;
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            _ = mallopt(MapThreshold, 32 << 20);           // the most it takes
            _ = mallopt(TrimThreshold, Room * 2);
            _ = mallopt(TopPad, Room);
            free(malloc(1 << 20));                         // now the room is there, and nothing in it is touched yet
            _ = mallopt(TopPad, Usual);
            nint end = sbrk(0) & -Piece;
            _ = madvise(end - Room + Piece, Room - Piece, HugePages);
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException) { }      // another allocator
    }

    /// <summary>Whole pages of art come and go. Left alone, the allocator soon keeps blocks of that size for itself, and in an evening the holes between them
    /// grow to as much again as the game needs. This way each goes back to the system when it is free.</summary>
    public static void GiveBackLargeBlocks()
    {
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            _ = mallopt(TrimThreshold, Usual);
            _ = mallopt(MapThreshold, 1 << 20);
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException) { }      // another allocator
    }
}
