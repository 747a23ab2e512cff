using System.Text;

namespace Krelo.Server;

/// <summary>Log file for errors and purchases reported by games, one line each. A full file is renamed and replaces the one before it. Each address has a daily
/// limit.</summary>
sealed class ReportLog(string? folder)
{
    const int MaxLength = 1 << 20, MaxLine = 4000, DailyLengthOfAddress = 64 << 10;

    readonly QuotaCounter written = new(TimeSpan.FromDays(1));
    readonly Lock syncLock = new();

    public void AddRoutes(RouteTable routes)
    {
        routes.Post("/log/exception", request => Write(request, "game_version", "device_model", "type", "auth_token"), RouteOptions.RawBody);
        routes.Post("/log/transaction", request => Write(request, "game_version", "device_model", "transaction_id", "product_definition", "auth_token"),
            RouteOptions.RawBody);
    }

    GameResponse Write(GameRequest request, params ReadOnlySpan<string> headers)
    {
        if (folder == null) return ResultCode.Success;
        var line = new StringBuilder(ServerClock.Write(request.Now)).Append(' ').Append(request.Route);
        foreach (var header in headers) line.Append(' ').Append(request.Headers[header].ToString());
        line.Append(' ').Append(request.Body);
        for (int i = 0; i < line.Length; i++)
            if (char.IsControl(line[i])) line[i] = ' ';
        line.Length = Math.Min(line.Length, MaxLine);
        var path = Path.Combine(folder, "reports.log");
        lock (syncLock)
        {
            if (!written.TryUse(request.Address, DailyLengthOfAddress, request.Now, line.Length)) return ResultCode.Success;
            if (new FileInfo(path) is { Exists: true, Length: > MaxLength }) File.Move(path, Path.Combine(folder, "reports.old.log"), true);
            File.AppendAllText(path, line.Append('\n').ToString());
        }
        return ResultCode.Success;
    }
}
