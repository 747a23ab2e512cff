using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>The two wheels. The names are part of settings keys.</summary>
public enum TypeLuckyPrize { Peasant, Royal }

/// <summary>Logic of a wheel: its prizes, their probabilities, and the draws. Each ordinary prize adds luck points, which improve the chances; a special prize
/// resets them.</summary>
public sealed class LuckyWheel(TypeLuckyPrize type)
{
    public const int LUCKY_COUNT = 5;
    const int MultiSpinCount = 10, MaxRedraws = 1000;

    public static readonly LuckyWheel Market = new(TypeLuckyPrize.Peasant), Palace = new(TypeLuckyPrize.Royal);

    static GameManager Hub => GameManager.Instance;
    static ResourcesUtil Wallet => ResourcesUtil.Instance;
    static DataCreatePlayer Player => Hub.dataPlayerCreated;
    public static LuckyPrizeData Rules => ObjectDataManager.Instance.generalGameData.luckyPrizeData;

    bool IsPalace => type == TypeLuckyPrize.Royal;
    List<LuckyPrizeItem> Prizes => ObjectDataManager.Instance.GetLuckyPrizeItem((int)type);

    /// <summary>Index of the prize that replaces costumes that the player owns.</summary>
    int Substitute => Prizes.Count - 1;
    public int Slots => Prizes.Count - 1;

    public TypeResourcesValue Coin => IsPalace ? TypeResourcesValue.CoinVip : TypeResourcesValue.CoinNormal;
    public long Coins => Wallet.GetCountItemByIdItem(TypeResources.Resources, (int)Coin);

    public int luckyPoint
    {
        get => IsPalace ? Player.LuckyPointVip : Player.LuckyPointNormal;
        private set { if (IsPalace) Player.LuckyPointVip = value; else Player.LuckyPointNormal = value; }
    }

    /// <summary>Index of the current set of prizes.</summary>
    public int packageId
    {
        get => Math.Clamp(IsPalace ? Player.IdSpinVip : Player.IdSpinNormal, 0, SetCount - 1);
        private set { if (IsPalace) Player.IdSpinVip = value; else Player.IdSpinNormal = value; }
    }

    int SetCount => Math.Max(1, Prizes[0].listResouces.Count);

    // ---- prizes

    ItemValueGrowup ItemOf(int row) => Prizes[row].listResouces[packageId];
    bool IsOwnedCostume(int row) => EventRewards.IsOwned(ItemOf(row), ItemOf(row).BaseValue);
    int RowOf(int slot) => IsOwnedCostume(slot) ? Substitute : slot;

    /// <summary>A prize with its amount, which depends on the level of the selected hero.</summary>
    Item PrizeOf(int row) => new(ItemOf(row).type, ItemOf(row).id, ItemOf(row).GetValueGrowUp(Hub.HeroLv.UILevel));

    public IReadOnlyList<WheelPrize> DisplayedPrizes() => [.. Enumerable.Range(0, Slots).Select(slot => PrizeFor(PrizeOf(RowOf(slot))))];

    internal static WheelPrize PrizeFor(Item item)
    {
        var look = EventRewards.IconOf(item);
        return new(look.Picture, look.Amount == "1" ? "" : look.Amount, look.Name);
    }

    // ---- probabilities

    float Weight(int slot, int luck) => Prizes[RowOf(slot)] is var row ? row.rate + row.lucky * (luck / LUCKY_COUNT) : 0;

    /// <summary>The weights that are used for the next draw, including luck points and replaced costumes, for display.</summary>
    public IReadOnlyList<(string Name, float Weight)> Odds() =>
        [.. Enumerable.Range(0, Slots)
            .Select(slot => (Name: NameOf(RowOf(slot)), Weight: Weight(slot, luckyPoint)))
            .GroupBy(prize => prize.Name)
            .Select(same => (same.Key, same.Sum(prize => prize.Weight)))];

    string NameOf(int row) => ItemOf(row).type == TypeResources.Skin ? Reward.Of(PrizeOf(row)).Name : Wallet.GetNameLocalizeFromType(ItemOf(row).type, ItemOf(row).id);

    int GetRandomReward(int luck)
    {
        float left = RandNumber.Random(0f, Enumerable.Range(0, Slots).Sum(slot => Weight(slot, luck)));
        int last = 0;
        for (int slot = 0; slot < Slots; slot++)
        {
            if (Weight(slot, luck) is not (> 0 and var weight)) continue;
            last = slot;
            if ((left -= weight) < 0) break;
        }
        return last;                                       // rounding may leave a remainder; the last slot gets it
    }

    int LuckAfter(int row, int luck) => Prizes[row].isSpecial ? 0 : luck + LUCKY_COUNT;

    // ---- draws

    /// <summary>Result of a draw: the slot where the wheel stops, and the prizes, which are already saved.</summary>
    public readonly record struct SpinResult(int Slot, ItemGroup Gift);

