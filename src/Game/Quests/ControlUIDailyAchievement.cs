using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Quests;

/// <summary>Fills the list of all that has been counted, and takes its rewards.</summary>
public sealed class ControlUIDailyAchievement : Component
{
    List<AchievementCsv> achievements = [];
    AchievementView view = null!;

    static AchievementManager Manager => AchievementManager.Instance;

    public void Init(AchievementView view)
    {
        this.view = view;
        view.Claimed += Claim;
        view.Platform.Clicked += LeaderboardManager.Instance.TryShowLeaderboardUI;
    }

    public void OnOpen() => InitAchievenment();

    public void InitAchievenment()
    {
        LoadAchievement();
        view.Show([.. achievements.Select(LookOf)]);
    }

    /// <summary>First what can be taken, then what is nearest, last what is done.</summary>
    public void LoadAchievement()
    {
        achievements = Manager.GetListAchievementCurrent();
        achievements.Sort();
    }

    static DeedLook LookOf(AchievementCsv row)
    {
        var (picture, wax) = Signs.Of(row.type);
        var steps = ObjectDataManager.Instance.listAchievement.FindAll(other => other.type == row.type);
        return new(row.name, Localize.GetLocalizedString(row.description), picture, wax, row.CurrentStep, row.isIncremental ? row.totalSteps : 0,
            row.rewardValue,
            row.IsRewarded ? DeedState.Taken : row.IsCanReward ? DeedState.Ready : DeedState.Open, (steps.Count(step => step.IsRewarded), steps.Count));
    }

    /// <summary>Takes what the first card pays.</summary>
    [Offered] public void ClaimFirstAchievement() => Claim(0);

    void Claim(int index)
    {
        if (index < 0 || index >= achievements.Count) return;
        var row = achievements[index];
        string name = row.name;
        view.Fly(index);
        if (!Manager.ClaimAchievement(row.id)) return;
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.BuyPackage);
        OnOpen();
        Statistics.Instance.LogEventUserBehaviour("MM_Achievement_Complete", name);
    }
}
