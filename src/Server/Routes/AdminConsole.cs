/*
 * Answers public questions about times, weeks, seasons and versions, and lets the holder of the
 * console key change settings, bans and the calendar or reload the game's data. RequestHandler
 * calls AddRoutes once and asks IsClosed before it reads a request's body. Handlers run inside the
 * transaction that RequestHandler opens around each route. Most switches are settings read from
 * the store for each answer, while IsClosed is also held in memory. Raising Reloaded makes
 * RequestHandler build the game's routes anew, so it comes after the changes they depend on.
 */
using System.Globalization;

namespace Krelo.Server;

/// <summary>Public server information, such as time and versions, and the admin console that changes it.</summary>
sealed class AdminConsole
{
    /// <summary>
    /// Applies to each of the two queries in Leaders separately, so up to 100 ids are gathered
    /// before heroes of one account are merged.
    /// </summary>
    const int MaxLeaders = 50;

    readonly Store store;
    readonly ServerClock clock;
    readonly TrustService trustService;
    readonly ServerSettings settings;
    readonly RateLimiter rateLimiter;

    public AdminConsole(Store store, ServerClock clock, TrustService trustService, ServerSettings settings, RateLimiter rateLimiter)
    {
        this.store = store;
        this.clock = clock;
        this.trustService = trustService;
        this.settings = settings;
        this.rateLimiter = rateLimiter;
        // The mere presence of the setting means closed, so a closed server stays closed after a
        // restart.
        IsClosed = store.Setting("closed") != null;
    }

    /// <summary>Only the console is available.</summary>
    public bool IsClosed { get; private set; }

    /// <summary>Raised after the game's data were reloaded or all results deleted.</summary>
    public event Action? Reloaded;
    /// <summary>Reloads the game's data. Returns false if that fails.</summary>
    public Func<bool> ReloadGameData { get; set; } = () => true;

    /// <summary>
    /// A missing or unreadable setting counts as 0.
    /// </summary>
    int Number(string name) => int.TryParse(store.Setting(name), CultureInfo.InvariantCulture, out int value) ? value : 0;

    /// <summary>
    /// Packs a version into one number: 1.4.2 becomes 10402, and 1.4, whose Build is -1, becomes
    /// 10400. With a forced version of 10402, the first passes and the second is too old. Without
    /// that setting the limit is 0, so no version is too old, nor is a text that can't be parsed.
    /// Minor and build must stay below 100, or they run into the next part.
    /// </summary>
    public bool IsTooOld(string version, int platform) =>
        Version.TryParse(version, out var parts) && parts.Major * 10000 + parts.Minor * 100 + Math.Max(parts.Build, 0) < Number($"forced_version_{platform}");

    /// <summary>
    /// The routes added here directly carry no options, so they need no key but answer "closed"
    /// while IsClosed is set.
    /// </summary>
    public void AddRoutes(RouteTable routes)
    {
        routes.Get("/pvp/time", request => GameResponse.Of(new { er = ResultCode.Success, ti = ServerClock.Write(request.Now) }));
        routes.Get("/pvp/get_time_arena", request => Times(clock.WeekOf(request.Now), request.Now));
        routes.Get("/ladder/get_time_ladder", request => Times(clock.SeasonOf(request.Now), request.Now));
        routes.Get("/pvp/get_session", request => GameResponse.Of(new { er = ResultCode.Success, ss = clock.WeekOf(request.Now).Number }));
        routes.Get("/pvp/get_rewarded", _ => GameResponse.Of(new { er = ResultCode.Success, rw = store.Setting("rewarded") ?? "" }));
        routes.Get("/pvp/get_lock_ios", _ => GameResponse.Of(new { er = ResultCode.Success, lo = store.Setting("offers_hidden") == null }));
        routes.Get("/pvp/get_version", _ => GameResponse.Of(new { er = ResultCode.Success, ve = store.Setting("version") ?? "" }));
        routes.Post("/ranking/getVersion", request =>
            GameResponse.Of(new { er = ResultCode.Success, fv = Number($"forced_version_{request.Int("pf")}"),
                cv = Number($"current_version_{request.Int("pf")}") }));
        AddConsole(routes);
    }

