using System.Globalization;
using System.Net;
using System.Text;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;
using Microsoft.Data.Sqlite;

namespace Krelo.Server;

/// <summary>Handles all requests: checks their size, rate and permissions, then runs the routes one after another.</summary>
sealed class RequestHandler
{
    const int MaxBody = 16 << 10, ChunkSize = 16 << 10, MaxBackupBody = CompressedText.MaxPackedGame * 5 / 4,
        MaxFields = 64, DiskFull = 13, DiskError = 10, ReadOnly = 8;
    /// <summary>Bytes by which one address may enlarge the database in a day. The first limit allows backups of a thousand players. The second one applies if
    /// the disk is almost full, and allows only results of duels.</summary>
    const int DailyGrowth = 16 << 20, DailyGrowthOnFullDisk = 64 << 10;
    /// <summary>Bytes that backups of all newcomers together may take in a day. Once half of them are used, an address may take at most the rest
    /// divided by <see cref="ShareOfRest"/>, so that no address can use up everything.</summary>
    const int DailyBackupsOfNewcomers = 32 << 20, ShareOfRest = 8;
    const string Newcomers = "newcomers";
    /// <summary>Message of Kestrel's exception if the client closes the connection in the middle of a body.</summary>
    const string ClientDisconnected = "Unexpected end of request content.";
    static readonly TimeSpan RequestTimeout = TimeSpan.FromMinutes(1);

    readonly Store store;
    readonly ServerSettings settings;
    readonly Secrets secrets;
    readonly RouteTable routes = new();
    volatile RouteTable gameRoutes = new();
    readonly ServerClock clock;
    readonly RateLimiter rateLimiter;
    readonly Signatures signatures;
    readonly AdminConsole console;
    readonly TrustService trustService;
    readonly PlayerKeys keys;
    GameData gameData;
    readonly QuotaCounter growth = new(TimeSpan.FromDays(1));
    DateTime cleanedUp;
    readonly bool isLocalOnly;
    readonly string? publicName;

    public RequestHandler(Store store, Secrets secrets, ServerSettings settings, GameData gameData)
    {
        this.store = store;
        this.secrets = secrets;
        this.settings = settings;
        this.gameData = gameData;
        isLocalOnly = new Uri(settings.Address.Replace("*", "0.0.0.0").Replace("+", "0.0.0.0")).IsLoopback;
        publicName = Uri.TryCreate(settings.PublicAddress, UriKind.Absolute, out var address) ? address.Host : null;
        clock = new(store, settings);
        rateLimiter = new(settings.Log);
        signatures = new(secrets, store);
        keys = new(store);
        trustService = new(store, settings.IsSinglePlayer);
        console = new(store, clock, trustService, settings, rateLimiter);
        console.AddRoutes(routes);
        new ReportLog(settings.Folder).AddRoutes(routes);
        store.InTransaction(() =>
        {
            if (!settings.IsSinglePlayer) store.MergeAccountKeyFile();
            return 0;
        });
        console.Reloaded += AddGameRoutes;
        console.ReloadGameData = ReloadGameData;
        AddGameRoutes();
    }

    /// <summary>Sets the address at which players reach the server. Returns it, followed by former ones.</summary>
    public string[] SetPublicAddress(string address) => store.InTransaction(() => keys.SetAddress(address));

    /// <summary>Reloads the game's data. Returns false, and keeps the old data, if the file can't be read.</summary>
    bool ReloadGameData()
    {
        try
        {
            gameData = GameData.Load(settings.GameDataPath);
            return true;
        }
        catch (InvalidDataException error)
        {
            settings.Log($"{error.Message} The previous data stay in use.");
            return false;
        }
    }

