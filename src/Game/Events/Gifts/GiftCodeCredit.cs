/*
 * Turns the fields of a gift code into changes of the wallet, the hero and the account.
 * ReceiveItems goes through the kinds of gifts in a fixed order and runs nearly all of them
 * through its local function Try, which catches an exception and notes the field's name in the
 * gift. The data is saved once, after the last gift, and the noted names then decide the result. A
 * numeric field counts only if it is above zero, so a zero grants nothing.
 */
using Krelo.Data;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>Grants the gifts of a code. An error in one gift is logged and doesn't affect the others, since the code can't be claimed again.</summary>
static class GiftCodeCredit
{
    static GameManager Hub => GameManager.Instance;
    static ResourcesUtil Wallet => ResourcesUtil.Instance;
    static PopupManager Popups => PopupManager.Instance;

    /// <summary>Grants and saves all gifts. Returns false if some of them failed.</summary>
    public static bool ReceiveItems(GiftCode gift)
    {
        // Runs give at once, not later. The name in what is the one that ends up in the log line
        // at the end of ReceiveItems.
        void Try(string what, Action give)
        {
            try { give(); }
            catch (Exception error)
            {
                Log.Error(error);
                gift.MarkInvalid(what);
            }
        }

        // The list comes as a function so that an error while reading it is caught as well, by the
        // outer Try. The inner Try guards each entry: if the second of three coins fails, the
        // third is still given.
        void Each<T>(string what, Func<IEnumerable<T>> all, Action<T> give) => Try(what, () =>
        {
            foreach (var one in all()) Try(what, () => give(one));
        });

        Try("account", () => ApplyAccountChange(gift));
        // save: false leaves the saving to the single call after all gifts.
        Each("coins", () => gift.Coins, item => Wallet.AddResource(item, save: false));
        if (gift.Int("pu_full") is > 0 and var dumplings) Try("pu_full", () => Wallet.ReceiveItem(new ItemGroup { pu = dumplings }));
        // Sets the level instead of adding to it, and caps it: a higher number in the code counts
        // as MAX_HERO_LEVEL.
        if (gift.Int("level") is > 0 and var level) Try("level", () => Hub.HeroLv.SetLevel(Math.Min(level, UtilityGame.MAX_HERO_LEVEL)));
        Each("skins", () => gift.Skins, skin => Wallet.ReceiveItem(TypeTabShop.Skin, skin.id, skin.value));
        if (gift.Int("skin_0_7") > 0) Hub.dataPlayerCreated.isHuyetNguyetnv1 = true;
        if (gift.Int("skin_1_7") > 0) Hub.dataPlayerCreated.isHuyetNguyetnv2 = true;
        Each("investments", () => gift.Savings, saving => Wallet.ReceiveItem(TypeTabShop.Invesment, saving.Id, saving.Form));
        // The field counts packages from 1, the shop from 0: a 1 gives package 0, and 0 stays free
        // to mean no package.
        if (gift.Int("pk") is > 0 and var pack) Try("pk", () => Wallet.ReceiveItem(TypeTabShop.Package, pack - 1, 0));
        if (gift.Int("hero") is > 0 and var hero) Try("hero", () => GiveHero(hero));
        if (gift.Int("grow_up_package") > 0) Try("grow_up_package", () => Wallet.ReceiveItem(TypeTabShop.GrowUp, 0, 0));
        if (gift.Int("grow_up_package2") > 0) Try("grow_up_package2", () => Wallet.ReceiveItem(TypeTabShop.GrowUp, 1, 0));
        if (gift.Int("starter_package") > 0) Try("starter_package", () => Wallet.ReceiveItem(TypeTabShop.StartedPackage, 0, 0));
        Each("things", () => gift.Things, item => Wallet.AddResource(item, save: false));
        Try("records", () => SetRecords(gift));
        // Reached even if gifts failed inside Try, so the ones that worked are kept.
        Hub.SaveDataToLocal();
        if (gift.InvalidFields.Count == 0) return true;
        Log.Error($"The code {gift.code} could not be given whole: {string.Join(", ", gift.InvalidFields)}");
        return false;
    }

    /// <summary>Applies a change of the account. Only one of them is applied for each code.</summary>
    static void ApplyAccountChange(GiftCode gift)
    {
        // The order of the branches decides which change wins: a code with both spent_money and
        // uncheat only adds the money, and item counts only if the other two are not above zero.
        if (gift.Float("spent_money") is > 0 and var spent)
        {
            GameCounter.Instance.AddSpendLocalMoneyWithGifeCode(spent);
            Popups.OpenNotification(UtilityGame.Format(UtilityGame.GiftCodeAccumulate, spent));
        }
        else if (gift.Int("uncheat") > 0)
        {
            Hub.dataPlayerCreated.isCheated = false;
            Popups.OpenNotification(UtilityGame.Unban);
        }
        else if (gift.Int("item") is > 0 and var level)
        {
            Popups.OpenNotification($"You got {level} for each item");
            PanelController.Instance?.GetPanelControl<IEquipmentWindow>(TypeWindowInMainMenu.Update)?.SetLevel(level);
        }
    }

    static void GiveHero(int hero)
    {
        // Unlike the package number, this one is passed on without subtracting 1. A number that is
        // too high leads to a notification, not an exception, so it isn't noted as a failed gift.
        if (hero < UtilityGame.MAX_HERO) Hub.BuyHeroComplete(hero);
        else Popups.OpenNotification(UtilityGame.Format(UtilityGame.GiftCodeNoHero, hero));
    }

    /// <summary>Sets counters and ratings to the given values, instead of adding them.</summary>
    static void SetRecords(GiftCode gift)
    {
        // Without a current hero these three records are skipped, while those of the account below
        // are still set.
        if (Hub.currentDataPlayer is { } hero)
        {
            if (gift.Int("soulStreak") is > 0 and var streak) hero.SoulStreak = streak;
            if (gift.Int("elo_life_time") is > 0 and var lifetime) hero.EloLifeTime = lifetime;
            if (gift.Int("elo_week") is > 0 and var week) hero.EloWeek = week;
        }
        if (gift.Int("soulBet") is > 0 and var bets) Hub.dataAccount.betData.totalSoulBetWin = bets;
        if (gift.Int("attendance_continuous_spend") is > 0 and var days) Hub.dataAccount.dataEventContinuousSpend.numberDaycomplete = days;
        if (gift.Int("xbjkdoebse") > 0) Hub.switchTest?.Invoke();               // toggles the test mode for developers
    }
}
