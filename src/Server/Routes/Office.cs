using System.Globalization;

namespace Krelo.Server;

/// <summary>What everybody may know: the time, the week, the versions. And the console, which sets them.</summary>
sealed class Office
{
    /// <summary>So many who lead are looked at. Fewer than so many days are few, and so many who came on no more than that may be one.</summary>
    const int Leading = 50, FewDays = 10, Suspicious = 5;
    static readonly TimeSpan Youth = TimeSpan.FromDays(30);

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
        Add("/pvp/who", ask => Answer.Of(new { er = Code.Good, dt = ask["id"] == "" ? Leaders(ask.Now) : Who(ask["id"]) }));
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
        return People(Players.IsId(word) ? [word] : store.All($"select id, name from player where name<>'' union select id, name from board where id<'n'", row =>
            (Id: row.GetString(0), Name: row.GetString(1))).Where(hero => Players.KeyOf(hero.Name) == key).Select(hero => hero.Id));
    }

    List<Person> People(IEnumerable<string> heroes) => [.. heroes.Select(Players.PersonOf).Distinct().SelectMany(person => store.All($"""
        select a.days, a.banned, coalesce(group_concat(nullif(p.name, ''), ', '), ''), coalesce(max(p.level), 0), coalesce(max(p.seen), '')
        from account a left join player p on p.account in (a.id, 'b' || a.id) where a.id={person} group by a.id
        """, row => new Person(person + "0", row.GetString(2), row.GetInt32(3), row.GetInt64(0), row.GetString(4), row.GetBoolean(1))))];

    /// <summary>Whose places others would like to have: those of the first of this week, and of whoever is first on most boards.</summary>
    List<Person> Leaders(DateTime now) => People(
    [
        .. store.All($"select id from week where number={clock.WeekOf(now).Number} and trust={Doorman.Known} and duels>0 order by points desc limit {Leading}", row => row.GetString(0)),
        .. store.All($"""
            select max(id) from board b where trust={Doorman.Known} and id<'n' and not exists
                (select * from board o where o.kind=b.kind and o.key=b.key and o.trust=b.trust and o.id<'n' and o.points>b.points)
            group by substr(ltrim(id, 'b'), 1, 12) order by count(*) desc limit {Leading}
            """, row => row.GetString(0)),
    ]);

    /// <summary>Somebody patient comes with a dozen accounts until they are known, and then they lead. Whoever runs the server reads of it, and how to end them all;
    /// on a young one nobody has been here for long.</summary>
    public void LookAtLeaders(DateTime now)
    {
        if (now - clock.FirstWeek < Youth) return;
        var all = Leaders(now);
        var young = all.FindAll(who => who.days < FewDays);
        if (young.Count < Suspicious) return;
        var names = string.Join(", ", young.Select(who => who.na == "" ? who.id : who.na));
        settings.Say($"Of {all.Count} who lead this week or a board, {young.Count} have been here on fewer than {FewDays} days: {names}. If they are one, this ends them all: ask /pvp/set_ban -d ch=true -d id={string.Join(',', young.Select(who => who.id))}");
    }

    /// <summary>Ends somebody with one word, or several with their numbers: nobody meets them any more, or sees what they did. Their own games stay, with the copies,
    /// unless their room is wanted. For a month they can be let in again, by the numbers that are answered. Where a word may mean several, nobody goes, and
    /// the answer tells who they are.</summary>
    Answer Ban(string words, bool isBanned, bool withGames = false)
    {
        var meant = words.Split(',').Select(word => Who(word.Trim())).ToList();
        foreach (var several in meant.Where(several => several.Count > 1)) several.RemoveAll(who => who.banned == isBanned);
        if (meant.Exists(who => who.Count != 1)) return Answer.Of(new { er = Code.Unknown, dt = meant.SelectMany(who => who) });
        foreach (var person in meant.Select(who => Players.PersonOf(who[0].id)))
        {
            doorman.Ban(person, isBanned);
            if (withGames) store.Do($"delete from copy where account in ({person}, {"b" + person})");
            store.NoteOwner(person);
        }
        Renewed?.Invoke();
        return Answer.Of(new { er = Code.Good, id = string.Join(',', meant.Select(who => who[0].id)) });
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
