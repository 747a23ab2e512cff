using System.Numerics;
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>Rewards for defeated enemies: experience, and pickups on the ground.</summary>
public abstract partial class ManagerModeBase
{
    const float PotionDepth = -8, ItemDepth = -6.5f;

    /// <summary>All gold coins on the field.</summary>
    public List<SceneObject> listCoinInGame { get; } = [];
    /// <summary>Experience gained in this match.</summary>
    public float getEXP { get; private set; }
    public float rateDropEventCoin;
    internal int CoinsOnField { get; set; }

    /// <summary>Factor for the experience that enemies give in this mode.</summary>
    protected virtual float ExpShare => 1;

    protected void OnEnemyDie(EnemyController enemy)
    {
        if (enemy.isBoss && enemy.dontCountDie) return;
        AddExpToPlayer(ExpShare * enemy.Level.ExpCurrent, growExp: true);
        DropBonus(enemy.Object.WorldPosition, isPVP: false);
        ThrowItemInMap(enemy);
        ThrowEventCoin(enemy);
    }

    public void AddExpToPlayer(float valueExp, bool growExp)
    {
        float all = WithExpBonuses(valueExp);
        int before = expEndGame;
        if (growExp) GrowEXPGet(all);
        mController.Level.ModifyExp(growExp ? expEndGame - before : (long)all);        // fractions add up, as in the result
        SetEXPPlayer(mController.GetPercentEXP, isEnemy: false);
    }

    public void GrowEXPGet(float value) => getEXP = ValueChecking.CheckedAdd(getEXP, value);

    /// <summary>Returns the experience with the bonuses of boosters, skills and charms.</summary>
    public float WithExpBonuses(float exp) => exp + mController.statPlayer.addExpRecieve.GetFinalExp(exp);

    // ---- pickups that are left at the end

    /// <summary>Credits all pickups on the field to the hero. They stay visible.</summary>
    void CreditPickups()
    {
        foreach (var thing in Stage.FindAll<Pickup>()) thing.CreditAtOnce(mController);
    }

    void FlyPickupsToHero()
    {
        foreach (var thing in Stage.FindAll<Pickup>()) thing.FlyTo(mController);
    }

    void CollectPickups()
    {
        foreach (var thing in Stage.FindAll<Pickup>()) thing.GiveTo(mController);
    }

    // ---- gold

    public void ThrowItemInMap(EnemyController enemy)
    {
        if (enemy.cantDropGold) return;
        ThrowCoinInMap(enemy);
        DropAccessory(enemy);
    }

    public void ThrowCoinInMap(EnemyController enemy) => DropGold(enemy.coin_drop, enemy.GetRangeDropCoin(), DropPosition(enemy));

    protected static Vector2 DropPosition(EnemyController enemy) => (enemy.posShowLostHp ?? enemy.Object).WorldPosition;

    /// <summary>Drops gold as several coins, or as a single one if many coins lie on the field. Gold bonuses increase the amount.</summary>
    /// <param name="rangeCoin">The least and the greatest number of coins.</param>
    public void DropGold(int value, Vector2 rangeCoin, Vector2 position)
    {
        int count = Math.Max(1, (int)mController.statPlayer.addGoldDrop.GetFinal(value));
        int split = CoinInGame.count > UtilityGame.MAX_COIN_IN_MAP ? 1 : Math.Max(1, (int)RandNumber.Random(rangeCoin.X, rangeCoin.Y));
        if (count < split)
        {
            for (int i = 0; i < count; i++) SpawnCoinInMap(1, position);
            return;
        }
        int each = count / split, rest = count - split * each;
        for (int i = 0; i < split; i++) SpawnCoinInMap(each, position);
        if (rest > 0) SpawnCoinInMap(rest, position);
    }

    public void SpawnCoinInMap(int valueCoin, Vector2 position)
    {
        var coin = SmartPool.Instance.Spawn(Pickups.Coin, position);
        listCoinInGame.Add(coin);
        coin.Get<CoinInGame>()!.ThrowCoin(valueCoin);
    }

    /// <summary>Drops gold when the hero hits an enemy, if he wears a charm with this effect. Does nothing in duels.</summary>
    public void DropGoldAccessory(PlayerController hero, Vector2 position)
    {
        if (ModeManager.Instance.IsFightingMode || hero.statPlayer.dropGold is not { Enable: true } charm)
            return;
        DropGold((int)charm.GetFinal(), new(3, 5), position);
    }

    /// <summary>Drops event coins with the probability <see cref="rateDropEventCoin"/>. Bosses and special enemies drop more of them.</summary>
    public void ThrowEventCoin(EnemyController enemy)
    {
        if (!isTryingHero && rateDropEventCoin > RandNumber.Random01()) ThrowEventCoin(enemy.Object.WorldPosition, enemy.isSpecial ? 3 : enemy.isBoss ? 5 : 1);
    }

