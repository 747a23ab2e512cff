using Krelo.Data;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>Grants event rewards. The caller marks a reward as claimed first, so that both are saved together.</summary>
static class EventRewards
{
    static GameManager Hub => GameManager.Instance;

    /// <summary>Grants a reward and saves the game, including the caller's changes.</summary>
    public static void Grant(ItemGroup gift)
    {
        ResourcesUtil.Instance.ReceiveItem(gift);
        Hub.SaveDataToLocal();
    }

    /// <summary>Shows a reward that was already granted.</summary>
    /// <param name="title">Text key of the title.</param>
    public static void Show(ItemGroup gift, string title)
    {
        Hub.PostEvent(EventID.ReceiveItemData, new ItemDataPost(gift, isShowSkinOfAllHero: true, Localize.GetLocalizedString(title),
            UtilityGame.NotificationRecieved, isKeepParent: true));
        Hub.PostEvent(EventID.UpdateNotiEvent);
    }

    /// <summary>Grants a reward, saves the game, and shows the reward.</summary>
    /// <param name="claim">Name of the analytics event; null for none.</param>
    public static void GrantAndShow(ItemGroup gift, string title, string? claim = null)
    {
        Grant(gift);
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.ClickButton);
        Show(gift, title);
        if (claim != null) AnalyticManager.Instance.LogEventUserBehaviour(FireBaseManager.Instance.EventOtherClick, claim);
    }

    /// <summary>Whether an item is a costume that the player owns. Hero id -1 stands for the selected hero.</summary>
    public static bool IsOwned(ItemBase thing, int costume) =>
        thing.type == TypeResources.Skin && Hub.IsOwnedSkin(thing.id < 0 ? Hub.selectedHeroId : thing.id, costume);

    /// <summary>Returns the reward with another item in place of each costume that the player owns.</summary>
    public static ItemGroup WithoutOwned(ItemGroup gift, Item? other) => other == null ? gift
        : new() { allItem = [.. gift.allItem.Select(item => IsOwned(item, item.value) ? other : item)], pu = gift.pu };

    /// <summary>Display data with a picture that needs no figure: a costume is represented by its icon.</summary>
    public static Reward IconOf(Item item) => Reward.Of(item) is { Skin: { Length: > 0 } costume } look ? look with { Picture = costume } : Reward.Of(item);

    /// <summary>Display data of a whole reward.</summary>
    public static IReadOnlyList<Reward> RewardsOf(ItemGroup gift) => [.. gift.allItem.Select(Reward.Of), .. gift.pu > 0 ? Reward.Dumplings(gift.pu) : []];

    /// <summary>Whether the inventory is full for one of the item types. If so, offers to make space.</summary>
    public static bool IsBagFull(IEnumerable<TypeResources> kinds)
    {
        foreach (var kind in kinds.Distinct())
        {
            if (!ResourcesUtil.Instance.Inventory.IsFullSlot(kind)) continue;
            Hub.PostEvent(EventID.ShowFullSlotPopup, new FullSlotOutbound(callBackPlay: null, kind));
            return true;
        }
        return false;
    }
}
