/*
 * Wires the buttons of the community postcards once, in the constructor, and rewrites their texts
 * and states each time Show runs. Clicks go to FBManager, while the two link buttons open
 * addresses from the remote configuration. Show takes rewards and daily limits from the game data
 * and today's numbers from the counters, so it must run again after these change. Like and join
 * count as sent when FBManager says so; share and invite close when the day's turns are used up.
 */
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>Controls the postcards of the community page: what each social action pays, whether it was done, and its button.</summary>
public sealed class CommunityController
{
    readonly CommunityPanel panel;

    static FacebookData Data => ObjectDataManager.Instance.generalGameData.facebookData;
    static FBManager Facebook => FBManager.Instance;

    public CommunityController(CommunityPanel panel)
    {
        this.panel = panel;
        panel.Like.Send.Clicked += Facebook.LikeFB;
        panel.Join.Send.Clicked += Facebook.JoinGroupFB;
        panel.Invite.Send.Clicked += () => LogClick("MM_Community_FB_Invite", Facebook.InviteFB);
        panel.Share.Send.Clicked += () => LogClick("MM_Community_FB_Share", Facebook.ShareFB);
        panel.Login.Clicked += () => Facebook.Login(ShowFriends);
        LinkTo(panel.GroupPage, "page_group", "MM_Community_Instagram");
        LinkTo(panel.VideoChannel, "page_videos", what: null);
    }

    /// <summary>Called after the login. Opens the list of friends.</summary>
    static void ShowFriends()
    {
        // Set before the window opens, because the friends window loads the friends on opening
        // only if this flag is true.
        GameManager.Instance.dataPlayerCreated.isLoggedFacebook = true;
        GameManager.Instance.SaveDataPlayerCreated();
        PanelController.Instance?.OpenPopupAndCloseParent(TypeWindowInMainMenu.FriendsLeaderboard);
    }

    static void LogClick(string what, Action then)
    {
        AnalyticManager.Instance.LogEventUserBehaviour(FireBaseManager.Instance.EventOtherClick, what);
        then();
    }

    static void LinkTo(Button button, string page, string? what)
    {
        // Read once and kept by the click handler, so a value that arrives later doesn't change
        // where this button leads.
        var address = RemoteConfig.Instance.GetStringValue(page);
        button.Object.Show(Links.IsPage(address));
        button.Clicked += () =>
        {
            if (what != null) LogClick(what, () => { });
            Stage.Current.Service<Links>().Open(address);
        };
    }

    public void Show()
    {
        Show(panel.Like, "like", Data.likeReward);
        Show(panel.Join, "join_group", Data.joinGroupReward);
        (panel.Like.IsSent, panel.Join.IsSent) = (Facebook.IsLike, Facebook.IsJoinGroup);
        // The second text names the most that a day can pay: a reward of 10 with 3 turns per day
        // shows 30. Without a reward the symbol is empty and the amounts are 0.
        var coin = Coin(Data.inviteReward);
        panel.Invite.Show(Text("description_invite_facebook", coin, Data.inviteReward.reward?.value ?? 0),
            Text("description2_invite_facebook", coin, (Data.inviteReward.reward?.value ?? 0) * Data.inviteMaxTurnPerDay), RewardText(Data.inviteReward));
        ShowShare();
        var today = GameCounter.Instance.allSlotDailyCounterData;
        // While turns are left the reason is null, and that also opens a card again which was
        // closed the day before.
        Close(panel.Share, today.ShareNumber >= Data.shareMaxTurnPerDay ? UtilityGame.NotiShareRunOutTurn : null);
        Close(panel.Invite, today.InviteNumber >= Data.inviteMaxTurnPerDay ? UtilityGame.NotiInviteRunOutTurn : null);
        panel.Login.Object.Show(!FacebookManager.Instance.IsLogin);
    }

    static string Coin(FacebookReward reward) => reward.reward is { } item ? UtilityGame.GetSymbolItem((TypeResourcesValue)item.id) : "";
    static string RewardText(FacebookReward reward) => $"+{reward.reward?.value ?? 0}";

    static void Show(Postcard card, string action, FacebookReward reward) =>
        card.Show(Text($"description_{action}_facebook", Coin(reward), reward.reward?.value ?? 0), Text($"description2_{action}_facebook"), RewardText(reward));

    /// <summary>The text differs for each share of a day. Its last line belongs to the last one.</summary>
    void ShowShare()
    {
        var lines = Text("description_share_facebook").Split('\n');
        var next = Facebook.GetShareReward();
        int times = Math.Max(0, GameCounter.Instance.allSlotDailyCounterData.ShareNumber), left = Data.shareMaxTurnPerDay - times;
        var line = left == 1 ? lines[^1] : lines[Math.Min(times, lines.Length - 1)];
        panel.Share.Show(left < 1 ? UtilityGame.NotiShareRunOutTurn : $"{line} +{next.reward?.value ?? 0} {Coin(next)}", Text("description3_share_facebook"),
            RewardText(next));
    }

    static void Close(Postcard card, string? why)
    {
        card.IsSent = why != null;
        (card.Send.IsDisabled, card.Send.DisabledReason) = (why != null, why);
    }
}
