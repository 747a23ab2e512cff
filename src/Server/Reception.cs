using System.Net;
using System.Text;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;
using Microsoft.Data.Sqlite;

namespace Krelo.Server;

/// <summary>Takes every request: refuses what is too large, too much or not allowed, and lets the others be answered one after another.</summary>
sealed class Reception
{
    const int ShortBody = 16 << 10, Piece = 16 << 10, LongBody = Packed.LongestGame * 5 / 4, MostFields = 64, DiskFull = 13, DiskError = 10, ReadOnly = 8;
    /// <summary>So much more may be kept for one address in a day: the first games of a thousand players, or their duels if the disk is almost full. Games of
    /// all newcomers together may take twice as much. When half of that is gone, each address may have a small part of what is left: so nobody takes it all.</summary>
    const int MostGrowth = 16 << 20, LeastGrowth = 64 << 10, GamesOfNewcomers = 32 << 20, FewOfMany = 8;
    const string Newcomers = "newcomers";
    /// <summary>What is said of a guest who is gone before his question ends, such as a game that was closed.</summary>
    const string HungUp = "Unexpected end of request content.";
    static readonly TimeSpan Patience = TimeSpan.FromMinutes(1);

    readonly Store store;
    readonly ServerSettings settings;
    readonly Secrets secrets;
    readonly RouteTable routes = new();
    volatile RouteTable play = new();
    readonly ServerClock clock;
    readonly Turnstile turnstile;
    readonly Signatures signatures;
    readonly Office office;
    readonly Doorman doorman;
    readonly Keys keys;
    Facts facts;
    readonly Tries growth = new(TimeSpan.FromDays(1));
    DateTime tidied;
    readonly bool isForThisMachine;
    readonly string? publicName;

    public Reception(Store store, Secrets secrets, ServerSettings settings, Facts facts)
    {
        (this.store, this.secrets, this.settings, this.facts) = (store, secrets, settings, facts);
        isForThisMachine = new Uri(settings.Address.Replace("*", "0.0.0.0").Replace("+", "0.0.0.0")).IsLoopback;
        publicName = Uri.TryCreate(settings.Public, UriKind.Absolute, out var address) ? address.Host : null;
        clock = new(store, settings);
        turnstile = new(settings.Say);
        signatures = new(secrets, store);
        keys = new(store);
        doorman = new(store, settings.IsForOne);
        office = new(store, clock, doorman, settings, turnstile);
        office.AddRoutes(routes);
        new Logbook(settings.Folder).AddRoutes(routes);
        store.InOneStep(() =>
        {
            if (!settings.IsForOne) store.KnowOwners();
            return 0;
        });
        office.Renewed += AddPlay;
        office.ReadFacts = ReadFacts;
        AddPlay();
    }

    /// <summary>Players find it at this address. Answers that one, and those before it.</summary>
    public string[] Open(string address) => store.InOneStep(() => keys.Open(address));

    /// <summary>False if they can't be read: then those that were read before go on.</summary>
    bool ReadFacts()
    {
        try
        {
            facts = Facts.Load(settings.Facts);
            return true;
        }
        catch (InvalidDataException error)
        {
            settings.Say($"{error.Message} Those that were read before go on.");
            return false;
        }
    }

    /// <summary>Everything that follows from the facts of the game and the seed of the neighbours.</summary>
    void AddPlay()
    {
        if (store.Setting("seed") == null) store.Set("seed", $"{settings.Luck.NextInt64()}");
        var dice = new Dice(ulong.Parse(store.Setting("seed")!));
        var (players, neighbours, play) = (new Players(store, keys, turnstile, doorman, facts, settings.IsForOne), new Neighbours(dice, facts), new RouteTable());
        var fame = new Fame(store, clock, players, doorman, neighbours, dice, facts);
        var friends = new Friends(store, players, neighbours, fame);
        fame.AddRoutes(play);
        friends.AddRoutes(play);
        new Duels(store, clock, players, doorman, neighbours, friends, office, facts, settings.Luck).AddRoutes(play);
        new Ladder(store, clock, players, doorman, neighbours, dice, facts).AddRoutes(play);
        new Boards(store, players, doorman, neighbours, facts, settings.Luck).AddRoutes(play);
        new Copies(store, players).AddRoutes(play);
        new GiftCodes(store, facts, players).AddRoutes(play);
        Pages.Beside(settings.Facts, facts)?.AddRoutes(play);
        this.play = play;
    }

