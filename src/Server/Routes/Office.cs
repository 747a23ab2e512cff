namespace Krelo.Server;

/// <summary>What everybody may know: the time, the week, the versions. And the console, which sets them.</summary>
sealed class Office
{
    readonly Store store;
    readonly ServerClock clock;
    readonly ServerSettings settings;

    public Office(Store store, ServerClock clock, ServerSettings settings)
    {
        (this.store, this.clock, this.settings) = (store, clock, settings);
        IsClosed = store.Setting("closed") != null;
    }

    /// <summary>Only the console is answered.</summary>
    public bool IsClosed { get; private set; }

    public void AddRoutes(RouteTable routes)
    {
        routes.Get("/pvp/time", ask => Answer.Of(new { er = Code.Good, ti = ServerClock.Write(ask.Now) }));
        routes.Get("/pvp/get_time_arena", ask =>
        {
            var week = clock.WeekOf(ask.Now);
            return Answer.Of(new { er = Code.Good, ts = ServerClock.Write(week.Start), te = ServerClock.Write(week.End), ti = ServerClock.Write(ask.Now) });
        });
        routes.Get("/pvp/get_session", ask => Answer.Of(new { er = Code.Good, ss = clock.WeekOf(ask.Now).Number }));
        routes.Post("/ranking/getVersion", ask => Answer.Of(new
        {
            er = Code.Good,
            fv = int.Parse(store.Setting($"forced_version_{ask.Whole("pf")}") ?? "0"),
            cv = int.Parse(store.Setting($"current_version_{ask.Whole("pf")}") ?? "0"),
        }));
    }
}
