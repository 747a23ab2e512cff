
/*
 * Holds two charm effects that PlayerPhysicalDamage.GetFinal applies in turn, first the bullet
 * counter and then the stone. The counter relies on IncreaseBullet being called for shots, and
 * reading the damage uses up a full count. The stone computes its factor from current health, and
 * its revival works once per object.
 */
namespace Krelo.Combat;

/// <summary>Multiplies the damage of every n-th shot.</summary>
public sealed class TheLastBullet : IndependantAttribute
{
    int _bulletGetDamage, _currentBullet;
    public CharmIndicator? indicator;

    public int BulletGetDamage
    {
        get => _bulletGetDamage;
        set { _bulletGetDamage = value; _enable = true; }
    }

    [PublicApi] public int CurrentBullet { get => _currentBullet; set => _currentBullet = value; }

    public void IncreaseBullet() => _currentBullet++;

    public override float GetFinal(float damage = 0)
    {
        // With a limit of 3, a count of 3 multiplies the damage and drops to 0, so a second
        // reading gets plain damage. A count of 4 leaves 1 for the next round.
        if (_currentBullet < _bulletGetDamage) return damage;
        _currentBullet -= _bulletGetDamage;
        indicator?.Show();
        return _finalValue * damage;
    }
}

/// <summary>Raises the hero's damage as health drops, and may revive the hero once.</summary>
public sealed class PhilosopherStone(PlayerController hero) : IndependantAttribute
{
    float _percent, _percentRebornHp, _percentHpToDamage;
    bool _isReborned;
    public CharmIndicator? indicator;
    readonly PlayerController _pController = hero;

    public float Percent { get => _percent; set => _percent = value; }
    public float PercentRebornHp { get => _percentRebornHp; set => _percentRebornHp = value; }
    public float PercentHpToDamage { get => _percentHpToDamage; set => _percentHpToDamage = value; }

    /// <summary>
    /// Zero would divide by zero, so it means no change. With a multiplier of 0.2, a divisor of 0.1
    /// and GetPercent at 0.5, the factor is 0.2 * 0.5 / 0.1 + 1 = 2.
    /// </summary>
    public override float GetFinal(float damage = 0) => _percentHpToDamage == 0 ? damage
        : damage * (_bonusMultiplier * (1 - _pController.stat.health.GetPercent()) / _percentHpToDamage + 1);

    /// <summary>Revives the hero. Returns false if it has already done so, or if the charm restores no health.</summary>
    public bool Reborn()
    {
        if (_isReborned || _percentRebornHp <= 0) return false;
        _isReborned = true;
        PlayEffect();
        _pController.stat.health.AddPercent(_percentRebornHp);
        return true;
    }

    public void PlayEffect()
    {
        indicator?.Show();
        Engine.Effects.Show("draft", default, on: _pController.Object);
        Charm.Attach("Special/Philosopher Stone", _pController);
    }
}
