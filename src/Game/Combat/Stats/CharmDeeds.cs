/*
 * Keeps the state and timers of a hero's special effects: a second dash, drops of gold, potions
 * and materials, a summoned helper and a beating drum. Setting the dash time, the gold spread or
 * the material rate also enables that effect, while the potions, the helper and the drum wait for
 * Run. The potion and helper loops reschedule themselves through StatTimers until the hero is gone
 * or has another stat object. The drum uses a repeating timer of its own component.
 */
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>Allows a second dash right after the first.</summary>
public sealed class DoubleDash(PlayerController hero)
{
    float _time;
    bool _isCountClock;
    public CharmIndicator? indicator;

    public float Time
    {
        get => _time;
        set { _time = value; Enable = true; }
    }

    public bool Enable { get; private set; }
    public bool CanDash { get; set; }
    public bool IsDashed { get; set; }
    public bool IsSecond { get; set; }
    /// <summary>Whether the time for the second dash is running.</summary>
    public bool IsRunning { get; private set; }

    public void SetDoubleDash()
    {
        if (IsSecond) { IsSecond = false; return; }
        // A running window blocks a new one even after an early DisableDash, because IsRunning
        // stays true until the timer fires.
        if (!Enable || IsDashed || IsRunning) return;
        IsDashed = true;
        CanDash = true;
        IsRunning = true;
        _isCountClock = false;
        Effects.Show("again", default, on: hero.Object);
        StatTimers.After(_time, () =>
        {
            // Must come before IsRunning is cleared: DisableDash returns at once when no window is
            // running, so the cooldown would not start.
            DisableDash();
            IsRunning = false;
        });
    }

    public void DisableDash()
    {
        if (!Enable || !IsRunning) return;
        if (IsDashed && !CanDash) indicator?.Show();          // the second dash was used
        IsDashed = false;
        CanDash = false;
        // Starts the cooldown once per window. If an earlier call has done so, the timer's call
        // ends here.
        if (_isCountClock) return;
        _isCountClock = true;
        Battle.Instance.SetCoolDownInputDash(hero);
    }
}

/// <summary>Makes attacks drop gold.</summary>
public sealed class DropGold : IndependantAttribute
{
    int _delta;

    public int Delta
    {
        get => _delta;
        set { _delta = value; _enable = true; }
    }

    /// <summary>
    /// Rolls anew on each read, around the sum of the bonuses: a sum of 10 with a delta of 3 gives
    /// a value between 7 and 13.
    /// </summary>
    public override float GetFinal(float param = 0) => RandNumber.Random(_finalValue - _delta, _finalValue + _delta);
}

/// <summary>Drops a potion at regular intervals.</summary>
public sealed class DropItem(PlayerController hero)
{
    public CharmIndicator? indicator;

    public float Time { get; set; } = 5;
    public bool IsRunning { get; private set; }

    public void Run()
    {
        if (IsRunning) return;
        IsRunning = true;
        var set = hero.stat;
        void LoopDropItem()
        {
            // Ends the loop for good once the hero's stat object is replaced, so a loop begun for
            // the old stats doesn't go on beside one for the new.
            if (!hero || hero.stat != set) return;
            if (hero is { isPlaying: true, isDead: false })
            {
                Battle.Instance.DropReward();
                indicator?.Show();
            }
            // Reschedules even when the hero is dead or not playing, so drops resume later. Time
            // is read again here, so a change counts from the next interval.
            StatTimers.After(Time, LoopDropItem);
        }
        StatTimers.After(Time, LoopDropItem);
    }
}

/// <summary>Lets more of the dropped materials be those of the season.</summary>
public sealed class DropRateMaterial
{
    const float MaxRate = 0.98f;

    readonly int[] _items = [10, 11, 12];
    float _rate;

    public bool Enable { get; private set; }

    public float Rate
    {
        get => _rate;
        // Caps only the upper end: 1.2 becomes 0.98.
        set { _rate = MathF.Min(MaxRate, value); Enable = true; }
    }

    /// <summary>The materials of the season, with a random one first.</summary>
    public int[] Items
    {
        get
        {
            // Swaps within the shared array and returns that same array, so a later read also
            // reorders what an earlier caller still holds. An index of 2 turns 10, 11, 12 into 12,
            // 11, 10.
            int first = RandNumber.Random(0, _items.Length);
            (_items[0], _items[first]) = (_items[first], _items[0]);
            return _items;
        }
    }
}

/// <summary>Summons a small helper at regular intervals.</summary>
public sealed class Summoner(PlayerController hero)
{
    public CharmIndicator? indicator;

    public int Level { get; set; }
    public float Duration { get; set; }
    public float TimeSpawn { get; set; }
    public bool IsRunning { get; private set; }

    /// <summary>
    /// Call this before Run, because TimeSpawn is 0 until it is set and the first wait already uses
    /// it.
    /// </summary>
    public void Init(int level, float timeSpawn, float duration)
    {
        Level = level;
        TimeSpawn = timeSpawn;
        Duration = duration;
    }

    public void Run()
    {
        if (IsRunning) return;
        IsRunning = true;
        var set = hero.stat;
        void LoopRegen()
        {
            if (!hero || hero.stat != set) return;
            if (hero is { isPlaying: true, isDead: false } && Battle.Instance.SpawnSummoner(hero.isEnemy))
                indicator?.Show();
            StatTimers.After(TimeSpawn, LoopRegen);
        }
        StatTimers.After(TimeSpawn, LoopRegen);
    }
}

/// <summary>A drum on the hero's back that beats at regular intervals and hurts enemies around.</summary>
public sealed class DongSonDrum : Component, FinalValue
{
    const float FirstBeatDelay = 1, HitSeconds = 0.1f;

    PlayerController _pController = null!;
    Bonus _bonus = new(0, 0);
    float _time;
    public DongSonDamageController _damage = null!;
    public CharmIndicator? indicator;

    public void Init(PlayerController hero, Bonus bonus, float time)
    {
        _pController = hero;
        _bonus = bonus;
        _time = time;
    }

    public void Run()
    {
        // A time of 0 or less means no beats. With a time of 4, they come after 1, 5 and 9
        // seconds.
        if (_time > 0) After(FirstBeatDelay, AttackDrum, every: _time);
    }

    public void AttackDrum()
    {
        // Skips just this beat; the repeating timer goes on.
        if (_pController is not { isPlaying: true, isDead: false }) return;
        Object.Scale = Vector2.One;
        _damage.characterController ??= _pController;
        _damage.Object.Show();
        After(HitSeconds, HideHitArea);
        Effects.Show("drum_beat_madder", _pController.Object.WorldPosition);
        Stage.Service<Sound>().Play("drum_hit", at: Object.WorldPosition);
        indicator?.Show();
    }

    void HideHitArea() => _damage.Object.Hide();

    /// <summary>
    /// Adds a share of the input to the flat part: a bonus of 20 and 0.5 turns an input of 100 into
    /// 70.
    /// </summary>
    public float GetFinal(float param = 0) => _bonus.BaseValue + param * _bonus.Multiplier;
}
