using System.Diagnostics;
using System.Text.Json;

namespace Krelo.Load;

/// <summary>The server as a program of its own, which can be killed.</summary>
sealed class ServerProgram : IDisposable
{
    readonly Process process;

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

    /// <summary>The time that the processors spent on it.</summary>
    public TimeSpan Work
    {
        get
        {
            process.Refresh();
            return process.TotalProcessorTime;
        }
    }

    public ServerProgram(string folder)
    {
        var begin = new ProcessStartInfo(Path.Combine(AppContext.BaseDirectory, "brushkin-server")) { RedirectStandardOutput = true };
        (begin.Environment["SERVER_DATA"], begin.Environment["SERVER_ADDRESS"]) = (folder, "http://127.0.0.1:0");
        process = Process.Start(begin)!;
        var line = process.StandardOutput.ReadLine() ?? throw new InvalidOperationException("The server didn't start.");
        _ = Task.Run(() =>
        {
            while (process.StandardOutput.ReadLine() is { } said)
                if (said.Contains(" failed: ")) Console.WriteLine(said);                   // whom it refuses is no news here
        });
        using var card = JsonDocument.Parse(File.ReadAllText(Path.Combine(folder, "invitation", "server.json")));
        string Said(string name) => card.RootElement.GetProperty(name).GetString()!;
        (Address, Password, Phrase) = (Said("address"), Said("password"), Said("phrase"));
        if (!line.Contains(Address)) throw new InvalidOperationException(line);
    }

    /// <summary>No farewell: as when the machine takes it away.</summary>
    public void Kill()
    {
        process.Kill();
        process.WaitForExit();
    }

    public void Dispose()
    {
        if (!process.HasExited) Kill();
        process.Dispose();
    }
}
