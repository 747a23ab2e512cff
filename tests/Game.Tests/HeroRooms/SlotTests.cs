/*
 * Drives the windows for choosing and creating a hero through their views, and checks the saved
 * slots, the chosen index and which window is shown. Most tests call Begin, which creates heroes
 * in Hub before it opens the scene, then click buttons or set an index and read the outcome from
 * Slots, Hub or Manager. The accessors look up the manager and the views at each use, so they
 * follow the scene that is open at that moment. State that the scene has to find while it loads,
 * such as a finished trial or a slot's charms, is written before Open.
 */
using Krelo.Core;
using Krelo.Engine;
using Krelo.HeroRooms;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Tests.HeroRooms;

public class SlotTests : HeroWindowTest
{
    static SelectCharacterManager Manager => SelectCharacterManager.Instance!;
    static SelectCharacterData SelectedHero => Manager.Get<SelectCharacterData>()!;
    HeroSlotsView List => stage.Find<HeroSlotsView>()!;
    NewHeroView NewHeroForm => stage.Find<NewHeroView>()!;

    /// <summary>
    /// Heroes are created before the scene opens, so the windows meet them on loading. The hero ids
    /// alternate by i % 2: "Ada", "Ben", "Cleo" become heroes 0, 1 and 0. Without names there is no
    /// slot, and the scene opens the creation window instead.
    /// </summary>
    void Begin(params string[] names)
    {
        for (int i = 0; i < names.Length; i++) Hub.CreateHero(i % 2, names[i]);
        Open(nameof(NameScene.SelectCharacter));
    }

    [Fact]
    public void First_hero_must_be_created_and_a_double_click_creates_only_one()
    {
        Begin();
        Assert.True(Manager.createWindow.IsShown);
        // Without a slot there is nothing to go back to, so the button is hidden.
        Assert.False(NewHeroForm.Back.Object.IsShown);
        NewHeroForm.NameField.Text = "   ";
        NewHeroForm.Create.Click();
        Assert.True(Popups.IsNotificationOpening && Slots.Count == 0);
        Yes();
        // The leading space is kept as typed: a name is refused when it is blank, but it isn't
        // trimmed when stored.
        NewHeroForm.NameField.Text = " Inka";
        NewHeroForm.Create.Click();
        NewHeroForm.Create.Click();                                // before the scene changes
        Assert.Equal([" Inka"], Slots.Select(slot => slot.Name!));
        Assert.True(Hub.dataPlayerCreated.IsUnlockedHero(0));
        RunFor(5);
        Assert.Equal(nameof(NameScene.mainMenu), stage.Scenes.Current);
    }

    [Fact]
    public void All_time_statistics_keep_their_start_date_when_another_hero_is_created()
    {
        var record = GameCounter.Instance.allTimeCounterData;
        // A fixed day in the past makes a reset visible, since a newly written start date would
        // differ from it.
        record.CreateTime = new(new DateTime(2026, 3, 9));
        Begin("Ada");
        List.NewHero.Click();
        NewHeroForm.NameField.Text = "Ben";
        NewHeroForm.Create.Click();
        Assert.Equal((2, new TimeInGame(new DateTime(2026, 3, 9)).ToString()), (Slots.Count, record.CreateTime.ToString()));
    }

    [Fact]
    public void Typing_goes_into_the_name_field_without_a_click()
    {
        Begin("Ada");
        List.NewHero.Click();
        // The test never clicks the field, so the letters arrive only if the form has taken the
        // keyboard by the end of this second.
        RunFor(1);
        var input = stage.Service<Input>();
        foreach (char letter in "Pim")
        {
            input.Type(letter.ToString());
            // One update per letter lets each be handled in a frame of its own.
            stage.Update();
        }
        input.Tap(Key.Enter);
        RunFor(0.5f);
        Assert.Equal(["Ada", "Pim"], Slots.Select(slot => slot.Name!));
    }

