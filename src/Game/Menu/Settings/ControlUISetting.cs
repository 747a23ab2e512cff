/*
 * Connects each control of the settings window directly with the manager that owns the value, so
 * there is no step for applying or cancelling. OnCreate wires the controls once, and OpenPanelOnly
 * reads the current values back before each opening, since they can change elsewhere. The
 * remaining buttons lead to other windows through ConnectButton, to the language popup or to the
 * question whether to quit. The community part listens to a shared manager and has to be detached
 * when the panel is destroyed.
 */
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>The settings. Every change takes effect at once.</summary>
public sealed class ControlUISetting : AnimatorPanel
{
    /// <summary>
    /// Ordered from lowest to highest. Level is an index into this array, and LowerQuality steps
    /// through it, so the order matters.
    /// </summary>
    static readonly (QualityState Quality, string Word)[] qualities =
        [(QualityState.VeryLow, "very_low"), (QualityState.Low, "low"), (QualityState.Medium, "medium"), (QualityState.High, "high"),
            (QualityState.Ultra, "ultra")];

    SettingsView view = null!;
    CommunityController communityController = null!;

    static GameManager Hub => GameManager.Instance;
    static SoundManager Sound => SoundManager.Instance;

    protected override void OnCreate()
    {
        view = Object.Add<SettingsView>(v => v.Build());
        view.Window.BackButton.Clicked += Close;
        // The view is told the new share as well, because ShowMusic displays more than the slider
        // reports by itself; the sound slider below has no such step.
        view.Music.Changed += share =>
        {
            Sound.SetSoundBGMUI(share);
            view.ShowMusic(share);
        };
        view.Sounds.Changed += Sound.SetSoundSEUI;
        view.Quality.Clicked += LowerQuality;
        // The pattern is false for a missing manager too, so the notification settings are shown
        // just where IsHere is true.
        view.ShowNotifications(NotificationNativeManager.Instance is { IsHere: true });
        view.AutoPlay.Changed += on => Hub.IsEnableAutoButton = on;
        view.FullScreen.Changed += on => Stage.Service<Screen>().IsFullScreen = on;
        view.NotifyFullTea.Changed += on => Hub.IsEnableNotiFullStamina = on;
        view.NotifyNewOffer.Changed += on => Hub.IsEnableNotiHaveLimitedOffer = on;
        view.NotifyOfferEnds.Changed += on => Hub.IsEnableNotiBeforeEndLimitedOffer = on;
        view.Language.Clicked += OpenLanguage;
        view.Quit.Clicked += OnClickQuitButton;
        ConnectButton(view.News, TypeWindowInMainMenu.NewFeed, inPlace: false);
        ConnectButton(view.Record, TypeWindowInMainMenu.PersonalRecord);
        ConnectButton(view.Album, TypeWindowInMainMenu.Collection);
        ConnectButton(view.GiftCode, TypeWindowInMainMenu.GiftCode);
        ConnectButton(view.Contact, TypeWindowInMainMenu.ContactUs);
        ConnectButton(view.Credits, TypeWindowInMainMenu.Credit);
        communityController = new(view.Community);
        // The shared manager keeps a reference to the controller through this subscription, which
        // OnDestroy removes.
        FBManager.Instance.OnChange += communityController.Show;
    }

    protected override void OnDestroy()
    {
        // While the game quits, the manager may already be gone, so its Instance isn't touched
        // then.
        if (!Stage.IsQuitting) FBManager.Instance.OnChange -= communityController.Show;
    }

    /// <summary>Connects a button with a window. The button is hidden if the window isn't registered.</summary>
    void ConnectButton(Button door, TypeWindowInMainMenu to, bool inPlace = true)
    {
        door.Object.Show(Stage.Templates.Has($"UI/{to}"));
        door.Clicked += () =>
        {
            // In place, the new window takes over from the settings; otherwise they stay open
            // beneath it, as with the news.
            if (inPlace) Controller?.OpenPopupAndCloseParent(to);
            else Controller?.OpenPopupAndKeepParent(to);
        };
    }

    public override void OpenPanelOnly()
    {
        view.ShowMusic(Sound.GetValueSliderBGM());
        view.Sounds.Value = Sound.GetValueSliderSE();
        (view.AutoPlay.IsOn, view.NotifyFullTea.IsOn) = (Hub.IsEnableAutoButton, Hub.IsEnableNotiFullStamina);
        (view.NotifyNewOffer.IsOn, view.NotifyOfferEnds.IsOn) = (Hub.IsEnableNotiHaveLimitedOffer, Hub.IsEnableNotiBeforeEndLimitedOffer);
        var language = LanguageManager.Instance.selectedLanguage;
        // First throws if the selected language is missing from Language.All, so every selectable
        // language needs an entry there.
        view.ShowLanguage(language, Language.All.First(l => l.Type == language).Name);
        ShowQuality();
        communityController.Show();
        base.OpenPanelOnly();
    }

    /// <summary>A key can switch the full screen, too.</summary>
    protected override void OnUpdate()
    {
        // Compared on every update, but assigned just when the two differ, so the Changed handler
        // isn't triggered for nothing.
        if (view.FullScreen.IsOn != Stage.Service<Screen>().IsFullScreen) view.FullScreen.IsOn = Stage.Service<Screen>().IsFullScreen;
    }

    // ---- quality

    static int Level => Math.Max(0, Array.FindIndex(qualities, row => (int)row.Quality == Hub.Quality));

    /// <summary>
    /// A stored quality that isn't in the table gives -1 in FindIndex, which Level raises to 0, the
    /// lowest entry.
    /// </summary>
    void ShowQuality() => view.ShowQuality(Level, Localize.GetLocalizedString(qualities[Level].Word));

    /// <summary>Selects the next lower quality. After the lowest one follows the highest.</summary>
    void LowerQuality()
    {
        // Adding the length before subtracting one avoids a negative index: with five entries, 3
        // becomes 7 % 5 = 2, and 0 becomes 4 % 5 = 4, the highest.
        Hub.Quality = (int)qualities[(Level + qualities.Length - 1) % qualities.Length].Quality;
        // The frame rate depends on the quality and has to follow each change.
        UtilityGame.SetFrameRate(Hub.Quality);
        ShowQuality();
    }

    // ---- language and quitting

    void OpenLanguage()
    {
        Controller?.HideCurrentPanel();
        PopupManager.Instance.OpenSelectLanguagePopup();
        // The panel hidden above comes back through this callback; without it, the menu would stay
        // hidden after the popup closes.
        PopupManager.Instance.panelSelectLanguage.callbackClose = () => PanelController.Instance?.ShowCurrentPanel();
    }

    /// <summary>
    /// Quitting is passed as the action of a yes-or-no question, so a single click doesn't end the
    /// game.
    /// </summary>
    static void OnClickQuitButton() => PopupManager.Instance.OpenNotification(UtilityGame.NotiQuitGame, UtilityGame.QuitGame, isYesNo: true);
}
