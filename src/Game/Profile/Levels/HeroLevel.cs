using Krelo.Data;

namespace Krelo.Profile;

/// <summary>The level of a hero, who climbs by what he lives through.</summary>
public sealed class HeroLevel : CharacterLevel
{
    public HeroLevel(List<DataLevel> listDataLevel)
    {
        (ListDataLevel, LevelMin, LevelMax) = (listDataLevel, 0, UtilityGame.MAX_HERO_LEVEL);
        OnLevelChange += UpdateRequireExp;
    }

    /// <summary>What it takes to leave this level.</summary>
    public float ExpRequired { get; set; }

    public int GetExpRequiredForLevel(int level) => level >= 0 && level < ListDataLevel.Count ? (int)ListDataLevel[level].NextExp : int.MaxValue;

    /// <summary>The way to the next level in hundredths, for bars. None is full before the level has come.</summary>
    public override float GetPercentExp() => ExpRequired > 0 ? MathF.Min(99, MathF.Floor(ExpCurrent / ExpRequired * 100)) / 100 : 0;

    public override void ModifyExp(long amount)
    {
        ExpCurrent += amount;
        OnChangeExp();
        CheckCurrentExp();
    }

    public override void SetCurrentExp(float value)
    {
        ExpCurrent = value;
        CheckCurrentExp();
        EventDispatcher.Instance.PostEvent(EventID.ChangeEXP, EventDispatcher.Instance);
    }

    /// <summary>Climbs as far as the experience reaches. At the last level it stays just below the full bar.</summary>
    public void CheckCurrentExp()
    {
        while (ExpCurrent > ExpRequired)
        {
            if (Lv >= LevelMax)
            {
                ExpCurrent = ExpRequired - 1;
                return;
            }
            ExpCurrent -= ExpRequired;
            IncreaseCurrentLevel();
        }
    }

    protected override void InternalIncreaseCurrentLevel()
    {
        int old = Lv;
        Lv = old + 1;
        Statistics.Instance.LogLevelUp(old);
        ExpRequired = GetExpRequiredForLevel(Lv);
        CallLevelChange(old);
    }

    void UpdateRequireExp(object? sender, LevelChangeEventArgs args) => ExpRequired = GetExpRequiredForLevel(args.NewLevel);
}