    [Fact]
    public void Slot_played_last_is_selected_on_return()
    {
        Begin("Ada", "Ben", "Cleo");
        SelectedHero.dataPlayer.Index = 2;
        List.Play.Click();
        // Cleo is in slot 2 but was created as hero 2 % 2 = 0, so slot and hero id differ here and
        // can't be mixed up unnoticed.
        Assert.Equal((2, 2, 0), (Hub.selectedSlotIndex, Hub.selectedSlotId, Hub.selectedHeroId));
        Open(nameof(NameScene.SelectCharacter));
        // The scene was opened anew, so index 2 has to come from what Play stored in Hub.
        Assert.Equal((2, 2), (SelectedHero.dataPlayer.Index, List.Heroes.Chosen));
        Hub.SaveDataToLocalAllSlot();
    }

    [Fact]
    public void Speech_bubble_disappears_when_another_hero_is_selected()
    {
        Begin("Ada", "Ben", "Cleo");
        List.Preview.Click();
        Assert.Single(stage.FindAll<SpeechBubble>(), bark => bark.Object.IsShownInScene);
        // The large preview is itself a HeroPreview and has to be left out, or the click would
        // land on the same hero again.
        stage.FindAll<HeroPreview>().Last(hero => hero != List.Preview && hero.Object.IsShownInScene).Click();
        Assert.DoesNotContain(stage.FindAll<SpeechBubble>(), bark => bark.Object.IsShownInScene);
    }

    [Fact]
    public void Deletion_asks_first_and_removes_only_the_selected_hero()
    {
        // The name to be deleted contains a colour-like code and the placeholder {0}, so code on
        // this path that formats it or reads markup in it would stumble here.
        Begin("Ada", "12:30 [FF0000FF]{0}", "Cleo");
        foreach (int slot in new[] { 0, 1, 2 }) Hub.SelectPlayerStartGame(slot);
        SelectedHero.dataPlayer.Index = 1;
        List.Delete.Click();
        No();
        Assert.Equal(3, Slots.Count);
        List.Delete.Click();
        Yes();
        Assert.Equal(["Ada", "Cleo"], Slots.Select(slot => slot.Name!));
        // Index 1 was deleted, and the selection goes back to the first hero, both in the data and
        // in the list.
        Assert.Equal((0, 0), (SelectedHero.dataPlayer.Index, List.Heroes.Chosen));
        var settings = stage.Service<Settings>();
        // Records are stored by slot id, not by position. Cleo has moved to index 1 but keeps id
        // 2, so only the key of id 1 may be gone.
        Assert.Equal([true, false, true], new[] { 0, 1, 2 }.Select(id => settings.Has(UtilityGame.DataPlayerObscured + id)));

        // Two heroes are left, so the second round deletes the last one and leads back to the
        // state of an empty profile.
        foreach (int _ in new[] { 0, 1 })
        {
            List.Delete.Click();
            Yes();
        }
        Assert.True(Manager.createWindow.IsShown);         // at least one hero is needed
        Assert.False(NewHeroForm.Back.Object.IsShown);
    }

    [Fact]
    public void Red_dot_marks_an_available_hero_until_the_hero_was_viewed()
    {
        Begin("Ada");
        // Reads the dot anew at each call: -1 while an available hero hasn't been viewed, 0 once
        // there is nothing to mark.
        int Mark() => List.NewHero.Dot().Count;
        Give(TypeResourcesValue.Soul, 180);
        Assert.False(HeroOffers.HasNew);                       // the unlocking stage isn't won yet
        Hub.SelectPlayerStartGame(0);
        MapLevelManager.Instance.WinStage(0, 14);
        Open(nameof(NameScene.SelectCharacter));
        Assert.Equal(-1, Mark());
        List.NewHero.Click();
        // Choosing the hero in the creation window is what counts as viewing; the mark is read
        // after going back.
        Manager.createCharacter.playerDataIndex.Index = UtilityGame.GetIndexHero(1);
        Manager.BackButton();
        Assert.Equal(0, Mark());
    }

    [Fact]
    public void No_hero_can_be_created_while_all_slots_are_taken()
    {
        Begin([.. Enumerable.Range(0, 12).Select(i => "Hero " + i)]);
        List.NewHero.Click();
        Assert.True(Popups.IsNotificationOpening && Manager.selectWindow.IsShown);
    }

