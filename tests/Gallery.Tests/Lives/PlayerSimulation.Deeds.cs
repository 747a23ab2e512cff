using Krelo.Core;
using Krelo.Engine;
using Krelo.Events;
using Krelo.Menu;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Gallery.Tests;

// Presses every button there is. Purchases are repeated with too little of the currency, and with just enough.
sealed partial class PlayerSimulation
{
    /// <summary>One of the codes of <see cref="Krelo.Tests.Online.ServerRecorder"/>.</summary>
    const string GiftCode = "Salt";
    /// <summary>Maximum number of sets of buttons for which a page is explored again, in case that they never stop changing.</summary>
    const int MaxStates = 12;

    /// <summary>Pages with the names of their buttons.</summary>
    readonly HashSet<(string Front, string Names)> pages = [];

    /// <summary>Everything that can be pressed in the front window, even if it must be scrolled to. Of a long row only the first ones and the last.</summary>
    List<(string Name, Widget Button, bool IsNear)> Buttons()
    {
        var widgetInput = stage.Service<WidgetInput>();
        var front = widgetInput.FrontWindow;
        var all = new List<(string, Widget, bool)>();
        foreach (var row in stage.FindAll<Widget>().Where(one => one.IsActive && one is Pressable or Slider or TextInput).GroupBy(Name))
        {
            var near = row.Select(one => (Button: one, IsNear: widgetInput.At(one.Object.ToWorld(one.Area.Centre)) == one))
                .Where(one => one.IsNear || front != null && one.Button.Object.GetInAncestors<Window>() == front).ToList();
            for (int i = 0; i < near.Count; i++)
                if (i < MaxOfOneName || i == near.Count - 1)
                    all.Add((i == 0 ? row.Key : i < MaxOfOneName ? $"{row.Key}{i + 1}" : row.Key + "-last", near[i].Button, near[i].IsNear));
        }
        return all;
    }

    /// <summary>The text of the message or question in front.</summary>
    string ReadMessage() => ChangeRecorder.WithoutNumbers(stage.Service<WidgetInput>().FrontWindow!.Object.GetAllInDescendants<Label>()
        .FirstOrDefault(text => text.Object.Name == "text")?.Text ?? "");

    /// <summary>Names of the buttons in the front window.</summary>
    string ButtonNames() =>
        string.Join(", ", Buttons().Select(one => NameOrText(one.Button).Split('/')[^1]).Except(commonButtons).Distinct().Order(StringComparer.Ordinal));

    /// <summary>Name of a button for the summary: its text, if the object has no name of its own.</summary>
    static string NameOrText(Widget button) => Name(button) is var name && name.EndsWith("/button") && ChangeRecorder.TextOf(button) is { Length: > 0 } text
        ? name.Replace("/button", "/" + text.Trim('"')) : name;

    static string Name(Widget button) =>
        $"{button.Object.Parent?.GetInAncestors<Window>()?.Object.Name ?? button.Object.Parent?.Name}/{ComponentText.WithoutNumber(button.Object.Name)}";

    /// <summary>Order of the buttons: from first to last, in the next visit reversed. Buttons that close the window come last.</summary>
    IEnumerable<(string Name, Widget Button, bool IsNear)> ButtonsInOrder() =>
        (visits % 2 == 0 ? Buttons() : Enumerable.Reverse(Buttons())).OrderBy(one => one.Name.EndsWith("/back") || one.Name.EndsWith("/close"));

    /// <summary>Presses all buttons of a window, and those of the windows that they open.</summary>
    /// <param name="way">The buttons that led here from the main menu.</param>
    void Explore(List<string> way)
    {
        string here = Front;
        while (way.Count <= MaxDepth && !IsAtHome && NextButton(way) is { } next)
        {
            var purse = coins.Select(GetBalance).ToArray();
            var popup = Popups.currentPopup;
            if (!Try(next)) continue;
            var price = coins.Select((coin, i) => purse[i] - GetBalance(coin)).ToArray();
            if (seen.Add(Front) || Popups.currentPopup != PopupType.None && Popups.currentPopup != popup)
                Explore([.. way, next]);
            if (!Return(way, here)) return;
            if (!Array.Exists(price, coin => coin > 0)) continue;
            RetryWithLessMoney(way, next, here, purse, price);
            if (!Return(way, here)) return;
        }
    }