    static GameResponse Times(Week week, DateTime now) => GameResponse.Of(new
    {
        er = ResultCode.Success, ts = ServerClock.Write(week.Start), te = ServerClock.Write(week.End), ti = ServerClock.Write(now), ss = week.Number,
    });

    // ---- admin console

    void AddConsole(RouteTable routes)
    {
        // The option does two things in RequestHandler: it demands the console key, and it lets
        // the route through while the server is closed. A console route added without this helper
        // would lose both.
        void Add(string path, Func<GameRequest, GameResponse> reply) => routes.Post(path, reply, RouteOptions.ConsoleKey);

        foreach (var (path, name) in new[] { ("/pvp/update_version", "version"), ("/pvp/update_version_ios", "version_ios") })
            Add(path, request =>
            {
                // Version needs at least two parts, so "1.5" is stored and "5" is refused.
                if (!Version.TryParse(request["ve"], out _)) return ResultCode.Invalid;
                store.Set(name, request["ve"]);
                return GameResponse.Of(new { er = ResultCode.Success, ve = request["ve"] });
            });
        Add("/ranking/updateVersion", request =>
        {
            store.Set($"current_version_{request.Int("pf")}", $"{request.Int("cv")}");
            // Must be packed as IsTooOld computes it, such as 10402 for 1.4.2.
            store.Set($"forced_version_{request.Int("pf")}", $"{request.Int("fv")}");
            return ResultCode.ConsoleSuccess;
        });
        Add("/pvp/update_session", request =>
        {
            if (ServerClock.Read(request["ti"]) is not { } day || request.Int("ns") < 1) return ResultCode.Invalid;
            clock.SetNumber(day, request.Int("ns"));
            return ResultCode.Success;
        });
        Add("/pvp/set_time_arena", request =>
        {
            // The start may lie in the past, but the end must come after both the start and the
            // present moment.
            if (ServerClock.Read(request["ts"]) is not { } start || ServerClock.Read(request["te"]) is not { } end || end <= start || end <= request.Now)
                return ResultCode.Invalid;
            clock.SetWeek(start, end);
            return ResultCode.Success;
        });
        Add("/pvp/update_rewarded", request => Set("rewarded", request["rw"]));
        // Stored inverted: a true "lo" deletes the setting, and get_lock_ios reports true when it
        // is absent. True is therefore also the answer before anyone has set it.
        Add("/pvp/set_lock_ios", request => Set("offers_hidden", request.Bool("lo") ? null : "1"));
        Add("/pvp/lock_server", request =>
        {
            // The field takes effect from the next request on, and the setting keeps the state for
            // the next start.
            IsClosed = request.Bool("lock");
            return Set("closed", IsClosed ? "1" : null);
        });
        Add("/pvp/who",
            request => GameResponse.Of(new { er = ResultCode.Success, dt = request["id"] == "" ? Leaders(request.Now) : FindPlayers(request["id"]) }));
        // Anything but true or false is refused, so a missing or mistyped "ch" doesn't lift a ban.
        Add("/pvp/set_ban", request =>
            bool.TryParse(request["ch"], out bool isBanned) ? Ban(request["id"], isBanned, request.Now, request.Bool("games")) : ResultCode.Invalid);
        Add("/pvp/unban", request => Ban(request["id"], isBanned: false, request.Now));
        Add("/pvp/unlock_giftcode", request => OneChanged(store.Execute($"update player set gift_pass=gift_pass+1 where id={request["id"]}")));
        // The new data must be loaded before Reloaded is raised, because the rebuilt routes take
        // whatever data RequestHandler holds then. If loading fails, the event is not raised and
        // the present routes stay.
        Add("/pvp/update_config_fromdb", _ => ReloadGameData() ? Reload(ResultCode.Success) : ResultCode.Invalid);
        Add("/ranking/forceUpdateRanking", _ => ReloadGameData() ? Reload(ResultCode.ConsoleSuccess) : ResultCode.Invalid);
        Add("/pvp/reset_db", request =>
        {
            // Deletion comes first, so that the routes are rebuilt on the emptied store.
            store.DeletePlay(request.Now);
            return Reload(ResultCode.Success);
        });
        Add("/pvp/write_log_file", _ =>
        {
            settings.Log(rateLimiter.Summary());
            return ResultCode.Success;
        });
    }

