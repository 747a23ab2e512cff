using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>Fills the <see cref="RewardCell"/> on the same object with a reward or price, and shows details about it when clicked.</summary>
public class ItemGiftCode : Component
{
    RewardCell? cell;

    public RewardCell Cell => cell ??= Get<RewardCell>() ?? throw new InvalidOperationException($"{Object.Name} has no cell to fill.");

    /// <summary>The displayed item; null if the cell was filled in another way.</summary>
    public Item? ItemData { get; private set; }

    /// <summary>Shows "x" instead of an amount that isn't known yet.</summary>
    public bool isXValue;

    /// <summary>Whether recipes show the charm that they make.</summary>
    public virtual bool IsItemView => false;

    protected override void OnCreate() => Cell.Clicked += OnClick;

    public virtual void Clear() => ItemData = null;
    /// <summary>Called after the content of the cell has changed.</summary>
    public virtual void CallAfterSet() { }
    public virtual void OnClick() => ShowDetails(ItemData);

    // ---- filling

    [PublicApi] public void SetItem(Item item)
    {
        Clear();
        ItemData = item;
        if (item.type == TypeResources.None) return;
        if (item.type == TypeResources.Skin) SetInfo(item.id, item.value, 0);
        else Show(Reward.Of(item));
    }

    /// <summary>Shows anything that has a drawing.</summary>
    /// <param name="name">Localization key of the name.</param>
    public void SetInfo(string picture, string name, long value) => Show(new(picture, UtilityGame.ConvertKMT(value), Name: Localize.GetLocalizedString(name)));

    /// <summary>Shows a costume. Hero -1 is the selected one.</summary>
    public void SetInfo(int heroId, int skinId, int value)
    {
        if (heroId < 0) heroId = PlayerFacts.Instance.selectedHeroId;
        if (ObjectDataManager.Instance.GetSkinData(heroId, skinId) == null) Log.Error($"Skin is not exist: heroId: skinId: {heroId} {skinId}");
        else Show(Reward.Of(new Item(TypeResources.Skin, heroId, skinId)));
    }

    public void SetInfo(int heroId, string name) => Show(Reward.Of(new Item(TypeResources.Hero, heroId, 1)) with { Name = name });

    /// <summary>Shows an item whose name is already localized.</summary>
    /// <param name="fragment">A drawing on top, which marks a fragment.</param>
    [PublicApi] public void SetItemInventory(string picture, string name, int count, string? fragment = null) =>
        Show(new(picture, UtilityGame.ConvertKMT(count), Name: name) { Overlay = fragment, OverlaySize = 0.8f });

    void Show(Reward reward)
    {
        if (isXValue && reward.Amount != "") reward = reward with { Amount = "x" };
        if (!IsItemView && ItemData?.type == TypeResources.Recipes) reward = reward with { Overlay = null };
        Cell.Reward = reward;
        Cell.Object.Show();
        CallAfterSet();
    }

    // ---- details

    public static bool HasDetails(TypeResources kind) =>
        UtilityGame.IsItemInventory(kind) || kind is TypeResources.Skin or TypeResources.Hero or TypeResources.ChestItem or TypeResources.RarityItem;

    /// <summary>Opens details about a reward: the effects of an item, a costume on its hero, or a hero's page in the album.</summary>
    public static void ShowDetails(Item? item)
    {
        if (item == null || PanelController.Instance is not { } menu) return;
        try
        {
            switch (item.type)
            {
                case TypeResources.Skin:
                    int wearer = item.id >= 0 ? item.id : PlayerFacts.Instance.selectedHeroId;
                    if (ObjectDataManager.Instance.GetSkinData(wearer, item.value) is { } skin)
                        menu.GetPanelControl<ISkinPreview>(TypeWindowInMainMenu.SkinEquip)?.Show([skin], 0, isPurchase: false);
                    break;
                case TypeResources.Hero:
                    menu.OpenPopupAndCloseParent(TypeWindowInMainMenu.Collection);
                    menu.GetPanelControl<IHeroAlbum>(TypeWindowInMainMenu.Collection)?.OnSelectHero(item.id);
                    break;
                case var kind when HasDetails(kind):
                    if (AccessoriesHelper.GetItemData(kind, item.id) is { } thing) menu.PostEvent(EventID.ShowInfoItem, thing);
                    break;
            }
        }
        catch (Exception error) { Log.Error(error); }
    }
}

/// <summary>A cell in which recipes show the charm that they make.</summary>
public class ItemView : ItemGiftCode
{
    public override bool IsItemView => true;
}