    /// <summary>Creates the routes that depend on the game's data and on the seed of the simulated players.</summary>
    void AddGameRoutes()
    {
        if (!ulong.TryParse(store.Setting("seed"), CultureInfo.InvariantCulture, out ulong seed))
        {
            seed = (ulong)settings.Random.NextInt64();
            store.Set("seed", $"{seed}");
        }
        var seededRandom = new SeededRandom(seed);
        var players = new Players(store, keys, rateLimiter, trustService, gameData, settings.IsSinglePlayer);
        var simulatedPlayers = new SimulatedPlayers(seededRandom, gameData);
        var play = new RouteTable();
        var highScores = new HighScores(store, clock, players, trustService, simulatedPlayers, seededRandom, gameData);
        var friends = new Friends(store, players, simulatedPlayers, highScores);
        highScores.AddRoutes(play);
        friends.AddRoutes(play);
        new Duels(store, clock, players, trustService, simulatedPlayers, friends, console, gameData, settings.Random).AddRoutes(play);
        new Ladder(store, clock, players, trustService, simulatedPlayers, seededRandom, gameData).AddRoutes(play);
        new Leaderboards(store, players, trustService, simulatedPlayers, gameData, settings.Random).AddRoutes(play);
        new Backups(store, players).AddRoutes(play);
        new GiftCodes(store, gameData, players).AddRoutes(play);
        Pages.FindBeside(settings.GameDataPath, gameData)?.AddRoutes(play);
        gameRoutes = play;
    }

    public async Task Handle(HttpContext context)
    {
        var connection = GameServer.ReservationOf(context);
        var from = AddressOf(context);
        connection.MarkActive(from);
        GameResponse answer;
        try { answer = await Reply(context, connection, from); }
        catch (Exception error) when (error is ConnectionResetException or BadHttpRequestException { Message: ClientDisconnected }) { return; }
        catch (BadHttpRequestException error) { answer = Refuse(context, error.StatusCode, error.Message); }
        catch (InvalidDataException) { answer = Refuse(context, 400, "it can't be read"); }
        catch (IOException error) { answer = Refuse(context, 400, error.Message); }
        catch (OperationCanceledException) when (context.RequestAborted.IsCancellationRequested) { return; }
        catch (OperationCanceledException) { answer = Refuse(context, 408, "timeout"); }
        catch (Exception error)
        {
            rateLimiter.LogError($"{context.Request.Path} failed: {error}");
            answer = new("", 500);
        }
        context.Response.StatusCode = answer.Status;
        var body = answer.Data ?? Encoding.UTF8.GetBytes(answer.Text);
        if (body.Length == 0) return;
        context.Response.ContentType = answer.Type;
        if (answer.Data != null)
        {
            context.Response.Headers.ContentSecurityPolicy = "default-src 'self'";
            context.Response.Headers.XContentTypeOptions = "nosniff";
        }
        context.Response.ContentLength = body.Length;
        using var text = connection.Reserve(answer.Data == null ? body.Length : 2 * ChunkSize);  // pages themselves are cached and shared
        for (int at = 0; at < body.Length; at += ChunkSize)  // a client that doesn't read holds only one chunk
            await context.Response.Body.WriteAsync(body.AsMemory(at, Math.Min(ChunkSize, body.Length - at)), context.RequestAborted);
    }

    GameResponse Refuse(HttpContext context, int status, string why)
    {
        rateLimiter.LogRefusal($"{status} for {context.Request.Method} {context.Request.Path}: {why}");
        return new("", status);
    }

    /// <summary>Address group of the client. A proxy on this machine names it last in X-Forwarded-For. Without that header, all clients of a declared proxy
    /// share one group. An undeclared proxy is recognized by the header alone.</summary>
    string AddressOf(HttpContext context)
    {
        var address = context.Connection.RemoteIpAddress ?? IPAddress.None;
        if (!IPAddress.IsLoopback(address)) return ConnectionLimiter.GroupOf(address);
        return IPAddress.TryParse(context.Request.Headers["X-Forwarded-For"].ToString().Split(',')[^1].Trim(), out var connection)
            ? ConnectionLimiter.GroupOf(connection)
            : publicName != null ? "proxy" : "";
    }

