/*
 * Tests purchases of skills and equipment in the hero windows, and the buttons they are made with.
 * The purchase tests enter the menu, give the hero money, and compare levels and balances with
 * those noted before. The click tests for price buttons need no hero: they put widgets on a bare
 * page and send pointer input, with RunFor setting the pause between clicks. The description tests
 * write known stats into the level rows and compare the text line by line.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.HeroRooms;
using Krelo.Skills;
using Krelo.Ui;

namespace Krelo.Tests.HeroRooms;

/// <summary>Learning skills and raising equipment.</summary>
public class SkillAndEquipmentTests : HeroWindowTest
{
    /// <summary>
    /// Looked up anew on each call, so it shows the state after the latest purchase.
    /// </summary>
    static SkillPlayer Node(int index) => SkillTree.Instance.ListSkillPlayer[index];

    [Fact]
    public void Skill_costs_its_price_and_choosing_a_branch_asks_for_confirmation_once()
    {
        Enter();
        Give(TypeResourcesValue.Gold, 100_000);
        Give(TypeResourcesValue.Soul, 100);
        var window = Window<ControlUISKillUpPlayer>(TypeWindowInMainMenu.Skill);
        // The coin is the number of a TypeResourcesValue: 0 pays in gold, 1 in souls.
        void Learn(int node, int coin = 0)
        {
            window.SetInfoSelectedSkill(node);
            window.CheckUpgradeSkill(coin);
        }

        var gold = Gold;
        var price = Tables.GetTier(1, level: 0).goldUpgrade;
        Learn(1);
        Assert.Equal((1, gold - price), (Node(1).Lv, Gold));
        Learn(3);
        // Skill 3 closes the branch of skill 2, so the question is found by that name. It must
        // list the skills that are lost with it and none that can still be reached.
        var question = stage.FindAll<Label>().First(label => label.Text.Contains(Node(2).SkillBase.Name)).Text;
        Assert.All([4, 6, 7, 10], lost => Assert.Contains(Node(lost).SkillBase.Name, question));
        Assert.All([5, 11, 12], reached => Assert.DoesNotContain(Node(reached).SkillBase.Name, question));
        No();
        // Declining must leave both the level and the gold as they were.
        Assert.Equal((0, gold - price), (Node(3).Lv, Gold));
        Learn(3);
        Yes();
        Assert.Equal((1, gold - price - Tables.GetTier(3, level: 0).goldUpgrade), (Node(3).Lv, Gold));
        Learn(2);                                          // that branch is closed now
        Assert.Equal(0, Node(2).Lv);
        long soul = Soul;
        Learn(5, coin: 1);
        Assert.Equal((1, soul - Tables.GetTier(5, level: 0).soulUpgrade), (Node(5).Lv, Soul));
        // Skill 5 lies on the chosen branch, and no further question may appear.
        Assert.False(Popups.IsNotificationOpening);
    }

    [Fact]
    public void Gold_buttons_never_overlap_cinnabar_buttons_of_the_other_window()
    {
        Enter();
        Window<ControlUIUpdateChar>(TypeWindowInMainMenu.Update);
        RunFor(0.6f);
        var gear = stage.Find<GearView>()!.Rows;
        // Stores the places as plain boxes, because this window is closed before the other one
        // opens.
        var (gold, cinnabar) = (gear.Select(row => Place(row.RaiseForGold)).ToList(), gear.Select(row => Place(row.RaiseForSoul)).ToList());
        PanelController.Instance!.CloseToNonePopup();
        Window<ControlUISKillUpPlayer>(TypeWindowInMainMenu.Skill);
        RunFor(0.6f);
        var skills = stage.Find<SkillTreeView>()!;
        // Only pairs of different currencies matter: a click aimed at a price in one window must
        // not hit the other currency in the same spot of the other window.
        Assert.All(gold, place => Assert.False(Meet(place, Place(skills.RaiseForSoul))));
        Assert.All(cinnabar, place => Assert.False(Meet(place, Place(skills.RaiseForGold))));

        // Converts the corner to world coordinates, since buttons of different windows have
        // different parents and their own areas can't be compared.
        static Box Place(Widget button)
        {
            var corner = button.Object.ToWorld(new(button.Area.X, button.Area.Y));
            return new(corner.X, corner.Y, button.Width, button.Height);
        }
        // Boxes that only touch don't meet: one that ends at x = 100 and one that starts there are
        // apart.
        static bool Meet(Box one, Box other) => one.X < other.Right && other.X < one.Right && one.Y < other.Bottom && other.Y < one.Bottom;
    }

    /// <summary>After the last affordable gold purchase the same button shows a price in souls. The second half of a double click must not pay it.</summary>
    [Fact]
    public void Double_click_never_pays_cinnabar_right_after_a_gold_price()
    {
        int bought = 0;
        var page = new SceneObject("page");
        page.Add<ScreenRoot>();
        var button = page.PutOnPage<PriceButton>("buy", new(100, 100, 200, 60));
        button.SetPrice(TypeResourcesValue.Gold, 100);
        // Does what the game does when the gold runs out: the first click changes the currency of
        // the button.
        button.Clicked += () =>
        {
            bought++;
            button.SetPrice(TypeResourcesValue.Soul, 10);
        };
        Press();
        // Comes 0.1 s after the first click, while the change of currency is still fresh, and must
        // not count.
        Press();
        Assert.Equal(1, bought);
        RunFor(0.6f);
        // After the pause both clicks count, because setting souls again is no change of currency:
        // 1 + 2 = 3.
        Press();
        Press();                                           // the price was in souls before, so the player means it
        Assert.Equal(3, bought);

        // Moves the pointer to the button, holds it for 0.05 s and releases it for as long, so
        // that updates see both states.
        void Press()
        {
            var input = stage.Service<Input>();
            input.MovePointer(button.Object.ToWorld(button.Area.Centre));
            input.PressPointer();
            RunFor(0.05f);
            input.PressPointer(false);
            RunFor(0.05f);
        }
    }

    /// <summary>After a victory, the level-up popup and lessons lie over the price of another match.</summary>
    [Fact]
    public void Double_click_on_a_cover_does_not_pay_the_price_below_it()
    {
        int paid = 0;
        var page = new SceneObject("page");
        page.Add<ScreenRoot>();
        var price = page.PutOnPage<PriceButton>("again", new(100, 100, 200, 60));
        price.SetPrice(TypeResourcesValue.Stamina, 4);
        price.KeepsFocus = true;
        price.Clicked += () => paid++;
        // Covers exactly the area of the price and is added later, so it receives the first click.
        var cover = page.PutOnPage<Button>("fine", new(100, 100, 200, 60));
        cover.Clicked += () => cover.Object.Hide();
        // The first click hides the cover. The other three follow at intervals of 0.15 s, land on
        // the uncovered price and must not pay.
        for (int i = 0; i < 4; i++) Press();
        Assert.Equal((false, 0), (cover.Object.IsShown, paid));
        // After this pause the price reacts normally, and two quick clicks on it pay twice.
        RunFor(0.6f);
        Press();
        Press();
        Assert.Equal(2, paid);

        void Press()
        {
            stage.Service<Input>().ClickOn(price);
            RunFor(0.15f);
        }
    }

    [Fact]
    public void Click_just_beside_a_price_does_not_block_the_next_ones()
    {
        int paid = 0;
        var page = new SceneObject("page");
        page.Add<ScreenRoot>();
        // Lies under the price and stays visible when clicked, unlike a cover that disappears.
        page.PutOnPage<Button>("sheet", new(0, 0, 600, 400));
        var price = page.PutOnPage<PriceButton>("again", new(100, 100, 200, 60));
        price.Clicked += () => paid++;
        // The price begins at x = 100, so 97 hits the sheet and 102 the price. Both clicks on the
        // price must pay, although they follow the miss after 0.15 and 0.3 s.
        foreach (float x in (ReadOnlySpan<float>)[97, 102, 102])
        {
            stage.Service<Input>().Click(new(x, 130));
            RunFor(0.15f);
        }
        Assert.Equal(2, paid);
    }

    [Fact]
    public void Only_the_last_learned_skill_can_be_reset_and_its_branch_reopens()
    {
        Enter();
        Give(TypeResourcesValue.Gold, 1_000_000);
        Give(TypeResourcesValue.Soul, 1_000);
        // Counts the branch question as already asked, so that skill 3 can be learned below
        // without an answer.
        stage.Service<Settings>().SetInt(UtilityGame.FirstBranchPoint, 1);
        var window = Window<ControlUISKillUpPlayer>(TypeWindowInMainMenu.Skill);
        foreach (int node in new[] { 1, 3, 3 })
        {
            window.SetInfoSelectedSkill(node);
            window.CheckUpgradeSkill(0);
        }
        // Skill 1 can't be reset while skill 3 is learned after it.
        Assert.Equal([false, true], new[] { 1, 3 }.Select(window.CanResetSkill));
        var (gold, soul) = (Gold, Soul);
        // Skill 3 has level 2, paid with the rows of levels 0 and 1. The price of a reset comes
        // from the row of its present level.
        int paid = Tables.GetTier(3, level: 0).goldUpgrade + Tables.GetTier(3, level: 1).goldUpgrade, price = Tables.GetTier(3, level: 2).resetPrice;
        window.ClickResetSkill();
        Yes();
        // A reset returns 80% of the gold, with the fraction cut off: 333 paid gives 266 back. Its
        // own price is in souls.
        Assert.Equal((gold + (int)(paid * 0.8f), soul - price), (Gold, Soul));
        // With skill 3 gone, the branch of skill 2 is open again and skill 1 has become the last
        // one learned.
        Assert.True(Node(3) is { Lv: 0, IsEquip: false } && Node(2).CheckIsActive() && window.CanResetSkill(1));
    }

    [Fact]
    public void Equipment_level_never_exceeds_the_hero_level()
    {
        Enter(level: 2);
        Give(TypeResourcesValue.Gold, 100_000);
        var window = Window<ControlUIUpdateChar>(TypeWindowInMainMenu.Update);
        var weapon = EquipmentStat.All[0];
        int attack = Hub.GetHeroStat()![StatType.PhysicalDamage];
        long gold = Gold;
        // The price of both possible steps, from level 0 to 1 and from 1 to 2. It is read before
        // buying, since PriceIn changes with the level.
        int price = weapon.PriceIn(TypeResourcesValue.Gold) + Tables.equipmentCollection.GetDataLevel(1)!.PriceGold;
        // Four clicks for a hero of level 2: the last two must neither raise the weapon nor cost
        // anything.
        for (int i = 0; i < 4; i++) window.OnClickUpgrade(EquipmentType.Weapon, TypeResourcesValue.Gold);
        Assert.Equal((2, 2, gold - price), (Hub.currentDataPlayer!.itemWeapon.level, Slots[0].LvWeapon, Gold));
        Assert.True(Hub.GetHeroStat()![StatType.PhysicalDamage] > attack);
        Assert.False(weapon.CanUpdate);
        // The weapon was held back only by the hero's level, so one more level allows the next
        // step.
        Hub.HeroLv.SetLevel(3);
        Assert.True(weapon.CanUpdate && weapon.CanUpgradeWithGold);
        Assert.Equal(0, Slots[0].LvArmor);                 // the preview of the next level must not be saved

        // Empties the purse, so that the next click fails for lack of gold and not because of the
        // level.
        Wallet.SubResource(TypeResources.Resources, 0, (int)Gold, save: true);
        window.OnClickUpgrade(EquipmentType.Weapon, TypeResourcesValue.Gold);
        Assert.Equal((2, 0L), (Slots[0].LvWeapon, Gold));
        // Asking for far too much ends at level 149, where a piece counts as finished and can't be
        // raised.
        window.SetLevel(500);
        Assert.All(EquipmentStat.All, piece => Assert.True(piece is { Level: 149, IsFinished: true, CanUpdate: false }));
    }

    /// <summary>
    /// A skill, the stats of its next level, and the lines expected for them. The same field can
    /// read differently: an AttackPer of 0.1 is "+10%" for Health, 0.5 is a plain number per tick
    /// for WindSpirit, and 0.3 becomes 130% of a shot for UltraTechnology. The test replaces {wind}
    /// and {beam} with durations from the game's data.
    /// </summary>
    public static TheoryData<SkillTypeName, DataSkillLevel, string[]> Rows => new()
    {
        { SkillTypeName.Health, new() { Attack = 20, AttackPer = 0.1f }, ["Attack +20", "Attack +10%"] },
        { SkillTypeName.WindSpirit, new() { AttackPer = 0.5f, timeCoolDown = 12 }, ["Damage 0.5 a tick", "Lasts {wind} s", "Ready again in 12 s"] },
        { SkillTypeName.CriticalRate, new() { enumPassive = 0.05f }, ["Critical chance +5%"] },
        { SkillTypeName.AddGoldDrop, new() { enumPassive = 0.05f }, ["Gold +0.05%"] },
        { SkillTypeName.AddGoldDrop, new() { enumPassivePer = 0.2f }, ["Gold +20%"] },
        { SkillTypeName.MagicDamage, new() { rateChange = 0.3f, enumPassivePer = 0.5f }, ["30% chance: a skill gains 50% of attack"] },
        { SkillTypeName.Desolator, new() { rateChange = 0.1f, enumPassivePer = 0.2f }, ["10% chance: 20% of a hit skips defence"] },
        { SkillTypeName.UltraTechnology, new() { AttackPer = 0.3f, timeCoolDown = 12 },
            ["Each beam hits with 130% of a shot", "Lasts {beam} s", "Ready again in 12 s"] },
        { SkillTypeName.SpikeArmor, new() { rateChange = 0.3f, enumPassivePer = 0.4f }, ["30% chance", "Damage 40%"] },
        { SkillTypeName.SwordQuake, new() { Attack = 7, duration = 3, timeCoolDown = 8.5f }, ["Damage 7", "Lasts 3 s", "Ready again in 8.5 s"] },
    };

    [Theory, MemberData(nameof(Rows))]
    public void Skill_description_lists_the_stats_of_the_next_level(SkillTypeName type, DataSkillLevel row, string[] lines)
    {
        Localize.CurrentLanguage = LanguageType.English;
        Enter();
        int index = -1;
        // Tries one hero after another until one has the skill. The search also selects that hero,
        // because the index is only valid in his list of skills.
        for (int hero = 0; index < 0; hero++) index = Tables.GetSkillsConnection(Hub.selectedHeroId = hero).listSkills.FindIndex(node => node.typeName == type);
        var node = new SkillPlayer(index);
        // A new node has level 0, so the description reads row 1 as the next level.
        node.SkillBase.DataLevel[1] = row;
        string wind = Tables.statsSkillWindSpirit.duration.ToString(), beam = (node.SkillBase as SkillActive)?.Time.ToString() ?? "";
        // The first line is no stat and is left out of the comparison.
        Assert.Equal(lines.Select(line => line.Replace("{wind}", wind).Replace("{beam}", beam)), node.GetDescription().Split('\n')[1..]);
        node.IsLock = true;
        // A locked skill keeps only its first line and shows no stats.
        Assert.Single(node.GetDescription().Split('\n'));
    }

    [Fact]
    public void Description_of_a_learned_skill_lists_its_stats_and_their_next_change()
    {
        Localize.CurrentLanguage = LanguageType.English;
        Enter();
        SkillTree.Instance.Build();
        var node = SkillTree.Instance.ListSkillPlayer.First(node => node.SkillBase.TypeName == SkillTypeName.SwordQuake);
        // Rows are indexed by level: with level 1 learned, row 1 holds the present stats and row 2
        // the next ones.
        var rows = node.SkillBase.DataLevel;
        (rows[1], rows[2]) = (new() { Attack = 7, duration = 3, timeCoolDown = 8.5f }, new() { Attack = 9, duration = 3, timeCoolDown = 8 });
        rows[UtilityGame.MAX_SKILL_LEVEL] = new() { Attack = 40, timeCoolDown = 5 };
        node.Level.SetLevel(1);
        // Stats that change show both values with an arrow. The duration is 3 in both rows and
        // appears once.
        Assert.Equal(["Damage 7 → 9", "Lasts 3 s", "Ready again in 8.5 → 8 s"], node.GetDescription().Split('\n')[1..]);
        node.Level.SetLevel(UtilityGame.MAX_SKILL_LEVEL);
        // The highest level has no next row to compare with, so there are no arrows. Its row sets
        // no duration, and that line disappears.
        Assert.Equal(["Damage 40", "Ready again in 5 s"], node.GetDescription().Split('\n')[1..]);
    }

    [Theory]
    [InlineData(EquipmentType.Weapon, TypeResourcesValue.Gold), InlineData(EquipmentType.Weapon, TypeResourcesValue.Soul)]
    [InlineData(EquipmentType.Armor, TypeResourcesValue.Soul), InlineData(EquipmentType.Ring, TypeResourcesValue.Gold)]
    [InlineData(EquipmentType.Amulet, TypeResourcesValue.Soul)]
    public void Upgrade_is_paid_in_the_chosen_currency(EquipmentType type, TypeResourcesValue coin)
    {
        Enter();
        Give(TypeResourcesValue.Gold, 100_000);
        Give(TypeResourcesValue.Soul, 1000);
        var window = Window<ControlUIUpdateChar>(TypeWindowInMainMenu.Update);
        // The distance from the weapon is the index in the list of equipment. The price is read
        // before the click, which raises the level and with it the price.
        int price = EquipmentStat.All[type - EquipmentType.Weapon].PriceIn(coin);
        var (gold, soul) = (Gold, Soul);
        window.OnClickUpgrade(type, coin);
        // Some of these purchases may ask first; the test accepts both ways.
        if (Popups.IsNotificationOpening) Yes();
        // Only the chosen currency may shrink, and the other must stay exactly the same.
        Assert.Equal(coin == TypeResourcesValue.Gold ? (gold - price, soul) : (gold, soul - price), (Gold, Soul));
        // The raised piece is expected at level 1 and the others at 0, which also catches a click
        // that raises the wrong piece.
        int At(EquipmentType piece) => piece == type ? 1 : 0;
        var slot = Slots[0];
        var own = Hub.currentDataPlayer!;
        var expected = (At(EquipmentType.Weapon), At(EquipmentType.Armor), At(EquipmentType.Ring), At(EquipmentType.Amulet));
        Assert.Equal(expected, (slot.LvWeapon, slot.LvArmor, slot.LvRing, slot.LvVong));
        // The hero's own record must agree with his entry in the list of heroes. The amulet is
        // stored as Vong in both.
        Assert.Equal(expected, (own.itemWeapon.level, own.itemArmor.level, own.itemRing.level, own.itemVong.level));
    }
}
