namespace Krelo.Modes;

/// <summary>What a stage takes from the player's records, and leaves in them.</summary>
public partial class ManagerPVEMode
{
    int LostStage => -1;
    int StoredBestTime => 0;
    List<int> GroupsReceived { get; } = [];

    void RecordWin(int stars) { }
    void AfterWin() { }
    void RecordLoss() { }
    bool CanPay(TypeResourcesValue currency, int amount) => true;
    void BuySoulRevival() { }
    void BuyStamina(int amount) { }
    void SetAutoStateMode() { }
    void TryEnableAuto() { }
    void StartAnalyticMode() { }
}
