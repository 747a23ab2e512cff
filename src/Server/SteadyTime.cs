namespace Krelo.Server;

/// <summary>Time that goes on steadily even if the system clock is changed.</summary>
/// <remarks>If the clock shows an earlier time than before, it was wrong either then or now. Which one is decided by how long each time has lasted.</remarks>
/// <param name="clock">System clock, in UTC.</param>
/// <param name="uptime">Time since the machine's start, which no change of the clock affects.</param>
sealed class SteadyTime(Func<DateTime> clock, Func<TimeSpan> uptime, Action<string> log)
{
    /// <summary>Earliest plausible date. A clock before it was never set.</summary>
    public static readonly DateTime Oldest = new(2025, 12, 29);

    /// <summary>Rate at which time passes while it is ahead of the clock.</summary>
    const double SlowRate = 0.95;
    /// <summary>Differences up to the first value are reduced by the slow rate. A clock that is further behind is trusted after the second one.</summary>
    static readonly TimeSpan MaxSlowdown = TimeSpan.FromHours(6), TimeToTrust = TimeSpan.FromDays(1);
    /// <summary>Longest time for which a machine is assumed to have been off. Jumps of the clock are remembered for as long.</summary>
    static readonly TimeSpan MaxTimeOff = TimeSpan.FromDays(2);
    /// <summary>Accuracy of a clock that is set by hand.</summary>
    static readonly TimeSpan ManualAccuracy = TimeSpan.FromMinutes(10);

    /// <summary>Latest returned time; default before the first call.</summary>
    public DateTime Latest { get; private set; }

    TimeSpan lastUptime = uptime();
    /// <summary>Start and end of the last forward jump of the clock. If the clock was wrong, it will jump back.</summary>
    DateTime before, after;
    /// <summary>Since when the clock shows an earlier time; default if it doesn't.</summary>
    DateTime earlierSince;
    DateTime lastClock;

    /// <summary>The clock was set at least once.</summary>
    public bool IsSet { get; private set; }

    /// <summary>The clock jumped recently or shows an earlier time, so it may be wrong.</summary>
    public bool IsInDoubt => earlierSince != default || after != default && Latest - after < MaxTimeOff;

    /// <summary>Persistent state for the next start.</summary>
    public string State
    {
        get => string.Concat(new[] { Latest, before, after, earlierSince }.Select(ServerClock.Write));
        set
        {
            var times = value.Chunk(ServerClock.DateLength).Select(part => ServerClock.Read(new(part)) ?? default).ToArray();
            Latest = times.ElementAtOrDefault(0);
            before = times.ElementAtOrDefault(1);
            after = times.ElementAtOrDefault(2);
            earlierSince = times.ElementAtOrDefault(3);
        }
    }

    public DateTime Now()
    {
        var machine = clock();
        var passed = uptime() - lastUptime;
        lastUptime += passed;
        bool isStart = lastClock == default;
        var moved = isStart ? passed : machine - lastClock;
        lastClock = machine;
        if (moved >= TimeSpan.Zero && moved < passed) passed = moved;  // otherwise the clock was set
        IsSet |= machine >= Oldest;
        if (Latest == default)
        {
            Latest = Oldest;
            before = Oldest;
            after = Oldest;
        }
        var onward = Latest + passed * SlowRate;
        if (machine >= onward)
        {
            if (machine - Latest > (isStart ? MaxTimeOff : MaxSlowdown) + passed) (before, after) = (Latest, machine);
            Latest = machine;
            earlierSince = default;
        }
        else if (Latest - machine > MaxSlowdown && IsCorrection(machine, moved))
        {
            log($"The clock was ahead until now. It is {machine:yyyy-MM-dd HH:mm} again.");
            Latest = machine;
            before = default;
            after = default;
            earlierSince = default;
        }
        else Latest = onward;
        return Latest;
    }

    /// <summary>Decides whether a clock that is hours or years behind is right.</summary>
    bool IsCorrection(DateTime machine, TimeSpan moved)
    {
        // The clock was corrected if it shows what it would show without its last jump ahead. After a correction of more than two days, a later time is
        // accepted as well, because the machine may have been off.
        var since = Latest - after;
        var late = machine - before - since;
        if (machine >= Oldest && after != default && since < MaxTimeOff && late > -ManualAccuracy && (late < ManualAccuracy || Latest - machine > MaxTimeOff))
            return true;
        if (earlierSince == default)
            log($"The machine's clock shows {machine:yyyy-MM-dd HH:mm}, but it was {Latest:yyyy-MM-dd HH:mm} already. The time goes on from there; if the clock is right, it will be followed in a day.");
        if (earlierSince == default || machine < earlierSince || moved > MaxTimeOff) earlierSince = machine;  // the clock is still being set
        return machine >= Oldest && machine - earlierSince > TimeToTrust;
    }
}
