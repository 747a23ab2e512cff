/*
 * Follows single tutorials in the main menu and checks that the player ends up with what they
 * teach, such as an upgraded weapon or a crafted accessory. The constructor builds a stage with an
 * advanced, rich hero, so that features are unlocked and popups stay away. The table of lessons
 * then supplies, for each tutorial, a preparation, a window to open and a condition for success.
 * The tests mark the other tutorials as complete, load the menu and click wherever the overlay
 * points until the condition holds or time runs out.
 */
using Krelo.Boot;
using Krelo.Charms;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Menu;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Quests;
using Krelo.Ui;

namespace Krelo.Tests.Quests;

/// <summary>Following a tutorial must have the effect that it teaches.</summary>
public class LessonActionTests : IDisposable
{
    /// <summary>Fake server time that is always available.</summary>
    sealed class FakeServerTime : ServerTimeService
    {
        /// <summary>
        /// Answers at once, within the call, and with the same moment each time, so nothing in a
        /// test depends on the network or the real clock.
        /// </summary>
        protected override void GetTime(Action<string> answer) => answer(UtilityGame.ConvertTimeToString(new(2026, 5, 1)));
    }

    readonly Stage stage = new(new() { Seed = 1 });

    /// <summary>
    /// The order matters: the parts are registered before any manager is used, and a hero is
    /// created and selected before his level, gold and progress can be set.
    /// </summary>
    public LessonActionTests()
    {
        GameParts.Register(stage);
        stage.Provide<ServerTimeService>(new FakeServerTime());
        Hub.LoadPlayerCreated();
        Hub.CreateHero(0, "Anna");
        Hub.SelectPlayerStartGame(0);
        Hub.isFirstGame = false;
        stage.Service<Settings>().SetInt("newVersion" + UtilityGame.GetVersion(), 1);      // hide the news of this version
        for (int number = 0; number < 14; number++) MapLevelManager.Instance.WinStage(0, number);
        foreach (var row in ObjectDataManager.Instance.generalGameData.listDataUnlock)
            stage.Service<Settings>().SetInt(UnlockButtonControl.KeyLocalSave + row.id, UtilityGame.TRUE);     // already shown
        Hub.UpdateLevelPlayer(12, 0);
        Hub.currentDataPlayer!.bonusLevelUp = 13;           // suppresses the level-up popup
        GameCounter.Instance.allTimeCounterData.sawEnemies = [.. Enumerable.Range(0, 9)];
        Wallet.AddResource([new(TypeResources.Resources, (int)TypeResourcesValue.Gold, 1_000_000)], save: true);
    }

    public void Dispose() => stage.Dispose();

    static GameManager Hub => GameManager.Instance;
    static ResourcesUtil Wallet => ResourcesUtil.Instance;
    static DataPlayer Hero => Hub.currentDataPlayer!;
    static TypeWindowInMainMenu Window => PanelController.Instance!.currentWindow;
    static int Owned => Wallet.GetResourceAccessory().Count;

    static int SkipCount => (int)Wallet.GetCountItemByIdItem(TypeResources.Resources, (int)TypeResourcesValue.Skip);
    /// <summary>
    /// Set by the preparation of the skip lesson and compared by its final condition. It is static
    /// because the lambdas in the static table can't reach an instance.
    /// </summary>
    static int skips;

    static void Give(TypeResources kind, int id, int count) => Wallet.AddResource([new(kind, id, count)], save: true);

    /// <summary>
    /// Gives one recipe and the amount of each material that it requires, so that one accessory can
    /// be crafted and Owned rises from 0 to 1.
    /// </summary>
    static void GivePattern()
    {
        Give(TypeResources.Recipes, 0, 1);
        foreach (var need in AccessoriesHelper.GetRecipesData(0).materialsRequired) Give(TypeResources.Materials, need.idMat, need.count);
    }

    /// <summary>For each tutorial: preparation, window and tab to open, and the expected effect.</summary>
    static readonly Dictionary<string, (Action Before, TypeWindowInMainMenu Opens, int Page, Func<bool> After)> lessons = new()
    {
        ["Tutorial Daily Quest"] = (() => QuestManager.Instance.AddValueToQuest(QuestType.UpgardeItem, 100, 0), 0, 0,
            () => Hub.dataAccount.questData.allQuestState.Exists(quest => quest.wasClaim)),
        ["Tutorial Achievement"] = (() => AchievementManager.Instance.StartLoad(), 0, 0, () => Hub.dataAccount.achievementData.achievementClaimed.Count > 0),
        ["Tutorial Upgrade Item"] = (() => { }, 0, 0, () => Hero.itemWeapon.level > 0),
        ["Tutorial Upgrade Skill"] = (() => { }, 0, 0, () => Hero.skillData.Exists(skill => skill.level > 0)),
        ["Tutorial Accessory"] = (() => { }, 0, 0, () => Window == TypeWindowInMainMenu.Accessories),
        ["Tutorial Collection"] = (() => { }, 0, 0, () => Window == TypeWindowInMainMenu.Collection),
        ["Tutorial Play Survival"] = (() => { }, TypeWindowInMainMenu.Mode, 0, () => Window == TypeWindowInMainMenu.Survival),
        ["Tutorial Skip Battle"] = (() => skips = SkipCount, TypeWindowInMainMenu.MapSelect, 0, () => SkipCount < skips),
        ["Tutorial Accessory Craft"] = (GivePattern, TypeWindowInMainMenu.Accessories, 2, () => Owned == 1),
        ["Tutorial Accessory Equip"] = (() => Give(TypeResources.Accessory, 0, 1), TypeWindowInMainMenu.Accessories, 0,
            () => Hub.GetCurrDataPlayerCreated().IdAccessory.Exists(id => id >= 0)),
        ["Tutorial Accessory Combine"] = (() => { Give(TypeResources.Accessory, 1, 1); Give(TypeResources.Accessory, 0, 2); },
            TypeWindowInMainMenu.Accessories, 1, () => Owned == 2),
    };

