using Krelo.Engine;

namespace Krelo.Core;

/// <summary>Finds texts by key in the player's language. As a component, it keeps the text of its label or button in that language.</summary>
public sealed class Localize : Component, ILocalized
{
    public string localizationKey = "";
    /// <summary>What belongs into the places of the text: "Level {0}".</summary>
    public object[] values = [];

    static Languages Languages => Stage.Current.Service<Languages>();

    /// <summary>The language of all texts; Unknown until one was chosen.</summary>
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

    /// <summary>The language that the player has chosen.</summary>
    [Offered] public static LanguageType PlayerLanguage => LanguageManager.Instance.selectedLanguage;

    /// <summary>The text of a key, in English where the player's language lacks it; empty for an unknown key.</summary>
    public static string GetLocalizedString(string key) => Languages.Find(key) ?? "";

    /// <summary>Changes the language, and with it every text that is shown. Hidden ones follow when they are shown.</summary>
    public static void SetCurrentLanguage(LanguageType language)
    {
        CurrentLanguage = language;
        foreach (var text in Stage.Current.FindAll<ILocalized>()) text.OnLocalize();
    }

    protected override void OnEnable() => OnLocalize();

    /// <summary>Shows the text anew. An unknown key leaves it as it is.</summary>
    public void OnLocalize()
    {
        if (!IsActing || localizationKey == "") return;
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
            else button.Write(words);                      // its neighbours make room
        }
        else if (Get<Title>() is { } title) title.Text = words;
    }
}

public static class LocalizedWidgets
{
    /// <summary>Gives a label, a title or a button the text of a key, in whatever language the player speaks.</summary>
    public static T Says<T>(this T widget, string key, params object[] values) where T : Widget
    {
        var text = widget.Object.GetOrAdd<Localize>();
        (text.localizationKey, text.values) = (key, values);
        text.OnLocalize();
        return widget;
    }
}
