/*
 * Shows the daily quests and handles their claims. ViewQuests sorts the saved states and rebuilds
 * shown, looks and all, and the view refers to quests by their line in these lists. A claim goes
 * through TryClaim, which blocks rebuilding while the animation runs and then calls OnOpen to sort
 * again. Changes reported by UpdateQuestProcess redraw the list only while the page is active and
 * no claim is being animated.
 */
using Krelo.Ai;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Quests;

/// <summary>Controls the list of daily quests.</summary>
public sealed class ControlUIDailyQuest : Component
{
    /// <summary>Duration of the animation after a claim, in seconds. The list is sorted again after it.</summary>
    const float StrikeTime = 0.55f;

    /// <summary>
    /// Runs parallel to looks: the same index means the same line in both, so they must be filled
    /// and cleared together.
    /// </summary>
    readonly List<QuestElement> shown = [];
    readonly List<QuestLook> looks = [];
    DailyQuestView view = null!;
    /// <summary>
    /// The quest for completing all others, kept out of the lines. Null if there is none, and then
    /// the button for it does nothing.
    /// </summary>
    QuestElement? all;
    bool isStriking;

    static UserQuestData States => GameManager.Instance.dataAccount.questData;

    public void Init(DailyQuestView view)
    {
        this.view = view;
        view.Claimed += Claim;
        // The line must have a stage. Where is set only for KillMonster quests, and only if the
        // enemy appears in some stage.
        view.StageRequested += line => GoTo(looks[line].Where!);
        view.ClaimAll.Clicked += () => { if (all != null) TryClaim(all.id); };
        view.Picked += (line, reward) => this.PostEvent(EventID.ShowInfoItem, BaseItemOf(shown[line], reward));
    }

    /// <summary>
    /// While a claim is animated the event is ignored; otherwise the lines would be sorted anew
    /// under the running animation.
    /// </summary>
    protected override void OnCreate() => this.RegisterListener(EventID.UpdateQuestProcess, (_, _) => { if (!isStriking && view.Page.IsActive) ViewQuests(); });

    public void OnOpen()
    {
        isStriking = false;
        ViewQuests();
    }

    /// <summary>Fills the list: first what can be claimed, last what has been claimed.</summary>
    public void ViewQuests()
    {
        // Sorts the account's own list in place, not a copy.
        States.allQuestState.Sort();
        shown.Clear();
        looks.Clear();
        all = null;
        QuestLook? whole = null;
        foreach (var state in States.allQuestState)
        {
            // A state whose quest isn't in the quest data is skipped, so line numbers can differ
            // from positions in allQuestState.
            if (ObjectDataManager.Instance.questData.GetQuestById(state.id) is not { } quest)
                continue;
            var look = LookOf(quest, state);
            if (quest.type == QuestType.CompleteAll) { all = quest; whole = look; }
            else
            {
                shown.Add(quest);
                looks.Add(look);
            }
        }
        view.Show(looks, whole);
    }

    static QuestLook LookOf(QuestElement quest, UserQuestState state)
    {
        var (_, icon, colour) = QuestKind.Of(quest.type);
        // Only KillMonster quests look for a creature. If none has the target's id, face stays
        // null and the icon of the quest type is used.
        var face = quest.type == QuestType.KillMonster ? Stage.Current.Service<Creatures>().All.FirstOrDefault(creature => creature.Id == state.target) : null;
        return new(GetQuestName(quest, state), face?.Body.figure ?? icon, colour, state.value, quest.Required,
            [.. QuestManager.RewardOf(quest).allItem.Select(Reward.Of)],
            state.wasClaim ? ClaimState.Claimed : state.isComplete ? ClaimState.Ready : ClaimState.Open)
        {
            IsFace = face != null, Where = quest.type == QuestType.KillMonster ? EnemyStage.Of(state.target) : null,
        };
    }

    /// <summary>Description of a quest in the current language.</summary>
    public static string GetQuestName(QuestElement quest, UserQuestState state)
    {
        var key = QuestKind.Of(quest.type).Text;
        if (key == "") return "";
        // KillMonster and UpgardeItem pass two values, so the required number is the second one in
        // their texts, but the first in the others.
        object[] values = quest.type switch
        {
            QuestType.KillMonster => [ObjectDataManager.Instance.GetEnemyNameById(state.target), quest.Required],
            QuestType.UpgardeItem => ["", quest.Required],
            _ => [quest.Required],
        };
        return UtilityGame.Format(Localize.GetLocalizedString(key), values);
    }

    /// <summary>Opens the stage selection at a stage. Going back returns to this list.</summary>
    static void GoTo(EnemyStage place)
    {
        PanelController.Instance?.OpenPopupAndCloseParent(TypeWindowInMainMenu.MapSelect);
        // The window is asked for its stage after it has been opened; without a panel controller
        // or a map window the call does nothing.
        PanelController.Instance?.GetPanelControl<IStageMapWindow>(TypeWindowInMainMenu.MapSelect)?.ShowStage(TypeLevelMap.Normal, place.Map, place.StageId);
    }

    static BaseItem? BaseItemOf(QuestElement quest, int reward) =>
        QuestManager.RewardOf(quest).allItem[reward] is var item ? AccessoriesHelper.GetItemData(item.type, item.id) : null;

    /// <summary>Claims the reward of the first quest.</summary>
    [PublicApi] public void ClaimFirstQuest() => Claim(0);

    void Claim(int line)
    {
        // The line is still valid for the animation after the claim, because TryClaim keeps the
        // list from being rebuilt at once.
        if (line < shown.Count && TryClaim(shown[line].id)) view.Strike(line);
    }

    bool TryClaim(int id)
    {
        isStriking = true;                                 // keep the order until the animation is over
        bool isTaken = QuestManager.Instance.ClaimQuest(id);
        if (isTaken) SoundManager.Instance.PlayAudioSE(TypeSoundSE.BuyPackage);
        // Posted while isStriking is true, so other listeners learn of the claim but this list
        // doesn't redraw yet.
        this.PostEvent(EventID.UpdateQuestProcess);
        // OnOpen clears isStriking and sorts again. It is scheduled after a failed claim too,
        // without the waiting time; otherwise the list would go on ignoring updates.
        this.StartDelayMethod(isTaken ? StrikeTime : 0, OnOpen);
        return isTaken;
    }
}
