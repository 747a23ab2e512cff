using Krelo.Engine;

namespace Krelo.Ui;

public enum TypeNotificationWindow { Normal, YesNo }

/// <summary>A message or question with buttons.</summary>
public sealed class ControlUINotification : SharedPopup
{
    NotificationView view = null!;

    /// <summary>Whether its buttons close it without animation. Set when it opens, reset by each click.</summary>
    public bool closeImidiate;
    public TypeNotificationWindow typeNotice;
    /// <summary>Actions of the buttons. To handle "No", set <see cref="ClickNo"/> right after opening.</summary>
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
        if (typeNotice == TypeNotificationWindow.YesNo) Stage.Service<WidgetInput>().Focus.StopAvoiding();
    }

    internal void SetMessage(string? title, string text, Action? yes, bool isYesNo)
    {
        var pieces = text.Split(':');
        bool hasIcon = pieces.Length >= 3 && TextIcons.Find(pieces[1]) != null;
        ClickYes = yes;
        ClickNo = null;
        closeImidiate = true;
        typeNotice = yes == null ? TypeNotificationWindow.Normal : TypeNotificationWindow.YesNo;
        HidenAllIcon();
        if (hasIcon) ActiveIcon(pieces[1]);
        // The icon is shown above the text.
        view.Show(title ?? (yes == null ? "a_word" : "a_question"), title == null,
            hasIcon ? (pieces[0].TrimEnd() + string.Join(':', pieces[2..])).Trim() : text);
        Init(isYesNo);
    }

    /// <summary>Selects the buttons.</summary>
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
        var answer = yes ? ClickYes : ClickNo;             // closing may open the next notification with its own actions
        Manager.CloseNotificationPopUp(closeImidiate);
        if (!yes) Stage.Service<WidgetInput>().Focus.StopAvoiding();
        if (!IsOpen)
        {
            closeImidiate = false;
            if (answer != null) ClickYes = ClickNo = null;
        }
        answer?.Invoke();
    }
}
