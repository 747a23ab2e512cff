namespace Krelo.Server;

/// <summary>Log file for errors and purchases reported by games, one line each. A full file is renamed and replaces the one before it. Each address has a daily
/// limit.</summary>
sealed class ReportLog(string? folder)
{
    const int MaxLength = 1 << 20, DailyLengthOfAddress = 64 << 10;

    readonly QuotaCounter written = new(TimeSpan.FromDays(1));
    readonly Lock syncLock = new();

    public void AddRoutes(RouteTable routes)
    {
        routes.Post("/log/exception", request => Write(request, "game_version", "device_model", "type", "auth_token"), RouteOptions.RawBody);
        routes.Post("/log/transaction", request => Write(request, "game_version", "device_model", "transaction_id", "product_definition", "auth_token"),
            RouteOptions.RawBody);
    }

    GameResponse Write(GameRequest request, params string[] headers)
    {
        if (folder == null) return ResultCode.Success;
        var line = ServerSettings.LogLine(string.Join(' ',
            [ServerClock.Write(request.Now), request.Route, .. headers.Select(name => request.Headers[name].ToString()), request.Body]));
        var path = Path.Combine(folder, "reports.log");
        lock (syncLock)
        {
            if (!written.TryUse(request.Address, DailyLengthOfAddress, request.Now, line.Length))
                return ResultCode.Success;
            if (new FileInfo(path) is { Exists: true, Length: > MaxLength }) File.Move(path, Path.Combine(folder, "reports.old.log"), true);
            File.AppendAllText(path, line + '\n');
        }
        return ResultCode.Success;
    }
}
