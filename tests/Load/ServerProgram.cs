using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Text.Json;
using Microsoft.Data.Sqlite;

namespace Krelo.Load;

/// <summary>A server in a process of its own.</summary>
sealed class ServerProgram : IDisposable
{
    readonly Process process;
    readonly string folder;

    public string Address { get; }
    public string Password { get; }
    public string Phrase { get; }
    public long Memory
    {
        get
        {
            process.Refresh();
            return process.WorkingSet64;
        }
    }

    /// <summary>Length of the database without its journal, in bytes.</summary>
    public long DataLength
    {
        get
        {
            using var line = new SqliteConnection($"Data Source={Path.Combine(folder, "server.db")};Pooling=False");
            line.Open();
            using var ask = line.CreateCommand();
            ask.CommandText = "select page_count*page_size from pragma_page_count, pragma_page_size";
            return (long)ask.ExecuteScalar()!;
        }
    }

    public TimeSpan ProcessorTime
    {
        get
        {
            process.Refresh();
            return process.TotalProcessorTime;
        }
    }

    /// <param name="hasProxy">Clients are identified by X-Forwarded-For.</param>
    /// <param name="files">Limit for open files; 0 for the system's default.</param>
    public ServerProgram(string folder, bool hasProxy = false, int files = 0)
    {
        this.folder = folder;
        var program = Path.Combine(AppContext.BaseDirectory, "brushkin-server");
        var begin = files == 0 ? new ProcessStartInfo(program) : new("bash", ["-c", $"ulimit -n {files}; exec '{program}'"]);
        begin.RedirectStandardOutput = true;
        (begin.Environment["SERVER_DATA"], begin.Environment["SERVER_ADDRESS"]) = (folder, "http://127.0.0.1:0");
        if (hasProxy) begin.Environment["SERVER_ADDRESS"] = begin.Environment["SERVER_PUBLIC"] = $"http://localhost:{FreePort()}";
        process = Process.Start(begin)!;
        string line;
        do line = process.StandardOutput.ReadLine() ?? throw new InvalidOperationException("The server didn't start.");
        while (!line.Contains("Players connect to"));
        _ = Task.Run(() =>
        {
            while (process.StandardOutput.ReadLine() is { } said)
                if (said.Contains(" failed: ")) Console.WriteLine(said);  // refused requests are expected
        });
        using var card = JsonDocument.Parse(File.ReadAllText(Path.Combine(folder, "invitation", "server.json")));
        string Said(string name) => card.RootElement.GetProperty(name).GetString()!;
        Address = Said("address");
        Password = Said("password");
        Phrase = Said("phrase");
        if (!line.Contains(Address)) throw new InvalidOperationException(line);
    }

    static int FreePort()
    {
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        return ((IPEndPoint)listener.LocalEndpoint).Port;
    }

    /// <summary>Kills the process without a shutdown.</summary>
    public void Kill()
    {
        process.Kill();
        process.WaitForExit();
    }

    /// <summary>Waits until the server ends by itself, and returns its exit code. Null if it goes on.</summary>
    public int? WaitForEnd() => process.WaitForExit(TimeSpan.FromMinutes(1)) ? process.ExitCode : null;

    public void Dispose()
    {
        if (!process.HasExited) Kill();
        process.Dispose();
    }
}
