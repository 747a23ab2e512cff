using System.Runtime.InteropServices;

namespace Krelo.Desktop;

/// <summary>Tunes the C library's allocator (malloc) for this game on Linux.</summary>
public static class Memory
{
    const int TrimThreshold = -1, TopPad = -2, MapThreshold = -3, DefaultThreshold = 128 << 10;

    [DllImport("libc")] static extern int mallopt(int option, int value);
    [DllImport("libc")] static extern nint malloc(nint size);
    [DllImport("libc")] static extern void free(nint block);
    [DllImport("libc")] static extern nint sbrk(nint by);
    [DllImport("libc")] static extern int madvise(nint start, nint size, int advice);

    /// <summary>Speeds up the start. The window and the first pages of art fill some 40 MB; in ten thousand memory pages of 4 KB they would take a tenth of the
    /// start-up time, so this asks for huge pages of 2 MB. Call it on the thread that opens the window.</summary>
    public static void UseHugePages()
    {
        const int Room = 40 << 20, Piece = 2 << 20, HugePages = 14;
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            _ = mallopt(MapThreshold, 32 << 20);           // the largest value that mallopt accepts
            _ = mallopt(TrimThreshold, Room * 2);
            _ = mallopt(TopPad, Room);
            free(malloc(1 << 20));                         // grows the heap now, so that none of its new memory has been touched before madvise
            _ = mallopt(TopPad, DefaultThreshold);
            nint end = sbrk(0) & -Piece;
            _ = madvise(end - Room + Piece, Room - Piece, HugePages);
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException) { }      // a C library without mallopt
    }

    /// <summary>Returns freed blocks of 1 MB and more to the system at once. By default, the allocator soon keeps blocks as large as a page of art, and within
    /// some hours fragmentation doubles the game's memory.</summary>
    public static void GiveBackLargeBlocks()
    {
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            _ = mallopt(TrimThreshold, DefaultThreshold);
            _ = mallopt(MapThreshold, 1 << 20);
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException) { }      // a C library without mallopt
    }
}
