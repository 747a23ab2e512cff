using System.Collections;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>The window that shows received rewards, for prize wheels with buttons for the next spin. To open it, post <see
/// cref="EventID.ReceiveItemData"/>.</summary>
public sealed class RewardItems : AnimatorPanel
{
    readonly Queue<ItemDataPost> waiting = [];
    readonly List<(Item? Item, Reward Look)> gifts = [];
    RewardPopup view = null!;
    Action? spin1, spin10;

    /// <summary>Delays in seconds before the first reward of a wheel appears, and between two of them.</summary>
    public float startDelay = 0.5f, deltaDelay = 0.2f;

    [PublicApi] public Button btnClaim => view.Claim;
    /// <summary>Buttons for the next spin. The caller sets their prices.</summary>
    public PriceButton btnSpin1 => view.Once;
    public PriceButton btnSpin10 => view.TenTimes;

    /// <summary>False while the rewards are appearing.</summary>
    public override bool CanClose => !view.IsRevealing;

    protected override void OnCreate()
    {
        view = Object.Add<RewardPopup>(v => v.Build());
        view.Claim.Clicked += Receive;
        view.Once.Clicked += OnClickSpin1;
        view.TenTimes.Clicked += OnClickSpin10;
        view.Picked += index => ItemGiftCode.ShowDetails(gifts[index].Item);
    }

    /// <summary>Shows the rewards of an event as soon as no popup is open.</summary>
    public static IEnumerator Show(object? post)
    {
        if (post is not ItemDataPost data) yield break;
        while (!PopupManager.Instance.IsAllPopupClose) yield return Wait.FrameEnd;
        var popup = PanelController.Instance?.GetPanelControl<RewardItems>(TypeWindowInMainMenu.ShowItems);
        if (popup is { IsOpened: false }) popup.Open(data, spin1: null, spin10: null, randomPosItem: true);
        else popup?.waiting.Enqueue(data);
    }

    /// <summary>Shows rewards. If others are shown, these follow later, without the buttons for the next spin.</summary>
    public void Open(ItemDataPost data, Action? spin1, Action? spin10, bool randomPosItem)
    {
        if (IsOpened)
        {
            waiting.Enqueue(data);
            return;
        }
        (this.spin1, this.spin10) = (spin1, spin10);
        GenerateItems(data.data);
        if (randomPosItem) RandomPosItem();
        string title = data.title == "" ? Localize.GetLocalizedString("reward") : data.title;
        view.Show(title, data.descriptions == title ? "" : data.descriptions, [.. gifts.Select(gift => gift.Look)], spin1 != null, spin10 != null);
        (btnSpin1.Caption, btnSpin10.Caption) = (Localize.GetLocalizedString("again"), Localize.GetLocalizedString("turn_ten"));
        if (Controller is not { } menu) return;
        if (data.isKeepParent) menu.OpenPopupAndKeepParent(windowType, ShowNext);
        else menu.OpenPopupAndCloseParent(windowType, ShowNext);
        view.Reveal();
    }

    void ShowNext()
    {
        if (waiting.TryDequeue(out var next)) this.PostEvent(EventID.ReceiveItemData, next);
    }

    /// <summary>Prepares the rewards in their sort order.</summary>
    public void GenerateItems(ItemGroup data)
    {
        gifts.Clear();
        gifts.AddRange(data.allItem.Order().Select(item => ((Item?)item, Reward.Of(item))));
        if (data.pu > 0) gifts.AddRange(Reward.Dumplings(data.pu).Select(look => ((Item?)null, look)));
    }

    public void RandomPosItem()
    {
        for (int i = 0; i < gifts.Count; i++)
        {
            int other = RandNumber.Random(i, gifts.Count);
            (gifts[i], gifts[other]) = (gifts[other], gifts[i]);
        }
    }

    /// <summary>Shows the rewards slowly, one after another, as for wheels.</summary>
    public void ShowEffect(Action? finish = null) => ShowEffectItem(startDelay, deltaDelay, finish);

    public void ShowEffectItem(float startDelay, float deltaDelay, Action? finish = null) => view.Reveal(startDelay, deltaDelay, finish);

    public void Receive() => Close();

    public void OnClickSpin1() => CloseThen(spin1);
    public void OnClickSpin10() => CloseThen(spin10);

    void CloseThen(Action? spin)
    {
        if (!CanClose) return;
        Close();
        spin?.Invoke();
    }
}
