/*
 * Runs the social features of the menu against a real stage on which two network managers are
 * replaced by fakes that answer at once. The constructor builds the player, registers the fakes
 * and enters the menu, so a test starts with the menu open and the first scores already sent. From
 * there a test clicks a view or calls a manager, lets game time run, and then reads the views, the
 * stored settings or what the fakes have recorded.
 */
using Krelo.Core;
using Krelo.Engine;
using Krelo.Gallery;
using Krelo.Menu;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Tests.Menu;

/// <summary>Social actions and the list of friends, with a network that always answers.</summary>
public sealed class SocialTests : IDisposable
{
    readonly Stage stage = new(new() { Seed = 1 });

    public SocialTests()
    {
        // The order matters. Both fakes have to stand under their template paths before Init and
        // Menus.Enter run, or the managers created there would not be the fakes. The 1.5 seconds
        // let the menu finish its login and first posting of scores, on which the test of the
        // visits relies.
        Menus.CreatePlayer(52);
        stage.Templates.Register<FakeFacebookManager>("Managers/FacebookManager");
        stage.Templates.Register<FakeSocialManager>("Managers/SocialManager");
        FBManager.Instance.Init();
        Menus.Enter();
        stage.RunFor(1.5f);
    }

    public void Dispose() => stage.Dispose();

    sealed class FakeFacebookManager : FacebookManager
    {
        /// <summary>
        /// Calls back before it returns, with one friend and a count of 1. The tests that expect a
        /// FriendList.Count of 1 depend on this single entry. The error callback is not used.
        /// </summary>
        public override void LoadFriends(Action<List<FacebookFriend>, int>? success, Action? error) =>
            success?.Invoke([new("1", "Reed", Hero: 1, Place: 4, Score: 500)], 1);
    }

    sealed class FakeSocialManager : SocialManager
    {
        /// <summary>
        /// Keeps the ids in the order of posting, so a test can check both which boards were served
        /// and how often.
        /// </summary>
        public readonly List<string> Boards = [];
        public int Logins;
        bool isLogin;

        public override bool IsLogin => isLogin;
        public override void Login(Action<bool> done)
        {
            Logins++;
            // The assignment is evaluated before the call, so a callback that reads IsLogin
            // already gets true.
            done(isLogin = true);
        }
        /// <summary>
        /// Only the id is recorded. The score is dropped and done is not called, so nothing that
        /// waits for that answer would go on.
        /// </summary>
        public override void PostScore(string leaderboardId, long score, Action<bool>? done) => Boards.Add(leaderboardId);
    }

    [Fact]
    public void Copied_invitation_begins_with_its_title()
    {
        new SceneObject("network").Add<FacebookService>().InviteFriend("Hello", "Come and fight!", success: null, cancelled: null, error: null);
        Assert.StartsWith("Hello\nCome and fight!\n", stage.Service<Clipboard>().Text);
    }

    [Fact]
    public void Scores_are_submitted_at_each_visit_to_the_menu()
    {
        // This is the live list of the fake, not a snapshot. After the second visit it holds the
        // pairs of both visits, which is why the later assertion expects four entries.
        var boards = ((FakeSocialManager)SocialManager.Instance).Boards;
        Assert.Equal(["score", "pumpkins"], boards);
        stage.Scenes.Load(nameof(NameScene.mainMenu));     // as after a match
        stage.RunFor(1);
        Assert.Equal(["score", "pumpkins", "score", "pumpkins"], boards);
        // Two visits posted scores, but the login of the first one still served the second.
        Assert.Equal(1, ((FakeSocialManager)SocialManager.Instance).Logins);
    }

    [Fact]
    public void Links_of_the_community_page_open_their_own_web_pages()
    {
        var opened = new List<string>();
        Config.Instance.SetHosts("http://127.0.0.1:1");
        // Replaces the opening of a browser. Only the part after the last slash is kept, so a page
        // that ends in "/films" is recorded as "films", whatever host stands before it. Returning
        // true reports that the page was opened.
        stage.Service<Links>().Launch = page =>
        {
            opened.Add(page[(page.LastIndexOf('/') + 1)..]);
            return true;
        };
        PanelController.Instance!.OpenPopupOnly(TypeWindowInMainMenu.Setting);
        var community = stage.Find<SettingsView>()!.Community;
        community.GroupPage.Click();
        community.VideoChannel.Click();
        Assert.Equal(["pictures", "films"], opened);
    }

