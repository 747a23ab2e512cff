using Krelo.Data;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;

namespace Krelo.Events;

/// <summary>Quests of the winter event. They count the same actions as the daily quests, but over the whole event.</summary>
public static class WinterQuests
{
    const string Key = "DATA_WINTER_QUESTS";

    /// <summary>Saved progress, by quest id.</summary>
    public sealed class States
    {
        public Dictionary<int, int> values = [];
        public List<int> rewarded = [];
    }

    sealed class Memory { public States? States; }

    /// <summary>The available quests. The raid quest requires the raid mode to be unlocked.</summary>
    public static IEnumerable<QuestElement> Quests =>
        ObjectDataManager.Instance.dataNoelEvent.questEvent.listQuest.Where(quest =>
            quest.type != QuestType.PlayRaid || ModeManager.Instance.CanUnlockRaidMode);

    static Settings Settings => Stage.Current.Service<Settings>();
    internal static States Progress => Stage.Current.Service<Memory>().States ??= RecordStore.Instance.Load<States>(Key) ?? new();

    static void Save() => Settings.SetRecord(Key, Progress);

    /// <summary>Replaces the progress when another year's event starts or an earlier one is resumed.</summary>
    public static void Replace(States states)
    {
        RecordStore.Instance.Remove(Key);
        Stage.Current.Service<Memory>().States = states;
        Save();
    }

    /// <summary>Discards the cached progress after another saved game was loaded.</summary>
    public static void ClearCache() => Stage.Current.Service<Memory>().States = null;

    /// <summary>Counts an action for all quests of its type.</summary>
    public static void AddValueToQuest(QuestType type, int valueAdd)
    {
        if (GameManager.Instance.isEndNoelEvent) return;
        bool counts = false;
        foreach (var quest in Quests)
        {
            if (quest.type != type || IsComplete(quest)) continue;
            Progress.values[quest.id] = ValueChecking.CheckedAdd(Value(quest), valueAdd);
            counts = true;
        }
        if (!counts) return;
        // store the completion, so that a quest unlocked later can't revoke it
        foreach (var quest in Quests)
            if (quest.type == QuestType.CompleteAll && IsComplete(quest)) Progress.values[quest.id] = 1;
        Save();
    }

    /// <summary>Required amount. For the quest that completes all others, it is their number.</summary>
    public static int Required(QuestElement quest) =>
        quest.type == QuestType.CompleteAll ? Quests.Count(other => other.type != QuestType.CompleteAll) : quest.required;

    public static int Value(QuestElement quest) =>
        quest.type != QuestType.CompleteAll ? Progress.values.GetValueOrDefault(quest.id)
        : Progress.values.ContainsKey(quest.id) ? Required(quest)
        : Quests.Count(other => other.type != QuestType.CompleteAll && IsComplete(other));

    public static bool IsComplete(QuestElement quest) => Value(quest) >= Required(quest);
    public static bool IsRewarded(QuestElement quest) => Progress.rewarded.Contains(quest.id);
    public static int Waiting => Quests.Count(quest => IsComplete(quest) && !IsRewarded(quest));

    public static ItemGroup GiftOf(QuestElement quest) =>
        new() { allItem = [.. quest.rewards.Select(range => range.GetValueGrowUp(GameManager.Instance.HeroLv.UILevel))] };

    /// <summary>Marks a quest's reward as claimed. Returns false if it can't be claimed.</summary>
    public static bool Claim(QuestElement quest)
    {
        if (!IsComplete(quest) || IsRewarded(quest)) return false;
        Progress.rewarded.Add(quest.id);
        Save();
        return true;
    }
}
