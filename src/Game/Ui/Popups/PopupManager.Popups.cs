using Krelo.Engine;

namespace Krelo.Ui;

// Access to each popup. They are created when first used.
public sealed partial class PopupManager
{
    ControlUINotification? notification;
    ControlUIInfo? info, bigInfo;
    ControlUISelectLanguage? language;
    ControlUIBuyItems? buyItems;
    ControlUiBuyTurn? buyTurn;
    ControlUIPowerUpVideo? powerUpVideo;
    ControlUIBonusLevelUp? bonusLevelUp;
    ControlUIShareScreenshot? screenshot;
    ControlUIWaiting? waiting;

    public ControlUINotification controlNotification => notification ??= Make<ControlUINotification>(PopupType.Notification);
    public ControlUIInfo controlInfo => info ??= Make<ControlUIInfo>(PopupType.Info);
    public ControlUIInfo controlBigInfo => bigInfo ??= Make<ControlUIInfo>(PopupType.BigInfo);
    public ControlUISelectLanguage controlUISelectLanguage => language ??= Make<ControlUISelectLanguage>(PopupType.Language);
    public ControlUIBuyItems controlBuyItems => buyItems ??= Make<ControlUIBuyItems>(PopupType.BuyItem);
    public ControlUiBuyTurn controlUiBuyTurn => buyTurn ??= Make<ControlUiBuyTurn>(PopupType.BuyTurn);
    public ControlUIPowerUpVideo controlUIPowerUpVideo => powerUpVideo ??= Make<ControlUIPowerUpVideo>(PopupType.PowerUpVideo);
    public ControlUIBonusLevelUp controlUIBonusLevelUp => bonusLevelUp ??= Make<ControlUIBonusLevelUp>(PopupType.BonusLevelUp);
    public ControlUIShareScreenshot controlShareScreenshot => screenshot ??= Make<ControlUIShareScreenshot>(PopupType.ScreenShot);
    public ControlUIWaiting controlUIWaiting => waiting ??= Make<ControlUIWaiting>(PopupType.None);

    readonly Dictionary<Type, SharedPopup> others = [];

    /// <summary>A popup that is defined in a higher folder.</summary>
    public T Popup<T>() where T : SharedPopup, new() => (T)(others.GetValueOrDefault(typeof(T)) ?? (others[typeof(T)] = Make<T>(PopupType.None)));

    [PublicApi] public UIAniamtionOnOff panelNotification => controlNotification.panel;
    [PublicApi] public UIAniamtionOnOff panelInfo => controlInfo.panel;
    [PublicApi] public UIAniamtionOnOff panelBigInfo => controlBigInfo.panel;
    [PublicApi] public UIAniamtionOnOff panelBuyItems => controlBuyItems.panel;
    [PublicApi] public UIAniamtionOnOff panelShareScreenshot => controlShareScreenshot.panel;
    public UIAniamtionOnOff panelSelectLanguage => controlUISelectLanguage.panel;

    // ---- messages and questions

    /// <summary>Shows a message or question. Returns false, without any effect, while another one is open.</summary>
    /// <param name="text">A currency tag at the end, such as ":soul:", is shown as a picture. Texts typed by players must be escaped with
    /// TypedText.Guard.</param>
    /// <param name="action">Called on Yes. If set, the message is a question.</param>
    /// <param name="isYesNo">Shows only Yes and No. Otherwise, a question also has a button to cancel.</param>
    /// <param name="actionClose">Called when it closes, before the answer.</param>
    public bool OpenNotification(string text, Action? action = null, bool isYesNo = false, Action? actionClose = null, bool isImidiate = false) =>
        OpenNotification(title: null, text, action, isYesNo, actionClose, isImidiate);

    public bool OpenNotification(string? title, string text, Action? action, bool isYesNo, Action? actionClose = null, bool isImidiate = false)
    {
        if (IsNotificationOpening) return false;
        controlNotification.SetMessage(title, text, action, isYesNo);
        return Open(controlNotification, actionClose);
    }

    public void CloseNotificationPopUp(bool isImidiate = false)
    {
        if (!IsNotificationOpening) return;
        Close(notification, isImidiate);
        if (UtilityGame.IsLoadedSceneMainMenu()) Stage.Service<MainMenuBasePanel.Host>().Controller?.ShowCurrentPanel();
    }

    // ---- explanations

    public void OpenInfo(Action? actionClose = null) => Open(controlInfo, actionClose);
    [PublicApi] public void CloseInfo() => Close(info);
    public void UpdateInfo(string title, string description, int spacing) => controlInfo.Init(title, description, spacing);

