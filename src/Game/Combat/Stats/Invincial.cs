
namespace Krelo.Combat;

/// <summary>Base of effects that make a hero invulnerable at low health.</summary>
public class Invincial(PlayerController hero, float baseValue, float multiplier) : DependantAttribute(baseValue, multiplier)
{
    protected readonly PlayerController _pController = hero;
    bool _isRunning;
    public CharmIndicator? indicator;

    public bool IsRunning { get => _isRunning; set => _isRunning = value; }

    public virtual void CheckInvincial() => Disable();
    public virtual void Disable() { }
    public void SetDisable() => IsRunning = _enable = false;
}

/// <summary>Invulnerability that ends after some seconds.</summary>
public class InvincialTime(PlayerController hero, float baseValue, float multiplier) : Invincial(hero, baseValue, multiplier)
{
    float _time;

    public float Time
    {
        get => _time;
        set { _time = value; _enable = true; }
    }

    public override void Disable() => StatTimers.After(_time, SetDisable);
}

/// <summary>Gamboge's last stand: once, at a tenth of the health, invulnerability for some seconds.</summary>
public sealed class HealthInvincialTime(PlayerController hero, float baseValue, float multiplier) : InvincialTime(hero, baseValue, multiplier)
{
    const float HealthThreshold = 0.1f;

    /// <summary>Bonus on damage meanwhile, and its duration in seconds.</summary>
    public Bonus? addDamage;
    public float time;

    public override void CheckInvincial()
    {
        if (!_enable || IsRunning || !_pController.isPlaying || !_pController.Kind.HasLastStand)
            return;
        var health = _pController.stat.health;
        if (health.GetFinal() <= 0 || health.GetPercent() >= HealthThreshold) return;
        health.SetPercent(HealthThreshold);
        IsRunning = true;
        indicator?.Show();
        Engine.Effects.Show("aura_gamboge", default, on: _pController.Object);
        Disable();
        if (addDamage == null) return;
        _pController.stat.physicalDamage.DelayRemoveBonus(time, addDamage);
        _pController.stat.physicalDamage.AddBonus(addDamage);
    }
}