    bool IsOwnHost(string name) => name is "127.0.0.1" or "localhost" or "[::1]" || name.Equals(publicName, StringComparison.OrdinalIgnoreCase);

    /// <summary>Checks headers before the body is read.</summary>
    async Task<GameResponse> Reply(HttpContext context, ConnectionLimiter.Reservation connection, string from)
    {
        var request = context.Request;
        if (request.Headers.ContainsKey("Origin") && !request.Path.StartsWithSegments("/pages"))
            return Refuse(context, 403, "sent by a web page");
        if (isLocalOnly && !IsOwnHost(request.Host.Host)) return Refuse(context, 403, "wrong host");
        if ((routes.Find(request.Method, request.Path) ?? gameRoutes.Find(request.Method, request.Path)) is not { } route)
            return Refuse(context, 404, "there is no such route");

        bool isBackup = (route.Options & RouteOptions.LongBody) != 0;
        int maxLength = isBackup ? MaxBackupBody : MaxBody;
        if (request.ContentLength > maxLength) return Refuse(context, 413, "it is too long");
        context.Features.Get<IHttpMaxRequestBodySizeFeature>()!.MaxRequestBodySize = maxLength;
        if (console.IsClosed && (route.Options & RouteOptions.ConsoleKey) == 0) return ResultCode.Closed;
        Signatures.SignedHeaders? signedHeaders = null;
        if ((route.Options & RouteOptions.Signature) != 0 && (signedHeaders = signatures.Read(request.Headers, request.Path)) == null)
            return RefusePassword(context, "wrong signature");
        if (isBackup && !rateLimiter.AllowBackup(from, GameRequest.KeysIn(request.Headers)[0], clock.Now()))
            return Refuse(context, 429, "too many backups of one player");
        // reserved even for an empty body
        using var text = connection.Reserve(MaxBody + (request.ContentLength ?? (request.Headers.TransferEncoding.Count > 0 ? maxLength : 0)));
        using var timeout = CancellationTokenSource.CreateLinkedTokenSource(context.RequestAborted);
        timeout.CancelAfter(RequestTimeout);
        var gameRequest = await Read(context, route, from, maxLength, signedHeaders != null, timeout.Token);
        return await connection.RunInTurn(() => Reply(context, route, signedHeaders, gameRequest), timeout.Token);
    }

    async Task<GameRequest> Read(HttpContext context, Route route, string from, int maxLength, bool isSigned, CancellationToken end)
    {
        var request = context.Request;
        IFormCollection? form = null;
        var body = "";
        if ((route.Options & RouteOptions.RawBody) != 0)
        {
            using var reader = new StreamReader(request.Body, Encoding.UTF8);
            body = await reader.ReadToEndAsync(end);
        }
        else if (request.HasFormContentType)
            try { form = await new FormFeature(request, new() { ValueLengthLimit = maxLength, ValueCountLimit = MaxFields }).ReadFormAsync(end); }
            catch (NotSupportedException error) { throw new InvalidDataException(error.Message); }  // unsupported character encoding
        bool isInvited = isSigned || form != null && Signatures.AreSame(form["pa"].ToString(), secrets.Password);
        return new(request.Path, form, request.Headers, body, clock.Now(), from, isInvited);
    }

    GameResponse RefusePassword(HttpContext context, string why)
    {
        Refuse(context, 200, why);
        return ResultCode.WrongPassword;
    }

