using System.Globalization;

namespace Krelo.Server;

/// <summary>What everybody may know: the time, the week, the versions. And the console, which sets them.</summary>
sealed class Office
{
    readonly Store store;
    readonly ServerClock clock;
    readonly Doorman doorman;
    readonly ServerSettings settings;
    readonly Turnstile turnstile;

    public Office(Store store, ServerClock clock, Doorman doorman, ServerSettings settings, Turnstile turnstile)
    {
        (this.store, this.clock, this.doorman, this.settings, this.turnstile) = (store, clock, doorman, settings, turnstile);
        IsClosed = store.Setting("closed") != null;
    }

    /// <summary>Only the console is answered.</summary>
    public bool IsClosed { get; private set; }

    /// <summary>The facts of the game changed, or the data were thrown away.</summary>
    public event Action? Renewed;
    /// <summary>Reads the facts of the game again, if they can be read.</summary>
    public Func<bool> ReadFacts { get; set; } = () => true;

    int Number(string name) => int.TryParse(store.Setting(name), CultureInfo.InvariantCulture, out int value) ? value : 0;

    public bool IsTooOld(string version, int platform) =>
        Version.TryParse(version, out var parts) && parts.Major * 10000 + parts.Minor * 100 + Math.Max(parts.Build, 0) < Number($"forced_version_{platform}");

    public void AddRoutes(RouteTable routes)
    {
        routes.Get("/pvp/time", ask => Answer.Of(new { er = Code.Good, ti = ServerClock.Write(ask.Now) }));
        routes.Get("/pvp/get_time_arena", ask => Times(clock.WeekOf(ask.Now), ask.Now));
        routes.Get("/ladder/get_time_ladder", ask => Times(clock.SeasonOf(ask.Now), ask.Now));
        routes.Get("/pvp/get_session", ask => Answer.Of(new { er = Code.Good, ss = clock.WeekOf(ask.Now).Number }));
        routes.Get("/pvp/get_rewarded", _ => Answer.Of(new { er = Code.Good, rw = store.Setting("rewarded") ?? "" }));
        routes.Get("/pvp/get_lock_ios", _ => Answer.Of(new { er = Code.Good, lo = store.Setting("offers_hidden") == null }));
        routes.Get("/pvp/get_version", _ => Answer.Of(new { er = Code.Good, ve = store.Setting("version") ?? "" }));
        routes.Post("/ranking/getVersion", ask =>
            Answer.Of(new { er = Code.Good, fv = Number($"forced_version_{ask.Whole("pf")}"), cv = Number($"current_version_{ask.Whole("pf")}") }));
        AddConsole(routes);
    }

    static Answer Times(Week week, DateTime now) => Answer.Of(new
    {
        er = Code.Good, ts = ServerClock.Write(week.Start), te = ServerClock.Write(week.End), ti = ServerClock.Write(now), ss = week.Number,
    });

    // ---- the console

