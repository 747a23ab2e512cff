/*
 * Runs the server as a console process from settings check to exit code. Wrong settings or a
 * failed start end it at once with a message and code 1. Otherwise it waits for a single result,
 * which either a stop signal or damaged data sets. The signal handlers are registered before the
 * start, so a signal that comes during it isn't lost: the wait then ends immediately.
 */
using System.Runtime.InteropServices;
using Krelo.Server;

// Standalone server, configured by environment variables.
if (args.Length > 0)
{
    using var help = new StreamReader(typeof(GameServer).Assembly.GetManifestResourceStream("help.txt")!);
    Console.Write(help.ReadToEnd());
    // Any argument prints the help, but only a lone --help or -h counts as success.
    return args is ["--help" or "-h"] ? 0 : 1;
}
// A variable that is set but empty counts as missing.
static string Setting(string name, string otherwise) => Environment.GetEnvironmentVariable(name) is { Length: > 0 } value ? value : otherwise;
static int Fail(string why)
{
    Console.Error.WriteLine(why);
    return 1;
}

var place = Setting("SERVER_ADDRESS", "http://0.0.0.0:8080");
var way = Setting("SERVER_PUBLIC", "");
var folder = Path.GetFullPath(Setting("SERVER_DATA", "server-data"));
if (!place.StartsWith("http://")) return Fail($"SERVER_ADDRESS must begin with http://. It is {place}");
if (way != "" && !(Uri.TryCreate(way, UriKind.Absolute, out var known) && known.Scheme is "http" or "https"))
    return Fail($"SERVER_PUBLIC must be an address like https://sagas.example.org. It is {way}");

// The result is an error, or null if the server was asked to stop.
var end = new TaskCompletionSource<string?>(TaskCreationOptions.RunContinuationsAsynchronously);
void RequestStop(PosixSignalContext signal)
{
    // Without this the runtime would end the process at once, and the server below wouldn't be
    // disposed.
    signal.Cancel = true;
    end.TrySetResult(null);
}
// The first result wins: damage reported after a stop signal no longer changes the exit code.
void EndForRepair() => end.TrySetResult("The data are damaged. The next start repairs them.");
using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, RequestStop);
using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, RequestStop);

var settings = new ServerSettings
{
    Address = place,
    PublicAddress = way,
    Folder = folder,
    Log = line => Console.WriteLine($"{DateTime.UtcNow:yyyy-MM-dd HH:mm:ss} {line}"),
    DataDamaged = EndForRepair,
};
GameServer started;
string invitation;
try
{
    Maintenance.ReserveStartupSpace(folder);
    started = await GameServer.Start(settings);
    invitation = started.Secrets.WriteInvitation(folder, started.Addresses);
}
catch (Exception error)
{
    // With less than 1 MiB free, the error itself is probably just a consequence.
    var why = Store.FreeSpaceIn(folder) < 1 << 20 ? "the disk is full" : error.Message;
    return Fail($"The server can't start at {place} with its data in {folder}: {why}");
}
// Disposal runs in reverse order: the timer first, which waits for a backup in progress, then the
// server.
await using var server = started;
await using var daily = new Timer(_ =>
{
    if (!Maintenance.BackUp(folder, settings.Log)) EndForRepair();
}, null, TimeSpan.FromMinutes(10), TimeSpan.FromDays(1));
var address = server.Addresses[0];
Console.WriteLine($"""
    Players connect to {address}. Send them {invitation}
    They put it in the folder of their saved game, and connect from the next start on. That folder is
      Windows  %LOCALAPPDATA%\brushkin-sagas
      Linux    ~/.local/share/brushkin-sagas
      macOS    ~/Library/Application Support/brushkin-sagas
    Keep {Path.Combine(folder, "secrets.json")} to yourself: it holds the key of the console. --help lists the settings.
    """);
if (new Uri(address).IsLoopback) Console.WriteLine("Only players on this machine reach it: SERVER_ADDRESS or SERVER_PUBLIC says so.");
// Null gives 0; damage gives 1, so whatever supervises the process can start it again.
return await end.Task is { } damage ? Fail(damage) : 0;
