/*
 * Checks which advice a player gets after a defeat or before a stage, and which window its button
 * leads to. Each test first sets the hero's level, skills, equipment and gold, since the advice
 * depends on them, and then asks Advice.AfterDefeat for an entered match or Advice.BeforeStage for
 * a stage that needn't be entered. Texts are compared with HudText. The target of a button shows
 * only after Improve has been invoked, in SceneManager's eventChangeScene.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.MatchUi;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Skills;

namespace Krelo.Tests.MatchUi;

/// <summary>Advice after a defeat, and before a stage.</summary>
public class AdviceTests : MatchTestBase
{
    /// <summary>
    /// Takes away all gold and all souls before adding the wanted amount, so the result doesn't
    /// depend on the starting balance. Souls stay at zero, and thus can't pay for an improvement in
    /// place of gold.
    /// </summary>
    static void SetGold(int gold)
    {
        var wallet = ResourcesUtil.Instance;
        wallet.SubResource(TypeResources.Resources, (int)TypeResourcesValue.Gold, (int)wallet.GetResourceGold(), save: true);
        wallet.SubResource(TypeResources.Resources, (int)TypeResourcesValue.Soul, (int)wallet.GetResourceSoul(), save: true);
        wallet.AddResource([new(TypeResources.Resources, (int)TypeResourcesValue.Gold, gold)], save: true);
    }

    /// <param name="skills">1 if the hero has learnt his skills.</param>
    [Theory]
    [InlineData(4, 3, 0, 0, 5000, "can_learn", TypeEventScene.OpenUpgradeSkill)]
    [InlineData(4, 3, 3, 0, 0, "watch_them", TypeEventScene.None), InlineData(5, 0, 0, 1, 5000, "watch_them", TypeEventScene.None)]
    [InlineData(1, 3, 0, 1, 5000, "can_improve", TypeEventScene.OpenUpdateChar), InlineData(9, 13, 9, 1, 5000, "can_improve", TypeEventScene.OpenUpdateChar)]
    [InlineData(6, 3, 0, 1, 5000, "weaker_weapon", TypeEventScene.OpenUpdateChar)]
    public void Advice_after_a_defeat_leads_to_the_right_window(int stageNumber, int level, int gear, int skills, int gold, string key,
        TypeEventScene leads)
    {
        GameManager.Instance.UpdateLevelPlayer(level, 0);
        SkillTree.Instance.Build();
        // The first node is skipped and keeps the state that Build gave it; only the others are
        // switched.
        foreach (var node in SkillTree.Instance.ListSkillPlayer.Skip(1)) node.IsEquip = skills > 0;
        SetGold(gold);
        Enter(stageNumber, level, gear);
        var advice = Advice.AfterDefeat(Match);
        // Only the text before the first placeholder is compared, so numbers or names filled in
        // later don't matter.
        Assert.StartsWith(HudText.Of(key).Split('{')[0], advice.Text);
        // Advice without a button has no Improve, and then nothing is invoked. The rows with None
        // expect that no window is requested.
        advice.Improve?.Invoke();
        Assert.Equal(leads, SceneManager.Instance.eventChangeScene);
    }

    /// <summary>
    /// The same stage is lost on auto play twice: at level 12 the advice is to fight manually, at
    /// level 3 the weapon is still the first thing to improve.
    /// </summary>
    [Theory, InlineData(12, "fight_yourself"), InlineData(3, "weaker_weapon")]
    public void Defeat_on_auto_play_advises_to_play_manually_if_the_hero_is_strong_enough(int level, string key)
    {
        var hub = GameManager.Instance;
        hub.UpdateLevelPlayer(level, 0);
        SkillTree.Instance.Build();
        foreach (var node in SkillTree.Instance.ListSkillPlayer.Skip(1)) node.IsEquip = true;
        SetGold(5000);
        Enter(6, level);
        hub.isActivedAutoAttack = true;
        // Lets the controller take up the flag that was set after the match had started.
        Hero.autoController.CheckAutoPlayer();
        Match.GameOver(isEnemy: false);
        // The defeat has to run its course before revival can be declined, so the test waits up to
        // 10 seconds for it.
        Until(() => Match.canBackToMenu, 10);
        Match.NoRevive();
        Assert.StartsWith(HudText.Of(key).Split('{')[0], Advice.AfterDefeat(Match).Text);
        // The defeat has also switched auto play off. The second match therefore starts without
        // it, and the advice to play manually must not come again.
        Assert.False(hub.isActivedAutoAttack);
        Enter(6, level);
        Assert.NotEqual(HudText.Of("fight_yourself"), Advice.AfterDefeat(Match).Text);
    }

    [Fact]
    public void Advice_before_a_stage_matches_the_advice_after_a_defeat()
    {
        var hub = GameManager.Instance;
        hub.UpdateLevelPlayer(4, 0);
        SkillTree.Instance.Build();
        SkillTree.Instance.ListSkillPlayer[1].IsEquip = true;
        SetGold(5000);
        // Weapon and ring are raised to 4 while the armour keeps its level, which makes the armour
        // the weak piece that the expected text names.
        hub.currentDataPlayer!.itemWeapon.level = hub.currentDataPlayer.itemRing.level = 4;
        // The stage index counts from zero, so 5 here is the stage that Enter calls 6.
        var before = Advice.BeforeStage(TypeLevelMap.Normal, map: 0, stage: 5, _ => { })?.Text;
        Assert.Equal(HudText.Of("weaker_armour", 4), before);
        Enter(6, level: 4, 4);
        Match.dataHero.a = 0;
        Match.dataHero.v = 0;
        Assert.Equal(before, Advice.AfterDefeat(Match).Text);
        // With level 60, the same stage gives no advice at all, although armour and skills are
        // unchanged.
        hub.UpdateLevelPlayer(60, 0);
        Assert.Null(Advice.BeforeStage(TypeLevelMap.Normal, map: 0, stage: 5, _ => { }));
    }

    [Fact]
    public void Strong_hero_gets_no_advice_before_a_stage()
    {
        var hub = GameManager.Instance;
        SetGold(0);
        int asked = StagePower.Of(TypeLevelMap.Normal, map: 2, 0), told = 0;
        // The level rises until the hero has 1.5 times the power of the stage. If the stage has
        // 1000, advice may appear below 1250 and must be null from 1250 on; the loop ends once
        // 1500 is reached.
        for (int level = 10; hub.GetBattlePoint() < 1.5f * asked; level++)
        {
            hub.UpdateLevelPlayer(level, 0);
            var advice = Advice.BeforeStage(TypeLevelMap.Normal, map: 2, stage: 0, _ => { });
            if (hub.GetBattlePoint() >= 1.25f * asked) Assert.Null(advice);
            else if (advice != null) told++;
        }
        // Without this check the test would also pass if advice never appeared at any level.
        Assert.True(told > 0);
    }

    /// <summary>The advice names what the gold can still buy, like the red dot of the equipment window. Weapon, armour and ring have the same level.</summary>
    [Theory]
    [InlineData(3, 0, 5000, "weaker_weapon", true), InlineData(3, 0, 150, "weaker_amulet", true), InlineData(3, 0, 100, "weaker_weapon", false)]
    [InlineData(6, 4, 5000, "weaker_amulet", true)]
    public void Advice_names_the_amulet_if_nothing_else_can_be_paid(int others, int amulet, int gold, string key, bool leads)
    {
        // Prices decide between the rows: with the others at level 3 and the amulet at 0, 5000
        // gold names the weapon and 150 the amulet. With 100 the weapon is named again, but
        // without a button, as nothing can be paid.
        var hub = GameManager.Instance;
        hub.UpdateLevelPlayer(6, 0);
        SkillTree.Instance.Build();
        SkillTree.Instance.ListSkillPlayer[1].IsEquip = true;
        var gear = hub.currentDataPlayer!;
        gear.itemWeapon.level = others;
        gear.itemArmor.level = others;
        gear.itemRing.level = others;
        gear.itemVong.level = amulet;
        SetGold(gold);
        var advice = Advice.BeforeStage(TypeLevelMap.Normal, map: 0, stage: 8, _ => { })!;
        Assert.StartsWith(HudText.Of(key).Split('{')[0], advice.Text);
        // The button must exist exactly when some piece can be upgraded with gold, so the advice
        // and the equipment window can't contradict each other.
        Assert.Equal((leads, leads), (advice.Improve != null, Krelo.HeroRooms.EquipmentStat.All.Any(piece => piece.CanUpgradeWithGold)));
    }

    /// <summary>The first skill is learnt, and the next one has only a small effect.</summary>
    [Fact]
    public void Better_equipment_comes_before_a_skill_with_a_small_effect()
    {
        // The gold would be enough for either choice here, so the order of the advice is tested
        // and not the lack of money.
        GameManager.Instance.UpdateLevelPlayer(4, 0);
        SkillTree.Instance.Build();
        SkillTree.Instance.ListSkillPlayer[1].IsEquip = true;
        SetGold(5000);
        Enter(6, level: 4, 1);
        Assert.StartsWith(HudText.Of("weaker_weapon").Split('{')[0], Advice.AfterDefeat(Match).Text);
    }

    [Fact]
    public void Advice_never_names_the_skill_for_more_gold()
    {
        GameManager.Instance.UpdateLevelPlayer(40, 0);
        SkillTree.Instance.Build();
        // Leaves AddGoldDrop as the only skill not learnt. The next assertion confirms that it
        // really is next in the tree; otherwise the test would prove nothing.
        foreach (var node in SkillTree.Instance.ListSkillPlayer) node.IsEquip = node.SkillBase.TypeName != SkillTypeName.AddGoldDrop;
        Assert.Equal(SkillTypeName.AddGoldDrop, SkillTree.Instance.NextToLearn(_ => true)?.SkillBase.TypeName);
        SetGold(1_000_000);
        Enter(6, level: 40, 40);
        Assert.NotEqual(TypeEventScene.OpenUpgradeSkill, Leads(Advice.AfterDefeat(Match)));

        static TypeEventScene Leads(Advice advice)
        {
            advice.Improve?.Invoke();
            return SceneManager.Instance.eventChangeScene;
        }
    }

    [Theory]
    [InlineData(3, "earn_by_shortcut", "skip"), InlineData(0, "earn_again", "fight")]
    public void Player_without_gold_is_led_to_a_stage_that_pays_well(int shortcuts, string key, string deed)
    {
        // A completed stage is needed, since the expected text names stage 1-1 as the place to
        // earn gold.
        MapLevelManager.Instance.DoneLevelStateGame(TypeLevelMap.Normal, indexMap: 0, stageId: 0, star: 3, clearTime: 60, bestTime: 60, gold: 130, exp: 50);
        var wallet = ResourcesUtil.Instance;
        // Takes away all but the wanted number of shortcuts: of 10 owned, 10 - 3 = 7 are removed
        // and 3 remain. With 0 wanted, all go, and the button offers a fight in place of a skip.
        wallet.SubResource(TypeResources.Resources, (int)TypeResourcesValue.Skip,
            (int)wallet.GetCountItemByIdItem(TypeResources.Resources, (int)TypeResourcesValue.Skip) - shortcuts, save: true);
        SetGold(0);
        GameManager.Instance.UpdateLevelPlayer(3, 0);
        Enter(8, level: 3, 0);
        var advice = Advice.AfterDefeat(Match);
        Assert.Equal((HudText.Of(key, "1-1", $"{EasyGold.Find()!.Value.Gold}"), deed), (advice.Text, advice.ButtonKey));
        advice.Improve!();
        Assert.Equal(TypeEventScene.OpenEasyGold, SceneManager.Instance.eventChangeScene);
    }

    [Fact]
    public void Hero_whose_equipment_has_his_own_level_is_advised_to_gain_experience()
    {
        MapLevelManager.Instance.DoneLevelStateGame(TypeLevelMap.Normal, indexMap: 0, stageId: 0, star: 3, clearTime: 60, bestTime: 60, gold: 130, exp: 50);
        SkillTree.Instance.Build();
        // With all skills learnt and the equipment at the hero's own level, neither is left to
        // advise, so experience is what remains.
        foreach (var node in SkillTree.Instance.ListSkillPlayer) node.IsEquip = true;
        SetGold(1784);
        int level = GameManager.Instance.HeroLv.Lv;
        Enter(9, level, level);
        Assert.StartsWith(HudText.Of("grow_by_shortcut").Split('{')[0], Advice.AfterDefeat(Match).Text);
    }

    [Fact]
    public void Advice_in_survival_names_no_stage()
    {
        SetGold(0);
        // The survival data is stored before the scene loads, and ManagerModeBase.Instance is read
        // only after loading is done. The whole text is compared, so an added stage name would
        // fail the test.
        DataSceneManager.Instance.SaveDataTrickMode([], 1, 1, 0);
        DataSceneManager.Instance.dataPlayer = new() { l = 30 };
        var load = stage.Scenes.Load(nameof(NameScene.gameplayServivalMode))!;
        Until(() => load.IsDone, 30);
        Assert.Equal(HudText.Of("stronger_text"), Advice.AfterDefeat(ManagerModeBase.Instance!).Text);
    }
}