    string? NextButton(List<string> way)
    {
        var here = Front;
        var names = ButtonNames();
        int states = pages.Count(page => page.Front == here);
        if (states < MaxStates) pages.Add((here, names));
        var page = pages.Contains((here, names)) ? $"{here} {names}" : here;
        return ButtonsInOrder().FirstOrDefault(one => pressedButtons.Add(KeyOf(way, page, one.Name, one.Button))).Name;
    }

    /// <summary>Key by which a button counts as pressed. In each visit, a button of the wallet is pressed once, each back button and tab once, and any other
    /// once on each page, and again when other buttons have appeared or it is no longer disabled. In a dialog, buttons are tried again for each button that
    /// opens it.</summary>
    string KeyOf(List<string> way, string page, string name, Widget button) =>
        Array.Exists(commonButtons, purse => name.EndsWith("/" + purse)) ? name.Split('/')[^1]
        : name.EndsWith("/back") || name.EndsWith("/close") || button.Object.Parent?.Get<MenuTabs>() != null
            || button.Object.Parent?.Get<SignTabs>() != null ? name
        : $"{(Popups.IsAllPopupClose || way.Count == 0 || !button.Object.Name.StartsWith("button") ? page : way[^1])} {name} {button is Pressable { IsDisabled: true }}";

    /// <summary>Repeats a purchase with one unit too little, then with just enough.</summary>
    void RetryWithLessMoney(List<string> way, string what, string here, long[] before, long[] price)
    {
        foreach (int less in (int[])[1, 0])
        {
            for (int i = 0; i < coins.Length; i++)
                if (price[i] > 0) SetBalance(coins[i], price[i] - less);
            Try(what, less > 0 ? ", one too little" : ", just enough");
            if (!Return(way, here)) return;
        }
        for (int i = 0; i < coins.Length; i++) SetBalance(coins[i], before[i]);
    }

    /// <summary>Presses a button and records what changes.</summary>
    bool Try(string name, string how = "")
    {
        foreach (var hero in stage.FindAll<HeroPreview>()) hero.Celebrate("menu_idle");      // now and then, he presents himself without a press
        recorder.SetBaseline(View);
        if (!Press(name, LongWait, how)) return false;
        Note(pressed + how, label);
        if (stage.Find<Tooltip>() is { Object.IsShown: true } tooltip) Notes.Add($"{pressed}{how}\texplains {ChangeRecorder.WithoutNumbers(tooltip.LastText)}");
        if (!recorder.HasOpened) return true;
        if (Popups.IsNotificationOpening) Notes.Add($"{pressed}{how}\tsays {ReadMessage()}");
        if (!char.IsDigit(View[^1]) && View != ChangeRecorder.Street) Notes.Add($"{View}\t{RecordedNotes.Buttons}{ButtonNames()}\t{pressed}");
        return true;
    }

    bool Press(string name) => Press(name, ShortWait);

    /// <summary>Presses a button. Random numbers then depend only on its name, so that other buttons don't change the result.</summary>
    bool Press(string name, float seconds, string how = "")
    {
        if (Buttons().FirstOrDefault(one => one.Name == name.TrimEnd('0')) is not { Button: { } button } found)
            return false;
        pressed = Popups.IsAllPopupClose ? NameOrText(button) : $"{opener} > {NameOrText(button)}";
        label = ChangeRecorder.TextOf(button);
        if (Popups.IsAllPopupClose) opener = pressed;
        SeedRandom(pressed + how);
        if (stage.Find<SettingsView>() is { } settings) settings.Quit.IsDisabled = true;
        if (found.IsNear) stage.Service<Input>().ClickOn(button);
        else (button as Pressable)?.Click();
        if (button is TextInput) stage.Service<Input>().Type(button.Object.Name == "code" ? GiftCode : "Ink");
        RunFor(seconds);
        if (stage.Find<HouseAd>() == null) return true;
        if (++films % 4 > 0) RunFor(VideoSeconds);                   // watches only every fourth advert to its end
        PressBack();
        return true;
    }

    /// <summary>Goes back to a window: with the back key, or again from the main menu.</summary>
    bool Return(List<string> way, string here)
    {
        if (Localize.CurrentLanguage != LanguageType.English) LanguageManager.Instance.SetLanguage(LanguageType.English);
        for (int tries = 0; tries < 3 && Front != here && !IsAtHome && stage.Scenes.Current == home.ToString(); tries++)
            PressBack();
        if (Front == here) return true;
        GoHome();
        return way.TrueForAll(Press) && Front == here;
    }
}
