namespace Krelo.Data;

/// <summary>Parameter of <see cref="EventID.ReceiveItemData"/>: the rewards to show.</summary>
/// <param name="isKeepParent">Whether the window below the reward stays open.</param>
public readonly record struct ItemDataPost(ItemGroup data, bool isShowSkinOfAllHero = false, string title = "", string descriptions = "",
    bool isKeepParent = false);

/// <summary>Parameter of <see cref="EventID.ShowFullSlotPopup"/>: the inventory is full.</summary>
/// <param name="callBackPlay">Starts the match anyway; null if no match is about to start.</param>
public readonly record struct FullSlotOutbound(Action? callBackPlay, TypeResources typeSlot);