    /// <summary>Item types for which the inventory needs space.</summary>
    public IEnumerable<TypeResources> Kinds => Enumerable.Range(0, Slots).Select(slot => ItemOf(RowOf(slot)).type);

    /// <summary>Takes a token and grants a prize in one step. Returns null without a token.</summary>
    public SpinResult? DrawOne()
    {
        if (!TryPay(1)) return null;
        int slot = GetRandomReward(luckyPoint), row = RowOf(slot);
        return new(slot, GrantPrizes([row], LuckAfter(row, luckyPoint)));
    }

    /// <summary>Draws ten prizes at a discount. Each special prize and each costume comes at most once.</summary>
    public SpinResult? DrawTen()
    {
        if (!TryPay(Rules.coinMultiCost)) return null;
        var rows = new List<int>(MultiSpinCount);
        int luck = luckyPoint;
        for (int pass = 0; rows.Count < MultiSpinCount; pass++)
        {
            int slot = GetRandomReward(luck);
            if (Prizes[slot].isSpecial && rows.Contains(slot) && pass < MaxRedraws) continue;
            int row = ItemOf(slot).type == TypeResources.Skin && (IsOwnedCostume(slot) || rows.Exists(other => IsSame(other, slot))) ? Substitute : slot;
            rows.Add(row);
            luck = LuckAfter(row, luck);
        }
        return new(RandNumber.Random(0, Slots), GrantPrizes(rows, luck));
    }

    bool IsSame(int one, int other) => ItemOf(one) is var a && ItemOf(other) is var b && (a.type, a.id, a.BaseValue) == (b.type, b.id, b.BaseValue);

    bool TryPay(int tokens) => Coins >= tokens && Wallet.SubResource(TypeResources.Resources, (int)Coin, tokens, save: false);

    ItemGroup GrantPrizes(List<int> rows, int luck)
    {
        luckyPoint = luck;
        if (!IsPalace) Hub.dataAccount.dataEventWheel.IncreaseEventWheelRoll(rows.Count);
        var gift = new ItemGroup { allItem = [.. rows.Select(PrizeOf)] };
        Wallet.ReceiveItem(gift);
        Hub.SaveDataToLocal();
        return gift;
    }

    // ---- changing the prizes

    Settings Settings => Stage.Current.Service<Settings>();
    string KeyTurns => "TURNRESETLUCKYWHEEL" + type;
    string KeySince => "TIMELASTRESETLUCKYWHEEL" + type;

    /// <summary>Number of free changes that are left.</summary>
    public int turnFreeReset
    {
        get => Math.Clamp(Settings.GetInt(KeyTurns, Rules.freeRefreshMax), 0, Rules.freeRefreshMax);
        private set => Settings.SetInt(KeyTurns, Math.Clamp(value, 0, Rules.freeRefreshMax));
    }

    /// <summary>Adds the free changes that have become available, and returns the time until the next one. Null if all are available or the server time is
    /// unknown.</summary>
    public TimeSpan? NextFree()
    {
        if (turnFreeReset >= Rules.freeRefreshMax || UtilityGame.serverNow is not { } now)
            return null;
        var since = now;
        try { since = UtilityGame.ConvertStringTime(Settings.GetText(KeySince)); }
        // used while the server time was unknown, so the waiting time starts now
        catch (Exception error) when (error is FormatException or ArgumentException) { }
        if (TimeInGame.Since(since, now) == now) Since = since = now;
        long period = Math.Max(1, Rules.timeRefreshFree), passed = (long)(now - since).TotalSeconds;
        if (passed >= period)
        {
            turnFreeReset = (int)Math.Min(turnFreeReset + passed / period, Rules.freeRefreshMax);
            Since = since.AddSeconds(passed / period * period);
        }
        return turnFreeReset >= Rules.freeRefreshMax ? null : TimeSpan.FromSeconds(period - passed % period);
    }

    DateTime Since { set => Settings.SetText(KeySince, UtilityGame.ConvertTimeToString(value)); }

    public Item RefreshPrice => new(TypeResources.Resources, (int)TypeResourcesValue.Soul, Rules.refreshPrice);

    /// <summary>Whether there is more than one set of prizes.</summary>
    public bool HasOtherPrizes => SetCount > 1;

    /// <summary>Replaces the prizes by another set, free or for souls. Returns false and changes nothing if it can't be paid.</summary>
    public bool ResetSpin()
    {
        if (!HasOtherPrizes) return false;
        if (turnFreeReset > 0)
        {
            if (turnFreeReset == Rules.freeRefreshMax)
            {
                if (UtilityGame.serverNow is { } now) Since = now;
                else Settings.Remove(KeySince);
            }
            turnFreeReset--;
        }
        else if (!Wallet.CheckResource(RefreshPrice) || !Wallet.SubResource(RefreshPrice, save: false)) return false;
        int other = RandNumber.Random(0, SetCount - 1);
        packageId = other < packageId ? other : other + 1;
        Hub.SaveDataPlayerCreated();
        return true;
    }
}
