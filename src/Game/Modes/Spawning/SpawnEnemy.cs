using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>Creates the objects of one kind of enemy.</summary>
public sealed class SpawnEnemy
{
    readonly string path;

    public SpawnEnemy(int idEnemy)
    {
        this.idEnemy = idEnemy;
        path = ObjectDataManager.Instance.EnemyPath(idEnemy);
        if (!ObjectDataManager.Instance.listBossCollection.Contains(idEnemy)) SmartPool.Instance.Preload(path, 1);
    }

    public int idEnemy { get; }

    public SceneObject GetObject() => SmartPool.Instance.Spawn(path);

    /// <summary>Creates an object that doesn't belong to the pool.</summary>
    public SceneObject GetNewObject() => Stage.Current.Templates.Make(path)!;
}
