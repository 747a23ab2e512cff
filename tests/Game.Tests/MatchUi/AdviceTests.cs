using Krelo.Core;
using Krelo.Data;
using Krelo.MatchUi;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Skills;

namespace Krelo.Tests;

/// <summary>What a beaten hero is told.</summary>
public class AdviceTests : MatchRoom
{
    static void Own(int gold)
    {
        var wallet = ResourcesUtil.Instance;
        wallet.SubResource(TypeResources.Resources, (int)TypeResourcesValue.Gold, (int)wallet.GetResourceGold(), true);
        wallet.SubResource(TypeResources.Resources, (int)TypeResourcesValue.Soul, (int)wallet.GetResourceSoul(), true);
        wallet.AddResource([new(TypeResources.Resources, (int)TypeResourcesValue.Gold, gold)], true);
    }

    /// <param name="skills">Those that he has learnt.</param>
    [Theory]
    [InlineData(4, 3, 0, 0, 5000, "can_learn", TypeEventScene.OpenUpgradeSkill)]
    [InlineData(4, 3, 3, 0, 0, "watch_them", TypeEventScene.None), InlineData(5, 0, 0, 1, 5000, "watch_them", TypeEventScene.None)]
    [InlineData(1, 3, 0, 1, 5000, "can_improve", TypeEventScene.OpenUpdateChar), InlineData(6, 3, 0, 1, 5000, "weaker_weapon", TypeEventScene.OpenUpdateChar)]
    public void Whoever_loses_is_told_what_would_help_and_led_there(int stageNumber, int level, int gear, int skills, int gold, string key, TypeEventScene leads)
    {
        GameManager.Instance.UpdateLevelPlayer(level, 0);
        SkillTree.Now.Build();
        foreach (var node in SkillTree.Now.ListSkillPlayer.Skip(1)) node.IsEquip = skills > 0;
        Own(gold);
        Enter(stageNumber, level, gear);
        var advice = Advice.For(Match);
        Assert.StartsWith(HudText.Of(key).Split('{')[0], advice.Text);
        advice.Improve?.Invoke();
        Assert.Equal(leads, SceneManager.Instance.eventChangeScene);
    }

    [Fact]
    public void In_the_night_nobody_speaks_of_a_stage()
    {
        Own(0);
        DataSceneManager.Instance.SaveDataTrickMode([], 1, 1, 0);
        DataSceneManager.Instance.dataPlayer = new() { l = 30 };
        var load = stage.Scenes.Load(nameof(NameScene.gameplayServivalMode))!;
        Until(() => load.IsDone, 30);
        Assert.Equal(HudText.Of("watch_them"), Advice.For(ManagerModeBase.Instance!).Text);
    }
}
