/*
 * Checks how high a bet in a duel may be and how the buttons move it. The tests first replace the
 * rules with round numbers, then show a rival, which makes the menu work out its limits, and
 * finally read these limits or the bets stored with the hero.
 */
using Krelo.Core;
using Krelo.Profile;

namespace Krelo.Tests.Pvp;

public class BetTests : DuelMenuTest
{
    [Theory]
    [InlineData(0, 1f, 0, 1000, 20)]
    [InlineData(0, 1.5f, 0, 1500, 30)]
    [InlineData(2, 1f, 0, 800, 18)]                        // the better player has a lower limit
    [InlineData(-2, 1f, 0, 1200, 22)]
    [InlineData(5000, 1f, 0, 100, 1)]                      // but at least one step
    [InlineData(-5000, 1f, 0, 3000, 50)]
    [InlineData(int.MinValue, 1f, 0, 3000, 50)]            // even with nonsense from the server
    [InlineData(0, 1f, 2990, 1000, 10)]                    // not more than can still be won this week
    public void Bets_have_a_limit(int better, float ratio, int won, int gold, int soul)
    {
        // The default limit falls by one step for each point the player is ahead: 1000 - 2 * 100 =
        // 800 gold and 20 - 2 * 1 = 18 souls. The result stays between one step and the maximum.
        EnterMenu();
        Rules.goldDefault = 1000;
        Rules.stepGold = 100;
        Rules.goldMax = 3000;
        Rules.soulDefault = 20;
        Rules.stepSoul = 1;
        Rules.soulMax = 50;
        Hub.dataPlayerCreated.RatioBetLimit = ratio;
        // Set only for souls, so the limit for gold stays at its default in that case.
        Hub.dataAccount.betData.totalSoulBetWin = won;
        ShowRival(better);
        Assert.Equal((gold, soul), (DuelMenu.controlVs.MaxGold, DuelMenu.controlVs.MaxSoul));
    }

    /// <summary>
    /// A positive number makes the rival weaker than the player. Subtracting int.MinValue would
    /// overflow, so that case uses the highest rating directly.
    /// </summary>
    static void ShowRival(int better)
    {
        var rival = Hub.GetBotFindMatching("Ochre");
        rival.el = better == int.MinValue ? int.MaxValue : Record.EloLifeTime - better;
        Assert.True(DuelMenu.controlVs.UpdateInfo(rival));
    }

    [Theory, InlineData(TypeResourcesValue.Gold), InlineData(TypeResourcesValue.Soul)]
    public void Bet_is_limited_by_the_wallet_and_stored_with_the_hero(TypeResourcesValue coin)
    {
        EnterMenu();
        Rules.goldDefault = Rules.soulDefault = 1000;
        Rules.stepGold = Rules.stepSoul = 300;
        Rules.goldMax = Rules.soulMax = 3000;
        // Removal stops at zero, so this empties the wallet and the hero then owns exactly 700.
        ResourcesUtil.Instance.SubResource(TypeResources.Resources, (int)coin, int.MaxValue, save: true);
        Give(coin, 700);
        ShowRival(0);
        bool isGold = coin == TypeResourcesValue.Gold;
        (int, int) Only(int bet) => isGold ? (bet, 0) : (0, bet);
        // The third click has no effect, because 900 would be more than the 700 owned.
        for (int i = 0; i < 3; i++) Raise();
        Assert.Equal(Only(600), (Record.goldBet, Record.soulBet));
        Give(coin, 5000);
        // Now the limit of 1000 decides and not the wallet: 900 is still below it, so one more
        // step leads to 1200, and further clicks do nothing.
        for (int i = 0; i < 9; i++) Raise();
        Assert.Equal(Only(1200), (Record.goldBet, Record.soulBet));               // the last step may cross the limit
        Lower();
        Assert.Equal(Only(900), (Record.goldBet, Record.soulBet));
        // Three clicks lead from 900 to zero; the others must not make the bet negative.
        for (int i = 0; i < 9; i++) Lower();
        Assert.Equal((0, 0), (Record.goldBet, Record.soulBet));
        Raise();
        // Showing a rival again clears the bet, even if it is the same one.
        ShowRival(0);
        Assert.Equal((0, 0), (Record.goldBet, Record.soulBet));
        Raise();
        // Starting the duel hands the bet over to the match, where it is read from then on.
        DuelMenu.controlVs.StartPlayPVP();
        var match = Krelo.Modes.DataSceneManager.Instance;
        Assert.Equal(Only(300), (match.goldBet, match.soulBet));

        void Raise()
        {
            if (isGold) DuelMenu.controlVs.AddBetGold();
            else DuelMenu.controlVs.AddBetSoul();
        }
        void Lower()
        {
            if (isGold) DuelMenu.controlVs.SubBetGold();
            else DuelMenu.controlVs.SubBetSoul();
        }
    }
}
