using Krelo.Engine;

namespace Krelo.Core;

/// <summary>Chooses the language at the start, remembers the player's choice, and asks for it once.</summary>
public sealed class LanguageManager : SingletonMonoDontDestroy<LanguageManager>
{
    public const string KeySelectedLanguage = "SelectedLanguage", KeyIsSelectedLanguage = "IsSelectedLanguage";

    const float RestBeforeQuestion = 0.5f;

    /// <summary>What the game offers, in this order.</summary>
    public static readonly IReadOnlyList<LanguageType> LanguageSupported = [.. Language.All.Select(l => l.Type)];

    public LanguageType selectedLanguage = LanguageType.English;

    /// <summary>The language of this machine, as in "pt_BR.UTF-8".</summary>
    public string deviceLanguage = Device();

    /// <summary>The player is about to be asked for a language.</summary>
    public bool WillAsk { get; private set; }

    /// <summary>The player should be asked for a language. Whoever shows the question listens.</summary>
    public event Action? Asking;

    Settings Settings => Stage.Service<Settings>();

    protected override void OnCreate() => className = "LanguageManager";

    public void Init() { }

    /// <summary>Has the texts read that <see cref="InitLanguage"/> will ask for.</summary>
    public static void ReadAhead(Stage stage)
    {
        var settings = stage.Service<Settings>();
        bool isChosen = settings.GetInt(KeyIsSelectedLanguage) == 1;
        stage.Service<Languages>().ReadAhead(isChosen ? Supported((LanguageType)settings.GetInt(KeySelectedLanguage)) : OfDevice);
    }

    /// <summary>Chooses and applies the language.</summary>
    /// <param name="mayAsk">On the first run, asks the player a moment later.</param>
    public void InitLanguage(bool mayAsk = false)
    {
        if (IsSelectedLanguage()) LoadSelectedLanguage();
        else selectedLanguage = Supported(Language.OfCode(deviceLanguage));
        SetLanguage(selectedLanguage);
        WillAsk = mayAsk && !IsSelectedLanguage();
        if (mayAsk) this.StartDelayMethod(RestBeforeQuestion, OpenAskSelectLanguage);
    }

    public void SetLanguage(LanguageType language)
    {
        Localize.SetCurrentLanguage(language);
        selectedLanguage = language;
        Settings.SetInt(KeySelectedLanguage, (int)language);
    }

    [Offered] public bool CheckSupport(LanguageType language) => LanguageSupported.Contains(language);

    static LanguageType Supported(LanguageType language) => LanguageSupported.Contains(language) ? language : LanguageType.English;

    public void LoadSelectedLanguage() => selectedLanguage = Supported((LanguageType)Settings.GetInt(KeySelectedLanguage));

    /// <summary>The player was asked, whether or not there was an answer.</summary>
    public bool IsSelectedLanguage() => Settings.GetInt(KeyIsSelectedLanguage) == 1;

    public void SetLanguageSelected() => Settings.SetInt(KeyIsSelectedLanguage, 1);

    /// <summary>Who is on the way to another scene already is asked the next time.</summary>
    public void OpenAskSelectLanguage()
    {
        WillAsk = false;
        if (IsSelectedLanguage() || Asking == null || SceneManager.Instance.CurrentScene != NameScene.loadingMenu) return;
        Asking();
        SetLanguageSelected();
    }

    /// <summary>The language of this machine, if the game speaks it.</summary>
    public static LanguageType OfDevice => Supported(Language.OfCode(Device()));

    static string Device() =>
        new[] { "LC_ALL", "LC_MESSAGES", "LANG" }.Select(Environment.GetEnvironmentVariable).FirstOrDefault(code => !string.IsNullOrEmpty(code))
            ?? WindowLibrary.Language;
}