    [Fact]
    public void Small_window_shows_cards_and_keeps_the_selection()
    {
        Begin("Ada", "Ben", "Cleo", "Dan", "Eve", "Finn", "Gus");
        // A page holds five cards, so index 5 is the first card of page two. The small window has
        // to open on that page, or "card1" would mean index 1 instead of 6.
        SelectedHero.dataPlayer.Index = 5;
        stage.Service<Screen>().Resize(720, 540);
        RunFor(0.1f);
        var cards = stage.Find<SlotCardsView>()!;
        // Resizing replaces the view, so List can't be used from here on.
        Assert.Null(stage.Find<HeroSlotsView>());
        stage.Service<Input>().ClickOn(cards.Object.GetAllInDescendants<Button>().First(card => card.Object.Name == "card1"));
        RunFor(0.1f);
        Assert.Equal(6, SelectedHero.dataPlayer.Index);          // second card of the second page
        cards.Play.Click();
        Assert.Equal(6, Hub.selectedSlotIndex);
        Hub.SaveDataToLocalAllSlot();
    }

    [Fact]
    public void Hero_can_be_bought_after_the_unlocking_stage_is_won()
    {
        Begin("Ada");
        Manager.ShowCreate();
        Manager.createCharacter.playerDataIndex.Index = 1;
        Assert.Equal((false, false), (NewHeroForm.BuyForSoul.IsActive, NewHeroForm.Create.IsActive));

        MapLevelManager.Instance.WinStage(0, 14, stars: 1);
        Give(TypeResourcesValue.Soul, 200);
        // Read after the gift, so the checks don't depend on the balance at the start.
        long soul = Soul;
        // The win and the souls came from outside the form, so its buttons are brought up to date
        // by this call.
        Manager.createCharacter.UpdateInfoCharacter();
        Assert.Equal((true, false), (NewHeroForm.BuyForSoul.IsActive, NewHeroForm.Create.IsActive));
        NewHeroForm.BuyForSoul.Click();
        Assert.Equal((soul, false), (Soul, Hub.dataPlayerCreated.IsUnlockedHero(1)));          // confirmation first
        Yes();
        Assert.Equal((soul - 180, true, true), (Soul, Hub.dataPlayerCreated.IsUnlockedHero(1), NewHeroForm.Create.IsActive));
        // Both parts have to be false: some popup is open, and it isn't a notification.
        Assert.False(Popups.IsAllPopupClose || Popups.IsNotificationOpening);          // the welcome popup
        stage.Service<Input>().Tap(Key.Enter);
        RunFor(0.4f);
        Assert.True(Popups.IsAllPopupClose);
        Manager.createCharacter.playerDataIndex.Index = 2; // too expensive, and the unlocking stage isn't won
        NewHeroForm.BuyForSoul.Click();
        Assert.False(Hub.dataPlayerCreated.IsUnlockedHero(2));
    }

    [Fact]
    public void Return_from_a_trial_shows_the_hero_who_was_tried()
    {
        Hub.CreateHero(0, "Ada");
        // Set before the scene opens, because loading reads the flag, shows hero 3 in the creation
        // window and clears the flag. If it stayed set, the next visit would start there again.
        DataSceneManager.Instance.finishTryHero = true;
        DataSceneManager.Instance.heroId = 3;
        Open(nameof(NameScene.SelectCharacter));
        Assert.True(Manager.createWindow.IsShown && NewHeroForm.Back.Object.IsShown);
        Assert.Equal((3, false), (Manager.createCharacter.heroId, DataSceneManager.Instance.finishTryHero));
        Manager.BackButton();
        Assert.True(Manager.selectWindow.IsShown && !Manager.createWindow.IsShown);
    }

    /// <summary>Starting a trial while the menu is loading would leave the trial mode on in the menu, where statistics would then not be counted.</summary>
    [Fact]
    public void No_trial_starts_while_the_menu_is_loading()
    {
        Begin("Ada");
        // No time runs after this call, so the click on the trial falls while loading is still in
        // progress.
        Assert.True(Manager.LoadScene(NameScene.mainMenu));
        Manager.createCharacter.OnClickTry();
        Assert.False(Hub.isTryingHero);
    }

    [Fact]
    public void Missing_charm_leaves_its_place_empty()
    {
        Hub.CreateHero(0, "Ada");
        Slots[0].IdAccessory = [99, -1];
        Open(nameof(NameScene.SelectCharacter));
        Assert.All(List.Object.GetAllInDescendants<Cell>().Where(cell => cell.Object.Name.StartsWith("charm")), cell => Assert.Null(cell.Picture));
    }
}
