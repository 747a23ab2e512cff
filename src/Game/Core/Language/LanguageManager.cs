using Krelo.Engine;

namespace Krelo.Core;

/// <summary>Selects the language at startup, stores the player's choice and opens the language prompt on the first run.</summary>
public sealed class LanguageManager : SingletonMonoDontDestroy<LanguageManager>
{
    public const string KeySelectedLanguage = "SelectedLanguage", KeyIsSelectedLanguage = "IsSelectedLanguage";

    const float PromptDelay = 0.5f;

    /// <summary>The supported languages, in the order of the language menu.</summary>
    public static readonly IReadOnlyList<LanguageType> LanguageSupported = [.. Language.All.Select(l => l.Type)];

    public LanguageType selectedLanguage = LanguageType.English;

    /// <summary>The locale of the device, such as "pt_BR.UTF-8".</summary>
    public string deviceLanguage = ReadDeviceLocale();

    /// <summary>Whether the language prompt is about to open.</summary>
    public bool IsPromptPending { get; private set; }

    /// <summary>Raised when the language prompt should open.</summary>
    public event Action? PromptRequested;

    Settings Settings => Stage.Service<Settings>();

    protected override void OnCreate() => className = "LanguageManager";

    public void Init() { }

    /// <summary>Loads the texts that <see cref="InitLanguage"/> will need on a background thread.</summary>
    public static void ReadAhead(Stage stage)
    {
        var settings = stage.Service<Settings>();
        bool isChosen = settings.GetInt(KeyIsSelectedLanguage) == 1;
        stage.Service<Languages>().ReadAhead(isChosen ? Supported((LanguageType)settings.GetInt(KeySelectedLanguage)) : OfDevice);
    }

    /// <summary>Selects the stored language, or else that of the device.</summary>
    /// <param name="mayAsk">Whether to open the language prompt shortly afterwards, if it wasn't shown before.</param>
    public void InitLanguage(bool mayAsk = false)
    {
        if (IsSelectedLanguage()) LoadSelectedLanguage();
        else selectedLanguage = Supported(Language.OfCode(deviceLanguage));
        SetLanguage(selectedLanguage);
        IsPromptPending = mayAsk && !IsSelectedLanguage();
        if (mayAsk) this.StartDelayMethod(PromptDelay, OpenAskSelectLanguage);
    }

    public void SetLanguage(LanguageType language)
    {
        Localize.SetCurrentLanguage(language);
        selectedLanguage = language;
        Settings.SetInt(KeySelectedLanguage, (int)language);
    }

    [PublicApi] public bool CheckSupport(LanguageType language) => LanguageSupported.Contains(language);

    static LanguageType Supported(LanguageType language) => LanguageSupported.Contains(language) ? language : LanguageType.English;

    public void LoadSelectedLanguage() => selectedLanguage = Supported((LanguageType)Settings.GetInt(KeySelectedLanguage));

    /// <summary>Whether the language prompt was shown, even if the player closed it without a choice.</summary>
    public bool IsSelectedLanguage() => Settings.GetInt(KeyIsSelectedLanguage) == 1;

    public void SetLanguageSelected() => Settings.SetInt(KeyIsSelectedLanguage, 1);

    /// <summary>Opens the language prompt. If the player has left the title scene already, it opens at the next launch instead.</summary>
    public void OpenAskSelectLanguage()
    {
        IsPromptPending = false;
        if (IsSelectedLanguage() || PromptRequested == null || SceneManager.Instance.CurrentScene != NameScene.loadingMenu)
            return;
        PromptRequested();
        SetLanguageSelected();
    }

    /// <summary>The language of the device, or English if the game doesn't support it.</summary>
    public static LanguageType OfDevice => Supported(Language.OfCode(ReadDeviceLocale()));

    static string ReadDeviceLocale() =>
        new[] { "LC_ALL", "LC_MESSAGES", "LANG" }.Select(Environment.GetEnvironmentVariable).FirstOrDefault(code => !string.IsNullOrEmpty(code))
            ?? WindowLibrary.Language;
}
