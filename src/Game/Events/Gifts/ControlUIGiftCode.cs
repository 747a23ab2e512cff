using System.Collections;
using Krelo.Online;
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>Controls the gift code page: checks a code, shows its gifts, and claims them.</summary>
sealed class ControlUIGiftCode : EventTab<GiftCodePage>
{
    const int Valid = 200, Used = 403, Unknown = 404;

    readonly GiftCodeClient client = new();
    GiftCode? giftCodeData;
    bool isWaitData;
    /// <summary>The answer arrived while the page was closed, so it is shown when the page is opened again.</summary>
    bool isUnseen;

    protected override void Init(GiftCodePage page)
    {
        page.Check.Clicked += ClickGetItemInGiftCode;
        page.Claim.Clicked += () => { if (!isWaitData && giftCodeData != null) RunInBackground(ClickReceive()); };
        // restores two costumes that an earlier version lost
        if (Player.isHuyetNguyetnv1) Wallet.ReceiveItem(TypeTabShop.Skin, 0, 7);
        if (Player.isHuyetNguyetnv2) Wallet.ReceiveItem(TypeTabShop.Skin, 1, 7);
    }

    protected override void InitData(GiftCodePage page)
    {
        if (isWaitData) return;
        page.Clear();
        if (isUnseen) page.ShowGifts(giftCodeData!.DisplayedRewards());
        else giftCodeData = null;
        isUnseen = false;
    }

    /// <summary>Runs a request that continues when the page is closed.</summary>
    static void RunInBackground(IEnumerator work) => ServerManager.Instance?.Run(work);

    // ---- checking a code

    void ClickGetItemInGiftCode()
    {
        if (isWaitData) return;
        if (Page!.Code.Text.Trim() is { Length: > 0 } code) RunInBackground(Check(code));
        else Refuse(Unknown);                              // an empty code needs no request
    }

    IEnumerator Check(string code)
    {
        if (GiftCodeHistory.IsGranted(code))
        {
            Refuse(Used);
            yield break;
        }
        Wait(true);
        yield return client.Check(code);
        // "used" may refer to an earlier claim of this game whose answer was lost
        var ours = client.Status == Used ? GiftCodeHistory.PendingGiftsOf(code) : null;
        var gift = ours != null ? GiftCode.Read(code, ours) : client.Status == Valid ? GiftCode.Read(code, client.Text) : null;
        if (gift != null && ours == null && gift.String("codeEvent") is { Length: > 0 } second)
        {
            yield return client.Check(second);
            if (client.Status != Valid) gift = null;
        }
        if (gift != null && gift.Int("check_server") > 0 && !gift.IsSilent && gift.Int("change_name") == 0)
        {
            int? answer = null;
            if (ServerManager.Instance is { } server) server.CheckGiftCode(Hub.currentDataPlayer?.GetPVPId() ?? "", er => answer = er);
            else answer = 0;
            while (answer == null) yield return null;
            if (answer != Valid)
            {
                Refuse(Unknown);
                yield break;
            }
        }
        if (gift == null)
        {
            Refuse(client.Status);
            yield break;
        }
        Wait(false);
        giftCodeData = gift;
        if (gift.IsSilent) yield return ClickReceive();
        else if (!Page!.IsActive) isUnseen = gift.Int("change_name") == 0;
        else if (gift.Int("change_name") > 0) PanelController.Instance?.OpenPopupAndCloseParent(TypeWindowInMainMenu.InputNamePVP);
        else Page.ShowGifts(gift.DisplayedRewards());
    }

    void Wait(bool waits)
    {
        isWaitData = waits;
        if (Page) Page.Wait(waits);
    }

    /// <summary>Shows why a code was rejected. Another one can be entered then.</summary>
    void Refuse(int status)
    {
        isWaitData = false;
        var (answer, words) = status switch
        {
            Used => (CodeAnswer.Used, "skill_noti_gift_code_used"),
            Unknown => (CodeAnswer.Unknown, "skill_noti_gift_code_not_valid"),
            _ => (CodeAnswer.NoConnection, "disconnect_server"),
        };
        if (Page) Page.Refuse(answer, Text(words));
    }

    // ---- claiming the gifts

    IEnumerator ClickReceive()
    {
        var gift = giftCodeData!;
        string[] codes = gift.String("codeEvent") is { Length: > 0 } second ? [gift.code, second] : [gift.code];
        if (Array.Exists(codes, GiftCodeHistory.IsGranted))      // meanwhile claimed in another window
        {
            Refuse(Used);
            yield break;
        }
        Wait(true);
        bool wasAsked = GiftCodeHistory.PendingGiftsOf(gift.code) != null;
        GiftCodeHistory.AddPending(gift.code, gift.Text);
        yield return client.Claim(gift.code);
        int status = client.Status == Used && wasAsked ? Valid : client.Status;     // the answer to an earlier claim was lost
        if (status == Valid && codes.Length > 1) yield return client.Claim(codes[1]);
        if (status == Valid && Array.Exists(codes, GiftCodeHistory.IsGranted)) status = Used;
        if (status != Valid)
        {
            if (status is Used or Unknown) GiftCodeHistory.RemovePending(gift.code);
            Refuse(status);
            yield break;
        }
        giftCodeData = null;
        Wait(false);
        if (Page) Page.Clear();
        Array.ForEach(codes, GiftCodeHistory.MarkGranted);
        bool isWhole = GiftCodeCredit.ReceiveItems(gift);
        PopupManager.Instance.OpenNotification(Text(isWhole ? "gift_code_done" : "gift_code_lost"));           // has no effect while another message is open
        if (Page) RaiseChanged();
    }
}

/// <summary>The gift code page in a window of its own, opened from the settings.</summary>
public sealed class ControlUIGiftCodeWindow : AnimatorPanel
{
    readonly ControlUIGiftCode tab = new();

    protected override void OnCreate()
    {
        var view = Object.Add<GiftCodeView>(v => v.Build());
        view.Window.BackButton.Clicked += Close;
        tab.Connect(view, () => { });
    }

    public override void OpenPanelOnly()
    {
        tab.ShowItem();
        base.OpenPanelOnly();
    }
}

/// <summary>View with only the gift code page.</summary>
public sealed class GiftCodeView : EventWindow
{
    public void Build()
    {
        PutWindow("gift_code");
        PutSheet();
    }
}
