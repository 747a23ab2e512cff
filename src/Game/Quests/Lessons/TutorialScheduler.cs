using Krelo.Data;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Quests;

/// <summary>Starts tutorials. Checks periodically whether one is due: its screen is open, its condition is met, and the player doesn't know it yet.</summary>
sealed class TutorialScheduler : Component
{
    const float CheckInterval = 0.3f;
    const int ExperiencedLevel = 20, CharmLessonsMaxLevel = 19, FirstCharmMaxLevel = 30, EnemiesToMeet = 8;
    const string MainMenu = "mainMenu", Skills = "Tutorial Upgrade Skill", Gear = "Tutorial Upgrade Item";

    /// <param name="Where">A scene or a window of the main menu. The main menu without a window is the scene "mainMenu".</param>
    /// <param name="IsDue">Whether the player needs the tutorial now.</param>
    /// <param name="IsKnown">Whether the player has already done what it teaches.</param>
    sealed record Rule(string Lesson, string Where, Func<bool> IsDue, Func<bool> IsKnown)
    {
        /// <summary>The tutorial is repeated until <see cref="IsKnown"/> is met, because following it doesn't guarantee success.</summary>
        public bool Repeats { get; init; }
        /// <summary>Index of the first step, if the tutorial starts in this place.</summary>
        public int From { get; init; }
    }

    Dictionary<string, TutorialController>? lessons;
    float untilCheck = CheckInterval;

    bool isWaiting = true;
    /// <summary>Tutorial that was started during this visit to the main menu. Others there wait for the next visit.</summary>
    string? startedTutorial;
    /// <summary>The window that was open at the last check.</summary>
    TypeWindowInMainMenu lastWindow;

    /// <summary>A tutorial is due here, or the check for the current window is still pending.</summary>
    public bool IsWaiting => isWaiting || !TutorialUiManager.Instance.isTurnOffTutorial && lastWindow != OpenWindow;

    static GameManager Hub => GameManager.Instance;
    static DataPlayer? Hero => Hub.currentDataPlayer;
    static int Level => Hub.HeroLv.Lv;
    static ResourcesUtil Wallet => ResourcesUtil.Instance;
    static List<ItemDistinc> Charms => Wallet.GetResourceAccessory();
    static bool WearsCharm => Hub.GetCurrDataPlayerCreated().IdAccessory.Exists(id => id >= 0);
    static bool IsLearningCharms => Level is >= 2 and <= CharmLessonsMaxLevel;
    static AllTimeCounterData Counters => Hub.dataAccount.achievementData.allTimeCounterData;
    static bool IsFighting => ManagerModeBase.Instance is { isFinishGame: false };
    static bool HasWon => MapLevelManager.Instance.IsCompletedStage(TypeLevelMap.Normal, 0, 0);
    /// <summary>The first game ever, or one whose first tutorial was interrupted by closing the game.</summary>
    static bool IsNew => Hub.isFirstGame || Stage.Current.Service<Settings>().Has(UtilityGame.FirstTime);

    static bool KnowsSkill() => Level > ExperiencedLevel || Hero?.skillData.Exists(skill => skill.level >= 1) == true;

    static bool HasBetterGear() =>
        Level > ExperiencedLevel || Hero is { } hero && hero.itemWeapon.level + hero.itemArmor.level + hero.itemRing.level + hero.itemVong.level > 0;

    /// <summary>A newly unlocked feature is being shown in the main menu.</summary>
    static bool HasNews => PanelController.Instance is { HasNews: true };
    /// <summary>The open shop page has two shelves, as the tutorial describes it.</summary>
    static bool HasTwoBoards => LessonPlace.Find("ware3") != null;

