using System.Runtime.InteropServices;
using Krelo.Boot;
using Krelo.Desktop;
using Krelo.Engine;

if (args.Contains("--bare-window"))                        // start-up time of an empty window, for comparison
{
    BareWindow.Show();
    return 0;
}
bool measured = args.Contains("--first-picture");          // prints when the first frame is rendered, and quits; needs no display
if (!measured && !Display.HasDisplay) return NoDisplay();
if (!measured) AppDomain.CurrentDomain.UnhandledException += (_, crash) => Crash.Report((Exception)crash.ExceptionObject);
QuickStart.Begin();
Display.IgnoreX11Errors();
InputMethod.SetHints();
_ = Task.Run(() => SkiaSharp.SKFontManager.Default);       // lists the system's fonts, which takes a while, during the opening of the window
using var stage = new Stage(new() { Data = measured ? null : Folders.Data, Pictures = Folders.Pictures });
using var host = new Host(stage, Begin,
    new() { Hidden = measured, RemembersWindow = !measured, PrintsFrameTimes = args.Contains("--frame-times") });
if (!measured && !Display.IsOnScreen) return NoDisplay();
host.Opened += QuickStart.End;
if (measured) host.Shown += () =>
{
    if (stage.Scenes.Current == "" || stage.IsQuitting) return;
    Console.WriteLine("first picture");
    stage.Quit();
};
using var end = PosixSignalRegistration.Create(PosixSignal.SIGTERM, RequestQuit);
using var hangUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, RequestQuit);           // the terminal was closed
using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, RequestQuit);
host.Play();
return 0;

void Begin()
{
    LoadingMenuView.ReadAhead(stage);
    GameParts.Begin(stage, args.Contains("--developer"));
}

static int NoDisplay()
{
    Console.Error.WriteLine("There is no display to open a window on: start the game from a desktop, or install xvfb and run \"xvfb-run ./play\".");
    return 1;
}

// Quits the game as usual when the system asks the process to end, so that everything is saved.
void RequestQuit(PosixSignalContext signal)
{
    signal.Cancel = true;
    stage.Post(stage.Quit);
}
