/*
 * Connects the achievement view with AchievementManager. Opening loads and sorts the current steps
 * and turns each into a look for the view; a claim comes back as an index into that same sorted
 * list. After a successful claim the list is loaded and drawn again.
 */
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Quests;

/// <summary>Controls the list of achievements.</summary>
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

    /// <summary>Loads the list: first what can be claimed, then by progress, completed ones last.</summary>
    public void LoadAchievement()
    {
        achievements = Manager.GetListAchievementCurrent();
        // This sorts the manager's cached list in place. A refresh brings back the order of the
        // table, so the list has to be sorted again after each claim.
        achievements.Sort();
    }

    static AchievementLook LookOf(AchievementCsv row)
    {
        var (picture, wax) = AchievementPictures.Of(row.type);
        // The steps of the type give the counter: with five rows and two of them rewarded, it gets
        // 2 and 5.
        var steps = ObjectDataManager.Instance.listAchievement.FindAll(other => other.type == row.type);
        return new(row.name, Localize.GetLocalizedString(row.description), picture, wax, row.CurrentStep, row.isIncremental ? row.totalSteps : 0,
            row.rewardValue,
            row.IsRewarded ? ClaimState.Claimed : row.IsCanReward ? ClaimState.Ready : ClaimState.Open, (steps.Count(step => step.IsRewarded), steps.Count));
    }

    /// <summary>Claims the reward of the first achievement.</summary>
    [PublicApi] public void ClaimFirstAchievement() => Claim(0);

    void Claim(int index)
    {
        if (index < 0 || index >= achievements.Count) return;
        var row = achievements[index];
        string name = row.name;
        // Comes before the claim, while the index still belongs to the row on display; OnOpen
        // draws the list anew.
        view.AnimateReward(index);
        if (!Manager.ClaimAchievement(row.id)) return;
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.BuyPackage);
        OnOpen();
        Statistics.Instance.LogEventUserBehaviour("MM_Achievement_Complete", name);
    }
}
