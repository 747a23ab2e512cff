using System.Runtime.InteropServices;
using Krelo.Engine;
using Microsoft.Xna.Framework.Graphics;

namespace Krelo.Desktop;

/// <summary>Reports an unhandled exception to the player.</summary>
static unsafe class Crash
{
    // SDL_MESSAGEBOX_ERROR
    const uint Error = 0x10;

    /// <summary>Writes the exception to crash.txt in the data folder and, unless the game runs in a terminal, shows a message box.</summary>
    public static void Report(Exception error)
    {
        string file = Path.Combine(Folders.Data, "crash.txt"), more = $"\n\nMore about it stands in {file}";
        try
        {
            Directory.CreateDirectory(Folders.Data);
            File.WriteAllText(file, $"{DateTime.Now:s}, {RuntimeInformation.OSDescription}\n{error}\n");
        }
        catch (Exception trouble) when (trouble is IOException or UnauthorizedAccessException) { more = ""; }
        var show = (delegate* unmanaged[Cdecl]<uint, nint, nint, nint, int>)WindowLibrary.Find("SDL_ShowSimpleMessageBox");
        if (show != null && Console.IsErrorRedirected)
            show(Error, Marshal.StringToCoTaskMemUTF8("Brushkin Sagas"), Marshal.StringToCoTaskMemUTF8(Describe(error) + more), 0);
    }

    static string Describe(Exception error) => error is NoSuitableGraphicsDeviceException
        ? "The game can't draw on this machine: it needs OpenGL 3.0 or newer.\nPlease install or update the driver of the graphics card, then start it again."
        : $"The game had to stop: {error.Message}";
}
