using Krelo.Data;
using Krelo.Modes;
using Krelo.Ui;

namespace Krelo.Charms;

/// <summary>Lists where charms, recipes and materials can be obtained, and leads there.</summary>
public sealed class ControlUIOptain : AnimatorPanel
{
    /// <summary>For each land, the id of a material whose picture represents it.</summary>
    static readonly int[] landMaterials = [0, 4, 8, 15, 19, 23];

    SourcesView view = null!;

    protected override void OnCreate()
    {
        view = Object.Add<SourcesView>(v => v.Build());
        view.Window.CloseButton.Clicked += Close;
    }

    /// <summary>Sources are known for items of this type.</summary>
    public static bool HasSources(TypeResources kind) => kind is TypeResources.Accessory or TypeResources.Recipes or TypeResources.Materials;

    /// <summary>Opens the list for an item, over the current window.</summary>
    public static void Show(TypeResources kind, int id)
    {
        PanelController.Instance?.OpenPopupAndKeepParent(TypeWindowInMainMenu.Optain);
        PanelController.Instance?.GetPanelControl<ControlUIOptain>(TypeWindowInMainMenu.Optain)?.Init(kind, id);
    }

    public void Init(TypeResources typeResource, int id) => view.Show(ItemDisplays.Of(typeResource, id).Look, SourcesOf(typeResource, id));

    // ---- sources

    /// <summary>Source table row of an item. A recipe has the same id as the charm that it makes.</summary>
    static AccessoryCollection? Find(TypeResources kind, int id)
    {
        var book = ObjectDataManager.Instance.CollectionAccessoryData;
        return (kind == TypeResources.Materials ? book.materialCollection : HasSources(kind) ? book.accessoryCollection : []).Find(row => row.id == id);
    }

    /// <summary>The item is sold in the shop.</summary>
    internal static bool IsInShop(TypeResources kind, int id) => Find(kind, id) is { onShop: true };

    static List<Source> SourcesOf(TypeResources kind, int id)
    {
        var ways = new List<Source>();
        if (Find(kind, id) is not { } from) return ways;
        var modes = ModeManager.Instance;
        // the winter event's box is left out, since it is available only a few weeks a year
        Add("from_boxes", ObjectDataManager.Instance.accessoriesData._cratesData.Where(box =>
            box.id != BoxOffer.SnowChest && (from.cratesSingle.Contains(box.id) || from.cratesMulti.Contains(box.id)))
            .Select(box =>
                new Source(CharmUi.Text(box.name), $"props/boxes/{TabUiChest.DrawingOf(box)}_closed",
                    WhyNot: LockReason(modes.CanUnlockAccessory, modes.dataUnlockAccessory), Go: GoChest)));
        Add("from_sellers",
        [
            .. from.onShop ? [new Source(CharmUi.Text("shop"), "items/shop/package_2", Go: GoShop)] : Array.Empty<Source>(),
            .. from.onBlackMarket
                ? [new Source(CharmUi.Text("unlock_black_market"), "props/charms/market-man",
                    WhyNot: LockReason(modes.CanUnlockBlackMarket, modes.dataUnlockBlackMarket), Go: GoBlackMarket)]
                : Array.Empty<Source>(),
        ]);
        Add("from_slips", from.GetMapDropItem().Select(place => new Source($"{CharmUi.Text("map_name_" + place.mapId)} {place.mapId + 1}-{place.stageId + 1}",
            AccessoriesHelper.GetMaterialsData(landMaterials[Math.Min(place.mapId, landMaterials.Length - 1)]).spriteName,
            UtilityGame.GetLocalizeTypeLevelMap(place.typeMap), LockReason(place), () => GoTo(place))));
        return ways;

        void Add(string heading, IEnumerable<Source> places)
        {
            if (!places.Any()) return;
            ways.Add(new(CharmUi.Text(heading)));
            ways.AddRange(places);
        }
    }

    internal static string? LockReason(bool isOpen, DataUnlock row) =>
        isOpen ? null : CharmUi.Text("pass_stage_unlock_feature", row.mapId + 1, row.stageRequired + 1);

    static string? LockReason(InfoMapContainItem place)
    {
        if (Profile.GameManager.Instance.isTest || MapLevelManager.Instance.IsPlayable(place.typeMap, place.mapId, place.stageId))
            return null;
        if (place.typeMap > TypeLevelMap.Normal) return CharmUi.Text("win_all_stars_first", UtilityGame.GetLocalizeTypeLevelMap(place.typeMap - 1));
        return UtilityGame.UnlockCondition(place.mapId, place.stageId);
    }

    // ---- navigation

    /// <summary>Opens a window. Going back from it returns to this list and the window behind it.</summary>
    static void GoTo(TypeWindowInMainMenu type) => PanelController.Instance?.OpenPopupAndCloseAllParentBefore(type, () => PanelController.Instance?.ShowWindowsBelow());

    static void GoChest()
    {
        if (PanelController.Instance is { originWindow: TypeWindowInMainMenu.Accessories, currentWindow: TypeWindowInMainMenu.Optain } here)
            here.CloseCurrentPopupAndOpenOrigin();        // this popup was opened from the window that contains the boxes
        else GoTo(TypeWindowInMainMenu.Accessories);
        PanelController.Instance?.GetPanelControl<ICharmsWindow>(TypeWindowInMainMenu.Accessories)?.OnClickTabChest();
    }

    static void GoShop()
    {
        GoTo(TypeWindowInMainMenu.Shop);
        IShopWindow.Open(TypeTabShop.Accessories);
    }

    static void GoBlackMarket() => GoTo(TypeWindowInMainMenu.BlackMarket);

    /// <summary>Opens the first unlocked stage whose enemies drop a material. If all are locked, shows the list of sources.</summary>
    public static void OpenStageWithDrop(int material)
    {
        if (Find(TypeResources.Materials, material)?.GetMapDropItem().FirstOrDefault(place => LockReason(place) == null) is { } open) GoTo(open);
        else Show(TypeResources.Materials, material);
    }

    static void GoTo(InfoMapContainItem place)
    {
        PanelController.Instance?.OpenPopupAndCloseParent(TypeWindowInMainMenu.MapSelect);
        PanelController.Instance?.GetPanelControl<IStageMapWindow>(TypeWindowInMainMenu.MapSelect)?.ShowStage(place.typeMap, place.mapId, place.stageId);
    }
}