    public static void ThrowEventCoin(Vector2 position, int quantity)
    {
        for (int i = 0; i < quantity; i++) SmartPool.Instance.Spawn(Pickups.EventCoin, position).Get<EventCoinInGame>()!.ThrowCoin(1);
    }

    // ---- potions

    /// <summary>Drops a random potion with the configured probability, or null. In a duel it always drops: the caller has applied the probability.</summary>
    public virtual BonusInGame? DropBonus(Vector2 position, bool isPVP)
    {
        if (!isPVP && Data.dataCreatePlayer.rateDropPotion <= RandNumber.Random01()) return null;
        return CreateBonus(DrawBonus(), position);
    }

    static TypeBonusInMap DrawBonus() => Weights.Draw(Data.listDataPotionInGame, row => row.rateDrop, RandNumber.Random01())!.Kind;

    public BonusInGame? CreateBonus(TypeBonusInMap kind, Vector2 position)
    {
        var cup = SmartPool.Instance.Spawn(Pickups.Cup(kind), position);
        cup.Depth = PotionDepth;
        var bonus = cup.Get<BonusInGame>();
        bonus?.ThrowBonus(kind);
        return bonus;
    }

    /// <summary>Drops the potion of a broken jar, straight down.</summary>
    /// <param name="up">Force that throws it up first.</param>
    public BonusInGame? ThrowCup(Vector2 position, float up = 0)
    {
        var cup = SmartPool.Instance.Spawn(Pickups.Cup(DrawBonus()), position).Get<BonusInGame>();
        cup?.ThrowTraps(up);
        return cup;
    }

    /// <summary>Drops a wrapped potion near the middle of the section; the effect of a charm.</summary>
    public BonusInGame? DropReward()
    {
        if (ManagerStateCamera.Instance is not { } view) return null;
        float x = (view.posLeftGate + view.posRightGate + RandNumber.Random(-3, 3)) * 0.5f;
        var gift = CreateBonus(DrawBonus(), new(x, groundY + 0.3f));
        gift?.HideKind();
        return gift;
    }

    // ---- souls, materials and recipes

    public virtual void DropSoul(EnemyController enemy)
    {
        var soul = SmartPool.Instance.Spawn(Pickups.Soul, DropPosition(enemy));
        soul.Scale = Vector2.One;
        soul.Get<SoulInGame>()!.ThrowSoul(1);
    }

    public virtual void DropAccessory(EnemyController enemy)
    {
        if (!IsDropInGame || enemy.id < 0) return;
        var drops = AccessoriesHelper.GetMonsterDropData(enemy.id);
        float draw = RandNumber.Random01();
        if (draw < drops.materialDrop) DropMaterial(AccessoriesHelper.GetDropRateMaterialData(LevelMap, enemy.id), enemy);
        else if (draw < drops.recipeDrop) DropFrom(AccessoriesHelper.GetDropRateRecipeData(LevelMap, enemy.id), TypeResources.Recipes, enemy);
    }

    /// <summary>Drops a material of the table. A charm may replace the draw by one of its own materials.</summary>
    void DropMaterial(DropRateData table, EnemyController enemy)
    {
        if (mController.statPlayer.dropRateMaterial is { Enable: true } charm && RandNumber.Random01() < charm.Rate)
            foreach (int item in charm.Items)
                if (table.dropRate.Find(row => row.idItem == item) is { } row)
                {
                    CreateAccessory(TypeResources.Materials, row, DropPosition(enemy));
                    return;
                }
        DropFrom(table, TypeResources.Materials, enemy);
    }

    void DropFrom(DropRateData table, TypeResources type, EnemyController enemy)
    {
        if (Weights.Draw(table.dropRate, row => row.rate, RandNumber.Random01()) is not { } row)
        {
            Log.Error("Cant not find valid data");
            return;
        }
        CreateAccessory(type, row, DropPosition(enemy));
    }

    public void CreateAccessory(TypeResources type, DropItemRange itemData, Vector2 position) =>
        CreateAccessory(new Item(type, itemData.idItem, RandNumber.Random(itemData.minNumber, itemData.maxNumber + 1)), position);

    /// <summary>Drops an item on the ground. <paramref name="onTaken"/> is called when the match credits it.</summary>
    public void CreateAccessory(Item itemData, Vector2 position, Action? onTaken = null)
    {
        var thing = SmartPool.Instance.Spawn(Pickups.Item, position);
        thing.Depth = ItemDepth;
        thing.Get<AccessoryInGame>()!.ThrowAccessory(itemData.type, itemData.id, itemData.value, onTaken);
    }
}
