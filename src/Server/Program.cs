using System.Runtime.InteropServices;
using System.Text.Json;
using Krelo.Server;

// A server for many players. What it needs to know is said in the environment:
//   SERVER_ADDRESS  where it listens, like http://0.0.0.0:8080
//   SERVER_PUBLIC   how players reach it, like https://sagas.example.org
//   SERVER_DATA     the folder of its data
var end = new TaskCompletionSource();
void Leave(PosixSignalContext signal)
{
    signal.Cancel = true;
    end.TrySetResult();
}
using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Leave);
using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, Leave);

static string Setting(string name, string otherwise) => Environment.GetEnvironmentVariable(name) is { Length: > 0 } value ? value : otherwise;

var folder = Path.GetFullPath(Setting("SERVER_DATA", "server-data"));
await using var server = await GameServer.Start(new()
{
    Address = Setting("SERVER_ADDRESS", "http://0.0.0.0:8080"),
    Folder = folder,
    Facts = Facts.Find(),
    Say = line => Console.WriteLine($"{DateTime.UtcNow:yyyy-MM-dd HH:mm:ss} {line}"),
});
var address = Setting("SERVER_PUBLIC", server.Address.Replace("0.0.0.0", Environment.MachineName).Replace("[::]", Environment.MachineName));
var invitation = Path.Combine(folder, "invitation", "server.json");
Directory.CreateDirectory(Path.GetDirectoryName(invitation)!);
File.WriteAllText(invitation, JsonSerializer.Serialize(new { address, password = server.Secrets.Password, phrase = server.Secrets.Phrase }));
Console.WriteLine($"Players reach it at {address}. Give them {invitation}");
await end.Task;
