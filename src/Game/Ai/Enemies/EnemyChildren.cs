using System.Collections;
using System.Numerics;
using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>Spawns small enemies for another one.</summary>
public sealed class SpawnChildEnemy
{
    public int idChild, levelChild;
    /// <summary>Path of their template.</summary>
    public string objChild = "";

    public void Init() => objChild = ObjectDataManager.Instance.EnemyPath(idChild);

    /// <summary>Creates a small enemy that is ready to fight.</summary>
    public SceneObject GetObjectWithTarget(SceneObject? target, Vector2 at = default)
    {
        var thing = SmartPool.Instance.Spawn(objChild, at);
        var child = thing.Get<EnemyController>()!;
        child.id = idChild;
        child.dataLevelConfig = ObjectDataManager.Instance.dataLevelConfigPVE[idChild];
        child.Level.SetLevel(levelChild);
        child.OnSpawn();
        child.dontCountDie = true;
        child.isBoss = false;
        child.isSpecial = false;
        child.UpdateInfo();
        child.RecoveryFullHP();
        child.targetTransform = target;
        child.Brain?.BeginLife();
        return thing;
    }
}

/// <summary>An additional area where an enemy can be hit.</summary>
public sealed class ColliderChildEnemy : Component, ITouchListener, IBodyPart
{
    public EnemyController controler = null!;
    public BaseCharacterController Character => controler;
    /// <summary>Effect of a hit here.</summary>
    public SceneObject? animGetHurt;
    /// <summary>Whether the damage numbers of such a hit appear here.</summary>
    public bool setPosTextHpHere;
    public Action? getHurt;
    /// <summary>Called before the hit is applied, because it may kill.</summary>
    public Action? struck;

    public void OnTouch(in Touch touch)
    {
        if (touch.Phase != TouchPhase.Enter || touch.Tag is not (PlayerController.TagPlayerAttack or PlayerController.TagPetAttack))
            return;
        if (setPosTextHpHere) controler.posShowLostHp = Object;
        if (animGetHurt)
        {
            animGetHurt.Hide();
            animGetHurt.Show();
        }
        if (controler is { CanHurt: true, isDead: false }) struck?.Invoke();
        controler.AttackTrigger(touch);
        getHurt?.Invoke();
    }
}

/// <summary>An index with a weight, for a random choice.</summary>
public sealed class IndexRandom
{
    public int index;
    public float random = 1;

    /// <summary>Turns weights into running sums.</summary>
    public static void Init(IndexRandom[] choices)
    {
        for (int i = 1; i < choices.Length; i++) choices[i].random += choices[i - 1].random;
    }
}

/// <summary>Summary of an enemy's stats.</summary>
public sealed record DataEnemy(float HpMax, float MpMax, float Attack, float Def, float Speed, float SpeedAttack, float Crit, float CritRate);

/// <summary>Increases the damage of an enemy for a while.</summary>
public sealed class EnemyBuffAttack : BuffAttack
{
    EnemyController enemy => (EnemyController)control;

    protected override IEnumerator AddEffect() => ApplyUntilEnd(enemy.stat.physicalDamage.GetFinal() * 0.3f);

    public override void Add(float bonus)
    {
        enemy.bonusAttack = bonus;
        enemy.skeletonAnimation.HasAfterimages = enemy.isUseGhost;
    }

    public override void Remove() => ClearEffect();

    public override void ClearEffect()
    {
        enemy.bonusAttack = 0;
        enemy.skeletonAnimation.HasAfterimages = false;
    }
}

/// <summary>Does nothing: this buff has no effect on enemies.</summary>
public sealed class EnemyBuffSpeed : BuffSpeed
{
    protected override IEnumerator AddEffect() { yield return null; }
    public override void Add(float bonus) => throw new NotImplementedException();
    public override void Remove() => throw new NotImplementedException();
    public override void ClearEffect() { }
}
