namespace Krelo.Combat;

/// <summary>How much a character can take, and how much of it is left. At 0 it dies.</summary>
public class Health(BaseCharacterController? owner, float baseValue, float multiplier) : DependantAttribute(baseValue, multiplier)
{
    /// <summary>Told the share that is left.</summary>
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

    /// <summary>The share that is left, in whole hundredths: who lives has at least one.</summary>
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

/// <summary>A hero's health: hits may heal him, and more health at most is more health now.</summary>
public sealed class PlayerHealth : Health
{
    HealthUnit? _valueWhenAttack, _valueWhenBeAttacked, _valueWhenKillEnemy;
    AddHealthLoopTime? _addHealthLoopTime;
    readonly bool isMade;

    public PlayerHealth(PlayerController owner, float baseValue, float multiplier) : base(owner, baseValue, multiplier)
    {
        isMade = true;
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
        if (isMade && !pController.isDead && GetFinal() - before is > 0 and var more) Add(more);
    }

    public void AddWhenAttack() => Heal(_valueWhenAttack);
    /// <summary>A skill of many small hits would heal him otherwise.</summary>
    public void AddWhenBeAttacked(float lost) => Heal(_valueWhenBeAttacked, lost * MostGivenBack);
    public void AddWhenKillEnemy() => Heal(_valueWhenKillEnemy);

    public float GetHealthRegen(HealthUnit unit) => unit.GetFinal(GetFinal());

    /// <summary>Of a blow that he takes.</summary>
    const float MostGivenBack = 0.5f;

    void Heal(HealthUnit? unit, float most = float.MaxValue)
    {
        if (unit != null && MathF.Round(MathF.Min(GetHealthRegen(unit), most)) is > 0 and var amount) pController.AddHealth(amount);
    }

    /// <summary>Heals again and again. The first period stays.</summary>
    public void Set_AddHealthLoopTime(float time, Bonus bonus, CharmVoice? voice = null)
    {
        _addHealthLoopTime ??= new(pController) { Time = time, voice = voice };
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

/// <summary>Gold that is picked up heals.</summary>
public sealed class AddHealthGold(PlayerController hero) : HealthUnit
{
    readonly PlayerController _pController = hero;

    public void AddHealth(float gold, Engine.SceneObject position)
    {
        if (_enable && GetFinal(gold) is > 0 and var amount) _pController.stat.AddHealth(amount, position);
    }
}
