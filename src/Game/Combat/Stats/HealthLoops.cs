using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>Base of effects that change health periodically.</summary>
public abstract class TimeHealthUnit(BaseCharacterController owner) : HealthUnit
{
    protected readonly BaseCharacterController _pController = owner;
    protected float _time = 5;
    public CharmIndicator? indicator;

    public bool IsRunning { get; protected set; }

    /// <summary>Period in seconds.</summary>
    public float Time
    {
        get => _time;
        set { _time = value; _enable = true; }
    }

    public virtual void Run() { }
}

/// <summary>A periodic effect that starts once and ends when the character's stats are rebuilt.</summary>
public abstract class TimeHealthLoop(BaseCharacterController owner) : TimeHealthUnit(owner)
{
    const float MinInterval = 0.1f;

    StatController? set;

    public override void Run()
    {
        if (IsRunning) return;
        IsRunning = true;
        set = _pController.stat;
        StatTimers.After(MathF.Max(MinInterval, _time), LoopRegen);
    }

    void LoopRegen()
    {
        if (!_pController || _pController.stat != set) return;
        if (_pController is { isControl: true, isDead: false } && GetFinal(_pController.stat.health.GetFinal()) is > 0 and var amount)
            ChangeHealth(amount);
        StatTimers.After(MathF.Max(MinInterval, _time), LoopRegen);
    }

    public virtual void ChangeHealth(float amount) { }
}

/// <summary>Heals the hero periodically.</summary>
public sealed class AddHealthLoopTime(PlayerController hero) : TimeHealthLoop(hero)
{
    public override void ChangeHealth(float amount)
    {
        _pController.AddHealth(amount);
        indicator?.Show();
    }
}

/// <summary>Hurts its wearer periodically, as the price of another charm. It never kills.</summary>
public sealed class PlayerReduceTimeHealthLoop(PlayerController hero) : TimeHealthLoop(hero)
{
    public override void ChangeHealth(float amount)
    {
        if (amount < _pController.stat.health.Hp) _pController.ReduceHealth(MathF.Round(amount), isCrit: false);
    }
}

/// <summary>Hurts all enemies periodically, except huge ones such as bosses.</summary>
public class ReduceEnemyHealthLoopTime(PlayerController hero) : TimeHealthLoop(hero)
{
    /// <summary>Radius in units for effects on enemies nearby, and delay in seconds before they are hurt.</summary>
    protected const float Near = 5, HurtDelay = 0.05f;

    protected readonly PlayerController pController = hero;

    public List<BaseCharacterController> GetListEnemy() => pController.isEnemy ? Battle.Instance.listPlayers : Battle.Instance.listEnemies;

    public override void ChangeHealth(float amount)
    {
        var met = GetListEnemy().Where(character =>
            character && character != pController && character is { stat: not null, isDead: false, IsHuge: false } && Affects(character)).ToArray();
        if (met.Length == 0) return;
        indicator?.Show();
        StatTimers.After(HurtDelay, () =>
        {
            foreach (var character in met)
                if (character is { IsDestroyed: false, isDead: false }) Hurt(character);
        });
    }

    protected virtual bool Affects(BaseCharacterController character) => true;
    protected bool IsNear(BaseCharacterController character) => character.CanHurt && MathF.Abs(character.positionX - pController.positionX) < Near;

    protected virtual void Hurt(BaseCharacterController character)
    {
        character.ReduceHealth(MathF.Round(GetFinal(character.stat.health.GetFinal())), isCrit: false);
        Effects.Show("wilt", default, on: character.Object);
    }
}

/// <summary>Hurts enemies near the hero periodically.</summary>
public sealed class CursedDoll(PlayerController hero) : ReduceEnemyHealthLoopTime(hero)
{
    protected override bool Affects(BaseCharacterController character) => IsNear(character);
}

/// <summary>Makes enemies near the hero bleed.</summary>
public sealed class BlackAcid(PlayerController hero) : ReduceEnemyHealthLoopTime(hero)
{
    TimeBleed _timeBleed = new();

    public void Init(float bleedTime, float bleedDamage)
    {
        Time = 1;
        _timeBleed = new();
        _timeBleed.SetBleed(bleedTime, bleedDamage);
    }

    public override float GetFinal(float param = 0) => 1;
    protected override bool Affects(BaseCharacterController character) => IsNear(character);
    protected override void Hurt(BaseCharacterController character) => _timeBleed.BleedTo(character);
}

/// <summary>Takes a share of a character's health periodically, because of a charm that the opponent wears.</summary>
public abstract class HpToDamageLoop : IndependantAttribute
{
    protected readonly BaseCharacterController _pController;
    float _time = 1, _timeLoop, _percentLoop;

    protected HpToDamageLoop(BaseCharacterController carrier)
    {
        _pController = carrier;
        if (Opponent is { stat: not null }) StatTimers.After(1, Run);
    }

    /// <summary>Period in seconds that this character's own charm sets for its opponents.</summary>
    public float Time
    {
        get => _time;
        set { _time = value; _enable = true; }
    }

    protected abstract PlayerController? Opponent { get; }
    bool IsOver => !_pController || _pController.isDead || _pController.stat?.hpToDamageLoop != this;

    public void Run()
    {
        if (IsOver || Opponent?.stat?.hpToDamageLoop is not { Enable: true } loop) return;
        (_timeLoop, _percentLoop) = (MathF.Max(0.1f, loop.Time), loop.Multiplier);
        StatTimers.After(_timeLoop, LoopRegen);
    }

    void LoopRegen()
    {
        if (IsOver) return;
        _pController.ReduceHealth(MathF.Truncate(MathF.Max(1, _pController.stat.health.GetFinal() * _percentLoop)), isCrit: false);
        StatTimers.After(_timeLoop, LoopRegen);
    }
}

/// <summary>Hurts a hero by the charm of the other hero in a duel.</summary>
public sealed class PlayerHpToDamageLoop(PlayerController hero) : HpToDamageLoop(hero)
{
    protected override PlayerController? Opponent =>
        !Battle.Instance.IsFightingMode ? null : ((PlayerController)_pController).isEnemy ? Battle.Instance.GetPlayer() : Battle.Instance.GetEnemy();
}

/// <summary>Hurts an enemy by the charm of the player's hero.</summary>
public sealed class EnemyHpToDamageLoop(BaseCharacterController enemy) : HpToDamageLoop(enemy)
{
    protected override PlayerController? Opponent => Battle.Instance.GetPlayer() is { stat.hpToDamageLoop.Enable: true } hero ? hero : null;
}
