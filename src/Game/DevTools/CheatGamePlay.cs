using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;

namespace Krelo.DevTools;

/// <summary>Test buttons of a match: they advance its clock or hurt the hero. Only available in test mode.</summary>
public sealed class CheatGamePlay : Component
{
    const int SkippedSeconds = 20;

    /// <summary>Creates the buttons for the current match; null if there is none.</summary>
    internal static CheatGamePlay? Make()
    {
        if (!ManagerModeBase.Instance) return null;
        var page = new SceneObject("match cheats");
        page.Add<ScreenRoot>();
        return page.Add<CheatGamePlay>();
    }

    protected override void OnCreate()
    {
        if (!GameManager.Instance.isTest)
        {
            Object.Destroy();
            return;
        }
        var view = Object.Add<MatchCheatsView>();
        view.Build();
        view.Later.Clicked += OnClickCheatTime;
        view.Hurt.Clicked += OnClickCheatHealthPlayer;
    }

    public void OnClickCheatTime()
    {
        if (ManagerModeBase.Instance is { } match) match.TotalTimePlay += SkippedSeconds;
    }

    public void OnClickCheatHealthPlayer()
    {
        if (ManagerModeBase.Instance?.mController is { } hero) hero.ReduceHealth(hero.stat.health.GetFinal() * 0.1f, isCrit: false);
    }
}
