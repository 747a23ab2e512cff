using Krelo.Engine;

namespace Krelo.Ui;

public enum TypeNotificationWindow { Normal, YesNo }

/// <summary>One sentence, and an answer to it.</summary>
public sealed class ControlUINotification : SharedPopup
{
    NotificationView view = null!;

    /// <summary>Its buttons close it without a motion. Set by each opening, cleared by each press.</summary>
    public bool closeImidiate;
    public TypeNotificationWindow typeNotice;
    /// <summary>What the buttons do. Who wants to know of a no says so right after opening.</summary>
    public Action? ClickYes, ClickNo;

    protected internal override void Build()
    {
        view = Object.Add<NotificationView>(v => v.Build());
        view.Ok.Clicked += ClickBtnYes;
        foreach (var yes in view.Yes) yes.Clicked += ClickBtnYes;
        foreach (var no in view.No) no.Clicked += ClickBtnNo;
        view.Cancel.Clicked += Back;
    }

    protected internal override void Back()
    {
        Manager.CloseNotificationPopUp();
        if (typeNotice == TypeNotificationWindow.YesNo) Stage.Service<Hands>().Focus.TakeBack();
    }

    internal void Say(string? title, string text, Action? yes, bool isYesNo)
    {
        var pieces = text.Split(':');
        bool hasIcon = pieces.Length >= 3 && TextIcons.Find(pieces[1]) != null;
        (ClickYes, ClickNo, closeImidiate) = (yes, null, true);
        typeNotice = yes == null ? TypeNotificationWindow.Normal : TypeNotificationWindow.YesNo;
        HidenAllIcon();
        if (hasIcon) ActiveIcon(pieces[1]);
        // its picture hangs above the words
        view.Show(title ?? (yes == null ? "a_word" : "a_question"), title == null,
            hasIcon ? (pieces[0].TrimEnd() + string.Join(':', pieces[2..])).Trim() : text);
        Init(isYesNo);
    }

    /// <summary>Chooses the buttons.</summary>
    public void Init(bool isYesNo) =>
        view.ShowButtons(typeNotice == TypeNotificationWindow.Normal ? view.btnNormal : isYesNo ? view.btnYesNo : view.btnYesNoCancel);

    public void ActiveIcon(string? word)
    {
        if (word != null) view.ShowIcon(TextIcons.Find(word) ?? "");
    }

    public void HidenAllIcon() => view.ShowIcon("");

    public void ClickBtnYes() => Answer(yes: true);
    public void ClickBtnNo() => Answer(yes: false);

    void Answer(bool yes)
    {
        var answer = yes ? ClickYes : ClickNo;             // closing may open the next notification, with answers of its own
        Manager.CloseNotificationPopUp(closeImidiate);
        if (!yes) Stage.Service<Hands>().Focus.TakeBack();
        if (!IsOpen)
        {
            closeImidiate = false;
            if (answer != null) ClickYes = ClickNo = null;
        }
        answer?.Invoke();
    }
}
