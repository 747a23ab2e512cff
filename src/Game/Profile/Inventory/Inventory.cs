using Krelo.Data;

namespace Krelo.Profile;

/// <summary>The player's bag, and the purse in it. The wallet puts things in and takes them out.</summary>
public sealed partial class Inventory
{
    public const int priceGold = 100;
    /// <summary>No more slots can be bought for one part of the bag.</summary>
    public const int maxSlotFull = 950;

    public List<ItemResources> resources = [];
    public List<ItemStack> materials = [];
    public List<ItemDistinc> recipes = [], accessories = [];
    public List<ItemStack> cards = [], crystals = [], keyItem = [], fragmentAccessories = [], fragmentRarityAccessories = [], chestItem = [];

    static DataCreatePlayer Player => GameManager.Instance.dataPlayerCreated;

    public bool IsEmpty => materials.Count + recipes.Count + accessories.Count + cards.Count + crystals.Count + keyItem.Count
        + fragmentAccessories.Count + fragmentRarityAccessories.Count == 0;

    // ---- slots: a stack takes one for every 99 pieces begun, a single thing takes one, and so does each kind of torn pieces

    public int GetCount(List<ItemStack> stacks) => ResourcesUtil.Instance.GetNumberSlot(stacks);
    public int GetCount(List<ItemDistinc> things) => things.Count;

    /// <summary>The slots that are taken in the part of the bag where a kind of things lies.</summary>
    public int Used(TypeResources type) => type switch
    {
        TypeResources.Accessory => GetCount(accessories),
        TypeResources.Materials or TypeResources.Recipes => GetCount(materials) + GetCount(recipes),
        _ => GetCount(cards) + GetCount(crystals) + GetCount(keyItem) + fragmentAccessories.Count + fragmentRarityAccessories.Count,
    };

    public bool isFullMaterial => Used(TypeResources.Materials) >= Player.totalSlotMaterialUnlock;
    [Offered] public bool isFullRecipe => isFullMaterial;
    public bool isFullAccessories => Used(TypeResources.Accessory) >= Player.totalSlotAccessoryUnlock;
    public bool isFullCard => Used(TypeResources.Cards) >= Player.totalSlotOtherUnlock;
    [Offered] public bool isFullCrystals => isFullCard;
    [Offered] public bool isFullKeyItem => isFullCard;
    [Offered] public bool isFullFragmentAccessory => isFullCard;
    [Offered] public bool isFullFragmentRarityAccessory => isFullCard;

    public bool IsFullSlot(TypeResources type) => type switch
    {
        TypeResources.Accessory => isFullAccessories,
        TypeResources.Materials or TypeResources.Recipes => isFullMaterial,
        TypeResources.Cards or TypeResources.Crystals or TypeResources.KeyItem or TypeResources.FragmentAccessory or TypeResources.FragmentRarityAccessory =>
            isFullCard,
        _ => false,
    };

    /// <summary>Enemies may drop things: there is room, and the hero is not only being tried.</summary>
    public bool IsDropInGame => !isFullMaterial && SceneManager.Instance.CurrentScene != NameScene.gameplayHeroTryingMode;
}
