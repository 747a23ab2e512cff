using Krelo.Core;

namespace Krelo.Profile;

/// <summary>Event arguments of a level change.</summary>
public sealed class LevelChangeEventArgs(int newLevel, int oldLevel) : EventArgs
{
    public int NewLevel { get; } = newLevel;
    [PublicApi] public int OldLevel { get; } = oldLevel;
}

/// <summary>A level with an upper limit. It starts at 0; the displayed level is one higher.</summary>
public class LevelBase
{
    int _level;

    public int LevelMin { get; set; }
    public int LevelMax { get; set; } = 100;

    /// <summary>The level. Setting it raises no event.</summary>
    public int Lv { get => _level; set => _level = Math.Clamp(value, 0, LevelMax); }
    public int LevelNext => Math.Min(_level + 1, LevelMax);
    public int UILevel => _level + 1;

    public event EventHandler<LevelChangeEventArgs>? OnLevelChange;

    /// <summary>Sets the level and raises the event, even if the level stays the same.</summary>
    public void SetLevel(int targetLevel)
    {
        int old = Lv;
        Lv = targetLevel;
        CallLevelChange(old);
    }

    public void IncreaseCurrentLevel() => InternalIncreaseCurrentLevel();

    protected virtual void InternalIncreaseCurrentLevel()
    {
        int old = Lv;
        Lv = old + 1;
        CallLevelChange(old);
    }

    protected void CallLevelChange(int oldLevel) => OnLevelChange?.Invoke(this, new(Lv, oldLevel));
}
