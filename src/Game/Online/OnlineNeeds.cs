using Krelo.Engine;

namespace Krelo.Online;

/// <summary>What the connection asks of the folders above it: signs, words, and who plays. Boot puts real answers in place of these, which are
/// those of an empty house.</summary>
public class OnlineNeeds
{
    public static OnlineNeeds Now => Stage.Current.Service<OnlineNeeds>();

    /// <summary>Shows that something is waited for.</summary>
    public virtual void OpenWaiting() { }
    /// <summary>Ends one sign of waiting, and says something when it is gone.</summary>
    public virtual void CloseWaiting(string? text = null) { }
    public virtual void Notify(string text) { }
    /// <summary>Asks a question that can be declined.</summary>
    public virtual void Ask(string text, Action yes) { }
}
