using Krelo.Data;

namespace Krelo.Profile;

/// <summary>The player's inventory, including the currencies. Changes are made through the wallet, <see cref="ResourcesUtil"/>.</summary>
public sealed partial class Inventory
{
    public const int priceGold = 100;
    /// <summary>Maximum number of slots that can be bought for each section.</summary>
    public const int maxSlotFull = 950;

    public List<ItemResources> resources = [];
    public List<ItemStack> materials = [];
    public List<ItemDistinc> recipes = [], accessories = [];
    public List<ItemStack> cards = [], crystals = [], keyItem = [], fragmentAccessories = [], fragmentRarityAccessories = [], chestItem = [];

    static DataCreatePlayer Player => GameManager.Instance.dataPlayerCreated;

    public bool IsEmpty => materials.Count + recipes.Count + accessories.Count + cards.Count + crystals.Count + keyItem.Count
        + fragmentAccessories.Count + fragmentRarityAccessories.Count == 0;

    // ---- slots: a stack takes one slot per 99 items (rounded up), a single item one, and each kind of fragment one

    public int GetCount(List<ItemStack> stacks) => ResourcesUtil.Instance.GetNumberSlot(stacks);
    public int GetCount(List<ItemDistinc> things) => things.Count;

    /// <summary>Number of occupied slots in the section that contains items of this kind.</summary>
    public int UsedSlots(TypeResources type) => type switch
    {
        TypeResources.Accessory => GetCount(accessories),
        TypeResources.Materials or TypeResources.Recipes => GetCount(materials) + GetCount(recipes),
        _ => GetCount(cards) + GetCount(crystals) + GetCount(keyItem) + fragmentAccessories.Count + fragmentRarityAccessories.Count,
    };

    public bool isFullMaterial => UsedSlots(TypeResources.Materials) >= Player.totalSlotMaterialUnlock;
    [PublicApi] public bool isFullRecipe => isFullMaterial;
    public bool isFullAccessories => UsedSlots(TypeResources.Accessory) >= Player.totalSlotAccessoryUnlock;
    public bool isFullCard => UsedSlots(TypeResources.Cards) >= Player.totalSlotOtherUnlock;
    [PublicApi] public bool isFullCrystals => isFullCard;
    [PublicApi] public bool isFullKeyItem => isFullCard;
    [PublicApi] public bool isFullFragmentAccessory => isFullCard;
    [PublicApi] public bool isFullFragmentRarityAccessory => isFullCard;

    public bool IsFullSlot(TypeResources type) => type switch
    {
        TypeResources.Accessory => isFullAccessories,
        TypeResources.Materials or TypeResources.Recipes => isFullMaterial,
        TypeResources.Cards or TypeResources.Crystals or TypeResources.KeyItem or TypeResources.FragmentAccessory or TypeResources.FragmentRarityAccessory =>
            isFullCard,
        _ => false,
    };

    /// <summary>Whether enemies may drop items: there is a free slot, and the match isn't a hero trial.</summary>
    public bool IsDropInGame => !isFullMaterial && SceneManager.Instance.CurrentScene != NameScene.gameplayHeroTryingMode;
}
