/*
 * Moves the clock from 2026 to 2036 for a day and back, and checks that daily resets and timed
 * offers still work afterwards. PlayDay starts the game on a date, writes what that start granted
 * or reset into a string, then uses it up and saves, so that the next call shows only what its own
 * start brought. One test compares these strings, the other opens offers under the wrong date and
 * reads their remaining time after the return.
 */
using Krelo.Charms;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Services;
using Krelo.Shop;

namespace Krelo.Tests.Events;

/// <summary>The clock of the machine shows another year for a day, for example because of an empty battery.</summary>
public sealed class WrongClockTests() : SimulatedDaysTest(noon, won: 30)
{
    static readonly DateTime noon = new(2026, 5, 5, 12, 0, 0), ahead = new(2036, 3, 4, 12, 0, 0);

    static decimal PocketMoney => ((PocketMoneyStore)Stage.Current.ServiceOrNull<IStoreFront>()!).Balance;

    [Fact]
    public void Daily_resets_continue_after_a_day_with_a_date_in_2036()
    {
        Player.accumulateSpendLocal = 10;                  // a premium player
        Player.listInvestmentPlayerPrefData.Add(new(0, 1, -1, TimeInGame.Never));
        Account.starterPackData.wasActiveNext = true;
        Hub.SaveDataToLocal();
        PlayDay(noon);
        // This is the first start after a day on which everything was used up, so its string is
        // the yardstick for the later days.
        var usual = PlayDay(noon.AddDays(1));
        PlayDay(ahead);
        // The last saved visit is now almost ten years ahead. A reset that only waits for a later
        // date would bring nothing here, and the strings would differ.
        Assert.Equal(usual, PlayDay(noon.AddDays(2)));
        Assert.Equal(usual, PlayDay(noon.AddDays(3)));
    }

    /// <summary>Starts a day, describes what it has reset or granted, and then uses all of it up.</summary>
    string PlayDay(DateTime day)
    {
        // Must be read before the start, because the string reports the difference.
        var pocket = PocketMoney;
        Start(day);
        var savings = Player.listInvestmentPlayerPrefData[0];
        var hero = Hub.currentDataPlayer!;
        var market = new MarketState();
        market.Load();
        string brought = string.Join(", ", new (string, object)[]
        {
            ("pocket money", PocketMoney - pocket), ("morning's gift", !Hub.IsCollectedDailyReward()),
            ("patron's gift", Player.timeGiftDailyRewardVip.IsSameDay(day)),
            ("savings", savings.IsCanClaim), ("raids", Player.TurnRaid.Sum()), ("nights", hero.turnSurvivalWasPlay),
            ("films", Account.rewardAdsMain.countVideoMainInDay), ("film waits", ControlUIAdsReward.Wait),
            ("boxes", Player.chestFreeOnday.Sum()), ("market", (market.IsFree, market.Paid)),
            ("list", Account.questData.allQuestState.Count(quest => !quest.wasClaim)),
            ("wheel", Account.dataEventWheel.claimedFreeTurn),
        });
        // Uses up or marks as taken what the string lists. An entry left alone would look fresh on
        // the next day even without a reset.
        Hub.ClampDailyReward();
        savings.Claim();
        for (int raid = 0; raid < Player.TurnRaid.Count; raid++) Player.TurnRaid[raid] = 0;
        hero.turnSurvivalWasPlay = 3;
        Account.rewardAdsMain.countVideoMainInDay = 2;
        Account.rewardAdsMain.lastTimeWatchVideo = new(Now);
        for (int box = 0; box < Player.chestFreeOnday.Count; box++) Player.chestFreeOnday[box] = 1;
        market.ReplaceOffers();
        foreach (var quest in Account.questData.allQuestState) quest.wasClaim = true;
        Account.dataEventWheel.claimedFreeTurn = true;
        Hub.SaveDataToLocalAllSlot();
        return brought;
    }

    [Fact]
    public void Offers_keep_their_duration_after_a_wrong_date()
    {
        Account.starterPackData.wasActiveNext = true;
        Hub.SaveDataToLocal();
        Start(ahead);
        StarterOffer.MarkSeen(Now);
        AdvanceOffer.Current(Now);
        AdvanceOffer.MarkSeen(Now);
        LimitedOfferSchedule.TryAutoShow();
        Start(noon);
        var now = UtilityGame.serverNow!.Value;
        // The offer was opened in 2036, so its start plus its duration would leave almost ten
        // years. The upper bound catches that.
        Assert.InRange(StarterOffer.Left(now)!.Value.TotalHours, 1, StarterOffer.Pack.lifeHours);
        Assert.InRange(AdvanceOffer.Current(now)!.Value.Left.TotalHours, 1, Krelo.Data.ObjectDataManager.Instance.generalGameData.advancePackageData[0].lifeHours);
        Assert.NotNull(LimitedOfferSchedule.Left(now));
        Start(noon.AddDays(5));
        now = UtilityGame.serverNow!.Value;
        Assert.Null(StarterOffer.Left(now));               // restarts don't extend the offer
        // The schedule may pause on this very day, so one offer within nine days is enough.
        Assert.Contains(Enumerable.Range(0, 9), day => LimitedOfferSchedule.Left(now.AddDays(day)) != null);
    }
}
