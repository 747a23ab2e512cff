using Krelo.Data;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>Welcome-back gift after some days without a visit. Opens by itself, at most once per start of the game. The gift is already stored then.</summary>
public sealed class ControlUIGiftRetention : AnimatorPanel
{
    static readonly int[] daysAway = [3, 7, 15, 30];
    static readonly TimeSpan dayStart = TimeSpan.FromHours(9);

    RetentionGiftView view = null!;

    protected override void OnCreate()
    {
        view = Object.Add<RetentionGiftView>(v => v.Build());
        view.Claim.Clicked += Close;
        view.Window.CloseButton.Clicked += Close;
    }

    /// <summary>Index of the gift for a player who played last at the given time; -1 if none is due.</summary>
    public static int RowFor(DateTime lastPlay, DateTime now) => Array.FindLastIndex(daysAway, days => (now - (lastPlay.Date + dayStart)).TotalDays >= days);

    /// <summary>Checks whether a gift is due, stores it, and then shows it.</summary>
    public static void TryToShow(DateTime now)
    {
        var hub = GameManager.Instance;
        if (hub.isCheckedRetention && !hub.isTest) return;
        hub.isCheckedRetention = true;
        int row = GameCounter.Instance.LastPlayTime is { } last ? RowFor(last, now) : -1;
        if (row < 0 || ObjectDataManager.Instance.listNotificationData.Find(gift => gift.id == row) is not { rewards.Count: > 0 } gift)
            return;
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
