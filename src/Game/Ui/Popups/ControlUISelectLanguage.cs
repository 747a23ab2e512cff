using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>A flag for each language. A choice is applied at once; in the main menu it asks first, for all of that is built anew.</summary>
public sealed class ControlUISelectLanguage : SharedPopup
{
    public const string NotiReloadLanguageKey = "noti_reload_language";

    LanguageView view = null!;

    [Offered] public IReadOnlyList<FlagLanguageObj> languageFlags => view.Flags;
    [Offered] public SceneObject hightLightObj => view.Highlight.Object;

    protected internal override void Build()
    {
        view = Object.Add<LanguageView>(v => v.Build());
        view.Ok.Clicked += Back;
        foreach (var flag in view.Flags) flag.Clicked += () => SetLanguage(flag.language);
    }

    /// <summary>To be called before it opens.</summary>
    public void Init()
    {
        view.Write();
        view.Mark(LanguageManager.Instance.selectedLanguage, glides: false);
    }

    /// <summary>A language without a flag leaves the mark where it is.</summary>
    public void SetHightLight(LanguageType language) => view.Mark(language, glides: true);

    public void SetDefaultLanguage(LanguageType language)
    {
        LanguageManager.Instance.SetLanguage(language);
        SetHightLight(language);
    }

    /// <summary>A flag was pressed.</summary>
    public void SetLanguage(LanguageType language)
    {
        if (language == LanguageManager.Instance.selectedLanguage) return;
        if (!UtilityGame.IsLoadedSceneMainMenu())
        {
            SetDefaultLanguage(language);
            Stage.Service<Hands>().Focus.Set(view.Ok);     // Enter says yes to it
            return;
        }
        Manager.CloseSelectLanguagePopup();
        if (!Manager.OpenNotification(Text(NotiReloadLanguageKey), () => Reload(language), true)) return;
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
        SceneManager.Instance.LoadScence(NameScene.mainMenu, true);
    }
}
