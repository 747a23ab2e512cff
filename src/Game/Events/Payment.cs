using Krelo.Data;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>Pays what an event owes. Whoever calls it has marked it as taken before: both are saved together.</summary>
static class Payment
{
    static GameManager Hub => GameManager.Instance;

    /// <summary>Gives it, and saves everything that was changed on the way.</summary>
    public static void Give(ItemGroup gift)
    {
        ResourcesUtil.Instance.ReceiveItem(gift);
        Hub.SaveDataToLocal();
    }

    /// <summary>Shows what was given, over the window that gave it.</summary>
    /// <param name="title">The key of what the player reads above it.</param>
    public static void Show(ItemGroup gift, string title)
    {
        Hub.PostEvent(EventID.ReceiveItemData, new ItemDataPost(gift, true, Localize.GetLocalizedString(title), UtilityGame.NotificationRecieved, true));
        Hub.PostEvent(EventID.UpdateNotiEvent);
    }

    /// <param name="claim">What it is called in the statistics.</param>
    public static void Hand(ItemGroup gift, string title, string? claim = null)
    {
        Give(gift);
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.ClickButton);
        Show(gift, title);
        if (claim != null) AnalyticManager.Instance.LogEventUserBehaviour(FireBaseManager.Instance.EventOtherClick, claim);
    }

    /// <summary>A costume that the player has already. Hero -1 is the one who plays.</summary>
    public static bool IsOwned(ItemBase thing, int costume) =>
        thing.type == TypeResources.Skin && Hub.IsOwnedSkin(thing.id < 0 ? Hub.selectedHeroId : thing.id, costume);

    /// <summary>The same gift, but with something else in place of costumes that he has.</summary>
    public static ItemGroup WithoutOwned(ItemGroup gift, Item? other) => other == null ? gift
        : new() { allItem = [.. gift.allItem.Select(item => IsOwned(item, item.value) ? other : item)], pu = gift.pu };

    /// <summary>For places that draw a picture themselves: a costume shows its head and hat.</summary>
    public static Reward Sign(Item item) => Reward.Of(item) is { Skin: { Length: > 0 } costume } look ? look with { Picture = costume } : Reward.Of(item);

    public static IReadOnlyList<Reward> Look(ItemGroup gift) => [.. gift.allItem.Select(Reward.Of), .. gift.pu > 0 ? Reward.Dumplings(gift.pu) : []];

    /// <summary>The bag has no room for one of these kinds: says so, and offers more.</summary>
    public static bool IsBagFull(IEnumerable<TypeResources> kinds)
    {
        foreach (var kind in kinds.Distinct())
        {
            if (!ResourcesUtil.Instance.Inventory.IsFullSlot(kind)) continue;
            Hub.PostEvent(EventID.ShowFullSlotPopup, new FullSlotOutbound(null, kind));
            return true;
        }
        return false;
    }
}
