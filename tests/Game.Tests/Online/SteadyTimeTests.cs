/*
 * Drives SteadyTime with a clock and a running time that are set by hand, and checks how its time
 * follows a clock that jumps. RunFor moves both on by a minute at a time; a test makes the clock
 * jump by setting it alone, so that the two disagree. Restart hands the State of the old object to
 * a new one, as a restarted program would. The last tests put ServerClock and a whole GameServer
 * through wrong clocks too, the latter with a folder as its memory.
 */
using Krelo.Server;

namespace Krelo.Tests.Online;

/// <summary>Time with a wrong clock, for instance on machines without a battery, whose clock starts in 2015.</summary>
public class SteadyTimeTests
{
    static readonly DateTime noon = new(2027, 6, 2, 12, 0, 0);

    DateTime clock = noon;
    /// <summary>
    /// How long the machine has been running. Restart leaves it alone, so a test that wants a
    /// restarted machine sets it back itself.
    /// </summary>
    TimeSpan running = TimeSpan.FromDays(40);
    readonly List<string> log = [];
    SteadyTime time;

    public SteadyTimeTests() => time = Start("");

    SteadyTime Start(string memory) => new(() => clock, () => running, log.Add) { State = memory };

    void Restart() => time = Start(time.State);

    /// <summary>Runs for some hours and checks that time goes on steadily.</summary>
    DateTime RunFor(double hours)
    {
        // Time may run slower than the clock, down to 50 seconds a minute, but a jump in either
        // direction fails here. Where a jump is expected, tests therefore move clock and running
        // by hand.
        var before = time.Now();
        for (int minute = 0; minute < hours * 60; minute++)
        {
            clock = clock.AddMinutes(1);
            running += TimeSpan.FromMinutes(1);
            var now = time.Now();
            Assert.InRange(now - before, TimeSpan.FromSeconds(50), TimeSpan.FromSeconds(60));
            before = now;
        }
        return before;
    }

    [Theory]
    [InlineData("2015-01-01")]
    [InlineData("2027-02-01")]                             // plausible, but not trusted at once
    public void Wrong_clock_at_a_start_does_not_change_the_time(string wrong)
    {
        RunFor(72);
        var right = clock;
        clock = DateTime.Parse(wrong);
        Restart();
        // Time goes on from the last right moment, not from the wrong date, and may lose up to 0.2
        // of the three hours.
        Assert.InRange(RunFor(3), right.AddHours(2.8), right.AddHours(3));
        Assert.Single(log);
        Restart();
        Assert.InRange(RunFor(1), right.AddHours(3.7), right.AddHours(4));
        // The log still holds the one line of the first wrong start; starting again with the same
        // wrong clock adds none.
        Assert.Single(log);
        clock = right.AddHours(4);
        Assert.Equal(clock, time.Now());
        Assert.Equal(RunFor(1), clock);
    }

    /// <summary>The jump between two wrong times doesn't count as elapsed time.</summary>
    [Fact]
    public void Second_wrong_clock_is_not_trusted_either()
    {
        RunFor(72);
        var right = clock;
        clock = DateTime.Parse("2027-02-01");
        Restart();
        RunFor(5);
        clock = DateTime.Parse("2027-04-01");
        Assert.InRange(RunFor(5), right.AddHours(9.4), right.AddHours(10));
    }

    [Fact]
    public void Time_slows_down_while_the_clock_is_some_hours_behind()
    {
        RunFor(1);
        clock = clock.AddHours(5);
        RunFor(1);
        clock = clock.AddHours(-5);
        // Time is five hours ahead and loses three minutes an hour, so 4.5 hours are left after
        // ten hours. The rest takes 90 more, which the next run of 100 covers.
        Assert.Equal(4.5, (RunFor(10) - clock).TotalHours, 0.01);
        Assert.Equal(RunFor(100), clock);
    }

    [Fact]
    public void Clock_that_jumped_ahead_may_jump_back()
    {
        RunFor(72);
        clock = clock.AddYears(4);
        Assert.Equal(clock, time.Now());
        RunFor(5);
        Restart();
        clock = clock.AddYears(-4);
        // The jump ahead is remembered over the restart, so the way back is followed at once
        // although it is four years long.
        Assert.Equal(clock, time.Now());
        Assert.Equal(RunFor(1), clock);
    }

