using Krelo.Data;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;

namespace Krelo.Events;

/// <summary>What there is to do while it snows. It counts the same deeds as the daily list, for as long as the event runs.</summary>
public static class WinterQuests
{
    const string Key = "DATA_WINTER_QUESTS";

    /// <summary>By the numbers of the table's rows.</summary>
    public sealed class States
    {
        public Dictionary<int, int> values = [];
        public List<int> rewarded = [];
    }

    sealed class Memory { public States? States; }

    /// <summary>What is asked for: a raid only once its door is open.</summary>
    public static IEnumerable<QuestElement> Quests =>
        ObjectDataManager.Instance.dataNoelEvent.questEvent.listQuest.Where(quest =>
            quest.type != QuestType.PlayRaid || ModeManager.Instance.CanUnlockRaidMode);

    static Settings Settings => Stage.Current.Service<Settings>();
    internal static States Now => Stage.Current.Service<Memory>().States ??= RecordShelf.Instance.Load<States>(Key) ?? new();

    static void Save() => Settings.SetRecord(Key, Now);

    /// <summary>Another winter has begun, or goes on.</summary>
    public static void Begin(States states)
    {
        RecordShelf.Instance.Remove(Key);
        Stage.Current.Service<Memory>().States = states;
        Save();
    }

    /// <summary>Another game was loaded.</summary>
    public static void ReadAgain() => Stage.Current.Service<Memory>().States = null;

    /// <summary>Something was done.</summary>
    public static void AddValueToQuest(QuestType type, int valueAdd)
    {
        if (GameManager.Instance.isEndNoelEvent) return;
        bool counts = false;
        foreach (var quest in Quests)
        {
            if (quest.type != type || IsComplete(quest)) continue;
            Now.values[quest.id] = ValueChecking.CheckedAdd(Value(quest), valueAdd);
            counts = true;
        }
        if (!counts) return;
        // a door that opens now adds to the list, but takes nothing away from who had finished it
        foreach (var quest in Quests)
            if (quest.type == QuestType.CompleteAll && IsComplete(quest)) Now.values[quest.id] = 1;
        Save();
    }

    /// <summary>How many there are to do; for the last one, all others.</summary>
    public static int Required(QuestElement quest) =>
        quest.type == QuestType.CompleteAll ? Quests.Count(other => other.type != QuestType.CompleteAll) : quest.required;

    public static int Value(QuestElement quest) =>
        quest.type != QuestType.CompleteAll ? Now.values.GetValueOrDefault(quest.id)
        : Now.values.ContainsKey(quest.id) ? Required(quest)
        : Quests.Count(other => other.type != QuestType.CompleteAll && IsComplete(other));

    public static bool IsComplete(QuestElement quest) => Value(quest) >= Required(quest);
    public static bool IsRewarded(QuestElement quest) => Now.rewarded.Contains(quest.id);
    public static int Waiting => Quests.Count(quest => IsComplete(quest) && !IsRewarded(quest));

    public static ItemGroup GiftOf(QuestElement quest) =>
        new() { allItem = [.. quest.rewards.Select(range => range.GetValueGrowUp(GameManager.Instance.HeroLv.UILevel))] };

    /// <summary>Marks a quest as paid. False if there is nothing to pay.</summary>
    public static bool Claim(QuestElement quest)
    {
        if (!IsComplete(quest) || IsRewarded(quest)) return false;
        Now.rewarded.Add(quest.id);
        Save();
        return true;
    }
}
