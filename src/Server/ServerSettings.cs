namespace Krelo.Server;

/// <summary>Settings of a server instance.</summary>
public sealed record ServerSettings
{
    /// <summary>Address to listen on. Port 0 selects a free port.</summary>
    public string Address { get; init; } = "http://127.0.0.1:0";
    /// <summary>Address for players if it differs, as behind a proxy.</summary>
    public string? PublicAddress { get; init; }
    /// <summary>Data folder. Null keeps the data in memory.</summary>
    public string? Folder { get; init; }
    /// <summary>The server belongs to a single player, whichever account he uses.</summary>
    public bool IsSinglePlayer { get; init; }
    /// <summary>Null loads the secrets from the data folder.</summary>
    public Secrets? Secrets { get; init; }
    /// <summary>Path of the game's data for the server.</summary>
    public string? GameDataPath { get; init; } = Krelo.Server.GameData.Find();
    /// <summary>System clock, in UTC.</summary>
    public Func<DateTime> Clock { get; init; } = () => DateTime.UtcNow;
    /// <summary>Time since the machine's start. Independent of the clock.</summary>
    public Func<TimeSpan> Uptime { get; init; } = () => TimeSpan.FromMilliseconds(Environment.TickCount64);
    /// <summary>Returns the free disk space in bytes. Null asks the system.</summary>
    public Func<long>? FreeSpace { get; init; }
    /// <summary>Source of all random choices.</summary>
    public Random Random { get; init; } = Random.Shared;
    /// <summary>Receives all log lines, such as refused requests and errors.</summary>
    public Action<string> Log { get; init => field = text => value(LogLine(text)); } = _ => { };

    /// <summary>Called if the data turn out to be damaged. The next start repairs them.</summary>
    public Action DataDamaged { get; init; } = () => { };

    const int LongestLine = 4000;

    /// <summary>Makes one line of limited length of a text. Otherwise clients could add lines of their own, since errors may repeat what they sent.</summary>
    public static string LogLine(string text) => string.Concat(text.Take(LongestLine).Select(letter => char.IsControl(letter) ? ' ' : letter));
}