    [Fact]
    public void Login_for_a_social_action_also_counts_for_the_list_of_friends()
    {
        FBManager.Instance.Login();
        PanelController.Instance!.OpenPopupOnly(TypeWindowInMainMenu.FriendsLeaderboard);
        var view = stage.Find<FriendsView>()!;
        view.Login.Click();
        stage.RunFor(1);
        Assert.Equal((false, 1), (view.Login.Object.IsShown, view.FriendList.Count));

        // Loading the scene builds the menu anew, so the view has to be looked up again. This time
        // nobody clicks Login, and the friend must be listed all the same.
        stage.Scenes.Load(nameof(NameScene.mainMenu));     // as after a match
        stage.RunFor(1);
        PanelController.Instance!.OpenPopupOnly(TypeWindowInMainMenu.FriendsLeaderboard);
        stage.RunFor(1);
        view = stage.Find<FriendsView>()!;
        Assert.Equal((false, 1), (view.Login.Object.IsShown, view.FriendList.Count));
    }

    [Theory, InlineData(true), InlineData(false)]
    public void Login_shows_the_friends_and_is_remembered(bool fromSettings)
    {
        // The two cases start from different windows but must end alike: a login from the settings
        // also has to lead the player to the list of friends.
        PanelController.Instance!.OpenPopupOnly(fromSettings ? TypeWindowInMainMenu.Setting : TypeWindowInMainMenu.FriendsLeaderboard);
        (fromSettings ? stage.Find<SettingsView>()!.Community.Login : stage.Find<FriendsView>()!.Login).Click();
        stage.RunFor(1);
        Assert.Equal((TypeWindowInMainMenu.FriendsLeaderboard, 1), (PanelController.Instance.currentWindow, stage.Find<FriendsView>()!.FriendList.Count));
        // Reads the flag back from the stored text rather than from the player in memory, so the
        // test fails if the login was not saved.
        Assert.True(Krelo.Engine.Record.Read<DataCreatePlayer>(stage.Service<Settings>().GetText(UtilityGame.DataCreatePlayerObscured)).isLoggedFacebook);
    }

    [Fact]
    public void Last_rewarded_share_of_a_day_is_announced()
    {
        (string Text, bool IsClosed) Promise()
        {
            // Opens the window again for each reading, so that texts and button are judged by the
            // current number of shares.
            var settings = PanelController.Instance!.GetPanelPopup(TypeWindowInMainMenu.Setting)!;
            settings.OpenPanelOnly();
            var share = settings.Get<SettingsView>()!.Community.Share;
            return (string.Join("\n", share.Object.GetAllInDescendants<Label>().Select(label => label.Text)), share.Send.IsDisabled);
        }
        // Each round reads before it adds a share, so entry i shows the window after i shares: the
        // last one is announced after two, and the button is closed after three. ToArray runs the
        // rounds just once; without it each assertion below would enumerate them again and add
        // further shares.
        var promises = Enumerable.Range(0, 4).Select(_ =>
        {
            var now = Promise();
            GameCounter.Instance.AddShareNumber(1);
            return now;
        }).ToArray();
        Assert.Equal([false, false, true, false], promises.Select(now => now.Text.Contains("One last time")));
        Assert.Equal([false, false, false, true], promises.Select(now => now.IsClosed));
        Assert.Contains(UtilityGame.NotiShareRunOutTurn, promises[3].Text);
    }

    /// <summary>The player may return to the menu later, for instance after the game was restarted.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void Social_pages_pay_when_the_player_returns(bool toWindow)
    {
        Config.Instance.SetHosts("http://127.0.0.1:1");
        stage.Service<Links>().Launch = _ => true;
        FBManager.Instance.LikeFB();
        stage.RunFor(1);
        // The page was opened, so nothing is paid yet. The reward has to wait for a sign that the
        // player is back, which is either the regained focus or a new visit to the menu.
        Assert.False(FBManager.Instance.IsLike);
        if (toWindow) stage.Service<Screen>().RaiseFocusRegained();
        else stage.Scenes.Load(nameof(NameScene.mainMenu));
        stage.RunFor(2);
        Assert.True(FBManager.Instance.IsLike);
    }

    [Fact]
    public void Social_pages_pay_even_if_no_browser_opens()
    {
        Config.Instance.SetHosts("http://127.0.0.1:1");
        stage.Service<Links>().Launch = _ => false;
        long soul = ResourcesUtil.Instance.GetResourceSoul();
        FBManager.Instance.LikeFB();
        stage.RunFor(1);
        FBManager.Instance.JoinGroupFB();
        stage.RunFor(1);
        // With no browser there is no return to wait for, so both rewards must arrive without
        // focus or scene change. The 10 Soul are the sum for the two pages.
        Assert.Equal((true, true, soul + 10), (FBManager.Instance.IsLike, FBManager.Instance.IsJoinGroup, ResourcesUtil.Instance.GetResourceSoul()));
    }
}
