using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>Language selection with a flag for each language. The choice is applied immediately, except in the main menu, which asks for confirmation because
/// it has to reload.</summary>
public sealed class ControlUISelectLanguage : SharedPopup
{
    public const string NotiReloadLanguageKey = "noti_reload_language";

    LanguageView view = null!;

    [PublicApi] public IReadOnlyList<FlagLanguageObj> languageFlags => view.Flags;
    [PublicApi] public SceneObject hightLightObj => view.Highlight.Object;

    protected internal override void Build()
    {
        view = Object.Add<LanguageView>(v => v.Build());
        view.Ok.Clicked += Back;
        foreach (var flag in view.Flags) flag.Clicked += () => SetLanguage(flag.language);
    }

    /// <summary>Must be called before opening.</summary>
    public void Init()
    {
        view.UpdateTexts();
        view.SelectFlag(LanguageManager.Instance.selectedLanguage, glides: false);
    }

    /// <summary>Moves the highlight to a language. Ignored if it has no flag.</summary>
    public void SetHightLight(LanguageType language) => view.SelectFlag(language, glides: true);

    public void SetDefaultLanguage(LanguageType language)
    {
        LanguageManager.Instance.SetLanguage(language);
        SetHightLight(language);
    }

    /// <summary>Handles a click on a flag.</summary>
    public void SetLanguage(LanguageType language)
    {
        if (language == LanguageManager.Instance.selectedLanguage) return;
        if (!UtilityGame.IsLoadedSceneMainMenu())
        {
            SetDefaultLanguage(language);
            Stage.Service<WidgetInput>().Focus.Set(view.Ok);     // so that Enter confirms the choice
            return;
        }
        Manager.CloseSelectLanguagePopup();
        if (!Manager.OpenNotification(Text(NotiReloadLanguageKey), () => Reload(language), isYesNo: true))
            return;
        Manager.controlNotification.ClickNo = () =>
        {
            Manager.CloseNotificationPopUp();
            Manager.OpenSelectLanguagePopup();
        };
    }

    void Reload(LanguageType language)
    {
        SetDefaultLanguage(language);
        PopupNeeds.Instance.CoverMenu();
        SceneManager.Instance.LoadScence(NameScene.mainMenu, SysnScene: true);
    }
}