    public void OpenBigInfo(Action? actionClose = null) => Open(controlBigInfo, actionClose);
    [PublicApi] public void CloseBigInfo() => Close(bigInfo);
    public void UpdateBigInfo(string title, string description, int spacing) => controlBigInfo.Init(title, description, spacing);

    // ---- buying missing resources

    /// <summary>Opens the offer with its current content.</summary>
    public void OpenBuyItems(Action? actionClose = null)
    {
        if (Open(controlBuyItems, actionClose)) PopupNeeds.Instance.ShopSuggested(controlBuyItems.typeTabShop);
    }

    /// <summary>Offers the amount of a currency that the player lacks for a price.</summary>
    public void OfferMissing(TypeResourcesValue coin, long price)
    {
        int missing = (int)Math.Clamp(price - PopupNeeds.Instance.Owned(TypeResources.Resources, (int)coin), 0, int.MaxValue);
        if (coin == TypeResourcesValue.Gold) OpenBuyItems(TypeResources.Resources, coin, missing);
        else SuggestShop(coin, missing);
    }

    /// <summary>Offers a currency of which some is missing.</summary>
    public void OpenBuyItems(TypeResources type, TypeResourcesValue id, int required, Action? actionClose = null)
    {
        if (type != TypeResources.Resources) return;
        if (id == TypeResourcesValue.Gold)
        {
            this.PostEvent(EventID.SuggestBuyGold, actionClose);
            return;
        }
        FillOffer(id, required);
        OpenBuyItems(actionClose);
    }

    bool FillOffer(TypeResourcesValue id, int required)
    {
        switch (id)
        {
            case TypeResourcesValue.Soul: UpdateBuyItems(required, UtilityGame.NotificationNotEnoughSoul, TypeTabShop.Soul); return true;
            case TypeResourcesValue.Skip: UpdateBuyItems(required, UtilityGame.NotificationNotEnoughSkip, TypeTabShop.Skip); return true;
            case TypeResourcesValue.Stamina: UpdateBuyItems(required, UtilityGame.NotificationNotEnoughStamina, TypeTabShop.Stamina); return true;
            default: return false;
        }
    }

    /// <summary>Offers any currency. If the shop doesn't sell it, only shows that it is missing.</summary>
    void SuggestShop(TypeResourcesValue id, int required)
    {
        if (FillOffer(id, required)) OpenBuyItems();
        else OpenNotification($"{UtilityGame.Format(Localize.GetLocalizedString("too_few"), Currency.Of(id).Name)} {UtilityGame.GetSymbolItem(id)}");
    }

    public void UpdateBuyItems(int required, string text, TypeTabShop tab)
    {
        controlBuyItems.requireValue = required;
        controlBuyItems.notification = UtilityGame.Format(text);
        controlBuyItems.UpdateInfo(tab);
    }

    public void CloseBuyItems() => Close(buyItems);

    public void OpenBuyTurn(TypeResources type, int id, int price, int minValue, int maxValue, Action<int>? actionSuccess, string words = "one_turn_costs") =>
        controlUiBuyTurn.Open(type, id, price, minValue, maxValue, actionSuccess, words);

    // ---- hero

    public void OpenPoweUpVideo(Action? actionContinue, Action? actionClose, Action<Services.AdResult>? actionWatchVideo) =>
        controlUIPowerUpVideo.Open(actionContinue, actionClose, actionWatchVideo);

    public void OpenBonusLevelUp(int lv1, int lv2, (int Stamina, int Soul) paid = default) => controlUIBonusLevelUp.Open(lv1, lv2, paid);

    // ---- screenshots

    /// <summary>Takes a screenshot and offers to save or share it.</summary>
    [PublicApi] public void OpenShareScreenshotPopup()
    {
        if (screenshot is { IsOpen: true }) return;
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.TakeScreenshot);
        controlShareScreenshot.Show(Screenshot.Capture(Stage));
        Open(controlShareScreenshot);
    }

    [PublicApi] public void CloseShareScreenshotPopup() => Close(screenshot);

    // ---- the language

    public void OpenSelectLanguagePopup()
    {
        controlUISelectLanguage.Init();
        Open(controlUISelectLanguage);
    }

    public void CloseSelectLanguagePopup() => Close(language);

    // ---- waiting

    /// <summary>Blocks all input until <see cref="CloseWaiting"/> is called, for 45 seconds at most.</summary>
    public void OpenWaiting(string text) => controlUIWaiting.Open(text);

    /// <summary>Ends one <see cref="OpenWaiting"/>. The action is called when all of them have ended and the popup is closed.</summary>
    public void CloseWaiting(Action? action = null) => controlUIWaiting.Close(action);
}
