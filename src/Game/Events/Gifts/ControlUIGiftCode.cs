using System.Collections;
using Krelo.Online;
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>Controls the gift code page: checks a code, shows its gifts, and claims them.</summary>
sealed class ControlUIGiftCode : EventTab<GiftCodePage>
{
    const int Good = 200, Used = 403, Unknown = 404;

    readonly GiftCodeClient office = new();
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
        yield return office.Check(code);
        // "used" may refer to an earlier claim of this game whose answer was lost
        var ours = office.Status == Used ? GiftCodeHistory.PendingGiftsOf(code) : null;
        var gift = ours != null ? GiftCode.Read(code, ours) : office.Status == Good ? GiftCode.Read(code, office.Text) : null;
        if (gift != null && ours == null && gift.Words("codeEvent") is { Length: > 0 } second)
        {
            yield return office.Check(second);
            if (office.Status != Good) gift = null;
        }
        if (gift != null && gift.Number("check_server") > 0 && !gift.IsSilent && gift.Number("change_name") == 0)
        {
            int? answer = null;
            if (ServerManager.Instance is { } server) server.CheckGiftCode(Hub.currentDataPlayer?.GetPVPId() ?? "", er => answer = er);
            else answer = 0;
            while (answer == null) yield return null;
            if (answer != Good)
            {
                Refuse(Unknown);
                yield break;
            }
        }
        if (gift == null)
        {
            Refuse(office.Status);
            yield break;
        }
        Wait(false);
        giftCodeData = gift;
        if (gift.IsSilent) yield return ClickReceive();
        else if (!Page!.IsActive) isUnseen = gift.Number("change_name") == 0;
        else if (gift.Number("change_name") > 0) PanelController.Instance?.OpenPopupAndCloseParent(TypeWindowInMainMenu.InputNamePVP);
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
            _ => (CodeAnswer.NoRoad, "disconnect_server"),
        };
        if (Page) Page.Refuse(answer, Text(words));
    }

    // ---- claiming the gifts

    IEnumerator ClickReceive()
    {
        var gift = giftCodeData!;
        string[] codes = gift.Words("codeEvent") is { Length: > 0 } second ? [gift.code, second] : [gift.code];
        if (Array.Exists(codes, GiftCodeHistory.IsGranted))      // meanwhile claimed in another window
        {
            Refuse(Used);
            yield break;
        }
        Wait(true);
        bool wasAsked = GiftCodeHistory.PendingGiftsOf(gift.code) != null;
        GiftCodeHistory.AddPending(gift.code, gift.Text);
        yield return office.Claim(gift.code);
        int status = office.Status == Used && wasAsked ? Good : office.Status;     // the answer to an earlier claim was lost
        if (status == Good && codes.Length > 1) yield return office.Claim(codes[1]);
        if (status == Good && Array.Exists(codes, GiftCodeHistory.IsGranted)) status = Used;
        if (status != Good)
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
        if (Page) TellChange();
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
        tab.Join(view, () => { });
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
