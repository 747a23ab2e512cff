using Krelo.Data;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>Gifts for playing time: each becomes available after a number of seconds of play since the previous one. The series restarts every day.</summary>
public sealed class ControlUIOnlineGift : AnimatorPanel
{
    const int SecondsPerMinute = 60;

    OnlineGiftView view = null!;

    static UserDataOnlineGift State => GameManager.Instance.dataAccount.dataOnlineGift;
    static List<DataOnlineGift> Gifts => ObjectDataManager.Instance.generalGameData.listDataOnlineGift;

    /// <summary>Seconds of play until the next gift; null if none is left today.</summary>
    public static int? SecondsLeft =>
        State.idOnlineGiftCurent < Gifts.Count ? Math.Max(0, WaitFor(Gifts[State.idOnlineGiftCurent]) - State.timeInGameFromLastReceive) : null;

    /// <summary>Required seconds of play; a hundredth of it in test mode.</summary>
    static int WaitFor(DataOnlineGift gift) => GameManager.Instance.isTest ? gift.TimeRequired / 100 : gift.TimeRequired;

    protected override void OnCreate()
    {
        view = Object.Add<OnlineGiftView>(v => v.Build());
        view.Claim.Clicked += () => Claim(State.idOnlineGiftCurent);
        view.Track.Picked += Claim;
        view.Window.CloseButton.Clicked += Close;
        CountToTimeController.EverySecond(this, Refresh);
    }

    public override void OpenPanelOnly()
    {
        // waits add up: "5 min", then "+10 min"
        view.Show([.. Gifts.Select((gift, i) =>
            (Reward.Of(gift.reward?.ScaledToLevel() ?? new()),
                (i > 0 ? "+" : "") + UtilityGame.Format(Localize.GetLocalizedString("minutes"), gift.TimeRequired / SecondsPerMinute)))]);
        Refresh();
        base.OpenPanelOnly();
    }

    void Refresh()
    {
        int next = State.idOnlineGiftCurent;
        view.Show(next, SecondsLeft ?? 0, next < Gifts.Count ? WaitFor(Gifts[next]) : 1);
    }

    void Claim(int id)
    {
        if (id == State.idOnlineGiftCurent && SecondsLeft == 0 && Gifts[id].reward?.ScaledToLevel() is { } reward)
        {
            State.timeInGameFromLastReceive = 0;
            State.idOnlineGiftCurent = id + 1;
            var gift = new ItemGroup { allItem = [reward] };
            ResourcesUtil.Instance.ReceiveItem(gift);
            GameManager.Instance.SaveDataPlayerCreated();
            this.PostEvent(EventID.ReceiveItemData,
                new ItemDataPost(gift, isShowSkinOfAllHero: true, Localize.GetLocalizedString("online_gift_title"),
                    Localize.GetLocalizedString("notification_recieved")));
        }
        Refresh();
    }
}
