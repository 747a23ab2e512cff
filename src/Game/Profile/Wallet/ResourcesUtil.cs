/*
 * Holds one container per resource type, each working directly on a list of the player's records,
 * so a change through a container reaches the record at once. InitPlayer attaches what all heroes
 * share, and InitCharacter what belongs to the selected hero. InitPlayer has to come first,
 * because it replaces the purse's list, to which InitCharacter adds stamina. When both parts are
 * loaded, the queue of ProfileNeeds is called. Before a save, SaveToPlayerData and
 * SavePlayerCreatePlayer put lists and balances back into the records.
 */
using Krelo.Data;

namespace Krelo.Profile;

/// <summary>The wallet: adds, removes and counts everything that the player owns. It works directly on the lists of the records.</summary>
public sealed partial class ResourcesUtil : SingletonMonoDontDestroy<ResourcesUtil>
{
    public readonly Dictionary<TypeResources, UserResource> resourceDict = [];

    /// <summary>Whether the selected hero's data is loaded.</summary>
    public bool IsInitedDataCharacter { get; set; }
    /// <summary>Whether the profile is loaded.</summary>
    public bool IsInitedDataPlayer { get; set; }
    /// <summary>Whether purchases can be delivered. Some belong to the selected hero, so one must be loaded.</summary>
    public bool IsReadyForPurchases => IsInitedDataPlayer && IsInitedDataCharacter;

    /// <summary>The loaded hero's play record and hero id.</summary>
    DataPlayer? character;
    int characterHero;

    static GameManager Hub => GameManager.Instance;

    public Inventory Inventory => Hub.dataPlayerCreated.Inventory;
    public int TotalTimeAuto { get => Hub.dataPlayerCreated.timeAutoTotal; set => Hub.dataPlayerCreated.timeAutoTotal = value; }

    protected override void OnCreate() => className = nameof(ResourcesUtil);

    public void Init() { }

    // ---- loading

    public void InitPlayer(ResourcesOldClass dataOld)
    {
        var purse = CreateOrGetResource<UserResourceItem<ItemResources>>(TypeResources.Resources);
        purse.SetValue(Inventory.resources);
        // An existing player's balances come from the single fields of dataOld, which override
        // those in the list; his stamina stays as the list has it. Only a new player with an empty
        // list gets the starting amounts.
        if (!dataOld.isNew || Inventory.resources.Count > 0)
        {
            Fill(TypeResourcesValue.Gold, dataOld._gold);
            Fill(TypeResourcesValue.Soul, dataOld._gems);
            Fill(TypeResourcesValue.Skip, dataOld._skips);
            Fill(TypeResourcesValue.CoinNormal, dataOld._coinNormal);
            Fill(TypeResourcesValue.CoinVip, dataOld._coinVip);
            Fill(TypeResourcesValue.LadderPoint, dataOld._ladderPoint);
        }
        else
        {
            var start = ObjectDataManager.Instance.dataCreatePlayer;
            Fill(TypeResourcesValue.Gold, start.gold);
            Fill(TypeResourcesValue.Soul, start.soul);
            Fill(TypeResourcesValue.Skip, start.skip);
            Fill(TypeResourcesValue.Stamina, start.stamina);
        }
        // Attached after the balances are filled, so the first load posts no change events.
        purse.eventChangeValue = PostChange;

        AttachItems(TypeResources.Materials, Inventory.materials);
        AttachItems(TypeResources.Recipes, Inventory.recipes);
        AttachItems(TypeResources.Accessory, Inventory.accessories);
        AttachItems(TypeResources.Cards, Inventory.cards);
        AttachItems(TypeResources.Crystals, Inventory.crystals);
        AttachItems(TypeResources.KeyItem, Inventory.keyItem);
        AttachItems(TypeResources.FragmentAccessory, Inventory.fragmentAccessories, UtilityGame.limitSlotInventory2);
        AttachItems(TypeResources.FragmentRarityAccessory, Inventory.fragmentRarityAccessories, UtilityGame.limitSlotInventory2);
        AttachItems(TypeResources.ChestItem, Inventory.chestItem);
        GameCounter.Instance.LoadSpentMoneyCounterData();
        IsInitedDataPlayer = true;
        if (IsReadyForPurchases) ProfileNeeds.Instance.CallQueue();

        // Overrides instead of adding, so loading twice doesn't double a balance. A negative
        // amount becomes 0.
        void Fill(TypeResourcesValue currency, long amount) => purse.AddOrOverrideValue((int)currency, Math.Max(amount, 0));
    }

    void AttachItems<T>(TypeResources type, List<T> items, int maxStack = UtilityGame.limitSlotInventory1) where T : ItemAccessories, new()
    {
        var part = CreateOrGetResource<UserResourceCollectionItem<T>>(type);
        // The type must be set before SetValue, which copies it to each item of the list.
        part.type = type;
        part.stackCount = maxStack;
        part.SetValue(items);
    }

    void PostChange(int currency)
    {
        // Currencies without a Changed event are skipped.
        if (Core.Currency.Of((TypeResourcesValue)currency).Changed is { } change) this.PostEvent(change);
    }

