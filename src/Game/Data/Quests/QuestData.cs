namespace Krelo.Data;

/// <summary>Kinds of daily quests.</summary>
public enum QuestType { None, KillMonster, UpgardeItem, Craft, WatchAds, WinPVP, CompleteAll, PlayRaid, UseSkip }

/// <summary>The daily quests.</summary>
public class QuestData
{
    public List<QuestElement> listQuest = [];

    public void LoadData(TextAsset table) => listQuest = [.. CSVReader.Read(table).Select(row => new QuestElement(row))];

    /// <summary>The id usually equals the index; otherwise the list is searched.</summary>
    public QuestElement? GetQuestById(int id) =>
        id >= 0 && id < listQuest.Count && listQuest[id].id == id ? listQuest[id] : listQuest.Find(quest => quest.id == id);
}

/// <summary>A daily quest. Its rewards consist of a base amount and an increment per level.</summary>
public class QuestElement
{
    public int id;
    public QuestType type;
    public int required;
    public List<ItemRange> rewards = [];

    public QuestElement() { }

    public QuestElement(CsvRow row)
    {
        id = row.Short("id");
        type = XMathf.ParseEnum<QuestType>(row.String("type"));
        required = row.Int("required");
        rewards = AccessoriesHelper.GetListItemRangeFromDictionary("Quest", row);
    }

    public int Required => type == QuestType.CompleteAll ? PlayerFacts.Instance.numberQuest - 1 : required;
}