    static readonly Rule[] rules =
    [
        new("Tutorial First Game Gameplay", "gameplayHeroTryingMode", () => IsFighting && DataSceneManager.Instance.isTutorialTryHero, () => false),
        new("Tutorial First Game Gameplay", "gameplayPVEMode", () => IsFighting && IsNew, () => HasWon),
        new("Tutorial Select Character", "SelectCharacter", () => IsNew, () => Hub.dataPlayerCreated.listPlayerCreated.Count > 0),
        new("Tutorial Win Game", "gameplayPVEMode", () => !Hub.isTryingHero && !Hub.HasLevelBonus, () => Level > 2 || Counters.WinPVEBattleCount > 1),
        new("Tutorial Gift Bonus", "gameplayPVEMode", () => !Hub.isTryingHero, () => Level > 2),
        new("Tutorial First Game Main Menu", MainMenu, () => IsNew, () => Level > ExperiencedLevel || HasWon) { Repeats = true },
        new(Skills, MainMenu, () => LessonNeeds.Instance.CanLearnFirstSkill, KnowsSkill),
        new(Skills, nameof(TypeWindowInMainMenu.Skill), () => LessonNeeds.Instance.CanLearnFirstSkill, KnowsSkill) { From = 1 },
        new(Gear, MainMenu, () => Level >= 1 && LessonNeeds.Instance.CanUpdateEquipment, HasBetterGear),
        new("Tutorial Daily Quest", MainMenu, () => QuestManager.Instance.IsCanRewardDailyQuest,
            () => Hub.dataAccount.questData.allQuestState.Exists(quest => quest.wasClaim)),
        new("Tutorial Achievement", MainMenu, () => AchievementManager.Instance.IsCanReward && !QuestManager.Instance.IsCanRewardDailyQuest,
            () => Level > ExperiencedLevel || Hub.dataAccount.achievementData.achievementClaimed.Count > 0),
        new("Tutorial Click Ads", MainMenu, () => !HasNews && Hub.isNeedWatchAds && !Hub.cdGift && LessonNeeds.Instance.IsShortOfGold,
            () => GameCounter.Instance.dailyCounterData.WatchAdsCount > 0),
        new("Tutorial Accessory", MainMenu,
            () => ModeManager.Instance.CanUnlockAccessory && Level >= ModeManager.Instance.RequireLevelToUnlockAccessory && Level < FirstCharmMaxLevel,
            () => WearsCharm),
        new("Tutorial Collection", MainMenu, () => !HasNews && Counters.sawEnemies.Count >= EnemiesToMeet, () => false),
        new("Tutorial Play Survival", nameof(TypeWindowInMainMenu.Mode),
            () => ModeManager.Instance is { CanUnlockSurvivalMode: true, CanPlaySurvivalMode: true },
            () => Level > ExperiencedLevel || Hero?.isPlayedServival == true),
        new("Tutorial Power Up", nameof(TypeWindowInMainMenu.Survival), () => Counters.LosePVEBattleCount > 0,
            () => Level > ExperiencedLevel || Enumerable.Range(0, UtilityGame.listNamePowerUp.Count)
                .Any(kind => MapLevelManager.Instance.GetTotalPowerUp(kind) > 0)),
        new("Tutorial Shop", nameof(TypeWindowInMainMenu.Shop), () => PanelController.Instance!.originWindow == TypeWindowInMainMenu.None && HasTwoBoards,
            () => Level > ExperiencedLevel || Hub.dataPlayerCreated.accumulateSpendLocal > 0),
        new("Tutorial Skip Battle", nameof(TypeWindowInMainMenu.MapRequest), () =>
            MapLevelManager.Instance.GetMapStar(MapLevelManager.Instance.mapIdSelected, MapLevelManager.Instance.stageIdSelected, TypeLevelMap.Normal) >= 3,
            () => Wallet.GetCountItemByIdItem(TypeResources.Resources, (int)TypeResourcesValue.Skip) != ObjectDataManager.Instance.dataCreatePlayer.skip),
        new("Tutorial Accessory Craft", nameof(TypeWindowInMainMenu.Accessories), () => IsLearningCharms && Wallet.GetResourceRecipes().Count > 0, () => false),
        new("Tutorial Accessory Equip", nameof(TypeWindowInMainMenu.Accessories),
            () => IsLearningCharms && Charms.Count > 0 && LessonNeeds.Instance.CanWear && !WearsCharm, () => false),
        new("Tutorial Accessory Inventory", nameof(TypeWindowInMainMenu.Accessories), () => IsLearningCharms && Charms.Count > 0, () => false),
        new("Tutorial Accessory Combine", nameof(TypeWindowInMainMenu.Accessories),
            () => IsLearningCharms && Charms.TrueForAll(charm => charm.level < 1) && LessonNeeds.Instance.CanCombineCharms, () => false),
    ];

    protected override void OnCreate() => Stage.Scenes.Closing += Wait;
    protected override void OnDestroy() => Stage.Scenes.Closing -= Wait;

    void Wait(string scene)
    {
        isWaiting = true;
        startedTutorial = null;
    }

    public Dictionary<string, TutorialController> Lessons =>
        lessons ??= TutorialController.ReadAll(File.ReadAllText(Path.Combine(Stage.Options.Content, "lessons", "lessons.txt")));

    /// <summary>A new skill or upgrade should be explained in the main menu before the next match.</summary>
    public bool IsUpgradeTutorialDue => !TutorialUiManager.Instance.isTurnOffTutorial
        && Array.Exists(rules, rule =>
            rule.Lesson is Skills or Gear && rule.Where == MainMenu && !Lessons[rule.Lesson].IsComplete && !rule.IsKnown() && rule.IsDue());

    /// <summary>Whether a tutorial is complete once all of its steps were shown.</summary>
    public static bool HasLearned(TutorialController lesson) => !Array.Exists(rules, rule => rule.Repeats && rule.Lesson == lesson.Name && !rule.IsKnown());

    /// <summary>Uses real time, because the game is paused while the result of a match is shown.</summary>
    protected override void OnUpdate()
    {
        if ((untilCheck -= Time.RealDelta) > 0) return;
        untilCheck = CheckInterval;
        StartDueTutorial();
    }

    static TypeWindowInMainMenu OpenWindow => PanelController.Instance?.currentWindow ?? TypeWindowInMainMenu.None;

    static string Where
    {
        get
        {
            var scene = Stage.Current.Scenes.Current;
            return scene == nameof(NameScene.mainMenu) && PanelController.Instance is { currentWindow: not TypeWindowInMainMenu.None } menu
                ? menu.currentWindow.ToString()
                : scene;
        }
    }

    void StartDueTutorial()
    {
        var manager = TutorialUiManager.Instance;
        isWaiting = !manager.isTurnOffTutorial;
        lastWindow = OpenWindow;
        if (!isWaiting || Stage.Scenes.Current is "" or nameof(NameScene.loadingMenu) or nameof(NameScene.loadingScene))
            return;
        if (manager.playingTutorial != null || !PopupManager.Instance.IsAllPopupClose || PanelController.Instance is { OpensSoon: true })
            return;
        var where = Where;
        if (where == MainMenu && PanelController.Instance is { IsRevealingBuilding: true })
            return;
        foreach (var rule in rules)
        {
            if (rule.Where != where || Lessons[rule.Lesson] is not { IsComplete: false } lesson)
                continue;
            if (rule.IsKnown()) lesson.IsComplete = true;
            else if (where == MainMenu && startedTutorial != null && startedTutorial != rule.Lesson) continue;
            else if (rule.IsDue() && LessonPlace.Of(lesson.Points[rule.From]) != null)
            {
                manager.StartTutorial(lesson, rule.From);  // does nothing while tutorials are paused
                startedTutorial ??= rule.Lesson;
                return;
            }
        }
        isWaiting = false;
    }
}
