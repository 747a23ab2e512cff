using Krelo.Engine;
using Krelo.Services;

namespace Krelo.HeroRooms;

/// <summary>The selected hero slot and the actions on it.</summary>
public sealed class SelectCharacterData : Component
{
    /// <summary>Index of the selected slot.</summary>
    public DataIndex dataPlayer { get; } = new();

    static SelectCharacterManager Manager => SelectCharacterManager.Instance!;

    /// <summary>Goes to the main menu with the selected hero.</summary>
    public void ButtonStart()
    {
        if (Manager.dataCreatePlayerInfos.ElementAtOrDefault(dataPlayer.Index) is not { } slot)
            return;
        Manager.PlayGamePlayer(dataPlayer.Index);
        AnalyticManager.Instance.LogEventUserBehaviour(FireBaseManager.Instance.EventPlayChar, slot.idPlayer);
    }

    public void ButtonDelete() => Manager.DeleteSlotPlayer(dataPlayer.Index, () =>
    {
        ControlSlotPlayer.idSlotOld = 0;
        dataPlayer.Index = 0;
    });
}
