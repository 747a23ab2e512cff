/*
 * Applies bonuses to the stats of characters and ties them to indicators and effects. An object is
 * first configured through SetBonus, a Set method or Run, and then called on hits; HolyGrail needs
 * only its Run. AddTo in AddStatOneTime and TimeAddStat returns true only for a new addition, and
 * the masks, SnowFlower and TimeBleed use that to choose when to show something. A stacking bonus
 * is one object shared by several stats, so its counter grows for them together. TimeAddStat ends
 * through the bonus's own timer, TimeAddStatStackCount through StatTimers, while
 * AddAllStatsStackCount and HolyGrail don't remove theirs.
 */
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>A bonus that can be added to the stats of many characters, but only once to each stat.</summary>
public class AddStatOneTime
{
    protected bool _enable;
    protected Bonus? _rawBonus;
    public CharmIndicator? indicator;

    /// <summary>
    /// True once values were set; nothing here lowers it again. AddTo doesn't check it. TimeBleed
    /// has its marker bonus from construction on, so there only this flag tells whether SetBleed
    /// has run.
    /// </summary>
    public bool Enable => _enable;
    public Bonus? rawBonus => _rawBonus;

    public virtual void SetBonus(float baseValue, float multiplier) => SetBonus(new Bonus(baseValue, multiplier));

    public virtual void SetBonus(Bonus bonus)
    {
        _rawBonus = bonus;
        _enable = true;
    }

    /// <summary>Adds the bonus. Returns false if the stat already has it.</summary>
    public virtual bool AddTo(Attribute? attribute)
    {
        // A missing stat, an unset bonus and a repeat all give false, so callers need a single
        // test before showing effects.
        if (attribute == null || _rawBonus == null || attribute.IsContain(_rawBonus)) return false;
        attribute.AddBonus(_rawBonus);
        indicator?.Show();
        return true;
    }
}

/// <summary>A bonus that is removed after some seconds; then it can be added again.</summary>
public class TimeAddStat : AddStatOneTime
{
    protected float _time;

    /// <summary>
    /// Read when a bonus is added, so a change doesn't affect timers that already run.
    /// </summary>
    public float Time { get => _time; set => _time = value; }

    public TimeAddStat() { }
    public TimeAddStat(float time, Bonus bonus)
    {
        _time = time;
        SetBonus(bonus);
    }

    public override bool AddTo(Attribute? attribute)
    {
        if (!base.AddTo(attribute)) return false;
        // Reached only after a new addition, so hits in between don't extend the time: with 5
        // seconds, hits at 0 and 3 still end the bonus at 5, and a hit at 6 adds it again.
        _rawBonus!.StartTimer(attribute!, _time);
        return true;
    }
}

/// <summary>Makes characters bleed for some seconds. A character bleeds only once at a time from the same source.</summary>
public sealed class TimeBleed : TimeAddStat
{
    public float Damage;

    public TimeBleed() => _rawBonus = new(0, 0);           // changes nothing, only marks who is bleeding

    public void SetBleed(float time, float damage)
    {
        _enable = true;
        _time = time;
        Damage = damage;
    }

    /// <summary>
    /// The marker on the health stat and the damage loop get the same time, so a hit on a bleeding
    /// target returns early instead of starting a second loop.
    /// </summary>
    public void BleedTo(BaseCharacterController target)
    {
        if (!AddTo(target.stat.health)) return;
        target.ReduceHealthLoop(Damage, _time, 0, 1);
        Effects.Show("bleed", default, on: target.Object);
    }
}

/// <summary>A bonus that grows with each hit, and ends after some seconds without one.</summary>
public sealed class TimeAddStatStackCount : AddStatOneTime
{
    const float ResetSeconds = 5;

    readonly List<Attribute> listKey = [];
    double end;
    bool isTimerRunning;

    public int MaxStack { get; set; }
    /// <summary>
    /// Null if SetBonus was given a plain Bonus; AddTo then returns false.
    /// </summary>
    public CountStackBonus? stackRawBonus => _rawBonus as CountStackBonus;

    /// <summary>
    /// MaxStack must be set before this call, because its value is copied into the new bonus here.
    /// </summary>
    public override void SetBonus(float baseValue, float multiplier) => SetBonus(new CountStackBonus(MaxStack, baseValue, multiplier));

