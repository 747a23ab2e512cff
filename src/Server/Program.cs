using System.Runtime.InteropServices;
using Krelo.Server;

// A server for many players. What it needs to know is said in the environment:
//   SERVER_ADDRESS  where it listens, like http://0.0.0.0:8080
//   SERVER_DATA     the folder of its data
var end = new TaskCompletionSource();
void Leave(PosixSignalContext signal)
{
    signal.Cancel = true;
    end.TrySetResult();
}
using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Leave);
using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, Leave);

var folder = Path.GetFullPath(Environment.GetEnvironmentVariable("SERVER_DATA") ?? "server-data");
await using var server = await GameServer.Start(new()
{
    Address = Environment.GetEnvironmentVariable("SERVER_ADDRESS") ?? "http://0.0.0.0:8080",
    Folder = folder,
    Facts = Facts.Find(),
    Say = line => Console.WriteLine($"{DateTime.UtcNow:yyyy-MM-dd HH:mm:ss} {line}"),
});
Console.WriteLine($"Players are welcome at {server.Address}. The data are in {folder}.");
await end.Task;
