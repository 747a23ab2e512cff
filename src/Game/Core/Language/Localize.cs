using Krelo.Engine;

namespace Krelo.Core;

/// <summary>Looks up localized texts by key. As a component, it keeps the text of a label, title or button in the current language.</summary>
public sealed class Localize : Component, ILocalized
{
    public string localizationKey = "";
    /// <summary>Arguments for the placeholders of the text, as in "Level {0}".</summary>
    public object[] values = [];

    static Languages Languages => Stage.Current.Service<Languages>();

    /// <summary>The language of all texts; Unknown until it is set.</summary>
    public static LanguageType CurrentLanguage
    {
        get => Languages.Current;
        set
        {
            Languages.Current = value;
            if (Languages.Table(value) == null) Log.Error("Can't define your language");
            Stage.Current.Service<Typesetter>().Language = Language.CodeOf(value);
        }
    }

    /// <summary>The language that the player selected.</summary>
    [PublicApi] public static LanguageType PlayerLanguage => LanguageManager.Instance.selectedLanguage;

    /// <summary>The text of a key in the current language, or else in English. Empty for an unknown key.</summary>
    public static string GetLocalizedString(string key) => Languages.Find(key) ?? "";

    /// <summary>Changes the language and updates all visible texts. Hidden ones are updated when they are shown.</summary>
    public static void SetCurrentLanguage(LanguageType language)
    {
        CurrentLanguage = language;
        foreach (var text in Stage.Current.FindAll<ILocalized>()) text.OnLocalize();
    }

    protected override void OnEnable() => OnLocalize();

    /// <summary>Updates the text. With an unknown key it stays unchanged.</summary>
    public void OnLocalize()
    {
        if (!IsActive || localizationKey == "") return;
        if (Languages.Find(localizationKey) is not { } words)
        {
            Log.Error($"English.txt has no text \"{localizationKey}\"");
            return;
        }
        if (values.Length > 0) words = UtilityGame.Format(words, values);
        if (Get<Label>() is { } label) label.Text = words;
        else if (Get<Button>() is { } button)
        {
            if (button.Object.Parent?.Get<Row>() == null) button.Text = words;
            else button.SetText(words);                      // the neighbours in the row adapt to the new width
        }
        else if (Get<Title>() is { } title) title.Text = words;
    }
}

public static class LocalizedWidgets
{
    /// <summary>Sets the text of a label, title or button by its key. It is updated when the language changes.</summary>
    public static T SetTextKey<T>(this T widget, string key, params object[] values) where T : Widget
    {
        var text = widget.Object.GetOrAdd<Localize>();
        text.localizationKey = key;
        text.values = values;
        text.OnLocalize();
        return widget;
    }
}
