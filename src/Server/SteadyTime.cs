namespace Krelo.Server;

/// <summary>The time as players live it. It always goes on, whatever becomes of the machine's clock: a day that was, doesn't come again.</summary>
/// <remarks>A clock that shows an earlier time than players know was either wrong before, or is wrong now. Which of them, is told by
/// how long each has held.</remarks>
/// <param name="clock">The machine's, in GMT+0.</param>
/// <param name="running">How long the machine has run: no clock can change that.</param>
sealed class SteadyTime(Func<DateTime> clock, Func<TimeSpan> running, Action<string> log)
{
    /// <summary>The game is younger than this: a clock that shows an earlier day was never set.</summary>
    public static readonly DateTime Oldest = new(2025, 12, 29);

    /// <summary>Somebody who is ahead goes so slowly that the clock catches up, and so fast that nobody notices.</summary>
    const double SlowRate = 0.95;
    /// <summary>What takes five days at that pace is waited for; more must prove itself.</summary>
    static readonly TimeSpan MaxSlowdown = TimeSpan.FromHours(6), TimeToTrust = TimeSpan.FromDays(1);
    /// <summary>A machine may have been off for so long without anybody having touched its clock. A leap is remembered for so long, too.</summary>
    static readonly TimeSpan Leap = TimeSpan.FromDays(2);
    /// <summary>Who sets a clock by hand doesn't do it to the second.</summary>
    static readonly TimeSpan ByHand = TimeSpan.FromMinutes(10);

    /// <summary>What was told last; default if nobody ever asked.</summary>
    public DateTime Latest { get; private set; }

    TimeSpan at = running();
    /// <summary>The clock leapt ahead from one time to another. If it was wrong, it will leap back.</summary>
    DateTime before, after;
    /// <summary>Since when the clock has shown an earlier time; default while it doesn't.</summary>
    DateTime earlierSince;
    DateTime lastClock;

    /// <summary>The clock has been set at least once.</summary>
    public bool IsSet { get; private set; }

    /// <summary>The clock leapt ahead not long ago, or shows an earlier time by now: it may have been wrong.</summary>
    public bool IsInDoubt => earlierSince != default || after != default && Latest - after < Leap;

    /// <summary>What must be known at the next start.</summary>
    public string State
    {
        get => string.Concat(new[] { Latest, before, after, earlierSince }.Select(ServerClock.Write));
        set
        {
            var times = value.Chunk(ServerClock.DateLength).Select(part => ServerClock.Read(new(part)) ?? default).ToArray();
            Latest = times.ElementAtOrDefault(0);
            (before, after, earlierSince) = (times.ElementAtOrDefault(1), times.ElementAtOrDefault(2), times.ElementAtOrDefault(3));
        }
    }

    public DateTime Now()
    {
        var (machine, passed) = (clock(), running() - at);
        at += passed;
        bool isStart = lastClock == default;
        var moved = isStart ? passed : machine - lastClock;
        lastClock = machine;
        if (moved >= TimeSpan.Zero && moved < passed) passed = moved;             // otherwise somebody has set it
        IsSet |= machine >= Oldest;
        if (Latest == default) (Latest, before, after) = (Oldest, Oldest, Oldest);
        var onward = Latest + passed * SlowRate;
        if (machine >= onward)
        {
            if (machine - Latest > (isStart ? Leap : MaxSlowdown) + passed) (before, after) = (Latest, machine);
            (Latest, earlierSince) = (machine, default);
        }
        else if (Latest - machine > MaxSlowdown && IsCorrection(machine, moved))
        {
            log($"The clock was ahead until now. It is {machine:yyyy-MM-dd HH:mm} again.");
            (Latest, before, after, earlierSince) = (machine, default, default, default);
        }
        else Latest = onward;
        return Latest;
    }

    /// <summary>The clock shows a time hours or years before the one that players know.</summary>
    bool IsCorrection(DateTime machine, TimeSpan moved)
    {
        // it has only come back from where it leapt to, and shows what it would if it had never been there; after years there, perhaps more
        if (machine >= Oldest && after != default && Latest - after is var since && since < Leap
            && machine - before - since is var late && late > -ByHand && (late < ByHand || Latest - machine > Leap)) return true;
        if (earlierSince == default)
            log($"The machine's clock shows {machine:yyyy-MM-dd HH:mm}, but it was {Latest:yyyy-MM-dd HH:mm} already. The time goes on from there; if the clock is right, it will be followed in a day.");
        if (earlierSince == default || machine < earlierSince || moved > Leap) earlierSince = machine;                  // somebody is still setting it
        return machine >= Oldest && machine - earlierSince > TimeToTrust;
    }
}
