/*
 * Switches ads on through a settings file in a temporary folder and checks the souls that a match
 * pays with them. The folder is made before the base constructor runs, and is deleted after the
 * base class has shut the game down.
 */
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Tests.Modes;

/// <summary>Ads after matches are switched off by default.</summary>
public sealed class MatchAdTests() : MatchTestBase(folder: CreateFolderWithAds())
{
    static string CreateFolderWithAds()
    {
        var folder = Directory.CreateTempSubdirectory("ads").FullName;
        File.WriteAllText(Path.Combine(folder, "switches.json"), """{ "feature_intensity_ads": "true" }""");
        return folder;
    }

    public override void Dispose()
    {
        base.Dispose();
        Directory.Delete(stage.Options.Data!, true);
    }

    /// <summary>
    /// Stage 5 still pays nothing, stage 6 pays 5 souls after a win as well as after a defeat.
    /// </summary>
    [Theory, InlineData(5, true, 0), InlineData(6, true, 5), InlineData(6, false, 5)]
    public void Ads_pay_souls_after_the_first_five_stages(int number, bool wins, int souls)
    {
        RemoteConfig.Instance.FetchData();
        Enter(number, level: 20);
        Until(() => Hero.isControl, 5);
        long before = ResourcesUtil.Instance.GetResourceSoul();
        AdvertisementManager.Instance.IsLoadedInterstitial = true;
        if (wins) while (Match.TotalEnemyRemaining > 0) Match.CheckTotalEnemy();
        else Hero.ReduceHealth(Hero.stat.health.GetFinal() * 2, isCrit: false);
        Until(() => Match.canBackToMenu, 10);
        // A defeat stays open until the revival is declined, and only then is the payment checked.
        if (!wins) Match.NoRevive();
        Assert.Equal(souls, ResourcesUtil.Instance.GetResourceSoul() - before);
    }
}