    /// <summary>Loads the data of the selected hero.</summary>
    public void InitCharacter()
    {
        if (Hub.currentDataPlayer is not { } record) return;
        character = record;
        characterHero = Hub.GetCurrDataPlayerCreated().idPlayer;
        // Stamina moves from the hero to the shared purse: with 30 here and 50 in the purse, the
        // purse gets 80 and the record 0.
        long stamina = record.Stamina;
        if (stamina > 0) CreateOrGetResource<UserResourceItem<ItemResources>>(TypeResources.Resources).AddValue((int)TypeResourcesValue.Stamina, stamina);
        record.Stamina = 0;
        var powers = CreateOrGetResource<UserResourceCollectionValue>(TypeResources.PowerUp);
        // Runs when AddAll reports a change, which it does once for each power-up.
        powers.eventChangeValue = _ => Save();
        // The dictionary is new, but it holds the record's own lists, so changed amounts are in
        // the record without copying.
        powers.SetValue(new Dictionary<TypeMode, List<DataPowerUp>>
        {
            [TypeMode.PVEMode] = record.listDataPowerUpMap,
            [TypeMode.PVPMode] = record.listDataPowerUpPVPMode,
            [TypeMode.TrickMode] = record.listDataPowerUpTrickMode,
            [TypeMode.SurvivalMode] = record.listDataPowerUpServival,
        });
        CreateOrGetResource<UserResourceCollection>(TypeResources.Skin)
            .SetValue(Hub.dataPlayerCreated.dataSkinHeroes.GetDataSkinHero(characterHero).ownedSkinsId);
        IsInitedDataCharacter = true;
        if (stamina > 0) Save();                            // otherwise the stamina could be added twice
        // Whichever of the two loading methods completes the data makes this call. Loading a hero
        // again later repeats it.
        if (IsReadyForPurchases) ProfileNeeds.Instance.CallQueue();
    }

    // ---- writing back before a save

    public void SaveToPlayerData()
    {
        if (!IsInitedDataCharacter) return;
        // Uses the id remembered by InitCharacter, not the current selection, so costumes can't go
        // to another hero. An empty list doesn't replace the stored one.
        if (GetResourceSkin() is { Count: > 0 } skins) Hub.dataPlayerCreated.dataSkinHeroes.GetDataSkinHero(characterHero).ownedSkinsId = skins;
        // If another hero is selected but not loaded yet, the power-ups still belong to the
        // previous one and must not be written to the new record. Only the current mode's list is
        // written, and nothing if that mode has none of its own.
        if (Hub.currentDataPlayer is { } record && record == character
            && GetResource<UserResourceCollectionValue>(TypeResources.PowerUp)!.powerUpDict.TryGetValue(ProfileNeeds.Instance.CurrentModePlay, out var powers))
                record.ListDataPowerUp = powers;
    }

    public void SavePlayerCreatePlayer()
    {
        // Before InitPlayer the containers don't exist, and the lookups below would fail on null.
        if (!IsInitedDataPlayer) return;
        var player = Hub.dataPlayerCreated;
        var bag = player.Inventory;
        bag.resources = GetResource<UserResourceItem<ItemResources>>(TypeResources.Resources)!.CollectionsValue;
        // The next InitPlayer reads these single fields and overrides the list with them, so they
        // have to match the purse at each save.
        player._gold = GetResourceGold();
        player._gems = GetResourceSoul();
        player._skips = GetResourceSkip();
        (player._coinNormal, player._coinVip) = (GetResourceCoinNormal(), GetResourceCoinVip());
        // The field is an int: 3,000,000,000 points are stored as 2,147,483,647 instead of
        // wrapping to a negative number.
        player._ladderPoint = (int)Math.Min(GetResourceLadderPoint(), int.MaxValue);
        bag.materials = StoredItems<ItemStack>(TypeResources.Materials);
        bag.recipes = StoredItems<ItemDistinc>(TypeResources.Recipes);
        bag.accessories = StoredItems<ItemDistinc>(TypeResources.Accessory);
        bag.cards = StoredItems<ItemStack>(TypeResources.Cards);
        bag.crystals = StoredItems<ItemStack>(TypeResources.Crystals);
        bag.keyItem = StoredItems<ItemStack>(TypeResources.KeyItem);
        bag.SortAll();
    }

    /// <summary>
    /// Takes the stored list, not CollectionsValue, whose piles are only copies for display. With a
    /// pile size of 100, a stack of 250 stays one entry here instead of becoming 100, 100 and 50. T
    /// must be the item type used in InitPlayer, otherwise the cast gives null.
    /// </summary>
    List<T> StoredItems<T>(TypeResources type) where T : ItemAccessories, new() => GetResource<UserResourceCollectionItem<T>>(type)!.CollectionsValueSave;

    /// <summary>
    /// Saves both records together, since stamina leaves the hero's record and enters the shared
    /// one.
    /// </summary>
    void Save()
    {
        Hub.SaveDataPlayer();
        Hub.SaveDataPlayerCreated();
    }

    // ---- containers

    public bool ContainStat(TypeResources type) => resourceDict.ContainsKey(type);
    public UserResource? GetResource(TypeResources type) => resourceDict.GetValueOrDefault(type);
    /// <summary>
    /// Gives null both for a missing container and for one of another class.
    /// </summary>
    public T? GetResource<T>(TypeResources type) where T : UserResource => GetResource(type) as T;

    public T CreateResource<T>(TypeResources type) where T : UserResource, new()
    {
        var made = new T();
        // Throws if the type already has a container, so none is replaced unnoticed.
        resourceDict.Add(type, made);
        return made;
    }

    /// <summary>
    /// An existing container must be of class T: if it isn't, the lookup gives null and creating a
    /// second one throws.
    /// </summary>
    public T CreateOrGetResource<T>(TypeResources type) where T : UserResource, new() => GetResource<T>(type) ?? CreateResource<T>(type);
}
