using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>Counts hits that follow each other closely. A charm increases the hero's damage with the count.</summary>
public sealed class ComboHit : Component, FinalValue
{
    public const float TIME_DEACTIVE_COMBO = 1;

    // boxed in advance, so that the event of a hit doesn't allocate
    static readonly object[] numbers = [.. Enumerable.Range(0, 1000).Select(n => (object)n)];

    bool _enable;
    float _percent;
    int _total;
    PlayerController _pController = null!;
    double end;

    public bool Enable => _enable;
    public int Total => _total;

    public float Percent
    {
        get => _percent;
        set { _percent = value; _enable = true; }
    }

    protected override void OnCreate() => _pController = Get<PlayerController>()!;

    /// <summary>Resets the count and the charm's effect when the hero's stats are rebuilt.</summary>
    internal ComboHit Reset()
    {
        _enable = false;
        _percent = 0;
        _total = 0;
        return this;
    }

    public float GetFinal(float param = 0) => param * (_percent * _total + 1);

    public void AddCombo()
    {
        end = Stage.Clock.Now + TIME_DEACTIVE_COMBO;
        Count(_total + 1);
    }

    protected override void OnUpdate()
    {
        if (_total > 0 && Stage.Clock.Now >= end) ResetCombo();
    }

    void ResetCombo() => Count(0);

    void Count(int total)
    {
        _total = total;
        if (!_pController.isEnemy) this.PostEvent(EventID.ComboHit, total < numbers.Length ? numbers[total] : total);
    }
}
