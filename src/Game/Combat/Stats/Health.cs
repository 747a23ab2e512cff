namespace Krelo.Combat;

/// <summary>Maximum and current health of a character, which dies at 0.</summary>
public class Health(BaseCharacterController? owner, float baseValue, float multiplier) : DependantAttribute(baseValue, multiplier)
{
    /// <summary>Called with the share of health that is left, whenever it changes.</summary>
    public Action<float>? OnChange;
    protected readonly BaseCharacterController? _pController = owner;
    protected float _hp;

    public BaseCharacterController? Controller => _pController;

    public override float GetFinal(float param = 0) => Battle.Instance.IsFightingMode ? _finalValue * UtilityGame.MULTI_HEALTH_PVP : _finalValue;

    public virtual float Hp
    {
        get => _hp;
        set
        {
            _hp = Math.Clamp(value, 0, MathF.Max(0, GetFinal()));
            OnChange?.Invoke(GetPercent());
        }
    }

    /// <summary>The share of health that is left, rounded up to hundredths: a living character has at least 0.01.</summary>
    public float GetPercent() => MathF.Ceiling(_hp / GetFinal() * 100) / 100;

    public void Add(float value) => Hp += value;
    public void AddPercent(float percent) => Hp += GetFinal() * percent;
    public void SetPercent(float percent) => Hp = GetFinal() * percent;
    public void MinusPercent(float percent) => Minus(GetFinal() * percent);

    public void Minus(float value)
    {
        if (_hp <= 0) return;
        Hp -= value;
        if (_hp > 0 || !_pController) return;
        _pController.isDead = true;
        _pController.OnDead();
    }
}

/// <summary>Health of a hero. Hits can heal, and an increase of the maximum also adds to the current health.</summary>
public sealed class PlayerHealth : Health
{
    HealthUnit? _valueWhenAttack, _valueWhenBeAttacked, _valueWhenKillEnemy;
    AddHealthLoopTime? _addHealthLoopTime;
    readonly bool isInitialized;

    public PlayerHealth(PlayerController owner, float baseValue, float multiplier) : base(owner, baseValue, multiplier)
    {
        isInitialized = true;
        if (Battle.Instance.IsFightingMode) StatTimers.After(Opponent.Delay, ReduceHealthWhenInit);
    }

    public PlayerController pController => (PlayerController)_pController!;

    public HealthUnit? ValueWhenAttack { get => _valueWhenAttack; set => _valueWhenAttack = value; }
    public HealthUnit? ValueWhenBeAttacked { get => _valueWhenBeAttacked; set => _valueWhenBeAttacked = value; }
    public HealthUnit? ValueWhenKillEnemy { get => _valueWhenKillEnemy; set => _valueWhenKillEnemy = value; }

    public override float Hp
    {
        get => _hp;
        set
        {
            _hp = Math.Clamp(value, 0, MathF.Max(0, GetFinal()));
            OnChangeHp();
        }
    }

    void OnChangeHp()
    {
        if (!pController) return;
        (pController.stat as StatPlayerController)?.healthInvincialTime?.CheckInvincial();
        pController.PostEvent(EventID.ChangeHP, this);
    }

    public override void Calculate()
    {
        float before = GetFinal();
        base.Calculate();
        if (isInitialized && !pController.isDead && GetFinal() - before is > 0 and var more)
            Add(more);
    }

    public void AddWhenAttack() => Heal(_valueWhenAttack);
    /// <summary>Heals by at most half of the health that a hit has taken. Otherwise skills with many small hits would heal the hero.</summary>
    public void AddWhenBeAttacked(float lost) => Heal(_valueWhenBeAttacked, lost * MaxHealedShare);
    public void AddWhenKillEnemy() => Heal(_valueWhenKillEnemy);

    public float GetHealthRegen(HealthUnit unit) => unit.GetFinal(GetFinal());

    /// <summary>Greatest share of a hit that can be healed by <see cref="AddWhenBeAttacked"/>.</summary>
    const float MaxHealedShare = 0.5f;

    void Heal(HealthUnit? unit, float most = float.MaxValue)
    {
        if (unit != null && MathF.Round(MathF.Min(GetHealthRegen(unit), most)) is > 0 and var amount)
            pController.AddHealth(amount);
    }

    /// <summary>Starts periodic healing. Further bonuses add to its amount, but don't change its period.</summary>
    public void Set_AddHealthLoopTime(float time, Bonus bonus, CharmIndicator? indicator = null)
    {
        _addHealthLoopTime ??= new(pController) { Time = time, indicator = indicator };
        _addHealthLoopTime.AddBonus(bonus);
        _addHealthLoopTime.Run();
    }

    void ReduceHealthWhenInit() => Opponent.Weaken(this, pController, stat => stat.reduceHealthEnemyInit);
}

/// <summary>An amount of health: a flat part, and a share of the input.</summary>
public class HealthUnit : IndependantAttribute
{
    public override float GetFinal(float param = 0) => MathF.Max(0, _baseValue + _bonusValue + _bonusMultiplier * param);
}

/// <summary>Heals when the hero picks up gold.</summary>
public sealed class AddHealthGold(PlayerController hero) : HealthUnit
{
    readonly PlayerController _pController = hero;

    public void AddHealth(float gold, Engine.SceneObject position)
    {
        if (_enable && GetFinal(gold) is > 0 and var amount) _pController.stat.AddHealth(amount, position);
    }
}
