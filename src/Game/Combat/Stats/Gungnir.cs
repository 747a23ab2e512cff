using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>The wound of a spear charm, on the character that was hit. It takes health every second until that character dies; each further hit increases the
/// damage.</summary>
public sealed class Gungnir : Component
{
    const int MaxStacks = 9999;

    BaseCharacterController? _pController;
    float _damage;
    bool _isRunning;
    EffectPlay wound;
    public CharmIndicator? indicator;

    public BaseCharacterController pController { get => _pController ??= Get<BaseCharacterController>()!; set => _pController = value; }
    /// <summary>Whether this character's own hits cause such wounds.</summary>
    public bool Enable { get; set; }
    public CountStackBonus? rawBonus { get; set; }

    public float Damage
    {
        get => _damage;
        set { _damage = value; Enable = true; }
    }

    /// <summary>Called when the character was hit by an attacker with a spear charm.</summary>
    public void Run(BaseCharacterController attacker)
    {
        if (!_isRunning)
        {
            _isRunning = true;
            rawBonus = new(MaxStacks, attacker.stat.gungnir?.Damage ?? 0, 0);
            attacker.stat.gungnir?.indicator?.Show();
            wound = Effects.Show("spear", default, on: Object);
            CancelTimer(nameof(ReduceToDamagePure));
            After(1, ReduceToDamagePure, every: 1);
        }
        rawBonus?.IncreaseStack();
    }

    void ReduceToDamagePure()
    {
        if (pController is PlayerController { IsInvincialTime: true } || pController is { isDead: true } or { CanHurt: false } || rawBonus == null)
            return;
        pController.ReduceHealth(MathF.Truncate(MathF.Max(1, rawBonus.BaseValue)), isCrit: false);
    }

    /// <summary>Removes the wound before a new life.</summary>
    public void Reset()
    {
        Dead();
        _isRunning = false;
    }

    public void ResetStack() => rawBonus?.ResetStack();

    public void Dead()
    {
        CancelTimer(nameof(ReduceToDamagePure));
        wound.Stop();
    }

    protected override void OnDisable() => Reset();
}
