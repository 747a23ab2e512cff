/*
 * Tests the gifts for returning players, for playing time and for new players in a bare scene that
 * has just enough objects to open windows. Each window test puts the clock or the saved data
 * directly into the state it needs, opens the window and clicks Claim. It clicks again afterwards
 * to show that a gift is paid only once.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Events;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Tests.Events;

public class GiftTests : OnePlayerTest
{
    static readonly DateTime noon = new(2026, 5, 1, 12, 0, 0);

    readonly PanelController menu;

    public GiftTests()
    {
        stage.Scenes.Register("scene", () => { });
        // The menu objects are created only after the scene was loaded and updated, so that they
        // belong to it.
        stage.Scenes.Load("scene");
        stage.Update();
        var street = new SceneObject("menu");
        street.Add<ScreenRoot>();
        street.Add<CountToTimeController>(times => times.Init());
        menu = street.Add<PanelController>();
    }

    static long Count(Item gift) => ResourcesUtil.Instance.GetCountItemByIdItem(gift.type, gift.id);

    T Open<T>(TypeWindowInMainMenu type) where T : Component
    {
        menu.OpenPopupOnly(type);
        stage.RunFor(0.4f);
        return menu.GetControllerUI(type)!.Get<T>()!;
    }

    /// <summary>
    /// The first two cases are both three dates apart. The first fails although more hours have
    /// passed, because it is a minute before 9:00; -1 means no gift. Absences of 10, 15 and 61 days
    /// give rows 1, 2 and 3.
    /// </summary>
    [Theory]
    [InlineData("04-28 00:01", "05-01 08:59", -1), InlineData("04-28 23:59", "05-01 09:00", 0), InlineData("04-21 12:00", "05-01 09:00", 1)]
    [InlineData("04-16 12:00", "05-01 09:00", 2), InlineData("03-01 12:00", "05-01 09:00", 3)]
    public void Welcome_back_gift_depends_on_the_days_of_absence(string last, string now, int row) =>
        Assert.Equal(row, ControlUIGiftRetention.RowFor(DateTime.Parse("2026-" + last), DateTime.Parse("2026-" + now)));

    [Theory, InlineData(true), InlineData(false)]
    public void Welcome_back_gift_is_granted_and_shown_once(bool isTaken)
    {
        // Eight days of absence lead to row 1, whose souls are summed up below.
        GameCounter.Instance.LastPlayTime = noon.AddDays(-8);
        long before = Owned(TypeResourcesValue.Soul);
        ControlUIGiftRetention.TryToShow(noon);
        stage.RunFor(0.4f);
        Assert.Equal(TypeWindowInMainMenu.GiftRetention, menu.currentWindow);
        var take = menu.GetControllerUI(TypeWindowInMainMenu.GiftRetention)!.Get<RetentionGiftView>()!.Claim;
        // Claiming and going back both grant the gift, so closing the window doesn't lose it. The
        // click after that must add nothing.
        if (isTaken) take.Click();
        else menu.BackGlobalWindow();
        take.Click();
        Assert.Equal(before
            + ObjectDataManager.Instance.listNotificationData[1].rewards.Where(gift => gift.id == (int)TypeResourcesValue.Soul).Sum(gift => gift.value),
            Owned(TypeResourcesValue.Soul));
        ControlUIGiftRetention.TryToShow(noon);
        Assert.Equal(TypeWindowInMainMenu.None, menu.currentWindow);
    }

    [Fact]
    public void Playing_time_unlocks_one_gift_after_the_other()
    {
        var state = Hub.dataAccount.dataOnlineGift;
        var view = Open<OnlineGiftView>(TypeWindowInMainMenu.OnlineGift);
        view.Claim.Click();
        Assert.Equal(0, state.idOnlineGiftCurent);
        // Enough playing time for the first gift. The claim resets it to 0, so the second click
        // below finds the next gift still locked.
        state.timeInGameFromLastReceive = 100_000;
        var gift = ObjectDataManager.Instance.generalGameData.listDataOnlineGift[0].reward!.ScaledToLevel();
        long before = Count(gift);
        view.Claim.Click();
        view.Claim.Click();
        Assert.Equal(before + gift.value, Count(gift));
        Assert.Equal((1, 0), (state.idOnlineGiftCurent, state.timeInGameFromLastReceive));
    }

    [Fact]
    public void New_player_gift_requires_the_server_time()
    {
        var view = Open<NewPlayerGiftView>(TypeWindowInMainMenu.NewPlayerGift);
        view.Claim.Click();
        Assert.Equal(0, Hub.dataAccount.playGiftData.currentGift);
        UtilityGame.currentTimeServerTimeZoneZero = noon;
        var basket = ObjectDataManager.Instance.generalGameData.currentPlayGiftData.data.ScaledToLevel().allItem;
        long[] before = [.. basket.Select(Count)];
        view.Claim.Click();                                // the first one is available at once
        Assert.Equal(basket.Select((gift, i) => before[i] + gift.value), basket.Select(Count));
        // The second gift isn't available yet at the same time, so the counter stays at 1; twelve
        // hours later it can be claimed.
        view.Claim.Click();
        Assert.Equal(1, Hub.dataAccount.playGiftData.currentGift);
        UtilityGame.currentTimeServerTimeZoneZero = noon.AddHours(12);
        view.Claim.Click();
        Assert.Equal(2, Hub.dataAccount.playGiftData.currentGift);
        // Taken literally, this date would mean a wait of four years. The remaining time has to
        // stay below three days.
        Hub.dataPlayerCreated.lastTimeClaimPlayGift = new(noon.AddYears(4));        // stored by a wrong clock
        Assert.True(ControlUINewPlayerGift.TimeLeft < TimeSpan.FromDays(3));
    }
}
