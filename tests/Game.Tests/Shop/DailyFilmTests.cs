/*
 * Tests the rewards for watched videos: the daily row of films in the main menu and the free
 * power-ups offered before a game. The film tests start a game with Play, open the panel through
 * Open and compare the cells on display with the wallet. Time stands still unless a test moves now
 * or calls RunFor, and a new value of now reaches the panel with the next Open. The power-up tests
 * count how often the callback starts the game.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Shop;
using Krelo.Ui;

namespace Krelo.Tests.Shop;

public class DailyFilmTests : ShopTest
{
    static List<CSVDataVideoRewardMain> Films => Tables.generalGameData.listDataVideoRewardMain;

    ControlUIAdsReward Open()
    {
        UtilityGame.currentTimeServerTimeZoneZero = now;
        Menu.OpenPopupAndKeepParent(TypeWindowInMainMenu.AdsRewardMain);
        return (ControlUIAdsReward)Menu.GetPanelPopup(TypeWindowInMainMenu.AdsRewardMain)!;
    }

    /// <summary>
    /// One text per cell, from left to right, made of name, amount and state; index 0 is thus the
    /// first film.
    /// </summary>
    List<string> Shown() => [.. Window<VideoRewardsView>(TypeWindowInMainMenu.AdsRewardMain).Object.GetAllInDescendants<RewardCell>()
        .OrderBy(cell => cell.Object.Parent!.Position.X).Select(cell => $"{cell.Reward?.Name} {cell.Reward?.Amount} {cell.State}")];

    [Fact]
    public void Rewarded_video_pays_the_displayed_reward_exactly_once()
    {
        Play();
        // The payout is three times the amount on display.
        Player.MultiRewardVideo = 3;
        var panel = Open();
        // Read before claiming, because the claim changes the state of the cell.
        var promised = Shown();
        long gold = Wallet.GetResourceGold();
        panel.FinishClaim();
        // The amount is the second word: a cell that shows 500 must pay 1500.
        Assert.Equal(long.Parse(promised[0].Split(' ')[1]) * 3, Wallet.GetResourceGold() - gold);
        Assert.Equal((Films[0].autoTime, ControlUIAdsReward.Wait), (Wallet.TotalTimeAuto, UtilityGame.TIME_BETWEEN_VIDEO_MAIN));
        // A higher level must not change the amount of a reward that was already claimed, not even
        // after a restart.
        Hub.UpdateLevelPlayer(30, 0);
        Restart();
        // After 20 seconds the wait is over.
        now = now.AddSeconds(20);
        panel = Open();
        Assert.Equal((promised[0].Replace("Plain", "Claimed"), 0), (Shown()[0], ControlUIAdsReward.Wait));
        // More claims than there are films left. The surplus must change nothing: the count stops
        // at the number of films, and the auto time of each film is added once.
        for (int i = 0; i < 10; i++) panel.FinishClaim();
        Assert.Equal((Films.Count, false), (Hub.dataAccount.rewardAdsMain.countVideoMainInDay, ControlUIAdsReward.HasNext));
        Assert.Equal(Films.Sum(film => film.autoTime), Wallet.TotalTimeAuto);
    }

    [Theory, InlineData(false), InlineData(true)]
    public void Auto_mode_time_is_shown_only_while_auto_mode_is_limited(bool isPatron)
    {
        Play();
        Hub.EnableAutoMode(isPatron);
        Open();
        // Hidden labels are left out, since only what the player sees counts.
        var said = Window<VideoRewardsView>(TypeWindowInMainMenu.AdsRewardMain).Object.GetAllInDescendants<Label>().Where(label => label.Object.IsShownInScene)
            .Select(label => label.Text).ToList();
        // One "+… min" per film, or none for a patron. The first character is read only after
        // Contains has succeeded, so an empty label does no harm.
        Assert.Equal(isPatron ? 0 : Films.Count, said.Count(text => text.Contains(" min") && text[0] == '+'));
        Assert.Equal(isPatron, said.Contains(Localize.GetLocalizedString("auto_mode_enable")));
    }

    [Fact]
    public void Watched_video_pays_before_its_window_is_closed()
    {
        Play();
        long gold = Wallet.GetResourceGold();
        Open();
        Window<VideoRewardsView>(TypeWindowInMainMenu.AdsRewardMain).Watch.Click();
        // Nothing is paid after 11 seconds; the reward has to arrive within the next two.
        RunFor(11);
        Assert.Equal(gold, Wallet.GetResourceGold());
        RunFor(2);
        long paid = Wallet.GetResourceGold();
        Assert.True(paid > gold);
        stage.Find<Krelo.Services.HouseAdView>()!.Thanks.Click();
        RunFor(2);
        // Closing the window must not pay a second time: the gold is the same as before the click,
        // and one video is counted.
        Assert.Equal((paid, 1, TypeWindowInMainMenu.ShowItems),
            (Wallet.GetResourceGold(), Hub.dataAccount.rewardAdsMain.countVideoMainInDay, Menu.currentWindow));
    }

    [Fact]
    public void Reward_is_the_last_row_with_a_positive_amount()
    {
        Begin();
        // For argument 2 the first row gives 5 + 2 * 10 = 25, the second 7 and the third 0. The
        // third is skipped for its zero, so the second wins although the first is positive too.
        var film = new CSVDataVideoRewardMain { reward = [new("Resources:0:5~10:6~10"), new("Resources:1:7~0:8~0"), new("Resources:2:0~0:1~0")] };
        Assert.Equal("Resources:1:7", film.GetRandomResource(2)!.ToString());
        // Leaves only the first row.
        film.reward.RemoveRange(1, 2);
        Assert.Equal("Resources:0:25", film.GetRandomResource(2)!.ToString());
        Assert.Null(new CSVDataVideoRewardMain().GetRandomResource(2));
    }
}

public class FreeDumplingTests : ShopTest
{
    [Fact]
    public void Free_power_ups_are_offered_only_if_none_is_selected()
    {
        Play();
        int begun = 0;
        // With a power-up selected the callback runs at once; without one the popup asks first.
        // Closing it starts nothing, continuing does, so the count goes 1, 1, 2.
        FreePowerUps.Offer([false, true], _ => begun++);
        FreePowerUps.Offer([false, false], _ => begun++);
        Assert.Equal((1, PopupType.PowerUpVideo), (begun, PopupManager.Instance.currentPopup));
        PopupManager.Instance.controlUIPowerUpVideo.OnClickClose();
        Assert.Equal(1, begun);
        FreePowerUps.Offer([false, false], _ => begun++);
        PopupManager.Instance.controlUIPowerUpVideo.OnClickContinue();
        Assert.Equal(2, begun);
    }

    [Fact]
    public void Free_power_ups_show_by_how_much_the_values_rise()
    {
        Play();
        var view = new SceneObject("offer", stage: stage).Add<PowerUpVideoView>(v => v.Build());
        view.Show(new(Attack: 1617, Defence: 489, Health: 19_800), new(Attack: 1923, Defence: 586, Health: 23_200));
        // 1923 / 1617 is 1.189, and the rise is rounded to 19%, not cut to 18%.
        Assert.Contains(view.Object.GetAllInDescendants<Label>(), label => label.Text.StartsWith("+19% attack", StringComparison.Ordinal));
    }
}
