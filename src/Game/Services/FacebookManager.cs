/*
 * Gives the game one interface to a social network, reached through the singleton FacebookManager.
 * The abstract base answers by itself with placeholder results, and its subclass FacebookService
 * overrides what the game's server or the clipboard can do. A login must succeed before IsLogin is
 * true, and callers such as FBManager check that before sharing or inviting. Results come back
 * through callbacks, which may run during the call or only after the server has answered.
 */
using Krelo.Engine;
using Krelo.Online;
using Krelo.Profile;

namespace Krelo.Services;

/// <summary>A friend of the player.</summary>
/// <param name="Hero">Id of the friend's hero, shown if there is no profile picture.</param>
/// <param name="Place">Rank by score among all players, from 0.</param>
public sealed record FacebookFriend(string Id, string Name, int Hero, int Place, long Score);

/// <summary>Social network: sharing, invitations and friends. Each operation calls at most one of its callbacks.</summary>
public abstract class FacebookManager : SingletonMonoDontDestroy<FacebookManager>
{
    /// <summary>
    /// Stand for a name or picture that the base class can't look up.
    /// </summary>
    const string UnknownName = "Somebody", NoPictureUrl = "about:blank";

    /// <summary>
    /// Raised after each successful login, once the success callback has returned.
    /// </summary>
    public event Action? FinishLogin;

    [PublicApi] public virtual bool IsInit { get; set; }
    public virtual bool IsLogin { get; set; }

    protected override void OnCreate() => className = nameof(FacebookManager);

    public virtual void Init(Action? success, Action? error) => success?.Invoke();

    public virtual void Login(Action? success, Action? error)
    {
        // Without a success callback nothing happens: IsLogin stays as it is and FinishLogin isn't
        // raised.
        if (success == null) return;
        // Must be set before the callback, because FBManager.ShareFB and InviteFB pass themselves
        // as callback and check IsLogin again.
        IsLogin = true;
        success();
        FinishLogin?.Invoke();
    }

    /// <summary>
    /// Calls the virtual Login, so an override there applies here too.
    /// </summary>
    [PublicApi] public virtual void LoginPublicAction(Action? success, Action? error) => Login(success, error);
    public virtual void Logout() { }

    public virtual void ShareLink(string link, Action? success, Action? cancelled, Action? error) => success?.Invoke();
    [PublicApi] public virtual void ShareScreenshot(Screenshot? screenshot, Action? success, Action? cancelled, Action? error) => success?.Invoke();
    /// <summary>
    /// Reports a random number of invited friends, which FBManager multiplies into the reward.
    /// </summary>
    public virtual void InviteFriend(string title, string message, Action<int>? success, Action? cancelled, Action? error) =>
        success?.Invoke(RandNumber.Random(1, 100));

    public virtual void LoadPlayerName(Action<string>? success, Action? error) => success?.Invoke(UnknownName);
    /// <summary>
    /// Calls neither callback, so a caller must not wait for an answer.
    /// </summary>
    [PublicApi] public virtual void LoadPlayerPicture(Action<Screenshot>? success, Action? error) { }
    public virtual void LoadPlayerPictureUrl(Action<string>? success, Action? error) => success?.Invoke(NoPictureUrl);
    public virtual void LoadAvatar(string id, Action<string>? success, Action? error) => success?.Invoke(NoPictureUrl);
    public virtual void LoadName(string id, Action<string>? success, Action? error) => success?.Invoke(UnknownName);
    /// <summary>
    /// Calls neither callback in the base class; FacebookService asks the server instead.
    /// </summary>
    public virtual void LoadFriends(Action<List<FacebookFriend>, int>? success, Action? error) { }

    public virtual void LogEvent(string eventName, string description, string value, float valueToSum) { }
    public virtual void LogPurchase(float value, string currency, Dictionary<string, object> parameter) { }

    // Names of analytics events. They are part of collected data and must not change.
    public virtual string CompleteTutorial => "CompleteTutorial";
    public virtual string EvenOpenGame => "OpenGame";
    [PublicApi] public virtual string EvenPlayGame => "PlayGame";
    public virtual string EventIAP => "InAppPurchase";
    [PublicApi] public virtual string EventRecieveDailyReward => "RecieveDailyReward";
    public virtual string ParameterState => "State";
    /// <summary>
    /// Event name that AnalyticManager.LogUnLockPVEMap passes to LogEvent.
    /// </summary>
    public virtual string PVEUnlock => "UnlockPVE";
}

/// <summary>Uses the game's server as the social network: other players there are friends. Links and texts are copied to the clipboard.</summary>
public sealed class FacebookService : FacebookManager
{
    static string ClipboardText { set => Stage.Current.Service<Clipboard>().Text = value; }

    /// <summary>
    /// Uses a time request as a test of the connection. A missing server or an empty answer is an
    /// error; any other answer completes the login in the base class. Until the answer arrives,
    /// IsLogin doesn't change.
    /// </summary>
    public override void Login(Action? success, Action? error)
    {
        if (ServerManager.Instance is not { } server) error?.Invoke();
        else server.GetTime(time =>
        {
            if (time == "") error?.Invoke();
            else base.Login(success, error);
        });
    }

    public override void ShareLink(string link, Action? success, Action? cancelled, Action? error)
    {
        // Counts as shared as soon as the link is in the clipboard, so neither the cancel nor the
        // error callback is used.
        ClipboardText = link;
        success?.Invoke();
    }

    /// <summary>Copies an invitation for one friend.</summary>
    public override void InviteFriend(string title, string message, Action<int>? success, Action? cancelled, Action? error)
    {
        ClipboardText = $"{title}\n{message}\n{Links.InvitationLink}";
        // One friend for each copied text, so the invitation reward is multiplied by 1.
        success?.Invoke(1);
    }

    /// <summary>
    /// Gives an empty name while no player is loaded.
    /// </summary>
    public override void LoadPlayerName(Action<string>? success, Action? error) => success?.Invoke(GameManager.Instance.currentDataPlayer?.ShownName ?? "");

    public override void LoadFriends(Action<List<FacebookFriend>, int>? success, Action? error)
    {
        if (ServerManager.Instance is not { } server) error?.Invoke();
        else server.GetFriends(data =>
        {
            // Only missing data is an error. An empty friend list is a success with no entries.
            if (data == null) error?.Invoke();
            else success?.Invoke([.. data.dt.Select(who => new FacebookFriend(who.id, who.na, who.hi, who.pl, who.po))], data.al);
        });
    }
}
