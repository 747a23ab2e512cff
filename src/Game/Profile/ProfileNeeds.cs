using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Profile;

/// <summary>Functions of higher folders that the profile needs. Boot replaces this service with the real implementation; the defaults do nothing.</summary>
public class ProfileNeeds
{
    public static ProfileNeeds Instance => Stage.Current.Service<ProfileNeeds>();

    // ---- matches

    public virtual TypeMode CurrentModePlay => TypeMode.PVEMode;

    // ---- quests and tutorial

    public virtual bool IsTutorialPlaying => false;
    /// <summary>Assigns new daily quests.</summary>
    public virtual void NewQuest() { }
    public virtual void InitQuest() { }
    public virtual void AddValueToQuest(QuestType type, int valueAdd, int target) { }

    /// <summary>Updates events after a stage was won or skipped.</summary>
    public virtual void CheckEventStage(TypeLevelMap typeMap, int mapId, int stageId) { }

    // ---- the store and remote switches

    /// <summary>Ids of the limited offer packs that may be shown.</summary>
    public virtual IReadOnlyList<int> ListLimitedOfferPackAvailable => [];
    /// <summary>Whether earlier purchases are being restored.</summary>
    public virtual bool isRestore => false;
    /// <summary>Delivers purchases that were completed before the profile was loaded.</summary>
    public virtual void CallQueue() { }

    // ---- messages for the player

    /// <summary>Shows a message. Returns false while another one is open.</summary>
    public virtual bool OpenNotification(string text) => false;
    public virtual bool IsAllPopupClose => true;
    /// <summary>Announces a new membership tier. Returns false if it can't be shown now.</summary>
    public virtual bool AnnounceTier(TypePremiumUser tier, string text) => OpenNotification(text);
    /// <summary>Shows the bonus for new levels, from the first to below the second.</summary>
    public virtual void OpenBonusLevelUp(int oldLevel, int newLevel, (int Stamina, int Soul) paid) { }
    /// <summary>Whether the shop was opened because the player lacked a resource.</summary>
    public virtual bool IsBuyItemPopup => false;
}
