using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>Base of the wheels of the seasonal events, paid in pumpkins. The price rises with each spin and is reset every day.</summary>
/// <param name="keyNumber">Settings key of the number of spins today.</param>
/// <param name="keyDay">Settings key of the day to which that number belongs.</param>
/// <param name="refund">Pumpkins in place of a costume that the player already owns.</param>
abstract class PumpkinWheel(string keyNumber, string keyDay, int firstPrice, int priceStep, int refund)
{
    /// <summary>Result of a spin.</summary>
    /// <param name="IsRefund">The prize was a costume that the player already owned, so pumpkins were granted.</param>
    public readonly record struct SpinResult(int Slot, ItemGroup Gift, bool IsRefund);

    static ResourcesUtil Wallet => ResourcesUtil.Instance;
    static Settings Settings => Stage.Current.Service<Settings>();

    public static long Pumpkins => Wallet.GetResourceEventCoin();

    /// <summary>Prizes and their weights, by slot. The amounts depend on the level of the selected hero.</summary>
    protected abstract IReadOnlyList<(Item Item, float Weight)> Prizes { get; }

    /// <summary>The prizes as the wheel shows them.</summary>
    public IReadOnlyList<WheelPrize> DisplayedPrizes() => [.. Prizes.Select(prize => LuckyWheel.PrizeFor(prize.Item))];
    public IEnumerable<TypeResources> Kinds => Prizes.Select(prize => prize.Item.type);

    /// <summary>Number of spins today, by server time.</summary>
    int NumberSpin
    {
        get
        {
            if (UtilityGame.serverNow is { } now && TimeInGame.IsDayOver(Settings.GetInt(keyDay), now))
            {
                Settings.SetInt(keyDay, TimeInGame.DayOf(now));
                Settings.SetInt(keyNumber, 0);
            }
            return Settings.GetInt(keyNumber);
        }
    }

    public int Price => PriceOf(NumberSpin);
    public int NextPrice => PriceOf(NumberSpin + 1);
    int PriceOf(int turns) => firstPrice + turns * priceStep;

    /// <summary>Draws a prize, takes the price and grants the prize in one step, before the animation. Returns null if there are too few pumpkins.</summary>
    public SpinResult? Spin()
    {
        if (Pumpkins < Price || !Wallet.SubResource(TypeResources.Resources, (int)TypeResourcesValue.EventCoin, Price, save: false))
            return null;
        Settings.SetInt(keyNumber, NumberSpin + 1);
        var prizes = Prizes;
        int slot = Draw(prizes);
        var prize = prizes[slot].Item;
        bool isOwned = EventRewards.IsOwned(prize, prize.value);
        var gift = new ItemGroup { allItem = [isOwned ? new(TypeResources.Resources, (int)TypeResourcesValue.EventCoin, refund) : prize] };
        EventRewards.Grant(gift);
        return new(slot, gift, isOwned);
    }

    static int Draw(IReadOnlyList<(Item Item, float Weight)> prizes)
    {
        float left = RandNumber.Random(0f, prizes.Sum(prize => prize.Weight));
        for (int slot = 0; slot < prizes.Count; slot++)
            if ((left -= prizes[slot].Weight) < 0) return slot;
        return prizes.Count - 1;
    }

    /// <summary>For development tools: draws a number of slots without paying or granting anything.</summary>
    public IEnumerable<int> Sample(int turns) => Enumerable.Range(0, turns).Select(_ => Draw(Prizes));

    /// <summary>Shows the prize after the animation.</summary>
    public void ShowPrize(SpinResult won)
    {
        if (won.IsRefund)
            PopupManager.Instance.OpenNotification(UtilityGame.Format(UtilityGame.NotiAlreadyHaveThisCostume, UtilityGame.FormatNumber(refund),
                UtilityGame.EventCoinSymbol));
        else EventRewards.Show(won.Gift, "reward");
    }
}

/// <summary>Wheel of the winter event (First Snow).</summary>
sealed class WinterWheel() : PumpkinWheel("NumberSkinNoel", "CheckSpinDayNoel", firstPrice: 50, priceStep: 50, refund: 10_000)
{
    public static readonly WinterWheel Instance = new();

    protected override IReadOnlyList<(Item, float)> Prizes
    {
        get
        {
            var rows = ObjectDataManager.Instance.dataNoelEvent.dataSpin;
            int level = GameManager.Instance.currentDataPlayer?.Level ?? 0;
            return [.. rows.Select(row =>
                (row.reward.type == TypeResources.Resources ? new Item(row.reward) { value = row.reward.value + row.increase * level } : row.reward,
                    row.rate))];
        }
    }
}

/// <summary>Wheel of the autumn event (Lantern Night).</summary>
sealed class AutumnWheel() : PumpkinWheel("NumberSkinHalloween", "CheckSpinDayHalloween", firstPrice: 25, priceStep: 5, refund: 1000)
{
    public static readonly AutumnWheel Instance = new();

    protected override IReadOnlyList<(Item, float)> Prizes =>
        [.. ObjectDataManager.Instance.spinHalloweenData.dataSpinHalloween.Select(row => (ItemOf(row), row.rate))];

    static Item ItemOf(ItemSpinHalloweenData row) => row.type switch
    {
        "skin" => new(TypeResources.Skin, row.GetHeroId, row.GetSkinId),
        "soul" => Coins(TypeResourcesValue.Soul, row),
        "skip" => Coins(TypeResourcesValue.Skip, row),
        "pumpkin" => Coins(TypeResourcesValue.EventCoin, row),
        _ => Coins(TypeResourcesValue.Gold, row),
    };

    static Item Coins(TypeResourcesValue coin, ItemSpinHalloweenData row) => new(TypeResources.Resources, (int)coin, row.GetValue);
}
