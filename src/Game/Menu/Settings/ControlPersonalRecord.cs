/*
 * Reads the current hero's statistics each time the panel opens and passes them to the view as
 * finished texts. SimpleInt and SimpleDatetime turn missing values into a dash.
 */
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>Shows the personal record of the hero.</summary>
public sealed class ControlPersonalRecord : AnimatorPanel
{
    public const string defaultValue = "-";

    RecordView view = null!;

    protected override void OnCreate()
    {
        view = Object.Add<RecordView>(v => v.Build());
        view.Window.BackButton.Clicked += Close;
    }

    public override void OpenPanelOnly()
    {
        var hub = GameManager.Instance;
        // Without a current hero the panel still opens, with whatever the view showed before.
        if (hub.currentDataPlayer is { } hero)
        {
            view.Show(hub.selectedHeroId, ObjectDataManager.Instance.GetHero(hub.selectedHeroId).Name, TypedText.Escape(hero.Name ?? ""),
                UtilityGame.Format(Localize.GetLocalizedString("level_number"), hub.HeroLv.UILevel));
            view.Hero.ShowOwn();
            var record = hero.dataPersonalRecord;
            // The figures are passed by position, so their order has to match ShowFigures. The
            // highest map goes in without SimpleInt and therefore gets no dash from here.
            view.ShowFigures(record.HighestMapPassed, SimpleInt(record.TotalStagePassed), SimpleInt(record.StarGot), SimpleInt(record.TotalPlayedTimeMinutes),
                SimpleInt(record.MonsterKilled), SimpleInt(record.HighestCombo), SimpleInt(record.HighestWinStreak), SimpleInt(record.HighestElo),
                SimpleInt(record.JoinedBattesArena), SimpleInt(record.WinBattlesArena), SimpleInt(record.WinBetTimes), SimpleDatetime(record.CreateTime));
        }
        base.OpenPanelOnly();
    }

    /// <summary>
    /// Zero counts as no record yet: 0 gives "-", while other values, negative ones included, are
    /// formatted as numbers.
    /// </summary>
    public static string SimpleInt(int value) => value == 0 ? defaultValue : UtilityGame.FormatNumber(value);

    /// <summary>Formats a date, or returns <see cref="defaultValue"/> if it isn't known.</summary>
    public static string SimpleDatetime(TimeInGame time) =>
        time.IsKnown ? time.ToString() : defaultValue;
}
