using Krelo.Data;

namespace Krelo.Profile;

/// <summary>Level of a hero, which rises with experience.</summary>
public sealed class HeroLevel : CharacterLevel
{
    public HeroLevel(List<DataLevel> listDataLevel)
    {
        ListDataLevel = listDataLevel;
        LevelMin = 0;
        LevelMax = UtilityGame.MAX_HERO_LEVEL;
        OnLevelChange += UpdateRequireExp;
    }

    /// <summary>Experience required for the next level.</summary>
    public float ExpRequired { get; set; }

    public int GetExpRequiredForLevel(int level) => level >= 0 && level < ListDataLevel.Count ? (int)ListDataLevel[level].NextExp : int.MaxValue;

    /// <summary>Progress to the next level from 0 to 0.99, in steps of one percent. A progress bar is never full before the level rises.</summary>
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

    /// <summary>Raises the level as far as the experience suffices. At the maximum level, the experience stays just below the required value.</summary>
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
