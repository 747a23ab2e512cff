/*
 * Pays the player for social actions in two ways. Liking and joining store a pending reward before
 * a link is opened, and OnReturned pays it once the main menu is loaded. Sharing and inviting log
 * in if needed, then pay directly in the success callback of FacebookManager. Both ways end in
 * GrantReward, which fills the wallet, raises OnChange and shows a message. Init must run before
 * the stored flags count, because until then they are all false.
 */
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Services;

/// <summary>Rewards for social actions: following the game's page and joining its group once, sharing and inviting every day.</summary>
public sealed class FBManager : SingletonMonoDontDestroy<FBManager>
{
    /// <summary>
    /// Keys of the saved state. Renaming one loses the value that players have stored, so a
    /// one-time reward could be earned again.
    /// </summary>
    public const string KeyLike = "IsLike", KeyJoinGroup = "IsJoinGroup", KeyCanReceive = "IsCanReceive", KeyReceivedData = "ReceivedData";
    const float CheckDelay = 0.2f, RetryDelay = 0.5f;

    /// <summary>
    /// Copies of the saved flags. Change them through the properties, which also write the
    /// settings.
    /// </summary>
    bool isLike, isJoinGroup, isCanReceive;

    /// <summary>Raised when a reward was given.</summary>
    public event Action? OnChange;

    Settings Settings => Stage.Service<Settings>();
    static FacebookManager Friends => FacebookManager.Instance;
    static FacebookData Data => ObjectDataManager.Instance.generalGameData.facebookData;
    static AllSlotDailyCounterData Today => GameCounter.Instance.allSlotDailyCounterData;

    protected override void OnCreate()
    {
        className = nameof(FBManager);
        Stage.Scenes.Opened += OnSceneLoaded;
        Stage.Service<Screen>().FocusRegained += OnReturned;
        // A copied link leads to the same check as regained focus.
        Stage.Service<Links>().Copied += OnReturned;
    }

    /// <summary>
    /// Mirrors the subscriptions in OnCreate. A handler left behind would still be called after
    /// this object is destroyed.
    /// </summary>
    protected override void OnDestroy()
    {
        Stage.Scenes.Opened -= OnSceneLoaded;
        Stage.Service<Screen>().FocusRegained -= OnReturned;
        Stage.Service<Links>().Copied -= OnReturned;
    }

    /// <summary>
    /// Also picks up a reward left pending by an earlier session; the next scene change or return
    /// to the game then pays it.
    /// </summary>
    public void Init()
    {
        isLike = Read(KeyLike);
        isJoinGroup = Read(KeyJoinGroup);
        isCanReceive = Read(KeyCanReceive);
    }

    public bool IsLike { get => isLike; set => Write(KeyLike, isLike = value); }
    public bool IsJoinGroup { get => isJoinGroup; set => Write(KeyJoinGroup, isJoinGroup = value); }
    /// <summary>Whether a reward is pending until the player returns to the game.</summary>
    public bool IsCanReceive { get => isCanReceive; set => Write(KeyCanReceive, isCanReceive = value); }

    /// <summary>
    /// Any stored number other than FALSE counts as true.
    /// </summary>
    bool Read(string key) => Settings.GetInt(key) != UtilityGame.FALSE;
    void Write(string key, bool value) => Settings.SetInt(key, value ? UtilityGame.TRUE : UtilityGame.FALSE);

    // ---- pages

    public void OpenFanpageOnApp() => Stage.Service<Links>().Open(RemoteConfig.Instance.GetStringValue("page_fans"));
    public void OpenGroupOnApp() => Stage.Service<Links>().Open(GroupFacebookLink);

    /// <summary>Link to the group of the player's country, or else to the international one.</summary>
    public static string GroupFacebookLink
    {
        get
        {
            var groups = ObjectDataManager.Instance.generalGameData.allFacebookGroupId;
            // The country code is compared without regard to case, so "vn" finds "VN". Without a
            // match the first group of the list is used, and an empty list or a missing link gives
            // "".
            return (groups.Find(group => group.countryCode.Equals(UtilityGame.country_code, StringComparison.OrdinalIgnoreCase))
                ?? groups.FirstOrDefault())?.fbGroupLink
                ?? "";
        }
    }

    /// <summary>Opens the game's page. The first time, the player gets a reward when returning to the game.</summary>
    public void LikeFB()
    {
        // Stored before the page opens, so that the reward is already waiting when an event
        // reports the return.
        if (!isLike) SetFacebookCacheReward(UtilityGame.NotiLikeFacebookSuccess, Data.likeReward, TypeFacebookAction.Like);
        OpenFanpageOnApp();
    }

    public void JoinGroupFB()
    {
        if (!isJoinGroup) SetFacebookCacheReward(UtilityGame.NotiJoinGroupFacebookSuccess, Data.joinGroupReward, TypeFacebookAction.JoinGroup);
        OpenGroupOnApp();
    }

    /// <summary>
    /// Holds a single reward. If the player likes the page and then joins the group before
    /// returning, only the group's reward is paid; isLike is still false then, so the like can be
    /// repeated.
    /// </summary>
    void SetFacebookCacheReward(string notification, FacebookReward reward, TypeFacebookAction action)
    {
        Settings.SetRecord(KeyReceivedData, new FacebookCacheReward { notification = notification, facebookReward = reward, typeFacebookAction = action });
        // Set after the record is written, so the flag never announces a record that isn't there
        // yet.
        IsCanReceive = true;
    }

    // ---- returning to the game

