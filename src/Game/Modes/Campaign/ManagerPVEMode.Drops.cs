using Krelo.Ai;
using Krelo.Data;

namespace Krelo.Modes;

/// <summary>A thing that this match will drop, and when.</summary>
public sealed class MonsterDropTempData(int indexMonster, Item rewardDrop, int group)
{
    /// <summary>It drops when so many enemies or fewer are left.</summary>
    public readonly int indexMonster = indexMonster;
    public readonly Item rewardDrop = rewardDrop;
    public bool isDrop;
    /// <summary>Of a thing that is given once in an account's life; otherwise -1.</summary>
    public readonly int group = group;
}

/// <summary>The things of a stage: what will drop, and at which kill, is settled when the match begins.</summary>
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
            if (once && GroupsReceived.Contains(group.group) || group.GetItemRandom() is not { } item) continue;
            monsterDropData.Add(new(totalEnemy > 1 ? RandNumber.Random(1, totalEnemy) : 1, item, once ? group.group : -1));
        }
    }

    /// <summary>The things whose turn has come, each once.</summary>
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
            CreateAccessory(drop.rewardDrop, Above(enemy), drop.group < 0 ? null : () => GroupsReceived.Add(drop.group));
    }
}
