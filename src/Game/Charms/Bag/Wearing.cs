using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Charms;

/// <summary>Which hero wears which charm, and which charms the selected hero can wear.</summary>
static class Wearing
{
    const int Free = -1;

    static GameManager Hub => GameManager.Instance;

    /// <summary>Inventory ids of the charms that the selected hero wears, by hook; -1 for an empty hook.</summary>
    public static List<int> Hooks => Hub.GetCurrDataPlayerCreated().IdAccessory;

    public static Worn WornStateOf(ItemAccessories charm)
    {
        var slots = Hub.dataPlayerCreated.listPlayerCreated;
        for (int i = 0; i < slots.Count; i++)
            if (slots[i].IdAccessory.Contains(charm.idOnInventory)) return i == Hub.selectedSlotIndex ? Worn.Here : Worn.ByAnother;
        return Worn.No;
    }

    /// <summary>Text that names the hero who wears the charm; null if no hero does.</summary>
    public static string? DescribeWearer(ItemAccessories charm) => WornStateOf(charm) switch
    {
        Worn.Here => CharmUi.Text("worn_here"),
        Worn.ByAnother =>
            UtilityGame.EquippedBuyName(TypedText.Escape(Hub.dataPlayerCreated.listPlayerCreated.Find(slot =>
                slot.IdAccessory.Contains(charm.idOnInventory))!.Name
                ?? "")),
        _ => null,
    };

    public static ItemAccessories? CharmOn(int hook) =>
        hook < Hooks.Count && Hooks[hook] != Free ? ResourcesUtil.Instance.GetItemByIdOnInventory(TypeResources.Accessory, Hooks[hook]) : null;

    /// <summary>Index of the first empty hook; -1 if both are occupied.</summary>
    public static int FreeHook
    {
        get
        {
            for (int hook = 0; hook < Math.Min(Hooks.Count, CharmHooks.Hooks); hook++)
                if (CharmOn(hook) == null) return hook;
            return -1;
        }
    }

    /// <summary>A hook is empty, and the inventory has a charm that the hero can wear on it.</summary>
    public static bool CanWearMore =>
        FreeHook is >= 0 and var hook && ResourcesUtil.Instance.GetResourceAccessory()
            .Exists(charm => WornStateOf(charm) == Worn.No && WhyNot(charm, hook) == null);

    /// <summary>Why the selected hero can't wear a charm; null if the hero can.</summary>
    /// <param name="hook">The hook that would be used. The charm that hangs there is ignored, since it would be replaced.</param>
    public static string? WhyNot(ItemAccessories entry, int hook)
    {
        var charm = AccessoriesHelper.GetAccessoryData(entry.idItem);
        if (IsForAnother(charm)) return WhyNot(charm);
        if (WornStateOf(entry) == Worn.ByAnother) return DescribeWearer(entry);
        for (int other = 0; other < Hooks.Count; other++)
            if (other != hook && CharmOn(other) is { } worn && worn.idItem == entry.idItem)
                return UtilityGame.EquippedAccessory;
        return WhyNot(charm);
    }

    /// <summary>Why the selected hero could wear no charm of this kind; null if the hero could.</summary>
    public static string? WhyNot(AccessoryData charm) =>
        IsForAnother(charm) ? CharmUi.Text("only_for_character", ObjectDataManager.Instance.GetHero(charm.heroIDRequired[0]).Name)
        : Hub.HeroLv.Lv + 1 < charm.levelRequired ? UtilityGame.LevelRequired(charm.levelRequired) : null;

    static bool IsForAnother(AccessoryData charm) => charm.isRequiredHero && !charm.heroIDRequired.Contains(Hub.selectedHeroId);

    /// <summary>Puts a charm on a hook and replaces the one that is there. Returns false if the hero can't wear it or it no longer exists.</summary>
    public static bool Wear(ItemAccessories charm, int hook)
    {
        if (hook < 0 || hook >= Hooks.Count || WornStateOf(charm) != Worn.No || ResourcesUtil.Instance.GetItemByIdOnInventory(TypeResources.Accessory,
            charm.idOnInventory) == null
            || WhyNot(charm, hook) != null) return false;
        SetHook(hook, charm.idOnInventory);
        return true;
    }

    public static void TakeOff(int hook)
    {
        if (hook >= 0 && hook < Hooks.Count && Hooks[hook] != Free) SetHook(hook, Free);
    }

    static void SetHook(int hook, int id)
    {
        Hooks[hook] = id;
        Hub.SaveDataPlayerCreated();
        Hub.PostEvent(EventID.ChangeAccessoryEquipped);
    }
}
