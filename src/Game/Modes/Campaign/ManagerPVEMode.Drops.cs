using Krelo.Ai;
using Krelo.Data;

namespace Krelo.Modes;

/// <summary>An item that this match will drop, and when.</summary>
public sealed class MonsterDropTempData(int indexMonster, Item rewardDrop, int group)
{
    /// <summary>The item drops when at most this many enemies are left.</summary>
    public readonly int indexMonster = indexMonster;
    public readonly Item rewardDrop = rewardDrop;
    public bool isDrop;
    /// <summary>Drop group of an item that each account gets only once; otherwise -1.</summary>
    public readonly int group = group;
}

/// <summary>Item drops of a stage. The items and the kills that drop them are drawn when the match begins.</summary>
public partial class ManagerPVEMode
{
    const float Guaranteed = 100;

    public List<MonsterDropTempData> monsterDropData { get; } = [];

    void InitItemDropOnPVE()
    {
        var tables = Data.accessoriesData.allMapDropData;
        if (GlobalStage < 1 || GlobalStage >= tables.Count) return;
        foreach (var group in tables[GlobalStage].GetDataDropByTypeMap(typeMap) ?? [])
        {
            bool once = group.totalRate >= Guaranteed;
            if (once && GroupsReceived.Contains(group.group) || group.GetItemRandom() is not { } item)
                continue;
            monsterDropData.Add(new(totalEnemy > 1 ? RandNumber.Random(1, totalEnemy) : 1, item, once ? group.group : -1));
        }
    }

    /// <summary>Returns the items that are due, each once.</summary>
    /// <param name="monsterDieIndex">Number of enemies that are left.</param>
    public List<MonsterDropTempData> GetItemDrop(int monsterDieIndex)
    {
        var due = monsterDropData.FindAll(drop => !drop.isDrop && drop.indexMonster >= monsterDieIndex);
        foreach (var drop in due) drop.isDrop = true;
        return due;
    }

    public override void DropAccessory(EnemyController enemy)
    {
        if (!IsDropInGame || enemy.id < 0) return;
        if (ModeManager.Instance.CurrentModePlay != TypeMode.PVEMode || PlayerFacts.Instance.EnableOldDropRateOld)
        {
            base.DropAccessory(enemy);
            return;
        }
        foreach (var drop in GetItemDrop(totalEnemy))
            CreateAccessory(drop.rewardDrop, DropPosition(enemy), drop.group < 0 ? null : () => GroupsReceived.Add(drop.group));
    }
}