    void AddConsole(RouteTable routes)
    {
        void Add(string path, Func<Question, Answer> reply) => routes.Post(path, reply, Demand.ConsoleKey);

        foreach (var (path, name) in new[] { ("/pvp/update_version", "version"), ("/pvp/update_version_ios", "version_ios") })
            Add(path, ask =>
            {
                if (!Version.TryParse(ask["ve"], out _)) return Code.Bad;
                store.Set(name, ask["ve"]);
                return Answer.Of(new { er = Code.Good, ve = ask["ve"] });
            });
        Add("/ranking/updateVersion", ask =>
        {
            store.Set($"current_version_{ask.Whole("pf")}", $"{ask.Whole("cv")}");
            store.Set($"forced_version_{ask.Whole("pf")}", $"{ask.Whole("fv")}");
            return Code.ConsoleGood;
        });
        Add("/pvp/update_session", ask =>
        {
            if (ServerClock.Read(ask["ti"]) is not { } day || ask.Whole("ns") < 1) return Code.Bad;
            clock.SetNumber(day, ask.Whole("ns"));
            return Code.Good;
        });
        Add("/pvp/set_time_arena", ask =>
        {
            if (ServerClock.Read(ask["ts"]) is not { } start || ServerClock.Read(ask["te"]) is not { } end || end <= start || end <= ask.Now) return Code.Bad;
            clock.SetWeek(start, end);
            return Code.Good;
        });
        Add("/pvp/update_rewarded", ask => Set("rewarded", ask["rw"]));
        Add("/pvp/set_lock_ios", ask => Set("offers_hidden", ask.Flag("lo") ? null : "1"));
        Add("/pvp/lock_server", ask =>
        {
            IsClosed = ask.Flag("lock");
            return Set("closed", IsClosed ? "1" : null);
        });
        Add("/pvp/who", ask => Answer.Of(new { er = Code.Good, dt = Who(ask["id"]) }));
        Add("/pvp/set_ban", ask => Ban(ask["id"], ask.Flag("ch"), ask.Flag("games")));
        Add("/pvp/unban", ask => Ban(ask["id"], false));
        Add("/pvp/unlock_giftcode", ask => OneChanged(store.Do($"update player set gift_pass=gift_pass+1 where id={ask["id"]}")));
        Add("/pvp/update_config_fromdb", _ => ReadFacts() ? Renew(Code.Good) : Code.Bad);
        Add("/ranking/forceUpdateRanking", _ => ReadFacts() ? Renew(Code.ConsoleGood) : Code.Bad);
        Add("/pvp/reset_db", ask =>
        {
            store.ForgetPlay(ask.Now);
            return Renew(Code.Good);
        });
        Add("/pvp/write_log_file", _ =>
        {
            settings.Say(turnstile.Report());
            return Code.Good;
        });
    }

    /// <summary>Somebody as the console shows him.</summary>
    sealed record Person(string id, string na, int lv, long days, string seen, bool banned);

    /// <summary>Everybody whom a word may mean: the number of one of his heroes, or the name that a list shows, also in letters that only look like
    /// it.</summary>
    List<Person> Who(string word)
    {
        var key = Players.KeyOf(word);
        var heroes = Players.IsId(word) ? [word] : store.All($"select id, name from player where name<>'' union select id, name from board where id<'n'", row =>
            (Id: row.GetString(0), Name: row.GetString(1))).Where(hero => Players.KeyOf(hero.Name) == key).Select(hero => hero.Id);
        return [.. heroes.Select(Players.PersonOf).Distinct().SelectMany(person => store.All($"""
            select a.days, a.banned, coalesce(group_concat(nullif(p.name, ''), ', '), ''), coalesce(max(p.level), 0), coalesce(max(p.seen), '')
            from account a left join player p on p.account in (a.id, 'b' || a.id) where a.id={person} group by a.id
            """, row => new Person(person + "0", row.GetString(2), row.GetInt32(3), row.GetInt64(0), row.GetString(4), row.GetBoolean(1))))];
    }

    /// <summary>Ends somebody with one word: nobody meets him any more, or sees what he did. His own game stays, with its copies, unless their room is wanted.
    /// For a month he can be let in again, by the number that is answered. Where a word may mean several, nobody goes, and the answer tells who they
    /// are.</summary>
    Answer Ban(string word, bool isBanned, bool withGames = false)
    {
        var meant = Who(word);
        if (meant.Count > 1) meant.RemoveAll(who => who.banned == isBanned);
        if (meant is not [var who]) return Answer.Of(new { er = Code.Unknown, dt = meant });
        var person = Players.PersonOf(who.id);
        doorman.Ban(person, isBanned);
        if (withGames) store.Do($"delete from copy where account in ({person}, {"b" + person})");
        store.NoteOwner(person);
        Renewed?.Invoke();
        return Answer.Of(new { er = Code.Good, who.id });
    }

    Answer Set(string name, string? value)
    {
        if (value == null) store.Do($"delete from setting where name={name}");
        else store.Set(name, value);
        return Code.Good;
    }

    static Answer OneChanged(int rows) => rows > 0 ? Code.Good : Code.Unknown;

    Answer Renew(int code)
    {
        Renewed?.Invoke();
        return code;
    }
}
