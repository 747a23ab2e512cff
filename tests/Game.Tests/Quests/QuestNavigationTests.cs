/*
 * Opens the quest window of a player with a chosen number of won stages and checks where its lines
 * and tab markers lead. EnterList builds the player, enters the menu, overwrites the hunted
 * enemies and only then opens the list; Line then finds a quest by its enemy's name. The tests
 * click or inspect real controls and let stage time pass so that windows can follow.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Gallery;
using Krelo.Menu;
using Krelo.Profile;
using Krelo.Quests;
using Krelo.Ui;
using static Krelo.Ui.TypeWindowInMainMenu;

namespace Krelo.Tests.Quests;

/// <summary>The quest list leads to the stages of the required enemies.</summary>
public sealed class QuestNavigationTests : IDisposable
{
    /// <summary>
    /// Enemy ids. Nobody must occur in no stage, since the last test expects no stage for it.
    /// </summary>
    const int Goat = 1, Hen = 3, Guard = 4, Nobody = 999;

    readonly Stage stage = new(new() { Seed = 1, Calendar = () => new(2026, 5, 1, 12, 0, 0) });

    public void Dispose() => stage.Dispose();

    static PanelController Menu => PanelController.Instance!;

    /// <summary>
    /// The player needs at least as many hunting quests as there are ids in hunted, or the index
    /// runs out of range.
    /// </summary>
    void EnterList(int won, params int[] hunted)
    {
        Menus.CreatePlayer(won);
        TutorialUiManager.Instance.isTurnOffTutorial = true;
        Menus.Enter();
        stage.RunFor(1.5f);
        var tables = ObjectDataManager.Instance.questData;
        var states = GameManager.Instance.dataAccount.questData.allQuestState.FindAll(state => tables.GetQuestById(state.id)!.type == QuestType.KillMonster);
        // The progress is reset with the target, since it was counted for the previous enemy.
        for (int i = 0; i < hunted.Length; i++) { states[i].target = hunted[i]; states[i].value = 0; }
        Menu.OpenPopupAndKeepParent(DailyQuestAchievement);
        Menu.GetPanelControl<PanelQuestAchievement>(DailyQuestAchievement)!.OpenQuest();
        stage.RunFor(0.6f);
    }

    QuestLine Line(int enemy)
    {
        var name = ObjectDataManager.Instance.GetEnemyNameById(enemy);
        // The match is by contained text, so an enemy's name must not be part of another line that
        // comes earlier.
        return stage.Find<DailyQuestView>()!.Lines.First(line => line.Object.GetAllInDescendants<Label>().Any(label => label.Text.Contains(name)));
    }

    [Fact]
    public void Quest_button_opens_a_stage_with_the_enemy_and_leads_back()
    {
        EnterList(8, Goat, Hen);
        Line(Hen).OpenStage.Click();
        stage.RunFor(1);
        var sheet = Menu.GetPanelControl<ControlRequestMap>(MapRequest)!;
        Assert.Equal((MapRequest, 0), (Menu.currentWindow, sheet.indexMap));
        Assert.Contains(Hen, Krelo.Modes.MapLevelManager.Instance.GetDataStageRaw(0, sheet.stageId).listEnemyId.Keys);
        for (int i = 0; i < 2; i++)
        {
            stage.Service<Input>().Tap(Key.Escape);
            stage.RunFor(0.8f);
        }
        Assert.Equal(DailyQuestAchievement, Menu.currentWindow);
    }

    [Fact]
    public void Tab_is_marked_until_its_rewards_are_claimed()
    {
        EnterList(8);
        var deeds = stage.FindAll<RedDot>().Single(dot => dot.Object.GetInAncestors<Pressable>()!.Object.Name == "tab_deeds");
        Assert.NotEqual(0, deeds.Count);
        var manager = AchievementManager.Instance;
        // Claiming changes the list, so it is queried again for each reward instead of being
        // walked once.
        while (manager.GetListAchievementCurrent().Find(row => row.IsCanReward) is { } row)
            manager.ClaimAchievement(row.id);
        Assert.Equal(0, deeds.Count);
    }

    [Fact]
    public void Locked_stage_of_an_enemy_names_its_unlock_condition()
    {
        EnterList(2, Goat, Guard);
        // After two won stages the goat's stage is open and gives no reason, while the guard's
        // still waits for stage index 7 of the first land.
        Assert.Equal((null, UtilityGame.UnlockCondition(0, stage: 7)), (Line(Goat).OpenStage.DisabledReason, Line(Guard).OpenStage.DisabledReason));
        Assert.True(Line(Guard).OpenStage.IsDisabled);
        Assert.Null(EnemyStage.Of(Nobody));
    }
}