    /// <summary>
    /// Only the names are passed to the theory, and the test looks up the delegates itself. A new
    /// entry in the table thus becomes a new case.
    /// </summary>
    public static TheoryData<string> Names => [.. lessons.Keys];

    [Theory, MemberData(nameof(Names))]
    public void Following_a_tutorial_has_the_taught_effect(string name)
    {
        var teacher = TutorialUiManager.Instance;
        // These objects are dropped after the loop, so IsComplete has to take effect beyond them.
        // It is set before the menu loads, or another tutorial could start first.
        foreach (var other in TutorialController.ReadAll(File.ReadAllText(Path.Combine(Folders.Content, "lessons", "lessons.txt"))).Values)
            other.IsComplete = other.Name != name;
        // The preparation runs before the menu loads, so the tutorial finds its conditions met.
        // For combining, for example, it gives three accessories, and success means that two are
        // left.
        var (before, opens, page, after) = lessons[name];
        before();
        stage.Scenes.Load(nameof(NameScene.mainMenu));
        stage.RunFor(0.5f);
        if (opens != TypeWindowInMainMenu.None) PanelController.Instance!.OpenPopupAndKeepParent(opens);
        stage.RunFor(0.5f);
        // Only the map selection has this view. For the other lessons Find returns null and
        // nothing is clicked.
        stage.Find<LevelMapSelect>()?.ClickStart();
        if (page > 0) stage.Find<CharmsView>()!.Window.Tabs!.Chosen = page;
        var input = stage.Service<Input>();
        // Allows 40 simulated seconds in 80 rounds of half a second, and stops as soon as the
        // effect is there.
        for (float t = 0; t < 40 && !after(); t += 0.5f)
        {
            stage.RunFor(0.5f);
            var overlay = stage.Find<TutorialOverlayView>();
            // A step that ends anywhere is clicked near the left edge, away from its target. If no
            // step is shown, an open question is answered with yes, since some actions ask for
            // confirmation.
            if (teacher.ShownStep is { } step) input.Click(step.EndsAnywhere ? new(8, 300) : overlay!.TapPosition);
            else if (stage.Find<NotificationView>() is { IsActive: true } question) input.ClickOn(question.Yes[0]);
        }
        Assert.True(after(), $"He stands at {teacher.ShownStep?.textBoxContentKey}, in {Window}.");
    }

    [Fact]
    public void Two_tutorials_about_the_same_window_are_not_given_in_one_visit()
    {
        var teacher = TutorialUiManager.Instance;
        foreach (var other in TutorialController.ReadAll(File.ReadAllText(Path.Combine(Folders.Content, "lessons", "lessons.txt"))).Values)
            other.IsComplete = other.Name is not ("Tutorial Daily Quest" or "Tutorial Achievement");
        // Both tutorials now have something to claim, so either could start on this visit.
        AchievementManager.Instance.StartLoad();
        QuestManager.Instance.AddValueToQuest(QuestType.UpgardeItem, 100, 0);
        stage.Scenes.Load(nameof(NameScene.mainMenu));
        // Follows the first tutorial just until a quest is claimed. The achievements, which share
        // its window, must then stay unexplained, even after that window is closed.
        for (float t = 0; t < 20 && !Hub.dataAccount.questData.allQuestState.Exists(quest => quest.wasClaim); t += 0.5f)
        {
            stage.RunFor(0.5f);
            if (teacher.ShownStep != null) stage.Service<Input>().Click(stage.Find<TutorialOverlayView>()!.TapPosition);
        }
        stage.RunFor(2);
        PanelController.Instance!.CloseToNonePopup();
        stage.RunFor(4);
        Assert.Null(teacher.ShownStep);
        // Loading the scene again counts as a new visit, and now the tutorial that was held back
        // gets its turn.
        stage.Scenes.Load(nameof(NameScene.mainMenu));
        stage.RunFor(4);
        Assert.Equal("tut_deed_1", teacher.ShownStep?.textBoxContentKey);
    }
}
