using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Online;

/// <summary>Functions of higher layers that this folder calls. Boot registers the implementation; these defaults do nothing.</summary>
public class OnlineNeeds
{
    public static OnlineNeeds Instance => Stage.Current.Service<OnlineNeeds>();

    /// <summary>Shows the waiting indicator.</summary>
    public virtual void OpenWaiting() { }
    /// <summary>Closes one waiting indicator. After the last one, a text or question is shown if given.</summary>
    public virtual void CloseWaiting(string? text = null, Action? yes = null) { }
    /// <summary>Runs an action after the last waiting indicator was closed.</summary>
    public virtual void AfterWaiting(Action then) => then();
    public virtual void Notify(string text) { }

    // ---- backups

    /// <summary>Asks the player which of two games to continue. Returns false if another question is open.</summary>
    public virtual bool AskWhichGame(SavedGameInfo thisOne, SavedGameInfo other, Action keepLocal, Action restoreRemote) => false;
    public virtual bool IsLoggedIn => false;
    /// <summary>Rewards for following the game's page: liked, joined the group, and whether the reward is available.</summary>
    public virtual (bool Likes, bool Joined, bool CanReceive) PageRewards { get; set; }
    public virtual void CountBackup(bool isSuccess) { }
    public virtual void CountRestore(bool isSuccess) { }
    public virtual void RestorePurchases() { }
    /// <summary>Called after another saved game was loaded.</summary>
    public virtual void GameChanged() { }
}
