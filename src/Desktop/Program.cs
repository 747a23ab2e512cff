using System.Runtime.InteropServices;
using Krelo.Boot;
using Krelo.Desktop;
using Krelo.Engine;

if (args.Contains("--bare-window"))                        // the same without a game
{
    BareWindow.Show();
    return 0;
}
bool measured = args.Contains("--first-picture");          // says when its first picture is there, and ends; needs no display
if (!measured && !Display.IsThere) return NoDisplay();
if (!measured) AppDomain.CurrentDomain.UnhandledException += (_, crash) => Crash.Tell((Exception)crash.ExceptionObject);
QuickStart.Begin();
Display.SurviveRefusals();
InputMethod.Invite();
_ = Task.Run(() => SkiaSharp.SKFontManager.Default);       // looks through all fonts of the machine, while the window opens
using var stage = new Stage(new() { Data = measured ? null : Folders.Data, Pictures = Folders.Pictures });
using var host = new Host(stage, Begin,
    new() { Hidden = measured, RemembersWindow = !measured, SaysFrameTimes = args.Contains("--frame-times") });
if (!measured && !Display.IsReached) return NoDisplay();
host.Opened += QuickStart.End;
if (measured) host.Shown += () =>
{
    if (stage.Scenes.Current == "" || stage.IsQuitting) return;
    Console.WriteLine("first picture");
    stage.Quit();
};
using var end = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Leave);
using var hangUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, Leave);           // its terminal was closed
using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Leave);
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

// The system wants the game to end: it does so like any other time, with everything saved.
void Leave(PosixSignalContext signal)
{
    signal.Cancel = true;
    stage.Post(stage.Quit);
}
