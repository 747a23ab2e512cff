/*
 * Opens each screen twice in a fresh stage, once directly in Vietnamese and once in English with a
 * later change to Vietnamese, and compares the texts. A table maps a name to the action that opens
 * the screen, and its keys are the test cases. TextsOn does the whole run for one language and
 * returns what is shown at its end.
 */
using Krelo.Boot;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Menu;
using Krelo.Ui;

namespace Krelo.Tests.Boot;

/// <summary>After a change of language, open screens show the same texts as if they were opened in the new one.</summary>
public class LanguageChangeTests
{
    /// <summary>
    /// A new entry becomes a test case by itself. Its action runs after the stage exists and the
    /// language is set.
    /// </summary>
    static readonly Dictionary<string, Action> screens = new()
    {
        ["title"] = () => new SceneObject("page").Add<ControlUILoadingScene>().TurnOnTabToPlay(),
        ["welcome"] = () => new SceneObject("page").Add<ControlUILoadingScene>().OpenWellComePopUp(),
        ["map"] = () => new SceneObject("page").Add<ControlMapLevel>(map => Stage.Current.Post(map.Open)),
        ["stage"] = () => new SceneObject("page").Add<ControlRequestMap>(ask => Stage.Current.Post(() =>
        {
            ask.SetInfoMapRequest(StageRequest.Of(TypeLevelMap.Normal, map: 0, 3));
            ask.Open();
        })),
        ["update"] = () => VersionRequired.Make(new("page")).SetForceUpdate(),
        ["notice"] = () => PopupManager.Instance.OpenNotification(""),
        ["question"] = () => PopupManager.Instance.OpenNotification("", () => { }, isYesNo: false),
        ["info"] = () => { PopupManager.Instance.UpdateInfo("", "", 0); PopupManager.Instance.OpenInfo(); },
        ["offer"] = () => { PopupManager.Instance.UpdateBuyItems(1, "", TypeTabShop.Stamina); PopupManager.Instance.OpenBuyItems(); },
        ["turns"] = () => PopupManager.Instance.OpenBuyTurn(TypeResources.Resources, id: 1, price: 30, minValue: 1, maxValue: 5, actionSuccess: null),
        ["dumplings"] = () => PopupManager.Instance.OpenPoweUpVideo(actionContinue: null, actionClose: null, actionWatchVideo: null),
        ["level"] = () => PopupManager.Instance.OpenBonusLevelUp(6, 7),
        ["photo"] = () => PopupManager.Instance.OpenShareScreenshotPopup(),
        ["language"] = () => PopupManager.Instance.OpenSelectLanguagePopup(),
    };

    public static TheoryData<string> Screens => [.. screens.Keys];

    [Theory, MemberData(nameof(Screens))]
    public void Open_screens_change_their_language_at_once(string screen) =>
        Assert.Equal(TextsOn(LanguageType.Vietnamese, screen, then: null), TextsOn(LanguageType.English, screen, LanguageType.Vietnamese));

    /// <summary>Returns all texts on a screen.</summary>
    static List<string> TextsOn(LanguageType language, string screen, LanguageType? then)
    {
        // The same seed in both runs keeps random choices from making the texts differ.
        using var stage = new Stage(new() { Seed = 1 });
        GameParts.Register(stage);
        LanguageManager.Instance.SetLanguage(language);
        LanguageManager.Instance.SetLanguageSelected();
        screens[screen]();
        // The screen gets 150 updates to open before the language changes.
        for (int i = 0; i < 150; i++) stage.Update();
        if (then is { } next) LanguageManager.Instance.SetLanguage(next);
        // A single update must be enough for all texts to follow.
        stage.Update();
        // The width is included because a button has to be laid out again for its new text. The
        // lists are compared in order.
        return [.. stage.FindAll<Label>().Select(l => l.Text), .. stage.FindAll<Button>().Select(b => $"{b.Text} {b.Width}"),
            .. stage.FindAll<Title>().Select(t => t.Text)];
    }
}
