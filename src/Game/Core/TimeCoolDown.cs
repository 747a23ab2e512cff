/*
 * Counts down hours, minutes and seconds for an owner that supplies the ticks, and holds a time of
 * day read from text. The countdown's whole state is its three public fields, which each tick
 * rebuilds from the total number of seconds.
 */
namespace Krelo.Core;

/// <summary>A countdown. Its owner calls <see cref="CoolDownSec"/> once a second.</summary>
public sealed class TimeCoolDown
{
    public int minute, second, hours;

    public TimeCoolDown() { }

    public TimeCoolDown(int hour, int min, int sec)
    {
        hours = hour;
        minute = min;
        second = sec;
    }

    [PublicApi] public bool isFinishCount => GetSecondTime() <= 0;

    public int GetSecondTime() => hours * 3600 + minute * 60 + second;

    [PublicApi] public void CoolDownSec()
    {
        // Going through the total does the borrowing between the fields: 1:00:00 is 3600, and 3599
        // splits into 0:59:59. A tick at zero gives second = -1, so isFinishCount stays true.
        int left = GetSecondTime() - 1;
        hours = left / 3600;
        minute = left / 60 % 60;
        second = left % 60;
    }
}

/// <summary>A time of day, parsed from "h:m:s".</summary>
public sealed class TimeOnDay
{
    public int hours, minutes, second;

    public TimeOnDay() { }
    public TimeOnDay(string text)
    {
        if (!TimeSpan.TryParseExact(text, @"h\:m\:s", null, out var time)) throw new FormatException($"\"{text}\" should be a time of day, like 19:30:00");
        hours = time.Hours;
        minutes = time.Minutes;
        second = time.Seconds;
    }

    public TimeSpan GetTime() => new(hours, minutes, second);

    public override string ToString() => UtilityGame.Format("{0:00}:{1:00}:{2:00}", hours, minutes, second);
}
