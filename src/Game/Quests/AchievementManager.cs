namespace Krelo.Quests;

/// <summary>Tells the platform what was achieved.</summary>
public sealed class AchievementManager : SingletonMonoDontDestroy<AchievementManager>
{
    protected override void OnCreate() => className = nameof(AchievementManager);

    public void Init() { }
}
