namespace Krelo.Server;

/// <summary>What a server is started with. Nothing of it is built in.</summary>
public sealed record ServerSettings
{
    /// <summary>Where it listens; port 0 takes a free one.</summary>
    public string Address { get; init; } = "http://127.0.0.1:0";
    /// <summary>How players reach it, if that is another address: a proxy stands before it.</summary>
    public string? PublicAddress { get; init; }
    /// <summary>Where it keeps its data; null keeps them in memory only.</summary>
    public string? Folder { get; init; }
    /// <summary>It belongs to one player, whatever account he comes with.</summary>
    public bool IsSinglePlayer { get; init; }
    /// <summary>What it shares with its players. Null takes those of the folder, and makes them at the first start.</summary>
    public Secrets? Secrets { get; init; }
    /// <summary>The file of what the server must know of the game; else the one that lies beside the program.</summary>
    public string? Facts { get; init; } = Krelo.Server.Facts.Find();
    /// <summary>The clock of the machine, in GMT+0.</summary>
    public Func<DateTime> Clock { get; init; } = () => DateTime.UtcNow;
    /// <summary>How long the machine has run: no clock can change that.</summary>
    public Func<TimeSpan> Uptime { get; init; } = () => TimeSpan.FromMilliseconds(Environment.TickCount64);
    /// <summary>What is left of the disk, in bytes; null asks the disk itself.</summary>
    public Func<long>? FreeSpace { get; init; }
    /// <summary>Decides who comes and who beats whom, where nothing else does.</summary>
    public Random Random { get; init; } = Random.Shared;
    /// <summary>Told one line for everything worth a look: refused requests, faults.</summary>
    public Action<string> Log { get; init; } = _ => { };
}