    /// <summary>A player as the console shows him, with the names of all his heroes.</summary>
    sealed record PlayerInfo(string id, string na, int lv, long days, string seen, bool banned);

    /// <summary>All players whom an id or a name may mean, including names that only look the same.</summary>
    List<PlayerInfo> FindPlayers(string word)
    {
        // A word that is an id is used directly, without a search by name. Otherwise each name is
        // compared by its shape here rather than in SQL; rows that differ yield null, which OfType
        // drops.
        var shape = Players.ShapeOf(word);
        return PlayersOf(Players.IsId(word) ? [word]
            : store.Query($"select id, name from player where name<>'' union select id, name from board where id<'n'", row =>
                Players.ShapeOf(row.GetString(1)) == shape ? row.GetString(0) : null).OfType<string>());
    }

    /// <summary>
    /// Heroes are first reduced to distinct accounts, so two heroes of one account give one entry.
    /// The join also takes in players whose account has a "b" in front. A player's empty name is
    /// replaced by the one on the boards. Thanks to the left joins, an account without players
    /// still gives an entry, with level 0, while an unknown account gives none; Ban relies on that.
    /// </summary>
    List<PlayerInfo> PlayersOf(IEnumerable<string> heroes) => [.. heroes.Select(Players.AccountNumber).Distinct().SelectMany(person => store.Query($"""
        select a.days, a.banned, coalesce(group_concat(distinct coalesce(nullif(p.name, ''), b.name)), ''), coalesce(max(p.level), 0), coalesce(max(p.seen), '')
        from account a left join player p on p.account in (a.id, 'b' || a.id) left join board b on b.id=p.id where a.id={person} group by a.id
        """, row => new PlayerInfo(person + "0", row.GetString(2), row.GetInt32(3), row.GetInt64(0), row.GetString(4), row.GetBoolean(1))))];

    /// <summary>The leaders of this week and the players who lead most boards.</summary>
    List<PlayerInfo> Leaders(DateTime now) => PlayersOf(
    [
        .. store.Query($"select id from week where number={clock.WeekOf(now).Number} and trust={TrustService.Established} and duels>0 order by points desc limit {MaxLeaders}", row => row.GetString(0)),
        .. store.Query($"""
            select max(id) from board b where trust={TrustService.Established} and id<'n' and not exists
                (select * from board o where o.kind=b.kind and o.key=b.key and o.trust=b.trust and o.id<'n' and o.points>b.points)
            group by substr(ltrim(id, 'b'), 1, 12) order by count(*) desc limit {MaxLeaders}
            """, row => row.GetString(0)),
    ]);

    /// <summary>Bans or unbans players by their ids, separated by commas, and names them in the response. An unknown id changes nothing.</summary>
    /// <param name="withGames">Also deletes their backups.</param>
    GameResponse Ban(string ids, bool isBanned, DateTime now, bool withGames = false)
    {
        var heroes = ids.Split(',');
        // All ids are checked before anything changes, so one unknown id rejects the whole list.
        if (heroes.Any(id => !Players.IsId(id) || PlayersOf([id]) is [])) return ResultCode.Unknown;
        foreach (var person in heroes.Select(Players.AccountNumber))
        {
            trustService.SetBanned(person, isBanned, now);
            if (withGames) store.Execute($"delete from copy where account in ({person}, {Players.AccountInPaidEdition(person)})");
            store.SaveAccountKey(person);
        }
        // Bans raise the event too, once after the loop, so the game's routes are rebuilt with all
        // the new bans in the store.
        Reloaded?.Invoke();
        return GameResponse.Of(new { er = ResultCode.Success, dt = PlayersOf(heroes) });
    }

    /// <summary>
    /// Null deletes the row instead of storing an empty text, because switches such as "closed" are
    /// tested only for being present.
    /// </summary>
    GameResponse Set(string name, string? value)
    {
        if (value == null) store.Execute($"delete from setting where name={name}");
        else store.Set(name, value);
        return ResultCode.Success;
    }

    static GameResponse OneChanged(int rows) => rows > 0 ? ResultCode.Success : ResultCode.Unknown;

    /// <summary>
    /// The caller chooses the code, since forceUpdateRanking reports success with a different one
    /// than the other reloads.
    /// </summary>
    GameResponse Reload(int code)
    {
        Reloaded?.Invoke();
        return code;
    }
}
