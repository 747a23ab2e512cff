using System.Globalization;
using Krelo.Online;
using Krelo.Ui;

namespace Krelo.Pvp;

/// <summary>Shows the result of the last season: the change of rank, and the reward.</summary>
public sealed class ControlUILadderReward : AnimatorPanel
{
    /// <summary>Days of the week on which seasons begin, counted from Monday: Monday, Wednesday and Saturday.</summary>
    static readonly int[] firstDays = [0, 2, 5];

    SeasonRewardView view = null!;

    protected override void OnCreate()
    {
        view = Object.Add<SeasonRewardView>(v => v.Build());
        view.Claim.Clicked += Close;
        view.Window.CloseButton.Clicked += Close;
    }

    public void UpdateInfo(int currentRank, int lastRank, int lastWinBattle, int lastSeason, int currentSession, DateTime timeStart, DateTime timeEnd,
        int ladderPoint)
    {
        var (was, now) = (LadderSteps.Clamp(lastRank), LadderSteps.Clamp(currentRank));
        int top = Math.Max(was, now) + 1;
        string Name(int step) => step >= 0 && step < LadderSteps.Count ? LadderSteps.NameOf(step) : "";
        view.Show([Name(top), Name(top - 1), Name(top - 2)], Math.Min(top - was, 2), Math.Min(top - now, 2), Dates(lastSeason, currentSession, timeStart),
            lastWinBattle, ladderPoint);
    }

    /// <summary>Formats the first and the last day of the player's last season, which may be several seasons ago.</summary>
    internal static string Dates(int lastSeason, int season, DateTime start)
    {
        static string Write(DateTime day) => day.ToString("dd/MM", CultureInfo.InvariantCulture);
        DateTime First(int other) => start.AddDays(FirstDay(other) - FirstDay(season));
        return $"({Write(First(lastSeason))} - {Write(First(lastSeason + 1).AddDays(-1))})";
    }

    static int FirstDay(int season) => (Math.Max(season, 1) - 1) / firstDays.Length * 7 + firstDays[(Math.Max(season, 1) - 1) % firstDays.Length];
}
