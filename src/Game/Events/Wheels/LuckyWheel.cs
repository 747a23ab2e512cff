using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>The two wheels. Their names are part of what is stored.</summary>
public enum TypeLuckyPrize { Peasant, Royal }

/// <summary>One of the two wheels: what lies on it, how likely that is, and what a turn gives. Luck grows with small prizes, and a
/// great one uses it up.</summary>
public sealed class LuckyWheel(TypeLuckyPrize type)
{
    public const int LUCKY_COUNT = 5;
    const int Ten = 10, MostPasses = 1000;

    public static readonly LuckyWheel Market = new(TypeLuckyPrize.Peasant), Palace = new(TypeLuckyPrize.Royal);

    static GameManager Hub => GameManager.Instance;
    static ResourcesUtil Wallet => ResourcesUtil.Instance;
    static DataCreatePlayer Player => Hub.dataPlayerCreated;
    public static LuckyPrizeData Rules => ObjectDataManager.Instance.generalGameData.luckyPrizeData;

    bool IsPalace => type == TypeLuckyPrize.Royal;
    List<LuckyPrizeItem> Prizes => ObjectDataManager.Instance.GetLuckyPrizeItem((int)type);

    /// <summary>Comes in place of a costume that the player has.</summary>
    int Substitute => Prizes.Count - 1;
    public int Slots => Prizes.Count - 1;

    public TypeResourcesValue Coin => IsPalace ? TypeResourcesValue.CoinVip : TypeResourcesValue.CoinNormal;
    public long Coins => Wallet.GetCountItemByIdItem(TypeResources.Resources, (int)Coin);

    public int luckyPoint
    {
        get => IsPalace ? Player.LuckyPointVip : Player.LuckyPointNormal;
        private set { if (IsPalace) Player.LuckyPointVip = value; else Player.LuckyPointNormal = value; }
    }

    /// <summary>Which set of prizes lies on it.</summary>
    public int packageId
    {
        get => Math.Clamp(IsPalace ? Player.IdSpinVip : Player.IdSpinNormal, 0, Sets - 1);
        private set { if (IsPalace) Player.IdSpinVip = value; else Player.IdSpinNormal = value; }
    }

    int Sets => Math.Max(1, Prizes[0].listResouces.Count);

    // ---- what lies on it

    ItemValueGrowup At(int row) => Prizes[row].listResouces[packageId];
    bool IsTaken(int row) => Payment.IsOwned(At(row), At(row).BaseValue);
    int RowOf(int slot) => IsTaken(slot) ? Substitute : slot;

    /// <summary>A prize as large as the hero who plays makes it.</summary>
    Item PrizeOf(int row) => new(At(row).type, At(row).id, At(row).GetValueGrowUp(Hub.HeroLv.UILevel));

    public IReadOnlyList<WheelPrize> Look() => [.. Enumerable.Range(0, Slots).Select(slot => Look(PrizeOf(RowOf(slot))))];

    internal static WheelPrize Look(Item item)
    {
        var look = Payment.Sign(item);
        return new(look.Picture, look.Amount == "1" ? "" : look.Amount, look.Name);
    }

    // ---- chances

    float Weight(int slot, int luck) => Prizes[RowOf(slot)] is var row ? row.rate + row.lucky * (luck / LUCKY_COUNT) : 0;

    /// <summary>What the player reads is what is drawn: with his luck, and with what comes in place of costumes that he has.</summary>
    public IReadOnlyList<(string Name, float Weight)> Odds() =>
        [.. Enumerable.Range(0, Slots)
            .Select(slot => (Name: NameOf(RowOf(slot)), Weight: Weight(slot, luckyPoint)))
            .GroupBy(prize => prize.Name)
            .Select(same => (same.Key, same.Sum(prize => prize.Weight)))];

