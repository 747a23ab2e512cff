using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>A shield that blocks a part of some hits by its own armour.</summary>
public sealed class BlockDamage(PlayerController hero) : ChanceAttribute
{
    public ArvilasProtection? arvilas;
    readonly PlayerController _pController = hero;

    /// <summary>Unlike the base class, setting the rate doesn't enable the effect.</summary>
    public override float Rate { get => _rate; set => _rate = value; }

    /// <summary>Attaches the shield to the hero. It is visible only when it blocks.</summary>
    public void Run() => arvilas = Charm.Attach("Special/Arvilas Protection", _pController)?.GetOrAdd<ArvilasProtection>();

    public override float GetFinal(float damage = 0)
    {
        if (!Succeeds) return damage;
        if (arvilas) arvilas.PlayEffect();
        return MathF.Max(0, damage - _pController.stat.physicalDefense.FinalValue * _finalValue);
    }
}

/// <summary>The visible shield of <see cref="BlockDamage"/>.</summary>
public sealed class ArvilasProtection : Component
{
    const float ShownSeconds = 0.4f, PopSeconds = 0.08f;

    float age = ShownSeconds;

    /// <summary>Shows the shield for a moment, with a sound.</summary>
    public void PlayEffect()
    {
        age = 0;
        Effects.Show("clatter", default, on: Object);
        Stage.Service<Sound>().PlayOnce("shield_up", Object.WorldPosition);
    }

    protected override void OnUpdate() =>
        Object.Scale = new(age >= ShownSeconds ? 0 : MathF.Min(1, (age += Time.Delta) / PopSeconds) * Math.Clamp((ShownSeconds - age) / PopSeconds, 0, 1));
}

/// <summary>Reduces the damage of some hits. With another charm the hero also dodges one hit completely every few seconds.</summary>
public sealed class DodgeAttack(PlayerController hero) : ChanceAttribute
{
    public DodgeAttackLoopTime? dodgeAttackLoopTime;
    readonly PlayerController _pController = hero;

    public override float Rate { get => _rate; set => _rate = value; }

    public override float GetFinal(float damage = 0) => Succeeds ? MathF.Max(0, (1 - _finalValue) * damage) : damage;

    public void SetDodgeAttackLoopTime(float time)
    {
        if (dodgeAttackLoopTime != null) return;
        dodgeAttackLoopTime = new() { Time = time };
        dodgeAttackLoopTime.CountDownTime();
    }

    /// <summary>Dodges a hit, if a dodge is ready. The next one needs time again.</summary>
    public bool CanDodge()
    {
        if (dodgeAttackLoopTime is not { CanDodge: true } loop) return false;
        loop.CanDodge = false;
        loop.CountDownTime();
        if (_pController.posShowLostHp) Battle.Instance.SetDodgeInMap(_pController.posShowLostHp.WorldPosition);
        return true;
    }
}

/// <summary>Cooldown of a complete dodge.</summary>
public sealed class DodgeAttackLoopTime
{
    float _time;
    bool _canDodge, _isCountDown;

    public float Time { get => _time; set => _time = value; }
    public bool CanDodge { get => _canDodge; set => _canDodge = value; }
    public bool IsCountDown { get => _isCountDown; set => _isCountDown = value; }

    public void CountDownTime()
    {
        IsCountDown = true;
        StatTimers.After(_time, SetCanDodge);
    }

    void SetCanDodge()
    {
        CanDodge = true;
        IsCountDown = false;
    }
}

/// <summary>Creates charms that are visible on their wearer.</summary>
static class Charm
{
    /// <summary>Attaches the visible object of a charm to the hero; null if the charm has none.</summary>
    public static SceneObject? Attach(string name, PlayerController hero)
    {
        if (ObjectDataManager.Instance.GetAccessory(name) is not { } thing) return null;
        thing.Parent = hero.transformPosAnim;
        thing.Position = default;
        thing.Angle = 0;
        thing.Scale = default;
        return thing;
    }
}