    GameResponse Reply(HttpContext context, Route route, Signatures.SignedHeaders? signedHeaders, GameRequest gameRequest)
    {
        rateLimiter.CountRequest();
        if ((route.Options & RouteOptions.ConsoleKey) != 0 && (secrets.ConsoleKey == "" || !Signatures.AreSame(gameRequest["pa"], secrets.ConsoleKey)) ||
            (route.Options & RouteOptions.Password) != 0 && !gameRequest.HasPassword) return RefusePassword(context, "wrong password");
        if (signedHeaders?.IsFor(gameRequest[route.SignedField]) == false) return RefusePassword(context, "signed for another text");
        if (clock.IsSaveDue(gameRequest.Now))
            InTransaction(() =>
            {
                clock.Save(gameRequest.Now);
                CleanUp(gameRequest.Now);
                return ResultCode.Success;
            });
        return InTransaction(() =>
        {
            if (signedHeaders != null && signatures.FindResponse(signedHeaders.Value.Signature) is { } before)
                return before;
            var changes = store.Changes;
            var length = store.DataLength;
            var answer = route.Reply(gameRequest);
            // Read-only requests may be repeated.
            if (signedHeaders != null && store.Changes > changes) signatures.StoreResponse(signedHeaders.Value.Signature, answer, gameRequest.Now);
            if (store.DataLength - length is > 0 and var addedBytes) LimitGrowth(gameRequest, addedBytes, isBackup: (route.Options & RouteOptions.LongBody) != 0);
            return answer;
        });
    }

    /// <summary>Regular maintenance of the database. Skipped while the clock may be wrong.</summary>
    void CleanUp(DateTime now)
    {
        if (!clock.IsTrusted) return;
        if (!settings.IsSinglePlayer) store.FreeSpace(now);
        if ((now - cleanedUp).Duration() < TimeSpan.FromDays(1)) return;
        cleanedUp = now;
        store.DeleteOld(clock.WeekOf(now).Number, clock.SeasonOf(now).Number);
        if (settings.IsSinglePlayer) return;
        store.DeleteUnusedAccounts(now);
        store.RewriteAccountKeyFile();
    }

    /// <summary>Limits by how much requests enlarge the database, whatever they contain. Established players are exempt as long as the disk has any
    /// space.</summary>
    void LimitGrowth(GameRequest gameRequest, long addedBytes, bool isBackup)
    {
        if (!store.HasMinimalSpace) throw new SqliteException("the disk is full", DiskFull);
        if (gameRequest.Address == "" || trustService.LevelOf(gameRequest.Player) == TrustService.Established)
            return;
        if (!growth.TryUse(gameRequest.Address, store.HasSpace ? DailyGrowth : DailyGrowthOnFullDisk, gameRequest.Now, (int)addedBytes))
            throw new BadHttpRequestException("too much data from one address", 429);
        int taken = growth.UsedBy(Newcomers);
        bool isGreedy = taken > DailyBackupsOfNewcomers / 2 && growth.UsedBy(gameRequest.Address) > (DailyBackupsOfNewcomers - taken) / ShareOfRest;
        if (!isBackup || store.HasSpace && !isGreedy && growth.TryUse(Newcomers, DailyBackupsOfNewcomers, gameRequest.Now, (int)addedBytes))
            return;
        var why = store.HasSpace ? "there were too many today" : "the disk is almost full";
        if (growth.TryUse("told", 1, gameRequest.Now)) rateLimiter.LogError($"Backups of newcomers are refused, because {why}. Everything else still works.");
        throw new BadHttpRequestException("no space for backups of newcomers", 507);
    }

    /// <summary>Runs a request in a transaction. If the disk is full or read-only, the result is "closed", and only reading requests succeed.</summary>
    GameResponse InTransaction(Func<GameResponse> work)
    {
        try { return store.InTransaction(work); }
        catch (SqliteException error) when (error.SqliteErrorCode is DiskFull or DiskError or ReadOnly)
        {
            rateLimiter.LogError($"Nothing can be written: {error.Message}");
            return ResultCode.Closed;
        }
        catch (SqliteException error) when (Store.IsDamage(error))
        {
            rateLimiter.LogError(error.Message);
            settings.DataDamaged();
            return ResultCode.Closed;
        }
    }
}