    string NameOf(int row) => At(row).type == TypeResources.Skin ? Reward.Of(PrizeOf(row)).Name : Wallet.GetNameLocalizeFromType(At(row).type, At(row).id);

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
        return last;                                       // the last one catches what rounding leaves over
    }

    int LuckAfter(int row, int luck) => Prizes[row].isSpecial ? 0 : luck + LUCKY_COUNT;

    // ---- turning

    /// <summary>Where the wheel stops, and what was won. It lies in the bag already.</summary>
    public readonly record struct Won(int Slot, ItemGroup Gift);

    /// <summary>The kinds for which the bag needs room.</summary>
    public IEnumerable<TypeResources> Kinds => Enumerable.Range(0, Slots).Select(slot => At(RowOf(slot)).type);

    /// <summary>Takes a token and gives the prize, in one step. Null without a token.</summary>
    public Won? DrawOne()
    {
        if (!Pay(1)) return null;
        int slot = GetRandomReward(luckyPoint), row = RowOf(slot);
        return new(slot, Give([row], LuckAfter(row, luckyPoint)));
    }

    /// <summary>Ten prizes for the price of fewer. Each great one comes at most once, and no costume twice.</summary>
    public Won? DrawTen()
    {
        if (!Pay(Rules.coinMultiCost)) return null;
        var rows = new List<int>(Ten);
        int luck = luckyPoint;
        for (int pass = 0; rows.Count < Ten; pass++)
        {
            int slot = GetRandomReward(luck);
            if (Prizes[slot].isSpecial && rows.Contains(slot) && pass < MostPasses) continue;
            int row = At(slot).type == TypeResources.Skin && (IsTaken(slot) || rows.Exists(other => IsSame(other, slot))) ? Substitute : slot;
            rows.Add(row);
            luck = LuckAfter(row, luck);
        }
        return new(RandNumber.Random(0, Slots), Give(rows, luck));
    }

    bool IsSame(int one, int other) => At(one) is var a && At(other) is var b && (a.type, a.id, a.BaseValue) == (b.type, b.id, b.BaseValue);

    bool Pay(int tokens) => Coins >= tokens && Wallet.SubResource(TypeResources.Resources, (int)Coin, tokens, false);

    ItemGroup Give(List<int> rows, int luck)
    {
        luckyPoint = luck;
        if (!IsPalace) Hub.dataAccount.dataEventWheel.IncreaseEventWheelRoll(rows.Count);
        var gift = new ItemGroup { allItem = [.. rows.Select(PrizeOf)] };
        Wallet.ReceiveItem(gift);
        Hub.SaveDataToLocal();
        return gift;
    }

    // ---- another set of prizes

    Settings Settings => Stage.Current.Service<Settings>();
    string KeyTurns => "TURNRESETLUCKYWHEEL" + type;
    string KeySince => "TIMELASTRESETLUCKYWHEEL" + type;

    /// <summary>Free changes that are left.</summary>
    public int turnFreeReset
    {
        get => Math.Clamp(Settings.GetInt(KeyTurns, Rules.freeRefreshMax), 0, Rules.freeRefreshMax);
        private set => Settings.SetInt(KeyTurns, Math.Clamp(value, 0, Rules.freeRefreshMax));
    }

    /// <summary>Adds the free changes that time has brought, and tells how long the next one takes. Null if all are there, or nobody knows the time.</summary>
    public TimeSpan? NextFree()
    {
        if (turnFreeReset >= Rules.freeRefreshMax || UtilityGame.serverNow is not { } now) return null;
        var since = now;
        try { since = UtilityGame.ConvertStringTime(Settings.GetText(KeySince)); }
        // it was used before the time was known: the wait begins now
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

    /// <summary>There is something else to lay on it.</summary>
    public bool HasOtherPrizes => Sets > 1;

    /// <summary>Lays other prizes on it, free or for cinnabar. False, with nothing changed, if that can't be paid.</summary>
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
        else if (!Wallet.CheckResource(RefreshPrice) || !Wallet.SubResource(RefreshPrice, false)) return false;
        int other = RandNumber.Random(0, Sets - 1);
        packageId = other < packageId ? other : other + 1;
        Hub.SaveDataPlayerCreated();
        return true;
    }
}
