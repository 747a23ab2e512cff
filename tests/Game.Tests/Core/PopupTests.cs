/*
 * Drives the popup manager through waiting, notifications, buying and the choice of language,
 * mostly by its own methods and in places by simulated clicks and the Escape key. The constructor
 * sets up the stage with a fake for what the popups need from the game, and an Escape listener.
 * Callbacks write into done, so the tests can check both whether and in which order they ran. Many
 * steps need the stage to run for a while, because popups keep to minimum times and timeouts.
 */
using Krelo.Core;
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Tests.Core;

public class PopupTests : IDisposable
{
    /// <summary>
    /// One balance stands for all kinds and ids of resources. Spend takes the full amount or
    /// nothing.
    /// </summary>
    sealed class FakePopupNeeds : PopupNeeds
    {
        public long Soul = 100;
        public bool IsTeaching;

        public override long Owned(TypeResources kind, int id) => Soul;
        public override bool Spend(TypeResources kind, int id, long amount)
        {
            if (amount > Soul) return false;
            Soul -= amount;
            return true;
        }
        public override bool IsTutorialPlaying => IsTeaching;
        public override void GoBackInTutorial() => IsTeaching = false;
    }

    readonly Stage stage = new(new() { Seed = 1 });
    readonly FakePopupNeeds popupNeeds = new();
    readonly List<string> done = [];
    readonly PopupManager popups;

    public PopupTests()
    {
        CoreParts.Register(stage);
        UiParts.Register(stage);
        stage.Provide<PopupNeeds>(popupNeeds);
        // Find looks for English button texts such as "Yes", and the language tests compare
        // against English as the starting point.
        Localize.CurrentLanguage = LanguageManager.Instance.selectedLanguage = LanguageType.English;
        popups = PopupManager.Instance;
        // Reached when no popup or tutorial has taken the key, as the back key test shows.
        popups.RegisterListener(EventID.EscapeButton, (_, _) => done.Add("escape"));
        stage.Update();
    }

    public void Dispose() => stage.Dispose();

    /// <summary>
    /// The tap is handled by the updates that follow, so the stage has to run before anything is
    /// checked.
    /// </summary>
    void Back()
    {
        stage.Service<Input>().Tap(Key.Escape);
        stage.RunFor(0.3f);
    }

    void Click(Widget widget)
    {
        stage.Service<Input>().ClickOn(widget);
        stage.RunFor(0.3f);
    }

    /// <summary>The visible button with this text.</summary>
    Button Find(string text) => stage.FindAll<Button>().First(b => b.Text == text && b.IsActive);

    Action Note(string what) => () => done.Add(what);

    void AssertState(PopupType front, string[] log)
    {
        Assert.Equal(front, popups.currentPopup);
        Assert.Equal(log, done);
    }

    // ---- waiting

    [Fact]
    public void Waiting_popup_is_shown_for_a_minimum_time()
    {
        popups.OpenWaiting("one moment");
        stage.RunFor(0.2f);
        // Asked to close after 0.2 s, the popup is still up at 0.9 s and gone by 1.1 s. The second
        // wait has lasted 2 s, so its callback runs within CloseWaiting itself.
        popups.CloseWaiting(Note("done"));
        stage.RunFor(0.7f);
        Assert.Empty(done);
        stage.RunFor(0.2f);
        Assert.Equal(["done"], done);
        Assert.False(popups.controlUIWaiting.IsWaiting);

        popups.OpenWaiting("again");
        stage.RunFor(2);
        popups.CloseWaiting(Note("at once"));
        Assert.Equal(["done", "at once"], done);
    }

    [Fact]
    public void Overlapping_waits_end_together_and_run_all_callbacks()
    {
        popups.OpenWaiting("first");
        popups.OpenWaiting("second");
        // Two opens need two closes. The first callback is held back, even for 3 s, until the
        // second close.
        popups.CloseWaiting(Note("first"));
        stage.RunFor(3);
        Assert.Empty(done);
        popups.CloseWaiting(Note("second"));
        Assert.Equal(["first", "second"], done);
    }

    [Fact]
    public void Waiting_popup_times_out_even_while_the_game_is_paused()
    {
        Time.Scale = 0;
        popups.OpenWaiting("nobody answers");
        // Escape at 44.5 s does not end the wait, which is still there at 44.8 s and has timed out
        // by 45.1 s although the time scale is 0. A later close still runs its callback, at once.
        stage.RunFor(44.5f);
        Back();
        Assert.True(popups.controlUIWaiting.IsWaiting);
        stage.RunFor(0.3f);
        Assert.False(popups.controlUIWaiting.IsWaiting);
        popups.CloseWaiting(Note("late answer"));
        Assert.Equal(["late answer"], done);
    }

    // ---- notifications

