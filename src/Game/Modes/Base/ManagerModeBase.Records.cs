using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Quests;

namespace Krelo.Modes;

/// <summary>What a match takes from the player's records, and gives to them.</summary>
public abstract partial class ManagerModeBase
{
    /// <summary>Nothing of this match counts.</summary>
    public bool isTryingHero => Mode == TypeMode.TryingHero;
    public static bool IsTutorialPlaying => TutorialUiManager.Instance.isPlaying;
    /// <summary>The strength of bosses in the first match of all.</summary>
    public virtual DataLevelConfig? TutorialBoss => null;

    void RegisterCounters() { }
    protected void UpdateLevelPlayer() { }
    void Credit() { }
    protected virtual void SubAutoTime() { }
    protected void Pay(TypeResourcesValue currency, int amount) { }
    protected bool IsDropInGame => !isTryingHero;
    void InitAds() { }
    void CloseAllPopups() { }

    /// <summary>Hands the hero's level to the profile.</summary>
    protected void SaveDataPlayerInGamePlay()
    {
        if (isTryingHero) CancelTimer(nameof(SaveDataPlayerInGamePlay));
        else UpdateLevelPlayer();
    }

    protected static int IndexMapTutorials => 0;
    protected void LogFirstTutorial() { }
    protected void EndTrial() { }

    Sprite? SkillIcon(int index) => null;
    DropItemRange? Wanted(DropRateData table) => null;

    public void AddUsedSkillTime(string skillId, int amount) { }
}
