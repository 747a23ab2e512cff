using Krelo.Engine;
using Krelo.Services;

namespace Krelo.HeroRooms;

/// <summary>Which of the player's heroes is chosen, and what can be done with him.</summary>
public sealed class SelectCharacterData : Component
{
    /// <summary>His place in the list.</summary>
    public DataIndex dataPlayer { get; } = new();

    static SelectCharacterManager Manager => SelectCharacterManager.Instance!;

    /// <summary>He goes into the menu.</summary>
    public void ButtonStart()
    {
        if (Manager.dataCreatePlayerInfos.ElementAtOrDefault(dataPlayer.Index) is not { } slot) return;
        Manager.PlayGamePlayer(dataPlayer.Index);
        AnalyticManager.Instance.LogEventUserBehaviour(FireBaseManager.Instance.EventPlayChar, slot.idPlayer);
    }

    public void ButtonDelete() => Manager.DeleteSlotPlayer(dataPlayer.Index, () =>
    {
        ControlSlotPlayer.idSlotOld = 0;
        dataPlayer.Index = 0;
    });
}
