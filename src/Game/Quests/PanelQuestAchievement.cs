using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Quests;

/// <summary>Window of daily quests and achievements. Opens at the tab with a reward to claim.</summary>
public sealed class PanelQuestAchievement : AnimatorPanel
{
    QuestWindowView view = null!;

    public ControlUIDailyQuest quests { get; private set; } = null!;
    public ControlUIDailyAchievement achievements { get; private set; } = null!;

    protected override void OnCreate()
    {
        view = Object.Add<QuestWindowView>(v => v.Build());
        quests = Object.Add<ControlUIDailyQuest>(q => q.Init(view.DailyQuests));
        achievements = Object.Add<ControlUIDailyAchievement>(a => a.Init(view.Achievements));
        view.Window.Tabs!.Changed += page => { if (IsOpened) Fill(page); };
        CountToTimeController.EverySecond(this, CountDown);
        view.Window.BackButton.Clicked += Close;
        foreach (var deed in new[] { EventID.UpdateQuestProcess, EventID.UpdateAchievementProcess })
            this.RegisterListener(deed, (_, _) => { if (IsOpened) MarkTabs(); });
    }

    public override void OpenPanelOnly() => Open(!QuestManager.Instance.IsCanRewardDailyQuest && AchievementManager.Instance.IsCanReward ? 1 : 0);

    void Open(int page)
    {
        Fill(page);
        view.Open(page);
        CountDown();                                       // depends on the open page
    }

    /// <summary>Updates the countdown to the end of the day, when unclaimed quest rewards expire.</summary>
    void CountDown()
    {
        var left = UtilityGame.serverNow is { } now && GameManager.Instance.dataPlayerCreated.lastTimeLogin is { } begun
            ? begun.DateTime.Date.AddDays(1) - now
            : TimeSpan.Zero;
        view.Countdown.ShowEndsIn(view.Window.Tabs!.Chosen == 0 && left > TimeSpan.Zero ? left : null);
    }

    void Fill(int page)
    {
        CountDown();
        MarkTabs();
        if (page == 0) quests.OnOpen();
        else achievements.OnOpen();
    }

    /// <summary>Marks tabs on which a reward can be claimed.</summary>
    void MarkTabs()
    {
        view.Window.Tabs!.SetDot(0, QuestManager.Instance.CheckCanClamQuest() ? -1 : 0);
        view.Window.Tabs.SetDot(1, AchievementManager.Instance.IsCanReward ? -1 : 0);
    }

    /// <summary>Switches to the daily quests.</summary>
    [PublicApi] public void OpenQuest() => view.Window.Tabs!.Chosen = 0;
    [PublicApi] public void OpenAchievement() => view.Window.Tabs!.Chosen = 1;
}
