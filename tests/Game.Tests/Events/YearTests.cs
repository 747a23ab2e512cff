using Krelo.Events;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;
using static Krelo.Profile.LimitedEventTab;
using static Krelo.Ui.TypeWindowInMainMenu;

namespace Krelo.Tests.Events;

/// <summary>Simulates a player who visits the game for more than a year and takes part in all events of the real schedule.</summary>
/// <remarks>The actions are in YearTests.Deeds.cs.</remarks>
[Trait("Takes", "long")]
public sealed partial class YearTests : SimulatedDaysTest
{
    /// <summary>First and last day: from October until both seasonal events have run twice.</summary>
    static readonly DateTime first = new(2026, 10, 5, 12, 0, 0), last = new(2027, 12, 12, 12, 0, 0);

    /// <summary>The game is restarted after this many visits. In between it stays open.</summary>
    const int LongestStay = 12;

    /// <summary>Days on which a backup is made, and the number of days after which it is restored.</summary>
    static readonly Dictionary<DateTime, int> backups = new() { [new(2026, 12, 22)] = 3, [new(2027, 10, 30)] = 2 };
    /// <summary>Nights in which the clock is set back by an hour after midnight: during the autumn event, during the winter event, and in May.</summary>
    static readonly HashSet<DateTime> clockChanges = [new(2026, 10, 20), new(2026, 12, 16), new(2027, 5, 12)];
    /// <summary>First day of an absence, and the day of the return.</summary>
    static readonly DateTime absenceStart = new(2027, 2, 10), absenceEnd = new(2027, 2, 19);

    EventRecorder recorder = new();

    public YearTests() : base(first, won: 30)
    {
        Player.accumulateSpendLocal = 10;                  // a premium player
        Hub.SaveDataPlayerCreated();
    }

    [Fact]
    public void Every_event_runs_on_schedule_and_pays_each_reward_once()
    {
        (string Game, EventRecorder Book, DateTime Until)? copy = null;
        int days = 0;
        for (var noon = first; noon < last; noon = noon.AddDays(1))
        {
            if (noon.Date >= absenceStart && noon.Date < absenceEnd || noon.Month is > 2 and < 10 && noon.DayOfYear % 2 == 0 && !clockChanges.Contains(noon.Date))
                continue;
            bool isBack = noon.Date == absenceEnd;
            if (clockChanges.Contains(noon.Date)) PlayClockChange(noon.Date);
            else
            {
                if (days++ % LongestStay == 0 || isBack) Start(noon, Hero);
                else StayInMenu(noon);
                Assert.Equal((noon, isBack), (noon, OpenedWindows.Contains(GiftRetention)));
                PlayDay();
            }
            if (backups.TryGetValue(noon.Date, out int others))
            {
                copy = (CreateBackup(), recorder.Clone(), noon.AddDays(others));
                RestoreBackup(copy.Value.Game);
                Assert.Equal("", TakeAll());
            }
            else if (copy is var (game, then, until) && noon == until)
            {
                RestoreBackup(game);
                recorder = then;
                copy = null;
                PlayDay();                                 // the restored backup doesn't contain the days since
            }
        }
        recorder.Check();
        Assert.Equal([], Errors);
    }

    /// <summary>Plays a day and claims all rewards. Nothing can be claimed twice, even after a restart.</summary>
    void PlayDay()
    {
        recorder.Open(Now);
        TakePartInEvents();
        TakeAll();
        bool startsAnew = Now.Day % 10 == 0;
        if (startsAnew) Start(Now, Hero);
        if (startsAnew || recorder.HasNewEvent) Assert.Equal("", TakeAll());
    }

    /// <summary>Plays a night in which the clock is set back. The repeated hour and the second midnight must not grant anything again.</summary>
    void PlayClockChange(DateTime midnight)
    {
        Start(midnight.AddMinutes(20), Hero);
        PlayDay();
        Start(midnight.AddMinutes(-39), Hero);
        Assert.Equal("", TakeAll());
        StayInMenu(midnight.AddMinutes(5));
        Assert.Equal("", TakeAll());
    }
}