    [Fact]
    public void Yes_callback_runs_after_the_close_callback_and_may_open_another_notification()
    {
        popups.OpenNotification("First?", () =>
        {
            done.Add("yes");
            popups.OpenNotification("Second?", Note("yes again"), isYesNo: true);
            // Set after opening, because it belongs to the notification now on show; the next one
            // does not inherit it.
            popups.controlNotification.ClickNo = Note("no");
        }, isYesNo: true, Note("closed"));
        // While one notification is open, another is refused with false, and its callback is
        // dropped.
        Assert.False(popups.OpenNotification("Ignored", Note("never")));
        stage.RunFor(0.5f);
        Click(Find("Yes"));
        Assert.Equal(["closed", "yes"], done);
        stage.RunFor(0.5f);
        Click(Find("No"));
        Assert.Equal(["closed", "yes", "no"], done);
        Assert.True(popups.IsAllPopupClose);
    }

    [Fact]
    public void Yes_callback_runs_even_if_the_close_callback_opens_another_notification()
    {
        // The close callback runs first and puts "second" in place as the Yes action. The first
        // action must be set aside before that, or the first click would run the wrong one.
        popups.OpenNotification("First?", Note("first"), isYesNo: true, () => popups.OpenNotification("Second?", Note("second"), isYesNo: true));
        popups.controlNotification.ClickBtnYes();
        popups.controlNotification.ClickBtnYes();
        Assert.Equal(["first", "second"], done);
    }

    [Fact]
    public void Callbacks_of_a_dismissed_notification_are_discarded()
    {
        popups.OpenNotification("Sure?", Note("yes"), isYesNo: false);
        popups.controlNotification.ClickNo = Note("no");
        // Dismissing by the back key runs neither callback. The No click below then shows that the
        // old "no" has not passed to the next notification.
        Back();
        popups.OpenNotification("Another thing.", Note("other"), isYesNo: true);
        popups.controlNotification.ClickBtnNo();
        Assert.Empty(done);
    }

    [Fact]
    public void Markup_in_a_hero_name_is_shown_as_text()
    {
        // The name holds a currency tag, a colour tag and a placeholder. None may take effect
        // after escaping, so the view must contain no named picture, which is how an icon is told
        // apart.
        popups.OpenNotification(UtilityGame.Format("Rub out {0}?", TypedText.Escape("a:soul:[FF0000]{1}")), Note("yes"), isYesNo: true);
        var view = popups.controlNotification.Get<NotificationView>()!;
        Assert.Contains(view.Object.GetAllInDescendants<Label>(), l => l.Text.StartsWith("Rub out a") && l.Text.EndsWith('?'));
        Assert.DoesNotContain(view.Object.GetAllInDescendants<Picture>(), p => p.Name != "");
    }

    [Theory]
    [InlineData("You bought 5 :soul:", "You bought 5", true)]
    [InlineData("x:soul:y", "xy", true)]
    [InlineData("Opens at 12:30:00", "Opens at 12:30:00", false)]
    [InlineData("One: colon", "One: colon", false)]
    public void Only_currency_tags_become_icons(string text, string shown, bool hasPicture)
    {
        // The tag leaves the text, as does the space before it at the end of a line. Other colons
        // stay, even with text between two of them, as in 12:30:00.
        popups.OpenNotification(text);
        var view = popups.controlNotification.Get<NotificationView>()!;
        Assert.Contains(view.Object.GetAllInDescendants<Label>(), l => l.Text == shown);
        Assert.Equal(hasPicture, view.Object.GetAllInDescendants<Picture>().Any(p => p.Name != ""));
    }

    // ---- several popups

    [Fact]
    public void Back_key_closes_the_topmost_popup()
    {
        popupNeeds.IsTeaching = true;
        popups.OpenInfo(Note("info"));
        popups.OpenNotification("On top", action: null, isYesNo: false, Note("notice"));
        popups.OpenWaiting("wait");
        Back();
        Assert.Empty(done);
        // Lets the minimum time of the waiting popup pass, so that CloseWaiting takes effect
        // before the next key press.
        stage.RunFor(1);
        popups.CloseWaiting();
        Back();
        AssertState(PopupType.Info, ["notice"]);
        Back();
        AssertState(PopupType.None, ["notice", "info"]);
        // With the popups gone, the key goes to the tutorial first, and the press after that
        // reaches the "escape" listener.
        Back();
        Assert.False(popupNeeds.IsTeaching);
        Back();
        Assert.Equal(["notice", "info", "escape"], done);
    }

    [Fact]
    public void Purchase_notification_replaces_the_offer()
    {
        // Subscribes the manager to events; the purchase posted below then closes the offer and
        // opens a notification in its place.
        popups.InitListener();
        popups.OpenBuyItems(TypeResources.Resources, TypeResourcesValue.Soul, 5, Note("offer closed"));
        popups.PostEvent(EventID.BuyMoneySuccess, new Krelo.Data.Item(TypeResources.Resources, 1, 500));
        AssertState(PopupType.Notification, ["offer closed"]);
        // An offer does not push aside the notification that is on show.
        popups.OpenBuyItems(TypeResources.Materials, TypeResourcesValue.Soul, 5);
        Assert.Equal(PopupType.Notification, popups.currentPopup);
    }

