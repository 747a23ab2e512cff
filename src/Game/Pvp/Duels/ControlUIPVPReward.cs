using Krelo.Data;
using Krelo.Online;
using Krelo.Ui;

namespace Krelo.Pvp;

/// <summary>Shows the result of a week of duels. Its reward is paid already.</summary>
public sealed class ControlUIPVPReward : AnimatorPanel
{
    const int LastPlace = 10_000, DaysPerWeek = 7;

    DuelWeekView view = null!;

    protected override void OnCreate()
    {
        view = Object.Add<DuelWeekView>(v => v.Build());
        view.Claim.Clicked += Close;
        view.Window.CloseButton.Clicked += Close;
    }

    /// <param name="week">The week that has just begun. The last one ended at its start.</param>
    /// <param name="gold">Balance of the bets in gold.</param>
    public void UpdateInfo(int place, ServerTime? week, int elo, long gold, long soul, List<Item> prizes)
    {
        bool hasBets = Profile.GameManager.Instance.dataAccount.betData.IsEnable;
        view.Show(Duellist.Of(DuelReport.Hero()), place <= LastPlace ? UtilityGame.FormatNumber(place) : $"+{LastPlace}", Dates(week),
            UtilityGame.FormatNumber(elo), hasBets ? gold : null, hasBets ? soul : null,
            [.. prizes.Select(Reward.Of)]);
    }

    static string Dates(ServerTime? week)
    {
        if (week == null) return "";
        var end = UtilityGame.ConvertStringTime(week.timeStart);
        var start = end.AddDays(-DaysPerWeek);
        return $"{start.Day}/{start.Month} - {end.Day}/{end.Month}";
    }

    public override void OpenPanelOnly()
    {
        base.OpenPanelOnly();
        view.PlayEntrance();
    }
}
