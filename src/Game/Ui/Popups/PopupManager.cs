using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>Manages the popups that all scenes share and their order, and handles the back key of the whole game.</summary>
public sealed partial class PopupManager : SingletonMonoDontDestroy<PopupManager>
{
    const int AboveScenes = 60;
    const float Dim = 0.45f;

    readonly List<SharedPopup> open = [];
    /// <summary>Frame in which a popup was last opened or closed.</summary>
    long lastChangeFrame = -1;

    /// <summary>The topmost popup.</summary>
    public PopupType currentPopup => open.Count > 0 ? open[^1].Kind : PopupType.None;
    public bool IsAllPopupClose => open.Count == 0;
    /// <summary>Whether a character is shown beside the topmost popup.</summary>
    public bool HasFigure => open.Count > 0 && open[^1].Get<PopupView>() is { HasFigure: true };
    public bool IsNotificationOpening => notification is { IsOpen: true };

    public void Init() { }

    protected override void OnCreate()
    {
        className = nameof(PopupManager);
        TextIcons.Register(Stage);
        Object.Add<ScreenRoot>(root => root.Order = AboveScenes);
        Stage.Scenes.Opened += OnSceneOpened;
        LanguageManager.Instance.PromptRequested += OpenSelectLanguagePopup;
        SceneManager.Instance.Leaving += CloseSelectLanguagePopup;
    }

    protected override void OnDestroy() => Stage.Scenes.Opened -= OnSceneOpened;

    // ---- events; each scene has its own event bus

    void OnSceneOpened(string scene) => InitListener();

    public void InitListener()
    {
        this.RegisterListener(EventID.BuyMoneySuccess, (_, item) => OnMoneyBought(item as Item));
        this.RegisterListener(EventID.BuySuccessRemoveAds, (_, _) =>
        {
            if (!PopupNeeds.Instance.IsRestoring) OpenNotification(UtilityGame.NotificationRemoveAds);
        });
    }

    void OnMoneyBought(Item? item)
    {
        if (item == null) return;
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.BuyPackage);
        var text = $"{UtilityGame.NotificationBought} {{0}} {UtilityGame.GetSymbolItem((TypeResourcesValue)item.id)}";
        OpenNotification(UtilityGame.Format(text, UtilityGame.FormatNumber(item.value)), action: null, isYesNo: true);
        CloseBuyItems();
    }

    // ---- opening and closing

    T Make<T>(PopupType kind) where T : SharedPopup, new() => new SceneObject(typeof(T).Name, Object).Add<T>(popup =>
    {
        popup.Kind = kind;
        popup.Build();
    });

    /// <summary>Opens a popup above all others. Returns false, without any effect, if it is open already.</summary>
    internal bool Open(SharedPopup popup, Action? closed = null)
    {
        if (popup.IsOpen) return false;
        open.Add(popup);
        lastChangeFrame = Time.Frame;
        UpdateDimming();
        popup.panel.callbackClose = closed;
        popup.panel.Window.Open();
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.ShowPopUp);
        return true;
    }

    internal void Close(SharedPopup? popup, bool atOnce = false)
    {
        if (popup is not { IsOpen: true }) return;
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.HidePopUp);
        open.Remove(popup);
        lastChangeFrame = Time.Frame;
        UpdateDimming();
        if (atOnce) popup.panel.Window.CloseAtOnce();
        else popup.panel.Window.Close();
        popup.panel.RunCloseFunction();
    }

    /// <summary>Dims the background only behind the topmost popup, so that several don't make it darker.</summary>
    void UpdateDimming()
    {
        for (int i = 0; i < open.Count; i++) open[i].panel.Window.Dim = i == open.Count - 1 ? Dim : 0;
    }

    /// <summary>Closes the topmost popup.</summary>
    public void CloseAllPopups()
    {
        if (open.Count > 0) open[^1].Back();
    }

    [PublicApi] public void ClickButtonSound() => SoundManager.Instance.PlayAudioSE(TypeSoundSE.ClickButton);

    // ---- the back key

    protected override void OnUpdate()
    {
        if (Stage.Service<Input>().WasPressed(Key.Escape) && !Stage.Service<WidgetInput>().Focus.TookKeys)
            GoBack();
    }

    void GoBack()
    {
        if (waiting is { IsWaiting: true } || lastChangeFrame == Time.Frame) return;      // a window has already handled the key, by closing or by opening a question
        if (Stage.Service<WidgetInput>().Focus.BackHandledBy?.Order > AboveScenes) return;     // a video or the developer tools
        if (open.Count > 0) CloseAllPopups();
        else if (PopupNeeds.Instance.IsTutorialPlaying) PopupNeeds.Instance.GoBackInTutorial();
        else this.PostEvent(EventID.EscapeButton);
    }
}
