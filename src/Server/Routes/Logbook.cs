/*
 * Both routes go through Write, which joins time, route, chosen headers and body into one line,
 * then appends it under a lock. The answer is the same when the report is dropped, for want of a
 * folder or because the address has used up its day.
 */
using System.Text;

namespace Krelo.Server;

/// <summary>Reports of failures and purchases: one line each, in a file that begins anew when it is full. The one before is kept, and
/// nobody can fill them alone.</summary>
sealed class Logbook(string? folder)
{
    const int Most = 1 << 20, LongestLine = 4000, OfAddress = 64 << 10;

    readonly Tries written = new(TimeSpan.FromDays(1));
    readonly Lock turn = new();

    public void AddRoutes(RouteTable routes)
    {
        routes.Post("/log/exception", ask => Write(ask, "game_version", "device_model", "type", "auth_token"), Demand.RawBody);
        routes.Post("/log/transaction", ask => Write(ask, "game_version", "device_model", "transaction_id", "product_definition", "auth_token"),
            Demand.RawBody);
    }

    Answer Write(Question ask, params ReadOnlySpan<string> headers)
    {
        if (folder == null) return Code.Good;
        var line = new StringBuilder(ServerClock.Write(ask.Now)).Append(' ').Append(ask.Route);
        foreach (var header in headers) line.Append(' ').Append(ask.Headers[header].ToString());
        line.Append(' ').Append(ask.Body);
        // Line breaks in a header or body become spaces, so a report can't spread over several
        // lines.
        for (int i = 0; i < line.Length; i++)
            if (char.IsControl(line[i])) line[i] = ' ';
        // Cut before counting, so one report uses at most 4000 of an address's 65536.
        line.Length = Math.Min(line.Length, LongestLine);
        var path = Path.Combine(folder, "reports.log");
        lock (turn)
        {
            if (!written.LetPass(ask.From, OfAddress, ask.Now, line.Length)) return Code.Good;
            // Checked before appending, so the file can exceed 1 MiB by its last line.
            if (new FileInfo(path) is { Exists: true, Length: > Most }) File.Move(path, Path.Combine(folder, "reports.old.log"), true);
            File.AppendAllText(path, line.Append('\n').ToString());
        }
        return Code.Good;
    }
}
