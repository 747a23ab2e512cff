/*
 * Drives the windows that follow a campaign match through the HUD of a running match, which the
 * constructor enters for each test case. A test puts an outcome or rewards into Match or Hud,
 * opens the result, revival or gift window, lets time run with Wait or Until, and then reads the
 * widgets, the wallet or the hero's experience. The input tests depend on the pauses between
 * presses, because these windows ignore keys and clicks that come too early.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.MatchUi;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Tests.MatchUi;

/// <summary>The windows at the end of a campaign match: result, revival and gift.</summary>
public sealed class EndTests : MatchTestBase
{
    /// <summary>
    /// Read anew on each access, so the test that loads the gameplay scene again doesn't keep an
    /// old HUD. The cast throws if the match has a HUD of another mode.
    /// </summary>
    ControlUIPVE Hud => (ControlUIPVE)Match.controlUI;
    ControlUIPVEWinLose Result => (ControlUIPVEWinLose)Hud.controlUIWinLose;

    public EndTests() => Enter(1, level: 0);

    [Theory]
    [InlineData(true, 2, "02:05", "Stage clear", "Next"), InlineData(false, 0, "02:05", "Smudged", "Map")]
    public void Result_shows_title_time_and_stars(bool won, int stars, string time, string title, string onward)
    {
        // 125 and 98 are seconds: 2 * 60 + 5 gives 02:05 for this match, 60 + 38 gives 01:38 for
        // the best time.
        Hud.SetValueWinLose(new DataWinLosePVE(won, stars, 125, 98));
        Assert.Equal((time, "01:38", title, onward), (Result.time.lbTime.Text, Result.time.lbBestTime.Text, Result.lbTitle.Text, Result.lbNextBack.Text));
        Assert.Equal(stars, Result.star.sprStars.Count(star => star.Object.IsShown));
        Assert.Equal((won, !won), (Result.wing.panelWin.IsShown, Result.wing.panelLose.IsShown));
    }

    [Theory, InlineData(60, 0), InlineData(0, 60)]
    public void Hero_wears_the_same_equipment_in_the_result_as_in_the_match(int weapon, int armour)
    {
        Match.dataHero.w = weapon;
        Match.dataHero.a = armour;
        // The figure in the match is dressed with the same pair that the data holds. One of the
        // two is 0 in each case, so weapon and armour are tested apart.
        Hero.SkinController.UpdateInfoSkin(weapon, armour, isActiveSkin: false, skinId: 0);
        Hud.OpenWinLoseDialog();
        var shown = Result.wing.panelLose.Find("hero")!.Get<Figure>()!;
        // Two empty lists would also be equal, and the comparison below would then prove nothing.
        Assert.NotEmpty(shown.AttachedDrawings);
        // Sorted, because the order in which the drawings were attached doesn't matter.
        Assert.Equal(Hero.skeletonAnimation.AttachedDrawings.Order(), shown.AttachedDrawings.Order());
    }

    [Theory, InlineData(true, true), InlineData(false, true), InlineData(false, false)]
    public void Result_shows_the_last_defeated_enemy_or_the_one_who_has_defeated_the_hero(bool isWon, bool wasHit)
    {
        Until(() => Hero.isControl, 8);
        const int peasant = 0, archer = 2;
        var beaten = ManagerSpawnEnemyBase.controls!.SpawnEnemy(peasant, level: 0, isSpec: false);
        var other = ManagerSpawnEnemyBase.controls!.SpawnEnemy(archer, level: 0, isSpec: false);
        Until(() => other.CanHurt, 8);
        // Only this hit connects the archer with the hero. The peasant is the one who dies, in
        // each of the cases.
        if (wasHit) Hero.TakeDamageCharacter(other.GetDamage(bonusDamage: 0));
        beaten.OnDead();
        Hud.SetValueWinLose(new DataWinLosePVE(isWon, 3, 40, 40));
        Hud.OpenWinLoseDialog();
        // Won: the peasant, although the archer has hit the hero. Lost after a hit: the archer.
        // Lost without a hit: the peasant again, as nobody else can be named.
        Assert.Equal((isWon || !wasHit ? beaten : other).skeletonAnimation.Name, Result.wing.EnemyName);
    }

    [Fact]
    public void Back_key_is_ignored_until_the_result_is_visible()
    {
        Hud.OpenWinLoseDialog();
        Wait(0.1f);
        // True here means that the key is used up without leaving the match. 1.5 seconds later the
        // same call must give false.
        Assert.True(Hud.BackAtEnd());
        Wait(1.5f);
        Assert.False(Hud.BackAtEnd());
    }

    [Fact]
    public void Back_key_returns_to_the_map_like_the_back_button()
    {
        Match.GameOver(isEnemy: false);
        // One Escape per second, at most 20, until the match has locked the change of scene. The
        // pattern also ends the loop if Instance is null.
        for (int i = 0; i < 20 && ManagerModeBase.Instance is { isLockChange: false }; i++)        // declines the revival first
        {
            stage.Service<Input>().Tap(Key.Escape);
            Wait(1);
        }
        Assert.Equal(TypeEventScene.OpenMap, SceneManager.Instance.eventChangeScene);
    }

    [Fact]
    public void Result_lists_event_coins()
    {
        Match.AddValueResourcesCommon(TypeResourcesValue.EventCoin, 3);
        Hud.OpenWinLoseDialog();
        Wait(0.1f);
        // Event coins have no entry of their own as gold and experience do. They take a cell in
        // the list of materials.
        var pumpkins = Result.Window.Object.GetInDescendants<ControlUIAccessoryWinLose>(hidden: true)!.listActiveMaterials.Peek();
        Assert.Equal(("items/currency/pumpkin_middle", "3"), (pumpkins.icon.Picture, pumpkins.icon.Count));
    }

    [Fact]
    public void Result_lists_all_rewards_and_reuses_its_cells()
    {
        Match.AddAccessory(TypeResources.Recipes, 5, 2);
        Match.AddAccessory(TypeResources.Materials, 2, 14);
        Match.AddAccessory(TypeResources.Resources, (int)TypeResourcesValue.Soul, 5);         // as the first win of a stage pays them
        (Match.bonusGold, Match.bonusEXP) = (0, 120);
        // Set before the window opens, because the badge on the material depends on this rank.
        GameCounter.Instance.LastPremiumUser = TypePremiumUser.Luxury;
        var list = Result.Window.Object.GetInDescendants<ControlUIAccessoryWinLose>(hidden: true)!;
        Hud.OpenWinLoseDialog();
        Wait(0.1f);
        // An entry with nothing to show is hidden: the gold is 0, while 120 experience and 5 Soul
        // make the other two visible.
        Assert.Equal((false, true, true), (list.itemGold.IsShown, list.itemExp.IsShown, list.itemGem.IsShown));
        // The recipe was added with quantity 2 and takes two cells. The 14 pieces of one material
        // share a single cell, which shows their number.
        Assert.Equal((2, 1), (list.listActiveRecipes.Count, list.listActiveMaterials.Count));
        var material = list.listActiveMaterials.Peek();
        Assert.Equal((true, false), (list.listActiveRecipes.Peek().icon.HasStars, material.icon.HasStars));      // only recipes have a rarity
        // The badge follows the configured factor: above 1 it reads "x" and the factor, otherwise
        // it must be hidden, which the tuple below turns into an empty text. The count stays 14
        // either way, so the factor is not multiplied into it.
        int times = ObjectDataManager.Instance.premiumUserDatas[(int)TypePremiumUser.Luxury].multiplierLootMaterials;
        Assert.Equal((14, "14", times > 1 ? "x" + times : ""),
            (material.quantity, material.icon.Count, material.badge.Object.IsShown ? material.lbMultiplier.Text : ""));
        // A recipe is shown with the picture of what it makes, so the expected name is looked up
        // from recipe 5 through idAccessory.
        var makes = AccessoriesHelper.GetAccessoryData(AccessoriesHelper.GetRecipesData(5).idAccessory);
        Assert.Equal(makes.spriteName, list.listActiveRecipes.Peek().iconRecipe.Name);

        // Counted over the whole stage while the window is open. If the second opening made new
        // cells instead of taking the old ones, the number would grow.
        var cells = stage.FindAll<ItemAccessoryWinLose>().Count;
        Hud.CloseWinLoseDialog();
        Wait(0.3f);
        Hud.OpenWinLoseDialog();
        Wait(0.1f);
        Assert.Equal(cells, stage.FindAll<ItemAccessoryWinLose>().Count);
    }

    [Fact]
    public void Hero_gets_all_the_experience_that_the_result_shows()
    {
        float before = Hero.Level.ExpCurrent;
        // Ten gains of 1.6 make 16. Cutting each to 1 would give 10 and rounding each to 2 would
        // give 20, so the fractions must be kept between the calls.
        for (int i = 0; i < 10; i++) Match.AddExpToPlayer(1.6f, growExp: true);
        Assert.Equal((16, 16f), (Match.expEndGame, Hero.Level.ExpCurrent - before));
    }

    [Fact]
    public void Result_shows_the_experience_with_the_booster()
    {
        // The factor is set before the scene is loaded again, so that the new match starts with
        // it.
        DataSceneManager.Instance.ratioExp = 3;
        var load = stage.Scenes.Load(nameof(NameScene.gameplayPVEMode))!;
        Until(() => load.IsDone, 30);
        Match.bonusEXP = 10;
        Hud.OpenWinLoseDialog();
        Wait(2);
        // Read only now, so that the difference holds just what SaveBonusPlayer pays: 10 * 3 = 30,
        // the same number as on the label.
        float before = Hero.Level.ExpCurrent;
        Match.SaveBonusPlayer();
        Assert.Equal(30, Hero.Level.ExpCurrent - before);
        Assert.Equal("+30", Result.Window.Object.GetInDescendants<ControlUIAccessoryWinLose>(hidden: true)!.itemExp.GetInDescendants<Engine.Label>()!.Text);
    }

    [Theory, InlineData(true), InlineData(false)]
    public void Last_clicks_or_keys_of_a_fight_do_not_reach_the_buttons_of_the_result(bool isWon)
    {
        Hud.SetValueWinLose(new DataWinLosePVE(isWon, 3, 40, 40));
        Hud.OpenWinLoseDialog();
        void Press()
        {
            // A victory is tested with the mouse and a defeat with the keyboard.
            if (isWon) stage.Service<Input>().ClickOn(Result.lbNextBack); else stage.Service<Input>().Tap(Key.Enter);
        }
        for (int i = 0; i < 8; i++)                        // until all stars are there
        {
            Press();
            Wait(0.1f);
        }
        // A button that leaves the match sets isLockChange. False means that none of the eight
        // presses, 0.1 seconds apart, has reached one.
        Assert.False(Match.isLockChange);
        // After this rest without any input the next press counts.
        Wait(0.6f);
        Press();
        Wait(0.1f);
        Assert.True(Match.isLockChange);
    }

    // ---- revival

    void Lose()
    {
        // Ends the match with a defeat and lets it run until canBackToMenu is set. By then the
        // offer of a revival is open, which the tests that call this rely on.
        Match.GameOver(isEnemy: false);
        Until(() => Match.canBackToMenu, 10);
    }

    /// <summary>When the time is over, the offer opens in the middle of the fight.</summary>
    [Fact]
    public void Click_that_belongs_to_the_fight_does_not_answer_the_offer_of_a_revival()
    {
        var offer = Hud.controlUIContinue;
        Hud.OpenContinue("{0}", byGem: true, byVideo: false, gem: 2);
        // Found by its place as the first child of the grid. Another child in front of it would
        // break this test.
        var decline = offer.grid.Object.Children[0].Get<Button>()!;
        // All four clicks go to the same offer. They come about 0.2, 0.65, 0.7 and 1.15 seconds
        // after it opened; only the last one, which follows a pause of 0.45 seconds, is accepted
        // and closes it. The third shows that declining is held back just like paying.
        foreach (var (button, pause, isOpen) in new[] { (offer.btnGem, 0.2f, true), (offer.btnGem, 0.4f, true), (decline, 0, true), (offer.btnGem, 0.4f, false) })
        {
            Wait(pause);
            stage.Service<Input>().ClickOn(button);
            Wait(0.05f);
            Assert.Equal(isOpen, offer.IsOpened);
        }
    }

    [Fact]
    public void Revival_names_its_price_and_the_back_key_declines_it()
    {
        Lose();
        var offer = Hud.controlUIContinue;
        Assert.True(offer.IsOpened);
        Assert.Contains(Match.GetValueRevive().ToString(), offer.notification.Text);
        // A brace would be left if the price had not been filled into the text.
        Assert.DoesNotContain("{", offer.notification.Text);
        Assert.False(offer.btnWatchVideo.Object.IsShown);
        Assert.False(Result.Window.IsOpen);
        for (int i = 0; i < 2; i++)
        {
            stage.Service<Input>().Tap(Key.Escape);        // the player wanted to pause the fight
            Wait(0.6f);
        }
        stage.Service<Input>().Tap(Key.Enter);             // the first key only sets the focus
        Wait(0.3f);
        Assert.True(offer.IsOpened);
        // About 1.5 seconds after Lose has returned, Escape counts: the offer gives way to the
        // result, and the match is not left yet.
        stage.Service<Input>().Tap(Key.Escape);
        Wait(0.3f);
        Assert.Equal((false, true, false), (offer.IsOpened, Result.Window.IsOpen, Match.isLockChange));
    }

    [Fact]
    public void Paid_revival_continues_the_match()
    {
        // Put into the wallet before the offer opens, so that btnGem can be paid.
        ResourcesUtil.Instance.AddResource(TypeResources.Resources, (int)TypeResourcesValue.Soul, 1000, save: false);
        long gold = ResourcesUtil.Instance.GetResourceGold();
        Match.AddValueResourcesCommon(TypeResourcesValue.Gold, 7);
        Lose();
        Hud.controlUIContinue.btnGem.Click();
        Wait(0.5f);
        // 7 gold were found before the defeat and 3 after the revival. The sum of 10 shows that
        // the first part is neither lost nor paid twice.
        Match.AddValueResourcesCommon(TypeResourcesValue.Gold, 3);
        Assert.Equal(gold + 10, Hud.lbGold.Value);
        // this message praises a win without damage
        Assert.DoesNotContain(HudText.Of("victory_1"), Enumerable.Range(0, 80).Select(_ => ControlUIWinLosePVP.WinMessage()));
        // lockMoveTouch is on while the fight accepts touches, and off behind the pause window.
        Assert.Equal((false, false, 1f, true), (Hud.controlUIContinue.IsOpened, Match.isFinishGame, Time.Scale, Hud.lockMoveTouch.IsOn));
    }

    [Theory, InlineData(Key.Left, "Let it dry"), InlineData(Key.Right, "Touch up")]
    public void Arrow_key_selects_the_button_of_the_revival_on_its_side(Key arrow, string button)
    {
        Lose();
        Wait(1);
        stage.Service<Input>().Tap(arrow);
        Wait(0.1f);
        // With exactMatch false, a class derived from Button is accepted too.
        Assert.Equal(button, Assert.IsType<Button>(stage.Service<WidgetInput>().Focus.Widget, exactMatch: false).Text);
    }

    // ---- keyboard

    [Theory]
    [InlineData("pause", "Carry on"), InlineData("defeat", "Try again"), InlineData("victory", "Next"), InlineData("improvements", "Improve"),
        InlineData("gift", "Watch")]
    public void First_arrow_key_selects_the_main_button(string window, string button)
    {
        Krelo.Quests.TutorialUiManager.Instance.isTurnOffTutorial = true;
        switch (window)
        {
            case "pause": Match.PauseGame(); break;
            case "improvements": Hud.OpenStronger(); break;
            case "gift": Hud.OpenBonus(Offer(1, 1, 1)); break;
            default:
                // Defeat and victory share this branch; the name of the window decides which of
                // them is shown.
                Hud.SetValueWinLose(new DataWinLosePVE(window == "victory", 3, 40, 40));
                Hud.OpenWinLoseDialog();
                break;
        }
        Wait(2);
        // Right is used for all windows, wherever the main button stands, because the first arrow
        // only sets the focus. In the offer of a revival the direction matters.
        stage.Service<Input>().Tap(Key.Right);
        Wait(0.1f);
        Assert.Equal(button, Assert.IsType<Button>(stage.Service<WidgetInput>().Focus.Widget, exactMatch: false).Text);
    }

    // ---- gifts

    static List<ItemRangeAndRate> Offer(float gold, float soul, float stamina) =>
    [
        new(new() { id = 0, valueRange = new(200, 100) }, gold), new(new() { id = 1, valueRange = new(50, 50) }, soul),
        new(new() { id = 3, valueRange = new(7, 8) }, stamina),
    ];

    [Fact]
    public void Gift_amounts_can_be_drawn_again_twice()
    {
        Hud.OpenBonus(Offer(0.5f, 0.8f, 1));
        var gift = Hud.controlUIBonus;
        // Each pass checks the amounts and then asks for new ones. Only two of the four requests
        // can count, and the surplus ones must not push the remainder below 0.
        for (int i = 0; i < 4; i++)
        {
            // Gold has the bounds 200 and 100 and must lie in 100 to 199: the lower bound is
            // included and the higher one is not, in whichever order they are given. So 7 and 8
            // can only give 7, and two equal bounds give 50.
            Assert.InRange(gift.items[0].value, 100, 199);
            Assert.Equal((50, 7), (gift.items[1].value, gift.items[2].value));
            gift.OnClickResetGift();
        }
        Assert.Equal((0, true), (gift.resetTimeRemain, gift.resetButton.IsDisabled));
        Assert.EndsWith("0/2", gift.resetButton.Text);
        var first = gift.items;
        Hud.OpenBonus(Offer(1, 1, 1));
        Assert.Same(first, gift.items);                    // the first offer stays
    }

    [Theory, InlineData(true), InlineData(false)]
    public void Level_up_popup_waits_for_windows_over_the_result(bool isGift)
    {
        Krelo.Quests.TutorialUiManager.Instance.isTurnOffTutorial = true;
        var hub = GameManager.Instance;
        hub.UpdateLevelPlayer(5, 0);
        // A level-up that is still to be shown is set up by hand. CheckLevelUp then asks for its
        // popup while the result is open.
        hub.currentDataPlayer!.bonusLevelUp = 1;
        Hud.OpenWinLoseDialog();
        hub.CheckLevelUp();
        if (isGift) Hud.OpenBonus(Offer(1, 1, 1)); else Hud.OpenStronger();
        Wait(2);
        Assert.True(PopupManager.Instance.IsAllPopupClose);
        // Closes the gift or the improvements, the window that has held the popup back.
        Hud.BackAtEnd();
        Until(() => !PopupManager.Instance.IsAllPopupClose, 1);
        Wait(0.25f);
        // The popup has been open for about 0.25 seconds. If this click counted, currentPopup
        // would no longer be BonusLevelUp below.
        stage.Service<Input>().ClickOn(stage.Find<BonusLevelUpView>()!.Ok);             // a click that was meant for the result
        Wait(0.5f);
        Assert.Equal(PopupType.BonusLevelUp, PopupManager.Instance.currentPopup);
    }

    [Theory]
    [InlineData(1, 0, 0, TypeResourcesValue.Gold, "Gold"), InlineData(0, 1, 0, TypeResourcesValue.Soul, "Cinnabar"),
        InlineData(0, 0, 1, TypeResourcesValue.Stamina, "Tea")]
    public void Ad_pays_one_of_the_gifts(float gold, float soul, float stamina, TypeResourcesValue which, string word)
    {
        GameManager.Instance.isTest = true;                // ads end at once
        var wallet = ResourcesUtil.Instance;
        // Reads the balance of the currency under test. Stamina is the last case, as the theory
        // uses only these three.
        long Have() =>
            which switch { TypeResourcesValue.Gold => wallet.GetResourceGold(), TypeResourcesValue.Soul => wallet.GetResourceSoul(),
                _ => wallet.GetResourceStamina() };
        long before = Have();
        Hud.OpenBonus(Offer(gold, soul, stamina));
        var gift = Hud.controlUIBonus;
        gift.OnClickWatchVideo();
        Wait(0.2f);
        Assert.Equal((false, true), (gift.showGift.Object.IsShown, gift.claimGift.Object.IsShown));
        // Compared with the growth of the wallet, since the amount of gold is drawn at random.
        Assert.Equal("+" + (Have() - before), gift.lbClaimFree.Text);
        // The texts are joined, so it doesn't matter which label holds the word.
        Assert.Contains(word, gift.claimGift.Object.GetAllInDescendants<Label>().Select(label => label.Text).Aggregate((a, b) => a + b));
        Assert.True(Match.isClaimGift);
    }

    [Fact]
    public void Watched_ad_pays_once_and_before_it_is_closed()
    {
        var wallet = ResourcesUtil.Instance;
        long gold = wallet.GetResourceGold();
        Hud.OpenBonus(Offer(1, 0, 0));
        Hud.controlUIBonus.OnClickWatchVideo();
        // isTest is not set in this test, so the ad stays open, and the gold must arrive while it
        // does.
        Until(() => wallet.GetResourceGold() > gold, 15);
        long paid = wallet.GetResourceGold();
        stage.Find<Krelo.Services.HouseAdView>()!.Thanks.Click();
        Until(() => Hud.controlUIBonus.claimGift.Object.IsShown, 2);
        // The wallet is read again after the ad was closed. A second payment at that moment would
        // make it differ from paid.
        Assert.Equal((paid, "+" + (paid - gold)), (wallet.GetResourceGold(), Hud.controlUIBonus.lbClaimFree.Text));
    }
}