    void OnSceneLoaded(string scene) => OnReturned();

    void OnReturned()
    {
        // Outside the main menu the flag simply stays set, and a later event tries again.
        if (isCanReceive && UtilityGame.IsLoadedSceneMainMenu()) this.StartDelayMethod(CheckDelay, CheckReceive);
    }

    void CheckReceive()
    {
        // Several events can each start a check within the delay. The first one clears the flag,
        // and the others stop here.
        if (!isCanReceive) return;
        // Cleared before the record is read, so an unreadable one is reported once and not at
        // every return.
        IsCanReceive = false;
        if (!Record.TryRead<FacebookCacheReward>(Settings.GetText(KeyReceivedData), out var waiting) || waiting.facebookReward.reward == null)
        {
            Log.Error("facebookCacheReward is null!");
            return;
        }
        // Marks the action as done before paying, so that it isn't rewarded twice. Every action
        // other than JoinGroup counts as a like.
        if (waiting.typeFacebookAction == TypeFacebookAction.JoinGroup) IsJoinGroup = true;
        else IsLike = true;
        GrantReward(waiting.facebookReward, waiting.notification);
    }

    /// <summary>Adds the reward to the wallet, then shows the message.</summary>
    void GrantReward(FacebookReward present, string messageFormat, Func<string?>? after = null)
    {
        // A missing reward or an amount of 0 or less ends here, without OnChange and without a
        // message.
        if (present.reward is not { value: > 0 } item) return;
        ResourcesUtil.Instance.AddResource([item], save: true);
        // Raised after the wallet was filled, so that listeners can read the new amount.
        OnChange?.Invoke();
        NotifyWhenFree(UtilityGame.Format(messageFormat, UtilityGame.GetSymbolItem((TypeResourcesValue)item.id),
            Numerals.Of(Currency.Of((TypeResourcesValue)item.id).Name, UtilityGame.FormatNumber(item.value))),
            after?.Invoke());
    }

    /// <summary>Shows a message as soon as no other one is open.</summary>
    void NotifyWhenFree(string text, string? next = null)
    {
        // A false result means that the message wasn't opened, so the same text is tried again
        // every half second. The second text starts only after the first was accepted, and then
        // waits in the same way.
        if (!ProfileNeeds.Instance.OpenNotification(text)) this.StartDelayMethod(RetryDelay, () => NotifyWhenFree(text, next));
        else if (next != null) this.StartDelayMethod(RetryDelay, () => NotifyWhenFree(next));
    }

    // ---- sharing and inviting

    public void Login(Action? done = null) => Friends.Login(done ?? (() => OnChange?.Invoke()), () => NotifyWhenFree(UtilityGame.LoginFall));

    public void ShareFB()
    {
        // Passes itself as the callback, so sharing goes on after the login. This relies on
        // IsLogin being true before the callback runs; otherwise it would ask for a login again.
        if (!Friends.IsLogin) Login(ShareFB);
        else Friends.ShareLink(Links.InvitationLink, OnShareSuccess,
            () => NotifyWhenFree(UtilityGame.NotiShareFacebookCancel), () => NotifyWhenFree(UtilityGame.NotiShareFacebookError));
    }

    void OnShareSuccess()
    {
        // Read before the share is counted, because the count is the index into the reward list:
        // with a count of 0 the first entry is paid.
        var reward = GetShareReward();
        GameCounter.Instance.AddShareNumber(1);
        // The function runs only after the payment, so it sees the count with this share included.
        GrantReward(reward, UtilityGame.NotiShareFacebookSuccess, () => Today.ShareNumber >= Data.shareMaxTurnPerDay ? UtilityGame.NotiShareRunOutTurn : null);
    }

    /// <summary>Reward for the next share of today. The last one of the list applies to all further shares.</summary>
    public FacebookReward GetShareReward() => Data.shareRewards is { Count: > 0 } all ? all[Math.Clamp(Today.ShareNumber, 0, all.Count - 1)] : new();

    public void InviteFB()
    {
        if (!Friends.IsLogin) Login(InviteFB);
        else
            Friends.InviteFriend(UtilityGame.InviteDialogTittle, UtilityGame.InviteDialogMessage, OnInviteSuccess,
                () => NotifyWhenFree(UtilityGame.NotiInviteFacebookCancel), () => NotifyWhenFree(UtilityGame.NotiInviteFacebookError));
    }

    void OnInviteSuccess(int invited)
    {
        AnalyticManager.Instance.LogEventFirebase("InviteFriendsSucess", invited);
        // Nobody invited means no reward and no used turn. The analytics event above is still
        // logged, with 0 sent as -9999.
        if (invited < 1) return;
        // One successful call uses one turn, however many friends were invited.
        GameCounter.Instance.AddInviteNumber(1);
        GrantReward(GetInviteReward(invited), UtilityGame.NotiInviteFacebookSuccess, () =>
            Today.InviteNumber >= Data.inviteMaxTurnPerDay ? UtilityGame.NotiInviteRunOutTurn : null);
    }

    public FacebookReward GetInviteReward(int invited)
    {
        var reward = new FacebookReward(Data.inviteReward);
        // Multiplies as long, so that a large product can't overflow before it is limited. With an
        // amount of 50, 3 friends and a limit of 100, the product 150 becomes 100. The limit must
        // not be negative, or Math.Clamp throws.
        if (reward.reward is { } item) item.value = (int)Math.Clamp((long)item.value * invited, 0, Data.maxRewardInOneInvite);
        return reward;
    }
}
