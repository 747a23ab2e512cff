using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>Matches on a map of sections: the campaign, raids and trials.</summary>
public abstract partial class ManagerModeBase
{
    /// <summary>Builds the map and deals the plan out to its sections.</summary>
    protected ManagerMapPVE BuildMap(StateDataInMap plan, out int enemies)
    {
        int total = 0;
        var map = Stage.Build(() =>
        {
            mapInstance = Stage.Templates.Make(objMap) ?? throw new InvalidOperationException($"There is no map \"{objMap}\".");
            var made = mapInstance.Get<ManagerMapPVE>()!;
            lengthSpawnPoint = Math.Min(made.SpawnPoint.Count, plan.spawnPoinEnemy.Count);
            for (int i = 0; i < lengthSpawnPoint; i++)
            {
                made.SpawnPoint[i].listTurnEnemy = plan.spawnPoinEnemy[i];
                total += plan.spawnPoinEnemy[i].CountEnemy();
            }
            return made;
        });
        (enemies, countSpawn, typeGround, groundY) = (total, 0, map.typeGround, map.groundY);
        return map;
    }

    /// <summary>The hero appears where the map begins.</summary>
    protected void EnterAtStart()
    {
        mTransform.WorldPosition = ManagerMapBase.Instance.posStartPlayer.WorldPosition;
        mController.isEnemy = false;
        mTransform.Show();
        mController.GamePlayStart();
    }

    protected void PoolAll(List<int> enemies)
    {
        foreach (int id in enemies)
            if (!listSpawnEnemy.ContainsKey(id)) listSpawnEnemy[id] = new(id);
    }
}