    /// <summary>
    /// Unlike the base method, returns true also if the stat already has the bonus, and leaves the
    /// indicator to IncreaseStack.
    /// </summary>
    public override bool AddTo(Attribute? attribute)
    {
        if (attribute == null || stackRawBonus is not { } stack) return false;
        if (attribute.IsContain(stack)) return true;
        attribute.AddBonus(stack);
        // ClearStack takes the bonus off the stats but leaves its counter alone, so old hits would
        // count again without this.
        stack.ResetStack();
        if (!listKey.Contains(attribute)) listKey.Add(attribute);
        return true;
    }

    /// <summary>
    /// Counts a hit and moves the end time. It doesn't add the bonus, so AddTo has to come first,
    /// again after each expiry; the other way round, AddTo would reset the hit just counted.
    /// </summary>
    public void IncreaseStack()
    {
        stackRawBonus?.IncreaseStack();
        indicator?.Show();
        end = Stage.Current.Clock.Now + ResetSeconds;
        if (isTimerRunning) return;
        isTimerRunning = true;
        StatTimers.After(ResetSeconds, ClearStack);
    }

    /// <summary>
    /// Runs when the single timer fires and waits again if the end has moved. With hits at 10 and
    /// 13, the timer fires at 15, finds the end at 18, waits 3 more seconds and then removes the
    /// bonus.
    /// </summary>
    void ClearStack()
    {
        // The tolerance keeps a rounding remainder of the clock from starting another, tiny timer.
        if (end - Stage.Current.Clock.Now is > 0.001 and var left)
        {
            StatTimers.After((float)left, ClearStack);     // there were hits meanwhile
            return;
        }
        isTimerRunning = false;
        foreach (var attribute in listKey)
            if (attribute.IsContain(stackRawBonus!)) attribute.RemoveBonus(stackRawBonus!);
        listKey.Clear();
    }
}

/// <summary>Raises the hero's damage, defence and health with each hit, up to a limit, for the whole match.</summary>
public sealed class AddAllStatsStackCount(PlayerController hero)
{
    bool _enable;
    public CharmIndicator? indicator;

    public bool Enable => _enable;
    public CountStackBonus? rawBonus { get; set; }

    public void Run(float baseValue, float multiplier, int stack)
    {
        _enable = true;
        rawBonus = new(stack, baseValue, multiplier);
        hero.stat.physicalDamage.AddBonus(rawBonus);
        hero.stat.physicalDefense.AddBonus(rawBonus);
        hero.stat.health.AddBonus(rawBonus);
    }

    /// <summary>
    /// Compares the counter before and after, so a call that doesn't raise it shows no indicator.
    /// Before Run both sides are missing, and null &gt; 0 is false.
    /// </summary>
    public void IncreaseStack()
    {
        int before = rawBonus?.CurrentStack ?? 0;
        rawBonus?.IncreaseStack();
        if (rawBonus?.CurrentStack > before) indicator?.Show();
    }
}

/// <summary>Hits lower the target's stats and raise the attacker's for some seconds.</summary>
public sealed class MaskOfEnvy(PlayerController hero)
{
    TimeAddStat? timeReduceAttackEnemy, timeReduceDefenseEnemy, timeReduceHealthEnemy, timeAddDamagePlayer, timeAddDefensePlayer, timeAddHealthPlayer;
    public CharmIndicator? indicator;

    public bool Enable { get; private set; }

    /// <summary>
    /// Each call builds a new bonus with its own timer. The numbers are passed on without a change
    /// of sign, so the caller decides whether a stat rises or falls.
    /// </summary>
    TimeAddStat Make(float time, float baseValue, float percent)
    {
        Enable = true;
        return new(time, new(baseValue, percent));
    }

    public void SetTimeReduceAttack(float time, float baseValue, float percent) => timeReduceAttackEnemy = Make(time, baseValue, percent);
    public void SetTimeReduceDefense(float time, float baseValue, float percent) => timeReduceDefenseEnemy = Make(time, baseValue, percent);
    public void SetTimeReduceHealth(float time, float baseValue, float percent) => timeReduceHealthEnemy = Make(time, baseValue, percent);
    public void SetTimeAddAttack(float time, float baseValue, float percent) => timeAddDamagePlayer = Make(time, baseValue, percent);
    public void SetTimeAddDefense(float time, float baseValue, float percent) => timeAddDefensePlayer = Make(time, baseValue, percent);
    public void SetTimeAddHealth(float time, float baseValue, float percent) => timeAddHealthPlayer = Make(time, baseValue, percent);