    // ---- buying

    [Fact]
    public void Purchase_is_refused_until_the_balance_covers_the_total()
    {
        int bought = 0;
        popups.OpenBuyTurn(TypeResources.Resources, 1, 40, 1, 3, n => bought += n);
        var turns = popups.controlUiBuyTurn;
        // Four steps up stop at the limit of 3, which costs 3 x 40 = 120.
        for (int i = 0; i < 4; i++) turns.Inc();
        Assert.Equal((3, 120L), (turns.valueBuy, turns.Total));
        turns.Buy();
        Assert.Equal((0, 100L, PopupType.BuyItem), (bought, popupNeeds.Soul, popups.currentPopup));
        // The balance of 100 is 20 short of 120. Nothing is spent or bought, and the offer opens
        // for the missing 20.
        Assert.Equal(20, popups.controlBuyItems.requireValue);
        popups.CloseBuyItems();
        turns.Dec();
        turns.Buy();
        // Two turns cost 80 and leave 20. The first Buy closes the popup, so this one must not buy
        // again.
        turns.Buy();
        Assert.Equal((2, 20L, PopupType.None), (bought, popupNeeds.Soul, popups.currentPopup));
    }

    [Fact]
    public void Total_price_does_not_overflow()
    {
        popupNeeds.Soul = int.MaxValue;
        // At 500 each, int.MaxValue turns cost about 1.07 trillion. In 32 bits the product would
        // wrap to -500, which the balance would seem to cover.
        popups.OpenBuyTurn(TypeResources.Resources, 1, 500, int.MaxValue, int.MaxValue, _ => done.Add("bought"));
        popups.controlUiBuyTurn.Inc();
        popups.controlUiBuyTurn.Buy();
        Assert.Empty(done);
    }

    // ---- the language

    [Fact]
    public void Click_on_a_flag_changes_the_language()
    {
        popups.OpenSelectLanguagePopup();
        stage.RunFor(1);
        Click(popups.controlUISelectLanguage.languageFlags.First(f => f.language == LanguageType.Vietnamese));
        Assert.Equal((LanguageType.Vietnamese, PopupType.Language), (Localize.CurrentLanguage, popups.currentPopup));
        // The button already bears its Vietnamese text, so the open popup was translated in place.
        Click(Find("Cái này"));
        Assert.True(popups.IsAllPopupClose);
    }

    [Fact]
    public void Current_language_is_highlighted()
    {
        LanguageManager.Instance.SetLanguage(LanguageType.German);
        popups.OpenSelectLanguagePopup();
        stage.RunFor(1);
        var flags = popups.controlUISelectLanguage;
        var marked = Assert.Single(flags.languageFlags, flag => flag.IsChosen);
        // The highlight is a separate object and has to sit exactly where the one chosen flag is.
        Assert.Equal((LanguageType.German, marked.Object.Position), (marked.language, flags.hightLightObj.Position));
    }

    [Fact]
    public void Language_popup_closes_with_its_scene()
    {
        stage.Scenes.Register("mainMenu", () => { });
        popups.OpenSelectLanguagePopup();
        SceneManager.Instance.LoadScence(NameScene.mainMenu, SysnScene: true);
        Assert.True(popups.IsAllPopupClose);
    }

    [Fact]
    public void Main_menu_asks_for_confirmation_before_it_reloads_in_another_language()
    {
        stage.Scenes.Register("mainMenu", () => { });
        // Being in the main menu is what makes the choice ask first; in the flag test above,
        // without that scene, the language changes directly.
        stage.Scenes.Load("mainMenu");
        stage.RunFor(0.1f);
        popups.OpenSelectLanguagePopup();
        popups.controlUISelectLanguage.SetLanguage(LanguageType.German);
        Assert.Equal((PopupType.Notification, LanguageType.English), (popups.currentPopup, LanguageManager.Instance.selectedLanguage));
        popups.controlNotification.ClickBtnNo();
        // No returns to the language popup and leaves the selected language untouched. Yes stores
        // it and leaves for the loading scene.
        Assert.Equal((PopupType.Language, LanguageType.English), (popups.currentPopup, LanguageManager.Instance.selectedLanguage));
        popups.controlUISelectLanguage.SetLanguage(LanguageType.German);
        popups.controlNotification.ClickBtnYes();
        Assert.Equal((LanguageType.German, NameScene.loadingScene), (LanguageManager.Instance.selectedLanguage, SceneManager.Instance.CurrentScene));
    }
}
