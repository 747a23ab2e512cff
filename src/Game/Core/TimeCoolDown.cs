namespace Krelo.Core;

/// <summary>A countdown. Its owner calls <see cref="CoolDownSec"/> once a second.</summary>
public sealed class TimeCoolDown
{
    public int minute, second, hours;

    public TimeCoolDown() { }
    public TimeCoolDown(int hour, int min, int sec) => (hours, minute, second) = (hour, min, sec);

    [PublicApi] public bool isFinishCount => GetSecondTime() <= 0;

    public int GetSecondTime() => hours * 3600 + minute * 60 + second;

    [PublicApi] public void CoolDownSec()
    {
        int left = GetSecondTime() - 1;
        (hours, minute, second) = (left / 3600, left / 60 % 60, left % 60);
    }
}

/// <summary>A time of day, parsed from "h:m:s".</summary>
public sealed class TimeOnDay
{
    public int hours, minutes, second;

    public TimeOnDay() { }
    public TimeOnDay(string text)
    {
        var parts = text.Split(':');
        if (parts.Length < 3) throw new FormatException($"\"{text}\" is no time of day.");
        (hours, minutes, second) = (int.Parse(parts[0]), int.Parse(parts[1]), int.Parse(parts[2]));
    }

    public TimeSpan GetTime() => new(hours, minutes, second);

    public override string ToString() => UtilityGame.Format("{0:00}:{1:00}:{2:00}", hours, minutes, second);
}
