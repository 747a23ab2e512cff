using Krelo.Desktop;
using Krelo.Engine;

if (!Display.IsThere)
{
    Console.Error.WriteLine("There is no display to open a window on: start the game from a desktop, or install xvfb and run \"xvfb-run ./play\".");
    return 1;
}
using var stage = new Stage(new() { Data = Folders.Data });
using var host = new Host(stage, () => { }, new());
host.Run();
return 0;
