/*
 * Checks that scores reach the leaderboards and that inviting or sharing pays its reward. The
 * constructor puts a fake social manager in place, starts a game and sets two scores, which the
 * tests then expect to find in the list Heard. The invitation and sharing tests add a fake
 * Facebook manager and compare the wallet, the counters and the messages to the player.
 */
using Krelo.Core;
using Krelo.Engine;
using Krelo.Services;

namespace Krelo.Tests.Services;

/// <summary>Tests of the game service (scores and leaderboards) and of rewards for social actions.</summary>
public class GameServiceTests : ProfileTest
{
    sealed class FakeSocialManager : SocialManager
    {
        public readonly List<string> Heard = [];
        public bool IsMember, IsAnswering = true;

        public override bool IsLogin => IsMember;
        /// <summary>
        /// The assignment is also the value passed on: if the fake does not answer, the player
        /// stays signed out and the callback receives false.
        /// </summary>
        public override void Login(Action<bool> done) => done(IsMember = IsAnswering);
        public override void ShowLeaderboard(string leaderboardId) => Heard.Add("shows " + leaderboardId);
        public override void PostScore(string leaderboardId, long score, Action<bool>? done)
        {
            Heard.Add($"{leaderboardId} {score}");
            done?.Invoke(IsAnswering);
        }
    }

    readonly FakeSocialManager socialManager;
    readonly LeaderboardManager boards;

    public GameServiceTests()
    {
        ServiceParts.Register(stage);
        // Has to be registered before the instance is read, or the cast below would not find the
        // fake.
        stage.Templates.Register<FakeSocialManager>("Managers/SocialManager");
        socialManager = (FakeSocialManager)SocialManager.Instance;
        Play();
        Counter.allTimeCounterData.Score = 900;
        Counter.allTimeAllSlotCounterData.PumkinScore = 70;
        boards = new SceneObject("boards").Add<LeaderboardManager>();
    }

    [Fact]
    public void Scores_are_submitted_once_and_only_if_signed_in()
    {
        boards.Post();
        Assert.Empty(socialManager.Heard);                          // not signed in yet
        socialManager.IsMember = true;
        boards.Post();
        // The second call sends nothing, because both scores are unchanged since the first.
        boards.Post();
        Assert.Equal(["score 900", "pumpkins 70"], socialManager.Heard);
    }

    [Fact]
    public void Showing_a_leaderboard_signs_in_and_submits_the_score()
    {
        boards.TryShowLeaderboardUI();
        boards.TryShowPumkinRank();
        // Each score is posted before its board is shown, so the board can already include it.
        Assert.Equal(["score 900", "shows score", "pumpkins 70", "shows pumpkins"], socialManager.Heard);
        Assert.Empty(profileNeeds.Said);
    }

    /// <summary>
    /// False makes the sign-in fail. True skips the sign-in and makes posting the score fail
    /// instead. Both must end in the same message, with no board shown.
    /// </summary>
    [Theory, InlineData(false), InlineData(true)]
    public void Player_is_informed_if_a_leaderboard_is_unavailable(bool isMember)
    {
        (socialManager.IsMember, socialManager.IsAnswering) = (isMember, false);
        boards.TryShowPumkinRank();
        Assert.DoesNotContain("shows pumpkins", socialManager.Heard);
        Assert.Equal([UtilityGame.NotiCantOpenLeaderboard], profileNeeds.Said);
    }

    sealed class FakeFacebookManager : FacebookManager
    {
        public int Invited;
        /// <summary>
        /// Reports success at once with the number of invited friends, so the reward is already
        /// paid when InviteFB returns.
        /// </summary>
        public override void InviteFriend(string title, string message, Action<int>? success, Action? cancelled, Action? error) => success?.Invoke(Invited);
    }

    /// <summary>
    /// Each friend is worth 2 souls, up to 7 for one invitation: 3 friends give 6, and 9 friends
    /// give 7 instead of 18. The counter rises by one per successful invitation, whatever the
    /// number of friends, and not at all for none.
    /// </summary>
    [Theory, InlineData(0, 0), InlineData(1, 2), InlineData(3, 6), InlineData(9, 7)]
    public void Invitation_reward_grows_with_friends_up_to_a_limit(int friends, int paid)
    {
        stage.Templates.Register<FakeFacebookManager>("Managers/FacebookManager");
        var circle = (FakeFacebookManager)FacebookManager.Instance;
        circle.Invited = friends;
        circle.IsLogin = true;
        var rules = Data.facebookData;
        rules.inviteReward.reward = Coins(TypeResourcesValue.Soul, 2);
        rules.maxRewardInOneInvite = 7;
        long soul = Wallet.GetResourceSoul();
        FBManager.Instance.InviteFB();
        Assert.Equal((soul + paid, friends > 0 ? 1 : 0), (Wallet.GetResourceSoul(), Counter.allSlotDailyCounterData.InviteNumber));
    }

    [Fact]
    public void Reward_message_waits_until_no_other_is_open()
    {
        stage.Templates.Register<FakeFacebookManager>("Managers/FacebookManager");
        FacebookManager.Instance.IsLogin = profileNeeds.Busy = true;
        FBManager.Instance.ShareFB();
        RunFor(1);
        // The share is counted immediately; only the message is held back while another one is
        // open.
        Assert.Equal((1, 0), (Counter.allSlotDailyCounterData.ShareNumber, profileNeeds.Said.Count));
        profileNeeds.Busy = false;
        RunFor(1);
        Assert.Single(profileNeeds.Said);
    }
}