    public async Task Receive(HttpContext context)
    {
        var (guest, from) = (GameServer.PlaceOf(context), AddressOf(context));
        guest.Stir(from);
        Answer answer;
        try { answer = await Reply(context, guest, from); }
        catch (Exception error) when (error is ConnectionResetException or BadHttpRequestException { Message: HungUp }) { return; }
        catch (BadHttpRequestException error) { answer = Refuse(context, error.StatusCode, error.Message); }
        catch (Exception error) when (error is InvalidDataException or IOException) { answer = Refuse(context, 400, error.Message); }
        catch (OperationCanceledException) when (context.RequestAborted.IsCancellationRequested) { return; }
        catch (OperationCanceledException) { answer = Refuse(context, 408, "it took too long"); }
        catch (Exception error)
        {
            turnstile.Complain($"{context.Request.Path} failed: {error}");
            answer = new("", 500);
        }
        context.Response.StatusCode = answer.Status;
        var body = answer.Data ?? Encoding.UTF8.GetBytes(answer.Text);
        if (body.Length == 0) return;
        context.Response.ContentType = answer.Type;
        if (answer.Data != null)
            (context.Response.Headers.ContentSecurityPolicy, context.Response.Headers.XContentTypeOptions) = ("default-src 'self'", "nosniff");
        context.Response.ContentLength = body.Length;
        using var text = guest.Take(answer.Data == null ? body.Length : 2 * Piece);  // a page itself is the same for all
        for (int at = 0; at < body.Length; at += Piece)    // whoever reads nothing holds one piece, and not all that he asked for
            await context.Response.Body.WriteAsync(body.AsMemory(at, Math.Min(Piece, body.Length - at)), context.RequestAborted);
    }

    Answer Refuse(HttpContext context, int status, string why)
    {
        turnstile.Say($"{status} for {context.Request.Method} {context.Request.Path}: {why}");
        return new("", status);
    }

    /// <summary>Where a request comes from. A proxy of one's own stands on the same machine, and names its guest last. If it names nobody, all who come
    /// through it are one. Whoever forgot to say that there is one still has his guests told apart.</summary>
    string AddressOf(HttpContext context)
    {
        var address = context.Connection.RemoteIpAddress ?? IPAddress.None;
        if (!IPAddress.IsLoopback(address)) return Crowd.HouseholdOf(address);
        return IPAddress.TryParse(context.Request.Headers["X-Forwarded-For"].ToString().Split(',')[^1].Trim(), out var guest) ? Crowd.HouseholdOf(guest)
            : publicName != null ? "proxy" : "";
    }

    bool IsOurs(string name) => name is "127.0.0.1" or "localhost" or "[::1]" || name.Equals(publicName, StringComparison.OrdinalIgnoreCase);

    /// <summary>What can be refused is refused before anything long is read.</summary>
    async Task<Answer> Reply(HttpContext context, Crowd.Place guest, string from)
    {
        var request = context.Request;
        if (request.Headers.ContainsKey("Origin") && !request.Path.StartsWithSegments("/pages")) return Refuse(context, 403, "a web page asks");
        if (isForThisMachine && !IsOurs(request.Host.Host)) return Refuse(context, 403, "it was meant for another host");
        if ((routes.Find(request.Method, request.Path) ?? play.Find(request.Method, request.Path)) is not { } route)
            return Refuse(context, 404, "there is no such route");

        bool isCopy = (route.Demand & Demand.LongBody) != 0;
        int most = isCopy ? LongBody : ShortBody;
        if (request.ContentLength > most) return Refuse(context, 413, "it is too long");
        context.Features.Get<IHttpMaxRequestBodySizeFeature>()!.MaxRequestBodySize = most;
        if (office.IsClosed && (route.Demand & Demand.ConsoleKey) == 0) return Code.Closed;
        Signatures.Seal? seal = null;
        if ((route.Demand & Demand.Signature) != 0 && (seal = signatures.Read(request.Headers, request.Path)) == null)
            return RefusePassword(context, "wrong signature");
        if (isCopy && !turnstile.LetCopyPass(from, Question.KeysIn(request.Headers)[0], clock.Now()))
            return Refuse(context, 429, "too many copies of one player");
        using var text = guest.Take(ShortBody + (request.ContentLength ?? (request.Headers.TransferEncoding.Count > 0 ? most : 0)));         // no question takes less
        using var patience = CancellationTokenSource.CreateLinkedTokenSource(context.RequestAborted);
        patience.CancelAfter(Patience);
        var question = await Read(context, route, from, most, seal != null, patience.Token);
        return await guest.InTurn(() => Reply(context, route, seal, question), patience.Token);
    }

