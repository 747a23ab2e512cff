using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Boot;

/// <summary>The title screen: splash, progress of the start, and the prompt to begin.</summary>
public sealed class ControlUILoadingScene : Component
{
    LoadingMenuView view = null!;
    bool isWindowOpen;

    public ControlUILoading controlUILoading = null!;
    public UIAniamtionOnOff? panelWellcome;
    [PublicApi] public SceneObject btnTapToPlay => view.Tap.Object;
    public SceneObject panelTab => view.Prompt.Object;
    public Bar loading => view.Bar;
    public TypeWindowInMainMenu typeWindow;
    [PublicApi] public Localize[] allTexts => [.. Object.GetAllInDescendants<Localize>(hidden: true)];

    /// <summary>Raised when the player wants to begin.</summary>
    public event Action? Tapped;

    protected override void OnCreate()
    {
        LanguageManager.Instance.InitLanguage();           // before the first text is shown
        view = Object.Add<LoadingMenuView>();
        controlUILoading = new SceneObject("overlay", Object).Add<ControlUILoading>();
        view.Tap.Clicked += () => Tapped?.Invoke();
        view.Quit.Clicked += AskToQuit;
    }

    /// <summary>Any key does the same as a tap, except Escape and the function keys.</summary>
    protected override void OnUpdate()
    {
        var input = Stage.Service<Input>();
        bool wasCovered = isWindowOpen;                       // the key that closes a window must do nothing else
        isWindowOpen = Stage.Service<WidgetInput>().FrontWindow != null;
        view.ShowPromptText(panelTab.IsShown && !isWindowOpen && !LanguageManager.Instance.IsPromptPending);        // not while another question is open or due
        if (!input.AnyKeyPressed || !panelTab.IsShown || isWindowOpen || wasCovered) return;
        for (var key = Key.Enter; key < Key.F1; key++)
            if (key != Key.Escape && input.WasPressed(key)) { view.Tap.Click(); return; }
    }

    public void StopSplashScreen() => view.AnimateHeroes(false);
    public void StartSplashScreen() => view.AnimateHeroes(true);

    public void TurnOnLoadingSlider() => view.Loading.Object.Show();
    public void TurnOffLoadingSlider() => view.Loading.Object.Hide();
    public void SetValueLoadingSlider(float value) => view.SetProgress(value);

    public void TurnOnTabToPlay() => panelTab.Show();
    public void TurnOffTabToPlay() => panelTab.Hide();

    public void TurnOnLoading() => controlUILoading.TurnOnLoading();
    public void TurnOffLoading() => controlUILoading.TurnOffLoading();

    [PublicApi] public void OpenWellComePopUp()
    {
        panelWellcome ??= new(MakeWelcome());
        if (panelWellcome.IsOpen) return;
        typeWindow = TypeWindowInMainMenu.Welcome;
        Open(panelWellcome.Window);
    }

    public void CloseWellComePopUp()
    {
        if (panelWellcome is not { IsOpen: true }) return;
        typeWindow = TypeWindowInMainMenu.None;
        panelWellcome.Window.Close();
    }

    public void BackGlobalWindow()
    {
        if (typeWindow == TypeWindowInMainMenu.Welcome) CloseWellComePopUp();
        else if (panelTab.IsShown) AskToQuit();
    }

    static void AskToQuit() => PopupManager.Instance.OpenNotification(UtilityGame.NotiQuitGame, UtilityGame.QuitGame, isYesNo: true);

    Window MakeWelcome()
    {
        var window = Message("welcome", "welcome_text");
        window.AddButton("", Pigment.Vermilion, () => Get<SceneLoadData>()?.LoadNextScene()).SetTextKey("off_we_go");
        return window;
    }

    /// <summary>Shows that another running game uses the save. Nothing could be saved meanwhile, so this game has to wait.</summary>
    /// <returns>The window, which must be closed when the other game has ended.</returns>
    public Window ShowOtherGame()
    {
        var window = Message("waiting", "profile_not_kept");
        window.AddButton("", Pigment.Slate, UtilityGame.QuitGame).SetTextKey("quit");
        Open(window);
        return window;
    }

    /// <summary>Shows why the game can't start, and what to do about it. The only button quits.</summary>
    public void ShowFailure(string key)
    {
        var window = Message("start_failed", key);
        window.AddButton("", Pigment.Vermilion, UtilityGame.QuitGame).SetTextKey("quit");
        Open(window);
    }

    static void Open(Window window)
    {
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.ShowPopUp);
        window.Open();
    }

    Window Message(string title, string text)
    {
        var window = Object.PutOnPage<Window>(title, new(380, 264, 520, 192));
        window.Title.SetTextKey(title);
        window.Put<Label>("text", new(40, 44, 440, 100), l => l.Style = new(20, Align: Align.Centre, Wrap: true, ShrinkToFit: true)).SetTextKey(text);
        return window;
    }
}
