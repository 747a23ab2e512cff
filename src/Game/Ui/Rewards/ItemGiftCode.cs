using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>Fills a cell with a reward or a price, and tells more about it when it is clicked. It sits on the cell's object.</summary>
public class ItemGiftCode : Component
{
    RewardCell? cell;

    public RewardCell Cell => cell ??= Get<RewardCell>() ?? throw new InvalidOperationException($"{Object.Name} has no cell to fill.");

    /// <summary>What the cell was last given; null if it was filled by hand.</summary>
    public Item? ItemData { get; private set; }

    /// <summary>Says "x" in place of an amount that isn't known yet.</summary>
    public bool isXValue;

    /// <summary>Patterns show what they make.</summary>
    public virtual bool IsItemView => false;

    protected override void OnCreate() => Cell.Clicked += OnClick;

    public virtual void Clear() => ItemData = null;
    /// <summary>The cell shows something else.</summary>
    public virtual void CallAfterSet() { }
    public virtual void OnClick() => Tell(ItemData);

    // ---- filling

    [Offered] public void SetItem(Item item)
    {
        Clear();
        ItemData = item;
        if (item.type == TypeResources.None) return;
        if (item.type == TypeResources.Skin) SetInfo(item.id, item.value, 0);
        else Show(Reward.Of(item));
    }

    /// <summary>Anything with a picture of its own.</summary>
    /// <param name="name">The key of its name.</param>
    public void SetInfo(string picture, string name, long value) => Show(new(picture, UtilityGame.ConvertKMT(value), Name: Localize.GetLocalizedString(name)));

    /// <summary>A costume; hero -1 is the one who plays.</summary>
    public void SetInfo(int heroId, int skinId, int value)
    {
        if (heroId < 0) heroId = PlayerFacts.Instance.selectedHeroId;
        if (ObjectDataManager.Instance.GetSkinData(heroId, skinId) == null) Log.Error($"Skin is not exist: heroId: skinId: {heroId} {skinId}");
        else Show(Reward.Of(new Item(TypeResources.Skin, heroId, skinId)));
    }

    public void SetInfo(int heroId, string name) => Show(Reward.Of(new Item(TypeResources.Hero, heroId, 1)) with { Name = name });

    /// <summary>A thing with a name that can be read already.</summary>
    /// <param name="fragment">A second picture on top, for a piece of it.</param>
    [Offered] public void SetItemInventory(string picture, string name, int count, string? fragment = null) =>
        Show(new(picture, UtilityGame.ConvertKMT(count), Name: name) { Over = fragment, OverSize = 0.8f });

    void Show(Reward reward)
    {
        if (isXValue && reward.Amount != "") reward = reward with { Amount = "x" };
        if (!IsItemView && ItemData?.type == TypeResources.Recipes) reward = reward with { Over = null };
        Cell.Reward = reward;
        Cell.Object.Show();
        CallAfterSet();
    }

    // ---- telling

    public static bool HasMore(TypeResources kind) =>
        UtilityGame.IsItemInventory(kind) || kind is TypeResources.Skin or TypeResources.Hero or TypeResources.ChestItem or TypeResources.RarityItem;

    /// <summary>Shows more about a reward: what a thing does, a costume on its hero, or a hero's page.</summary>
    public static void Tell(Item? item)
    {
        if (item == null || PanelController.Instance is not { } menu) return;
        try
        {
            switch (item.type)
            {
                case TypeResources.Skin:
                    int wearer = item.id >= 0 ? item.id : PlayerFacts.Instance.selectedHeroId;
                    if (ObjectDataManager.Instance.GetSkinData(wearer, item.value) is { } skin)
                        menu.GetPanelControl<ISkinPreview>(TypeWindowInMainMenu.SkinEquip)?.Show([skin], 0, false);
                    break;
                case TypeResources.Hero:
                    menu.OpenPopupAndCloseParent(TypeWindowInMainMenu.Collection);
                    menu.GetPanelControl<IHeroAlbum>(TypeWindowInMainMenu.Collection)?.OnSelectHero(item.id);
                    break;
                case var kind when HasMore(kind):
                    if (AccessoriesHelper.GetItemData(kind, item.id) is { } thing) menu.PostEvent(EventID.ShowInfoItem, thing);
                    break;
            }
        }
        catch (Exception error) { Log.Error(error); }
    }
}

/// <summary>A cell where patterns show what they make.</summary>
public class ItemView : ItemGiftCode
{
    public override bool IsItemView => true;
}
