using Krelo.Data;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>Welcomes a player who was away. It opens by itself, at most once while the game runs; by then the present is his.</summary>
public sealed class ControlUIGiftRetention : AnimatorPanel
{
    static readonly int[] daysAway = [3, 7, 15, 30];
    static readonly TimeSpan morning = TimeSpan.FromHours(9);

    RetentionGiftView view = null!;

    protected override void OnCreate()
    {
        view = Object.Add<RetentionGiftView>(v => v.Build());
        view.Claim.Clicked += Close;
        view.Window.CloseButton.Clicked += Close;
    }

    /// <summary>Which gift somebody gets who played last on that day; -1 for none.</summary>
    public static int RowFor(DateTime lastPlay, DateTime now) => Array.FindLastIndex(daysAway, days => (now - (lastPlay.Date + morning)).TotalDays >= days);

    /// <summary>Looks whether a gift is due: gives it, and then shows it.</summary>
    public static void TryToShow(DateTime now)
    {
        var hub = GameManager.Instance;
        if (hub.isCheckedRetention && !hub.isTest) return;
        hub.isCheckedRetention = true;
        int row = GameCounter.Instance.LastPlayTime is { } last ? RowFor(last, now) : -1;
        if (row < 0 || ObjectDataManager.Instance.listNotificationData.Find(gift => gift.id == row) is not { rewards.Count: > 0 } gift) return;
        var present = new ItemGroup { allItem = [.. gift.rewards] };
        ResourcesUtil.Instance.ReceiveItem(present);
        hub.SaveDataPlayerCreated();
        if (PanelController.Instance is not { } menu || menu.GetPanelControl<ControlUIGiftRetention>(TypeWindowInMainMenu.GiftRetention) is not { } window)
            return;
        window.GenerateItems(row, present);
        menu.OpenPopupAndKeepParent(TypeWindowInMainMenu.GiftRetention);
    }

    public void GenerateItems(int row, ItemGroup data) => view.Show(row, [.. data.allItem.Select(Reward.Of)]);
}
