using System.Collections;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>Shows what the player has just been given; for wheels also the next turn. Whoever gives something posts
/// <see cref="EventID.ReceiveItemData"/>.</summary>
public sealed class RewardItems : AnimatorPanel
{
    readonly Queue<ItemDataPost> waiting = [];
    readonly List<(Item? Item, Reward Look)> gifts = [];
    RewardPopup view = null!;
    Action? spin1, spin10;

    /// <summary>Seconds before the first gift of a wheel comes out, and between two of them.</summary>
    public float startDelay = 0.5f, deltaDelay = 0.2f;

    [Offered] public Button btnClaim => view.Claim;
    /// <summary>Whoever offers another turn says here what it costs.</summary>
    public PriceButton btnSpin1 => view.Once;
    public PriceButton btnSpin10 => view.TenTimes;

    /// <summary>Nothing closes it while gifts come out.</summary>
    public override bool CanClose => !view.IsRevealing;

    protected override void OnCreate()
    {
        view = Object.Add<RewardPopup>(v => v.Build());
        view.Claim.Clicked += Receive;
        view.Once.Clicked += OnClickSpin1;
        view.TenTimes.Clicked += OnClickSpin10;
        view.Picked += index => ItemGiftCode.Tell(gifts[index].Item);
    }

    /// <summary>Shows what a post on the bus brought, as soon as no message lies over the menu.</summary>
    public static IEnumerator Show(object? post)
    {
        if (post is not ItemDataPost data) yield break;
        while (!PopupManager.Instance.IsAllPopupClose) yield return Wait.FrameEnd;
        var popup = PanelController.Instance?.GetPanelControl<RewardItems>(TypeWindowInMainMenu.ShowItems);
        if (popup is { IsOpened: false }) popup.Open(data, null, null, true);
        else popup?.waiting.Enqueue(data);
    }

    /// <summary>Shows rewards. While others are shown they wait for their turn, without the buttons for another one.</summary>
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
        (btnSpin1.Word, btnSpin10.Word) = (Localize.GetLocalizedString("again"), Localize.GetLocalizedString("turn_ten"));
        if (Controller is not { } menu) return;
        if (data.isKeepParent) menu.OpenPopupAndKeepParent(windowType, ShowNext);
        else menu.OpenPopupAndCloseParent(windowType, ShowNext);
        view.Reveal();
    }

    void ShowNext()
    {
        if (waiting.TryDequeue(out var next)) this.PostEvent(EventID.ReceiveItemData, next);
    }

    /// <summary>Lines the rewards up, in an order of their own.</summary>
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

    /// <summary>Lets them come out slowly, one after the other, as wheels do.</summary>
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
