
/*
 * Triggers the combo counter and the charms that react to a normal hit. OnPlayerAttackNormalEnemy
 * runs on the stats of the attacker and receives the enemy, whereas OnPlayerBeAttacked runs on the
 * stats of the hero who was hit and reaches the attacker's charms through its argument.
 * LoadEffects creates these effects whether or not a charm is worn, so the Enable checks decide
 * which of them act.
 */
namespace Krelo.Combat;

/// <summary>Effects of a hero's normal hits besides their damage.</summary>
public sealed partial class StatPlayerController
{
    public void OnPlayerAttackNormalEnemy(BaseCharacterController enemy)
    {
        comboHit.AddCombo();
        if (_pController.Kind.UsesFeatherCharm) griffinFeather.Run();
        if (enemy.posShowLostHp) Battle.Instance.DropGoldAccessory(_pController, enemy.posShowLostHp.WorldPosition);
        if (oneTimeReduceDefensePlayerEnemy.Enable) oneTimeReduceDefensePlayerEnemy.AddTo(enemy.stat.physicalDefense);
        if (oneTimeReduceAttackPlayerEnemy.Enable) oneTimeReduceAttackPlayerEnemy.AddTo(enemy.stat.physicalDamage);
        if (maskOfEnvy.Enable) maskOfEnvy.OnAttackEnemy(enemy);
        if (maskOfLust.Enable) maskOfLust.OnAttackEnemy(enemy);
        // Huge enemies are exempt here; the duel method needs no such check, as its target is a
        // hero.
        if (excalibur.Enable && !enemy.IsHuge) excalibur.HealthToDamagePure(enemy);
        // The attacker's own object only tells whether the charm is on. The one that runs belongs
        // to the target, and may be null.
        if (gungnir is { Enable: true }) enemy.stat.gungnir?.Run(_pController);
        if (maskOfGreed.Enable) maskOfGreed.IncreaseStack();
        if (pandoraBox.Enable) pandoraBox.IncreaseStack();
        if (katana.Enable) katana.BleedTo(enemy);
    }

    /// <summary>Called on a hero hit by another one: applies the charms of the attacker.</summary>
    public void OnPlayerBeAttacked(PlayerController attacker)
    {
        // From here on, stacks and combo grow on the attacker, while _pController is the target.
        var other = attacker.statPlayer;
        other.comboHit.AddCombo();
        if (other.excalibur.Enable) other.excalibur.HealthToDamagePure(_pController);
        // Without a prefix, gungnir is that of the hero who was hit.
        if (other.gungnir is { Enable: true }) gungnir?.Run(attacker);
        if (other.maskOfGreed.Enable) other.maskOfGreed.IncreaseStack();
        if (other.pandoraBox.Enable) other.pandoraBox.IncreaseStack();
        if (other.katana.Enable) other.katana.BleedTo(_pController);
        if (other.maskOfEnvy.Enable) other.maskOfEnvy.OnAttackEnemy(_pController);
        if (other.maskOfLust.Enable) other.maskOfLust.OnAttackEnemy(_pController);
    }
}
