/*
 * Tests the time classes: TimeInGame for recorded moments, TimeEvent for the span of an event,
 * TimeCoolDown for countdowns and TimeOnDay for a time without a date. Most tests pass the current
 * time as an argument; where a class asks for it itself, the stage gets a Calendar with a fixed
 * answer.
 */
using Krelo.Core;
using Krelo.Engine;

namespace Krelo.Tests.Core;

public class TimeTests
{
    [Fact]
    public void Never_is_sorted_before_all_dates()
    {
        var never = new TimeInGame((ShortTimeInGame?)null);
        var day = new TimeInGame(2020, 3, 5, 10, 0, 0);
        Assert.True(never.IsNever);
        // The lists are compared by CompareTo, so equal moments match even in different objects.
        // The current time comes last, after the day in 2020.
        Assert.Equal([never, day, new TimeInGame()], new[] { new TimeInGame(), day, never }.Order().ToArray(), (a, b) => a.CompareTo(b) == 0);
        Assert.True(day.CompareTo(new(2020, 3, 5, 9, 59, 59)) > 0);
    }

    [Fact]
    public void Invalid_date_is_read_as_now()
    {
        var today = new DateTime(2021, 1, 2, 3, 4, 5);
        using var stage = new Stage(new() { Calendar = () => today });
        using var log = new LogLines();
        // 30 February doesn't exist, so the date is replaced by the Calendar's time and one line
        // is logged.
        Assert.Equal(today, new TimeInGame(2020, 2, 30, 0, 0, 0).DateTime);
        Assert.Single(log);
    }

    /// <summary>
    /// The recorded time is 5 March 2020, 0:30. One hour back, on 4 March at 23:30, is another date
    /// but no new day; a full 24 hours back is one. Forwards, midnight alone decides.
    /// </summary>
    [Theory]
    [InlineData("20200305235959", false), InlineData("20200306000000", true), InlineData("20200304233000", false), InlineData("20200304003000", true)]
    public void Setting_the_clock_back_across_midnight_starts_no_new_day(string now, bool isOver) =>
        Assert.Equal(isOver, new TimeInGame(2020, 3, 5, 0, 30, 0).IsDayOver(UtilityGame.ConvertStringTime(now)));

    [Fact]
    public void Time_recorded_in_the_future_is_corrected_to_now()
    {
        var now = new DateTime(2026, 5, 5, 12, 0, 0);
        var moment = new TimeInGame(now.AddYears(10));
        // This call also changes the moment: it lay ten years ahead and is set to now. That is why
        // the next call, three hours later, returns three hours.
        Assert.Equal(TimeSpan.Zero, moment.Passed(now));
        Assert.Equal(TimeSpan.FromHours(3), moment.Passed(now.AddHours(3)));
        var planned = new TimeInGame(now.AddDays(1));
        // The last argument says how far ahead a time may lie. One day is within the limit and is
        // kept; with a limit of 23 hours the same time is replaced by now.
        Assert.Equal(now.AddDays(1), planned.Since(now, TimeSpan.FromDays(1)));
        Assert.Equal(now, planned.Since(now, TimeSpan.FromHours(23)));
    }

    /// <summary>
    /// The first event lasts one second but crosses midnight, so it counts as 1 day; the second
    /// lasts almost 24 hours within one date and counts as 0.
    /// </summary>
    [Theory]
    [InlineData("20200101235959", "20200102000000", 1)]
    [InlineData("20200101000000", "20200101235959", 0)]
    public void Event_duration_counts_calendar_days(string start, string end, int days)
    {
        var time = new TimeEvent { timeStart = start, timeEnd = end };
        Assert.Equal(days, time.GetTotalDayEvent());
        // A day after the start one day less is left, which gives 0 and, for the event within one
        // date, -1.
        Assert.Equal(days - 1, time.GetRemainingDay(UtilityGame.ConvertStringTime(start).AddDays(1)));
    }

    /// <summary>
    /// 1:00:00 needs 3600 steps, and its first one has to borrow from the hour to reach 0:59:59.
    /// 2:59:30 needs 10770.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 1), InlineData(0, 1, 1), InlineData(1, 0, 0), InlineData(2, 59, 30)]
    public void Countdown_takes_one_step_for_each_second(int hours, int minutes, int seconds)
    {
        var time = new TimeCoolDown(hours, minutes, seconds);
        int steps = 0, whole = time.GetSecondTime();
        while (!time.isFinishCount)
        {
            time.CoolDownSec();
            // The total must fall by exactly 1 in each step, and minutes and seconds must stay in
            // their ranges after borrowing.
            Assert.Equal(whole - ++steps, time.GetSecondTime());
            Assert.InRange(time.second, 0, 59);
            Assert.InRange(time.minute, 0, 59);
        }
        Assert.Equal(whole, steps);
    }

    [Fact]
    public void Time_of_day_is_parsed_and_formatted() => Assert.Equal("07:05:00", new TimeOnDay("7:5:0").ToString());
}
