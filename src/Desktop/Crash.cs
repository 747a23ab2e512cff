using System.Runtime.InteropServices;
using Krelo.Engine;
using Microsoft.Xna.Framework.Graphics;

namespace Krelo.Desktop;

/// <summary>An end that nobody wanted. Few players see a console: they get a window that says so, and a file to send in.</summary>
static unsafe class Crash
{
    const uint Error = 0x10;

    public static void Tell(Exception error)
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
            show(Error, Marshal.StringToCoTaskMemUTF8("Brushkin Sagas"), Marshal.StringToCoTaskMemUTF8(What(error) + more), 0);
    }

    static string What(Exception error) => error is NoSuitableGraphicsDeviceException
        ? "The game can't draw on this machine: it needs OpenGL 3.0 or newer.\nPlease install or update the driver of the graphics card, then start it again."
        : $"The game had to stop: {error.Message}";
}
