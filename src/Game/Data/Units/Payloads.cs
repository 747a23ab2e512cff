namespace Krelo.Data;

/// <summary>Goes with <see cref="EventID.ReceiveItemData"/>: rewards to be shown.</summary>
/// <param name="isKeepParent">Keeps the window below the reward open.</param>
public readonly record struct ItemDataPost(ItemGroup data, bool isShowSkinOfAllHero = false, string title = "", string descriptions = "",
    bool isKeepParent = false);

/// <summary>Goes with <see cref="EventID.ShowFullSlotPopup"/>: the bag is full.</summary>
/// <param name="callBackPlay">Goes on into the match; null if none is waiting.</param>
public readonly record struct FullSlotOutbound(Action? callBackPlay, TypeResources typeSlot);
