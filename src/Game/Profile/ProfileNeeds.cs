using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Profile;

/// <summary>What the profile asks of the folders above it, and what it wants them to do. Boot, which sees them all, puts real answers
/// in place of these, which are those of an empty house.</summary>
public class ProfileNeeds
{
    public static ProfileNeeds Instance => Stage.Current.Service<ProfileNeeds>();

    // ---- matches

    public virtual TypeMode CurrentModePlay => TypeMode.PVEMode;

    // ---- quests and tutorial

    public virtual bool IsTutorialPlaying => false;
    /// <summary>Gives out a fresh set of daily quests.</summary>
    public virtual void NewQuest() { }
    public virtual void InitQuest() { }
    public virtual void AddValueToQuest(QuestType type, int valueAdd, int target) { }

    /// <summary>A stage was won or swept: events may have asked for it.</summary>
    public virtual void CheckEventStage(TypeLevelMap typeMap, int mapId, int stageId) { }

    // ---- the store and its switches

    /// <summary>The groups of limited offers that may be shown.</summary>
    public virtual IReadOnlyList<int> ListLimitedOfferPackAvailable => [];
    /// <summary>Earlier purchases are being restored.</summary>
    public virtual bool isRestore => false;
    /// <summary>Purchases that came too early can be credited now.</summary>
    public virtual void CallQueue() { }

    // ---- what the player is told

    /// <summary>False while another sentence is still being shown.</summary>
    public virtual bool OpenNotification(string text) => false;
    public virtual bool IsAllPopupClose => true;
    /// <summary>Somebody has become a better kind of patron. False while there is no room to say so.</summary>
    public virtual bool ShowPatron(TypePremiumUser tier, string text) => OpenNotification(text);
    /// <summary>What the hero gets for his new levels, from one up to below another.</summary>
    public virtual void OpenBonusLevelUp(int oldLevel, int newLevel, (int Stamina, int Soul) paid) { }
    /// <summary>The shop was opened because something was missing.</summary>
    public virtual bool IsBuyItemPopup => false;
}
