/*
 * Turns the table row of a premium tier into a picture path and a list of readable benefits. Of
 * goes through the benefit table, where IsUnlockFeature tests the tier's flag and Value supplies
 * the number to insert, and then appends the daily gifts. The premium window shows the whole list,
 * while NewTierPopup compares the lists of two neighbouring tiers.
 */
using Krelo.Data;
using Krelo.Profile;

namespace Krelo.Shop;

/// <summary>Pictures and benefits of the premium tiers.</summary>
public static class MembershipBenefits
{
    /// <summary>
    /// In the order of the tiers, starting with tier 1. Another tier needs another name here, or
    /// Picture fails with an index out of range.
    /// </summary>
    static readonly string[] pictures = ["visitor", "regular", "patron", "collector", "benefactor", "landlord"];

    static GeneralGameData Tables => ObjectDataManager.Instance.generalGameData;

    public static string Picture(TypePremiumUser tier) => "items/patrons/" + pictures[(int)tier - 1];

    /// <summary>Texts of the benefits that a tier has, followed by its daily gifts.</summary>
    public static IReadOnlyList<string> Of(TypePremiumUser tier)
    {
        // Not shifted by one as in Picture, because row 0 belongs to players without a tier.
        var row = Tables.premiumUserDatas[(int)tier];
        var lines = new List<string>();
        // The table's order is kept and matters: NewTierPopup compares the finished texts and
        // takes the first four new ones, so a benefit whose number has changed counts as new.
        foreach (var right in ObjectDataManager.Instance.premiumUserLocalizes)
            if (IsUnlockFeature(right, tier) && Value(right.localize, row) is { } value)
                lines.Add(UtilityGame.Format(Text(right.localize), value) + Free(right.localize, row));
        foreach (var item in row.items.Select(GoldScaling.ScaledToLevel))
            lines.Add(UtilityGame.Format(Text("receive_key"), UtilityGame.FormatNumber(item.value),
                item.type == TypeResources.Resources
                    ? UtilityGame.GetSymbolItem((TypeResourcesValue)item.id)
                    : AccessoriesHelper.GetItemData(item.type, item.id)?.NameLocalize));
        return lines;
    }

    static bool IsUnlockFeature(PremiumUserLocalize right, TypePremiumUser tier) => tier switch
    {
        TypePremiumUser.Gold => right.gold,
        TypePremiumUser.Platium => right.platinum,
        TypePremiumUser.Diamond => right.diamond,
        TypePremiumUser.Luxury => right.luxury,
        TypePremiumUser.Supreme => right.supreme,
        TypePremiumUser.BigBoss => right.bigBoss,
        _ => false,
    };

    /// <summary>Value of a benefit; null if the tier doesn't have it.</summary>
    static object? Value(string key, PremiumUserData row)
    {
        var account = GameManager.Instance.dataAccount;
        bool hasBets = account.betData.IsEnable;
        // An empty string marks a benefit without a number, and null leaves the line out. A key
        // without a case here gives null, so a new table row stays invisible until it is added.
        // Multipliers count from 2, as 1 changes nothing; turns must exceed those of row 0, so
        // with 3 there, 4 is shown and 3 isn't. A bet reduction of 0.15 is shown as 15.
        return key switch
        {
            "unlock_bet_feature" => hasBets ? "" : null,
            "claim_gift_without_watch_videos" => account.rewardAdsMain.isEnableVipSkip ? "" : null,
            "x_starter_gift" => ValueIfAtLeast(2, row.multiplierDailyReward),
            "x_gold_forever" => ValueIfAtLeast(2, row.multiplierGold),
            "x_reward_video" => ValueIfAtLeast(2, row.multiRewardVideo),
            "increase_turn_restock" => row.extraRestock,
            "can_buy_turn_in_raid" => ValueIfAtLeast(WithoutTier.turnRaid + 1, row.turnRaid),
            "increase_material_number" => ValueIfAtLeast(2, row.multiplierLootMaterials),
            "auto_mode_enable" => "",
            "can_buy_turn_in_survival" => ValueIfAtLeast(WithoutTier.turnSurvivalBuy + 1, row.turnSurvivalBuy),
            "x_bet_value" => hasBets ? ValueIfAtLeast(2, row.multiplierBetValue) : null,
            "increase_slot_inventory" => ValueIfAtLeast(1, row.slotInventory),
            "lose_value_in_bet_decrease" => hasBets ? ValueIfAtLeast(1, (int)MathF.Round(row.losePvpBetReduce * 100)) : null,
            _ => null,
        };
    }

    /// <summary>Values of players without a tier. Only what exceeds them counts as a benefit.</summary>
    static PremiumUserData WithoutTier => Tables.premiumUserDatas[0];

    /// <summary>
    /// The limit is inclusive: for a least value of 2, 2 is returned and 1 gives null.
    /// </summary>
    static object? ValueIfAtLeast(int least, int value) => value >= least ? value : null;

    /// <summary>
    /// Appended after formatting, for the restock line alone: one free restock adds " (+1 free)" in
    /// English.
    /// </summary>
    static string Free(string key, PremiumUserData row) =>
        key == "increase_turn_restock" && row.freeRestock > 0 ? $" (+{row.freeRestock} {Text("free").ToLowerInvariant()})" : "";
}
