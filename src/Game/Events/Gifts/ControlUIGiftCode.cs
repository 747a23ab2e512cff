using System.Collections;
using Krelo.Online;
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>The page for secret words: looks one up, lays out what belongs to it, and takes it.</summary>
sealed class ControlUIGiftCode : EventTab<GiftCodePage>
{
    const int Good = 200, Used = 403, Unknown = 404;

    readonly GiftCodeOffice office = new();
    GiftCode? giftCodeData;
    bool isWaitData;
    /// <summary>The answer came while nobody looked.</summary>
    bool isUnseen;

    protected override void Init(GiftCodePage page)
    {
        page.Check.Clicked += ClickGetItemInGiftCode;
        page.Claim.Clicked += () => { if (!isWaitData && giftCodeData != null) Go(ClickReceive()); };
        // two costumes were once lost by a fault; who had them has them again
        if (Player.isHuyetNguyetnv1) Wallet.ReceiveItem(TypeTabShop.Skin, 0, 7);
        if (Player.isHuyetNguyetnv2) Wallet.ReceiveItem(TypeTabShop.Skin, 1, 7);
    }

    protected override void InitData(GiftCodePage page)
    {
        if (isWaitData) return;
        page.Clear();
        if (isUnseen) page.ShowGifts(giftCodeData!.Look());
        else giftCodeData = null;
        isUnseen = false;
    }

    /// <summary>The page may be closed meanwhile: what was asked for comes all the same.</summary>
    static void Go(IEnumerator work) => ServerManager.Instance?.Run(work);

    // ---- looking it up

    void ClickGetItemInGiftCode()
    {
        if (isWaitData) return;
        if (Page!.Code.Text.Trim() is { Length: > 0 } code) Go(Check(code));
        else Refuse(Unknown);                              // the courier needs no way for that
    }

    IEnumerator Check(string code)
    {
        if (GiftCodeBook.IsPaid(code))
        {
            Refuse(Used);
            yield break;
        }
        Wait(true);
        yield return office.Check(code);
        // who has it already may be this game itself, which never heard of it
        var ours = office.Status == Used ? GiftCodeBook.Asked(code) : null;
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
        else if (!Page!.IsActing) isUnseen = gift.Number("change_name") == 0;
        else if (gift.Number("change_name") > 0) PanelController.Instance?.OpenPopupAndCloseParent(TypeWindowInMainMenu.InputNamePVP);
        else Page.ShowGifts(gift.Look());
    }

    void Wait(bool waits)
    {
        isWaitData = waits;
        if (Page) Page.Wait(waits);
    }

    /// <summary>The tag comes back, and can be written on again.</summary>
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

    // ---- taking it

    IEnumerator ClickReceive()
    {
        var gift = giftCodeData!;
        string[] codes = gift.Words("codeEvent") is { Length: > 0 } second ? [gift.code, second] : [gift.code];
        if (Array.Exists(codes, GiftCodeBook.IsPaid))      // at another window
        {
            Refuse(Used);
            yield break;
        }
        Wait(true);
        bool wasAsked = GiftCodeBook.Asked(gift.code) != null;
        GiftCodeBook.Ask(gift.code, gift.Text);
        yield return office.Claim(gift.code);
        int status = office.Status == Used && wasAsked ? Good : office.Status;     // an answer was lost on the way
        if (status == Good && codes.Length > 1) yield return office.Claim(codes[1]);
        if (status == Good && Array.Exists(codes, GiftCodeBook.IsPaid)) status = Used;
        if (status != Good)
        {
            if (status is Used or Unknown) GiftCodeBook.Forget(gift.code);
            Refuse(status);
            yield break;
        }
        giftCodeData = null;
        Wait(false);
        if (Page) Page.Clear();
        Array.ForEach(codes, GiftCodeBook.Pay);
        bool isWhole = GiftCodeCredit.ReceiveItems(gift);
        PopupManager.Instance.OpenNotification(Text(isWhole ? "gift_code_done" : "gift_code_lost"));           // unless something was said already
        if (Page) TellChange();
    }
}

/// <summary>The same page by itself, for whoever comes from the settings.</summary>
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

/// <summary>A window with one page: that for secret words.</summary>
public sealed class GiftCodeView : EventWindow
{
    public void Build()
    {
        PutWindow("gift_code");
        PutSheet();
    }
}
