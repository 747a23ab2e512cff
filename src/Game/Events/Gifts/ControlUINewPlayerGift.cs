using Krelo.Data;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>A series of gifts for new players. Each becomes available some time after the previous one was claimed, by server time.</summary>
public sealed class ControlUINewPlayerGift : AnimatorPanel
{
    NewPlayerGiftView view = null!;

    static GameManager Hub => GameManager.Instance;
    static NewPlayGiftData Current => ObjectDataManager.Instance.generalGameData.currentPlayGiftData;

    public static bool IsOver => Hub.dataPlayerCreated.isClamNewPlayerGift;

    /// <summary>Time until the next gift; null if the server time is unknown or the series is complete.</summary>
    public static TimeSpan? TimeLeft
    {
        get
        {
            if (IsOver || UtilityGame.serverNow is not { } now) return null;
            var last = Hub.dataPlayerCreated.lastTimeClaimPlayGift;
            if (last is not { IsKnown: true }) Hub.dataPlayerCreated.lastTimeClaimPlayGift = last = new(now);           // the first wait starts now
            var left = TimeSpan.FromSeconds(Current.timeRequired) - last.Passed(now);
            return left > TimeSpan.Zero ? left : TimeSpan.Zero;
        }
    }

    protected override void OnCreate()
    {
        view = Object.Add<NewPlayerGiftView>(v => v.Build());
        view.Claim.Clicked += Claim;
        view.Window.CloseButton.Clicked += Close;
        CountToTimeController.EverySecond(this, () => { if (IsOpened) ShowWait(); });
    }

    public override void OpenPanelOnly()
    {
        Init();
        base.OpenPanelOnly();
    }

    void Init()
    {
        var gift = Current;
        var charm = AccessoriesHelper.GetAccessoryData(gift.idAccessorySpecial);
        view.Show(gift.spriteIconName, charm.NameLocalize, (int)charm.rarity + 1, charm.GetDescription(), DescribeCharm(charm.GetStat(0)),
            [.. gift.data.ScaledToLevel().allItem.Select(Reward.Of)]);
        ShowWait();
    }

    /// <summary>Effect of the featured charm, and when charms will be unlocked if they aren't yet.</summary>
    static string DescribeCharm(string stat) => ModeManager.Instance is { CanUnlockAccessory: false, dataUnlockAccessory: var row }
        ? $"{stat}\n{Localize.GetLocalizedString("acccessories")}: "
            + UtilityGame.Format(Localize.GetLocalizedString("pass_stage_unlock_feature"), row.mapId + 1, row.stageRequired + 1)
        : stat;

    /// <summary>Shows the remaining time. Without the server time nothing can be claimed.</summary>
    void ShowWait() => view.ShowWait(TimeLeft ?? TimeSpan.FromSeconds(Current.timeRequired));

    void Claim()
    {
        if (TimeLeft != TimeSpan.Zero || UtilityGame.serverNow is not { } now) return;
        var gift = Current.data.ScaledToLevel();
        Hub.dataAccount.playGiftData.currentGift++;
        Hub.dataPlayerCreated.lastTimeClaimPlayGift = new(now);
        ResourcesUtil.Instance.ReceiveItem(gift);
        Hub.SaveDataPlayerCreated();
        if (IsOver) Close();
        else Init();
        this.PostEvent(EventID.UpdateNotiEvent);
        this.PostEvent(EventID.ReceiveItemData,
            new ItemDataPost(gift, isShowSkinOfAllHero: true, Localize.GetLocalizedString("play_gift_title"),
                Localize.GetLocalizedString("notification_recieved"), isKeepParent: true));
    }
}
