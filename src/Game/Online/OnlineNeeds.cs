using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Online;

/// <summary>What the connection asks of the folders above it: signs, words, and who plays. Boot puts real answers in place of these, which are
/// those of an empty house.</summary>
public class OnlineNeeds
{
    public static OnlineNeeds Instance => Stage.Current.Service<OnlineNeeds>();

    /// <summary>Shows that something is waited for.</summary>
    public virtual void OpenWaiting() { }
    /// <summary>Ends one sign of waiting. When it is gone, something may be said, or asked: that can be declined.</summary>
    public virtual void CloseWaiting(string? text = null, Action? yes = null) { }
    /// <summary>The same for whatever comes next.</summary>
    public virtual void AfterWaiting(Action then) => then();
    public virtual void Notify(string text) { }

    // ---- copies of the game

    /// <summary>Shows the player two games of his, one of which he goes on with. False while something else is asked.</summary>
    public virtual bool AskWhichGame(SavedGameInfo thisOne, SavedGameInfo other, Action here, Action there) => false;
    /// <summary>The player is known to the far end.</summary>
    public virtual bool IsLoggedIn => false;
    /// <summary>What friends did for the player: he likes the page, he is in the group, and its reward waits for him.</summary>
    public virtual (bool Likes, bool Joined, bool CanReceive) Friendship { get; set; }
    public virtual void CountBackup(bool isSuccess) { }
    public virtual void CountRestore(bool isSuccess) { }
    public virtual void RestorePurchases() { }
    /// <summary>Another game has taken the place of this one. Whoever brings his game along has learned to play.</summary>
    public virtual void GameChanged() { }
}