    /// <summary>Both jumps were observed.</summary>
    [Theory, InlineData(8, 3), InlineData(36, 3), InlineData(47, 1)]
    public void Clock_that_was_wrong_for_a_while_is_followed_at_once(double hours, double lasts)
    {
        // The long run before the jump matters: after a single hour, as in
        // Time_slows_down_while_the_clock_is_some_hours_behind, a jump back makes time slow down
        // instead.
        RunFor(72);
        var right = clock.AddHours(lasts);
        clock = clock.AddHours(hours);
        RunFor(lasts);
        clock = clock.AddHours(-hours).AddMinutes(-1);     // set by hand, so not exactly
        Assert.Equal(clock, time.Now());
        Assert.Equal(right, clock.AddMinutes(1));
    }

    [Theory, InlineData(false), InlineData(true)]
    public void Earlier_time_is_followed_only_after_a_day(bool holds)
    {
        RunFor(1);
        clock = clock.AddHours(10);
        // A running time of one minute means that the machine itself was restarted, so it can't
        // confirm the ten hours by which the clock has moved.
        running = TimeSpan.FromMinutes(1);
        Restart();
        var morning = RunFor(1);
        clock = clock.AddHours(-8);
        Assert.InRange(time.Now(), morning, morning.AddMinutes(1));
        if (!holds) return;
        // RunFor would fail at a jump, so this also proves that the clock isn't followed for 23
        // hours and 54 minutes. Ten minutes later the day is over.
        RunFor(23.9);
        clock = clock.AddMinutes(10);
        running += TimeSpan.FromMinutes(10);
        Assert.Equal(clock, time.Now());
    }

    [Fact]
    public void Clock_that_was_ahead_for_long_is_followed_after_a_day()
    {
        RunFor(1);
        clock = clock.AddDays(30);
        RunFor(72);
        clock = clock.AddDays(-30);
        RunFor(12);
        // The day of waiting goes on over a restart: 12 hours, 11.9 hours and ten minutes make 24
        // hours and 4 minutes.
        Restart();
        RunFor(11.9);
        clock = clock.AddMinutes(10);
        running += TimeSpan.FromMinutes(10);
        Assert.Equal(clock, time.Now());
    }

    [Fact]
    public void Time_goes_on_before_the_clock_was_set()
    {
        clock = new(2015, 1, 1);
        Restart();
        RunFor(1);
        Assert.False(time.IsSet);
        clock = noon;
        // A tuple is evaluated from left to right, so Now meets the new clock before IsSet is
        // read.
        Assert.Equal((noon, true), (time.Now(), time.IsSet));
    }

    /// <summary>The request may have begun before the correction.</summary>
    [Fact]
    public void Future_dates_move_back_when_the_clock_is_corrected()
    {
        using var store = new Store(folder: null, log.Add);
        var server = new ServerClock(store, new() { Clock = () => clock });
        clock = noon.AddYears(4);
        var wrong = server.Now();
        store.Execute($"insert into week (number, id, points, duels) values ({server.WeekOf(wrong).Number}, {"1000000000010"}, 1020, 1)");
        store.Execute($"insert into account (id, key, seen) values ({"100000000001"}, {"key"}, {ServerClock.Write(wrong)})");
        clock = noon;
        // Now is asked after the correction, and Save then gets the old time, four years ahead.
        // Week and date must come out corrected all the same.
        int week = server.WeekOf(server.Now()).Number;
        server.Save(wrong);
        Assert.Equal(week, store.Scalar<long>($"select number from week"));
        Assert.Equal(ServerClock.Write(noon), store.Scalar<string>($"select seen from account"));  // otherwise it would never be deleted
    }

    /// <summary>The server starts with each of these clocks in turn.</summary>
    [Theory]
    [InlineData("2027-06-02 12:00", "2015-01-01", "2027-06-02 12:10")]
    [InlineData("2027-06-02 12:00", "2031-01-01", "2027-06-02 12:10")]
    [InlineData("2015-01-01", "2015-01-01", "2027-06-02 12:10")]
    public async Task Wrong_clock_ends_neither_week_nor_season(params string[] starts)
    {
        var folder = Directory.CreateTempSubdirectory("server");
        try
        {
            using var web = new HttpClient();
            string Ask(GameServer server, string route) => web.GetStringAsync(server.Address + route).Result;
            foreach (var start in starts)
            {
                clock = DateTime.Parse(start);
                // Disposed at the end of each turn, also after the continue, so that the next
                // server finds the folder free and goes on with what this one stored.
                await using var server = await GameServer.Start(new() { Folder = folder.FullName, Clock = () => clock });
                if (clock.Year > 2027) continue;           // can't be recognized as wrong yet
                Assert.EndsWith("\"ss\":1}", Ask(server, "/pvp/get_session"));
                if (clock.Year == 2027) Assert.EndsWith("\"ss\":2}", Ask(server, "/ladder/get_time_ladder"));  // a Wednesday
            }
        }
        finally { folder.Delete(true); }
    }
}