    async Task<Question> Read(HttpContext context, Route route, string from, int most, bool isSigned, CancellationToken end)
    {
        var request = context.Request;
        IFormCollection? form = null;
        var body = "";
        if ((route.Demand & Demand.RawBody) != 0)
        {
            using var reader = new StreamReader(request.Body, Encoding.UTF8);
            body = await reader.ReadToEndAsync(end);
        }
        else if (request.HasFormContentType)
            try { form = await new FormFeature(request, new() { ValueLengthLimit = most, ValueCountLimit = MostFields }).ReadFormAsync(end); }
            catch (NotSupportedException error) { throw new InvalidDataException(error.Message); }          // letters that nobody writes any more
        bool isInvited = isSigned || form != null && Signatures.AreSame(form["pa"].ToString(), secrets.Password);
        return new(request.Path, form, request.Headers, body, clock.Now(), from, isInvited);
    }

    Answer RefusePassword(HttpContext context, string why)
    {
        Refuse(context, 200, why);
        return Code.WrongPassword;
    }

    Answer Reply(HttpContext context, Route route, Signatures.Seal? seal, Question question)
    {
        turnstile.Count();
        if ((route.Demand & Demand.ConsoleKey) != 0 && (secrets.ConsoleKey == "" || !Signatures.AreSame(question["pa"], secrets.ConsoleKey)) ||
            (route.Demand & Demand.Password) != 0 && !question.IsInvited) return RefusePassword(context, "wrong password");
        if (seal?.IsFor(question[route.SignedField]) == false) return RefusePassword(context, "signed for another text");
        if (clock.IsNoteDue(question.Now))
            InOneStep(() =>
            {
                clock.Note(question.Now);
                Tidy(question.Now);
                return Code.Good;
            });
        return InOneStep(() =>
        {
            if (seal != null && signatures.Heard(seal.Value.Signature) is { } before) return before;
            var (changes, length) = (store.Changes, store.Length);
            var answer = route.Reply(question);
            // what was only read may be asked again
            if (seal != null && store.Changes > changes) signatures.Remember(seal.Value.Signature, answer, question.Now);
            if (store.Length - length is > 0 and var more) Grow(question, more, isCopy: (route.Demand & Demand.LongBody) != 0);
            return answer;
        });
    }

    /// <summary>Never by a clock that may be wrong.</summary>
    void Tidy(DateTime now)
    {
        if (!clock.IsTrusted) return;
        if (!settings.IsForOne) store.MakeRoom(now);
        if ((now - tidied).Duration() < TimeSpan.FromDays(1)) return;
        tidied = now;
        store.ForgetOld(clock.WeekOf(now).Number, clock.SeasonOf(now).Number);
        if (settings.IsForOne) return;
        store.ShortenOwners();
        office.LookAtLeaders(now);
    }

    /// <summary>Whoever makes the data grow is counted by that, whatever he sends: so nobody fills the disk, and its last room is never taken. Whatever
    /// newcomers do, there is room for the games of those who are known.</summary>
    void Grow(Question question, long more, bool isCopy)
    {
        if (!store.HasAnyRoom) throw new SqliteException("the disk is full", DiskFull);
        if (question.From == "" || doorman.TrustIn(question.Player) == Doorman.Known) return;
        if (!growth.LetPass(question.From, store.HasRoom ? MostGrowth : LeastGrowth, question.Now, (int)more))
            throw new BadHttpRequestException("too much of one address", 429);
        int taken = growth.Of(Newcomers);
        bool isGreedy = taken > GamesOfNewcomers / 2 && growth.Of(question.From) > (GamesOfNewcomers - taken) / FewOfMany;
        if (!isCopy || store.HasRoom && !isGreedy && growth.LetPass(Newcomers, GamesOfNewcomers, question.Now, (int)more)) return;
        var why = store.HasRoom ? "there were too many today" : "the disk is almost full";
        if (growth.LetPass("told", 1, question.Now)) turnstile.Complain($"Copies of newcomers' games are refused, for {why}. All else goes on.");
        throw new BadHttpRequestException("no room for games of newcomers", 507);
    }

    /// <summary>On a full disk, whoever wants to know something is still answered.</summary>
    Answer InOneStep(Func<Answer> work)
    {
        try { return store.InOneStep(work); }
        catch (SqliteException error) when (error.SqliteErrorCode is DiskFull or DiskError or ReadOnly)
        {
            turnstile.Complain($"Nothing can be written: {error.Message}");
            return Code.Closed;
        }
    }
}