    public void OnAttackEnemy(BaseCharacterController target)
    {
        // The operator |= evaluates its right side even if the left is already true; with || a
        // first success would skip the remaining bonuses. Parts that weren't set count as false.
        bool any = timeAddDamagePlayer?.AddTo(hero.stat.physicalDamage) ?? false;
        any |= timeAddDefensePlayer?.AddTo(hero.stat.physicalDefense) ?? false;
        any |= timeAddHealthPlayer?.AddTo(hero.stat.health) ?? false;
        bool taken = timeReduceAttackEnemy?.AddTo(target.stat.physicalDamage) ?? false;
        taken |= timeReduceDefenseEnemy?.AddTo(target.stat.physicalDefense) ?? false;
        taken |= timeReduceHealthEnemy?.AddTo(target.stat.health) ?? false;
        if (any) indicator?.Show();
        if (taken) Effects.Show("wilt", default, on: target.Object);
    }
}

/// <summary>Hits lower the target's defence and raise the attacker's damage for some seconds.</summary>
public sealed class MaskOfLust(PlayerController hero)
{
    TimeAddStat? timeReduceDefenseEnemy, timeAddDamagePlayer;
    public CharmIndicator? indicator;

    public bool Enable { get; private set; }

    public void SetTimeReduceDefense(float time, float baseValue, float percent)
    {
        timeReduceDefenseEnemy = new(time, new(baseValue, percent));
        Enable = true;
    }


    public void SetTimeAddAttack(float time, float baseValue, float percent)
    {
        timeAddDamagePlayer = new(time, new(baseValue, percent));
        Enable = true;
    }

    public void OnAttackEnemy(BaseCharacterController target)
    {
        // Comparing with true also covers a part that wasn't set, where the result is null.
        if (timeAddDamagePlayer?.AddTo(hero.stat.physicalDamage) == true) indicator?.Show();
        if (timeReduceDefenseEnemy?.AddTo(target.stat.physicalDefense) == true) Effects.Show("wilt", default, on: target.Object);
    }
}

/// <summary>Slows down attackers that hit the wearer.</summary>
public sealed class SnowFlower
{
    TimeAddStat? reduceAttackSpeed, reduceMoveSpeed;
    public CharmIndicator? indicator;

    /// <summary>
    /// The first call wins: later ones keep the existing time and bonus.
    /// </summary>
    public void SetReduceAttackSpeed(float time, Bonus bonus) => reduceAttackSpeed ??= new(time, bonus);
    public void SetReduceMoveSpeed(float time, Bonus bonus) => reduceMoveSpeed ??= new(time, bonus);

    public void Run(BaseCharacterController attacker)
    {
        bool any = reduceAttackSpeed?.AddTo(attacker.stat.attackSpeed) ?? false;
        any |= reduceMoveSpeed?.AddTo(attacker.stat.moveSpeed) ?? false;
        if (!any) return;
        indicator?.Show();
        Effects.Show("freeze", default, on: attacker.Object);
    }
}

/// <summary>Raises the hero's health, damage and defence over time, up to a limit.</summary>
public sealed class HolyGrail(PlayerController hero)
{
    TimeStackBonus? _timeStackRawBonus;
    public CharmIndicator? indicator;

    public void Run(float time, int stack, float baseValue, float multiplier)
    {
        if (_timeStackRawBonus != null) return;
        // Remembered so that the callback can tell whether the hero still uses the same stats, and
        // does nothing after a replacement.
        var set = hero.stat;
        var bonus = _timeStackRawBonus = new(time, stack, baseValue, multiplier);
        set.health.AddBonus(bonus);
        set.physicalDamage.AddBonus(bonus);
        set.physicalDefense.AddBonus(bonus);
        // Set before bonus.Run, so that no increase can happen without it. Growth takes place
        // inside the bonus, so the three stats are recalculated here.
        bonus.OnIncreaseStack = () =>
        {
            if (!hero || hero.stat != set) return;
            set.health.Calculate();
            set.physicalDamage.Calculate();
            set.physicalDefense.Calculate();
            indicator?.Show();
            if (hero.posShowLostHp) Battle.Instance.SetPowerBuffInMap(hero.posShowLostHp.WorldPosition);
        };
        bonus.Run();
    }
}
