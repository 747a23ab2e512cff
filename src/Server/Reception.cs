using System.Text;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;
using Microsoft.Data.Sqlite;

namespace Krelo.Server;

/// <summary>Takes every request: refuses what is too large, too much or not allowed, and lets the others be answered one after another.</summary>
sealed class Reception
{
    const int ShortBody = 64 << 10, LongBody = 12 << 20, DiskFull = 13, DiskError = 10, ReadOnly = 8;

    readonly Store store;
    readonly ServerSettings settings;
    readonly Secrets secrets;
    readonly RouteTable routes = new();
    volatile RouteTable play = new();
    readonly ServerClock clock;
    readonly Turnstile turnstile;
    readonly Signatures signatures;
    readonly Office office;
    readonly bool isForThisMachine;

    public Reception(Store store, Secrets secrets, ServerSettings settings)
    {
        (this.store, this.secrets, this.settings) = (store, secrets, settings);
        isForThisMachine = new Uri(settings.Address.Replace("*", "0.0.0.0").Replace("+", "0.0.0.0")).IsLoopback;
        clock = new(store, settings);
        turnstile = new(settings.Say);
        signatures = new(secrets, store);
        office = new(store, clock, settings, turnstile);
        office.AddRoutes(routes);
        new Logbook(settings.Folder).AddRoutes(routes);
        store.InOneStep(() =>
        {
            store.ForgetOld(clock.WeekOf(clock.Now()).Number, clock.SeasonOf(clock.Now()).Number);
            return 0;
        });
        office.Renewed += AddPlay;
        AddPlay();
    }

    /// <summary>Everything that follows from the facts of the game and the seed of the neighbours.</summary>
    void AddPlay()
    {
        if (store.Setting("seed") == null) store.Set("seed", $"{Random.Shared.NextInt64()}");
        var facts = Facts.Load(settings.Facts, settings.Say);
        var dice = new Dice(ulong.Parse(store.Setting("seed")!));
        var (players, neighbours, play) = (new Players(store), new Neighbours(dice, facts), new RouteTable());
        new Duels(store, clock, players, neighbours, office, facts).AddRoutes(play);
        new Ladder(store, clock, players, neighbours, dice, facts).AddRoutes(play);
        new Boards(store, players, neighbours, facts).AddRoutes(play);
        new Copies(store, players).AddRoutes(play);
        new GiftCodes(store, facts, players).AddRoutes(play);
        this.play = play;
    }

    public async Task Receive(HttpContext context)
    {
        Answer answer;
        try { answer = await Reply(context); }
        catch (BadHttpRequestException error) { answer = Refuse(context, error.StatusCode, error.Message); }
        catch (Exception error) when (error is InvalidDataException or IOException) { answer = Refuse(context, 400, error.Message); }
        catch (OperationCanceledException) { return; }     // whoever asked is gone
        catch (Exception error)
        {
            settings.Say($"{context.Request.Path} failed: {error}");
            answer = new("", 500);
        }
        context.Response.StatusCode = answer.Status;
        if (answer.Text == "") return;
        var body = Encoding.UTF8.GetBytes(answer.Text);
        context.Response.ContentType = "application/json; charset=utf-8";
        context.Response.ContentLength = body.Length;
        await context.Response.Body.WriteAsync(body, context.RequestAborted);
    }

    Answer Refuse(HttpContext context, int status, string why)
    {
        turnstile.Say($"{status} for {context.Request.Method} {context.Request.Path}: {why}");
        return new("", status);
    }

    async Task<Answer> Reply(HttpContext context)
    {
        var request = context.Request;
        if (request.Headers.ContainsKey("Origin")) return Refuse(context, 403, "a web page asks");
        if (isForThisMachine && request.Host.Host is not ("127.0.0.1" or "localhost" or "[::1]")) return Refuse(context, 403, "it was meant for another host");
        if (!turnstile.LetPass(context.Connection.RemoteIpAddress)) return Refuse(context, 429, "too many at once");
        if ((routes.Find(request.Method, request.Path) ?? play.Find(request.Method, request.Path)) is not { } route) return Refuse(context, 404, "there is no such route");

        int most = (route.Demand & Demand.LongBody) != 0 ? LongBody : ShortBody;
        if (request.ContentLength > most) return Refuse(context, 413, "it is too long");
        context.Features.Get<IHttpMaxRequestBodySizeFeature>()!.MaxRequestBodySize = most;
        IFormCollection? form = null;
        var body = "";
        if ((route.Demand & Demand.RawBody) != 0)
        {
            using var reader = new StreamReader(request.Body, Encoding.UTF8);
            body = await reader.ReadToEndAsync(context.RequestAborted);
        }
        else if (request.HasFormContentType)
            form = await new FormFeature(request, new() { ValueLengthLimit = most, ValueCountLimit = 64 }).ReadFormAsync(context.RequestAborted);
        var question = new Question(request.Path, form, request.Headers, body, clock.Now());
        if (question["id"] is { Length: > 0 } id && !turnstile.LetPass(id)) return Refuse(context, 429, "too many of one player");
        return Reply(context, route, question);
    }

    Answer Reply(HttpContext context, Route route, Question question)
    {
        bool isConsole = (route.Demand & Demand.ConsoleKey) != 0;
        if (office.IsClosed && !isConsole) return Code.Closed;
        if (isConsole && (secrets.ConsoleKey == "" || !Signatures.AreSame(question["pa"], secrets.ConsoleKey)) ||
            (route.Demand & Demand.Password) != 0 && !Signatures.AreSame(question["pa"], secrets.Password))
        {
            Refuse(context, 200, "wrong password");
            return Code.WrongPassword;
        }
        string? signature = null;
        if ((route.Demand & Demand.Signature) != 0 && !signatures.IsGood(question, question[route.SignedField], out signature))
        {
            Refuse(context, 200, "wrong signature");
            return Code.WrongPassword;
        }
        try
        {
            return store.InOneStep(() =>
            {
                clock.Note(question.Now);
                if (signature == null) return route.Reply(question);
                if (signatures.Heard(signature) is { } before) return before;
                var answer = route.Reply(question);
                signatures.Remember(signature, answer, question.Now);
                return answer;
            });
        }
        catch (SqliteException error) when (error.SqliteErrorCode is DiskFull or DiskError or ReadOnly)
        {
            turnstile.Say($"Nothing can be written: {error.Message}");
            return Code.Closed;
        }
    }
}
