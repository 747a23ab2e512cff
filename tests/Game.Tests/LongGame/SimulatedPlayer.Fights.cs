using Krelo.Charms;
using Krelo.Combat;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Gallery;
using Krelo.Menu;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Ui;
using static Krelo.Ui.TypeWindowInMainMenu;

namespace Krelo.Tests.LongGame;

// The campaign: choosing stages and playing them. During a match the game's auto mode controls the hero.
sealed partial class SimulatedPlayer
{
    /// <summary>Shares of a stage's recommended power: minimum for a new stage, random addition to it, and minimum for repeating a stage.</summary>
    const float MinNewShare = 0.75f, RandomNewShare = 0.25f, MinOldShare = 1.2f;
    /// <summary>Factor by which the power must have grown before a lost stage is tried again.</summary>
    const float RetryGrowth = 1.08f;

    readonly Dictionary<int, float> retryPower = [];
    readonly List<(float Share, bool IsWon)> attempts = [];

    static MapLevelManager Maps => MapLevelManager.Instance;
    static DataPlayer Hero => Hub.currentDataPlayer!;
    static long Stamina => Owned(TypeResourcesValue.Stamina);

    /// <summary>The farthest stage of the campaign that was won, counted from 0, and the hours of play until then.</summary>
    public (int Stage, double Hours) Farthest { get; private set; } = (0, 1);
    /// <summary>All lands are completed and all heroes are unlocked.</summary>
    public bool HasFinished { get; private set; }

    /// <summary>Plays a match. Returns false if there isn't enough stamina.</summary>
    bool PlayMatch() => plannedModes.Count > 0 && random.Next(3) == 0 && plannedModes.Dequeue()() || PlayStage();

    // ---- campaign

    readonly record struct Place(TypeLevelMap Difficulty, int Map, int Number)
    {
        public int Power => StagePower.Of(Difficulty, Map, Number);
        public int Stars => Maps.GetMapStar(Map, Number, Difficulty);
        public string Name => $"{(Difficulty == TypeLevelMap.Normal ? "" : Difficulty + " ")}{Map + 1}-{Number + 1}";
        public MapLevel Stage => Maps.GetDataStageRaw(Map, Number);
    }

    /// <summary>The next stage if the hero is strong enough. Otherwise an easy one: preferably at a difficulty that hasn't been won yet, or else for its
    /// gold.</summary>
    Place Choose()
    {
        Maps.SetMapProcess();
        var next = new Place(TypeLevelMap.Normal, Maps.mapProcessing, Maps.stageProcessing);
        float power = Hub.GetBattlePoint();
        if (next.Stars == 0
            && (power >= next.Power * (MinNewShare + RandomNewShare * random.NextSingle()) && power >= retryPower.GetValueOrDefault(Hub.selectedSlotId)
                || next is { Map: 0, Number: 0 }))
            return next;
        var open = (from map in Enumerable.Range(0, next.Map + 1)
                    from number in Enumerable.Range(0, UtilityGame.MAX_STAGE_IN_MAP)
                    from level in UtilityGame.listTypeMap
                    let place = new Place(level, map, number)
                    where place.Stars > 0 || level > TypeLevelMap.Normal && Maps.GetMapStar(map, number, level - 1) >= 3
                    where power >= place.Power * MinOldShare
                    select place).ToList();
        if (open.Count == 0) return new(TypeLevelMap.Normal, 0, 0);
        var fresh = open.FindAll(place => place.Stars == 0);
        return (fresh.Count > 0 ? fresh : open).MaxBy(place => place.Power);
    }

    bool PlayStage()
    {
        var place = Choose();
        bool isNew = place.Stars == 0;
        if (Stamina < place.Stage.stamina) return false;
        float share = (float)Hub.GetBattlePoint() / place.Power;
        StartStage(place);
        bool isWon = Fight();
        Assert.Equal(place.Name, new Place(DataSceneManager.Instance.typeLevelMap, DataSceneManager.Instance.mapId, DataSceneManager.Instance.stageId).Name);
        seen.Fights++;
        if (isWon) seen.Wins++;
        if (isNew) Diary.AddAttempt(place.Name, isWon);
        if (place.Difficulty == TypeLevelMap.Normal) attempts.Add((share, isWon));
        if (!isWon && isNew) retryPower[Hub.selectedSlotId] = Hub.GetBattlePoint() * RetryGrowth;
        if (isWon && isNew && place.Difficulty == TypeLevelMap.Normal)
            Farthest = (place.Map * UtilityGame.MAX_STAGE_IN_MAP + place.Number, Hours + stage.Clock.RealNow / 3600);
        HasFinished = LockedHero == null && Maps.IsCompletedMap(TypeLevelMap.Normal, Maps.NumberMap - 1);
        return true;
    }

    void StartStage(Place place)
    {
        OpenStage(place);
        if (Menu.currentWindow != MapRequest) { GoHome(); OpenStage(place); }         // a tutorial has opened another window
        stage.Service<Input>().ClickOn(stage.Find<StageRequestView>()!.Fight);
        RunFor(0.3f);
        if (stage.Find<FullBagView>() is not { PlayAnyway.Object.IsShownInScene: true } bag)
            return;
        bag.PlayAnyway.Click();
        Diary.AddAction("**no room in the bag**");
    }

    /// <summary>Starts a match without finishing it, as if the game were closed in the middle.</summary>
    void AbandonMatch()
    {
        var place = Choose();
        if (Stamina < place.Stage.stamina) return;
        StartStage(place);
        Until(() => Battle.Instance.GetPlayer() != null, "the fight");
        Battle.Instance.GetPlayer()!.autoController.SetAutoPlayer(true);
        RunFor(random.Next(40));
    }

    /// <summary>Opens the sheet of a stage through the map.</summary>
    void OpenStage(Place place)
    {
        stage.Find<MainMenuView>()!.NextStage.Click();
        RunFor(1);
        HandlePopups();
        if (Menu.currentWindow == MapRequest)              // the button may open the sheet of another stage directly
        {
            stage.Service<Input>().Tap(Key.Escape);
            RunFor(0.5f);
        }
        var map = Menu.GetPanelControl<ControlMapLevel>(MapSelect)!;
        map.LoadMap(place.Map);
        RunFor(0.3f);
        stage.Service<Input>().ClickOn(map.itemLevel[place.Number].StageButton);
        Until(() => Menu.currentWindow == MapRequest, $"the way into {place}");
        Menu.GetPanelControl<ControlRequestMap>(MapRequest)!.ClickLevelMap(place.Difficulty);
        RunFor(0.5f);
        HandlePopups();
    }

    /// <summary>Sweeps the farthest stage with three stars.</summary>
    bool Sweep()
    {
        Maps.SetMapProcess();
        var known = (from map in Enumerable.Range(0, Maps.mapProcessing + 1) from number in Enumerable.Range(0,
            UtilityGame.MAX_STAGE_IN_MAP) select new Place(TypeLevelMap.Normal, map, number)).LastOrDefault(place =>
            place.Stars >= 3);
        if (known.Difficulty == TypeLevelMap.None || Owned(TypeResourcesValue.Skip) < 1 || Stamina < known.Stage.stamina)
            return false;
        OpenStage(known);
        if (Menu.currentWindow != MapRequest) return true;
        Menu.GetPanelControl<ControlRequestMap>(MapRequest)!.SkipButtonOnClick();
        RunFor(0.5f);
        stage.Find<SweepView>()!.Once.Click();
        RunFor(1);
        HandlePopups();
        Diary.AddAction("shortcut");
        GoHome();
        return true;
    }

    /// <summary>Share of wins by relative power, to check whether the displayed power predicts the result.</summary>
    public IEnumerable<string> WinsByPower =>
        from attempt in attempts group attempt.IsWon by (int)(attempt.Share
            * 10) into row orderby row.Key select $"{row.Key * 10} % of the power: {row.Count(isWon => isWon)} of {row.Count()} won";

    // ---- matches

    /// <summary>Plays a match that was started, until the main menu is open again. Returns whether it was won.</summary>
    bool Fight(float maxSeconds = 1500)
    {
        Until(() => ManagerModeBase.Instance is { } begun && begun && Battle.Instance.GetPlayer() != null, "the fight");
        var match = ManagerModeBase.Instance!;
        if (match is ManagerPVPMode duel)
        {
            Until(() => duel.isStarted, "the duel");
            DuelAutoPlay.EnableAI(match.mController);
        }
        else match.mController.autoController.SetAutoPlayer(true);
        var lever = new SideFighter(stage);
        for (float t = 0; !match.canBackToMenu; t += Clock.Tick)
        {
            if (t > maxSeconds) Fail("the fight doesn't end");
            if (match is ManagerTrickMode { isFinishGame: false } && match.listEnemies.Count == 0) lever.Play();
            else if (match is ManagerTrickMode) stage.Service<Input>().ReleaseAll();
            Tick();
        }
        stage.Service<Input>().ReleaseAll();
        bool isWon = match.isWinGame;
        if (match is not (ManagerSurvivalMode or ManagerTrickMode)) Diary.CountFight(isWon);
        ReturnToMenu();
        return isWon;
    }

    void ReturnToMenu()
    {
        for (int tries = 0; stage.Scenes.Current != nameof(NameScene.mainMenu); tries++)
        {
            if (tries > 30) Fail("there is no way out of the fight");
            RunFor(1);
            if (stage.Scenes.Current == nameof(NameScene.loadingScene) || !ManagerModeBase.Instance)
                continue;
            HandlePopups();
            if (tries == 0 && random.Next(5) == 0 && PressIcon("film"))
            {
                RunFor(1);
                Press("offer/watch");
                HandlePopups();
                stage.Service<Input>().Tap(Key.Enter);
                continue;
            }
            if (Press("let_it_dry") || PressIcon("onward") || PressIcon("back")) continue;
            stage.Service<Input>().Tap(Key.Enter);
        }
        Until(() => PanelController.Instance != null, "the street");
        RunFor(0.7f);
        HandlePopups();
        if (Menu.currentWindow == MapRequest) CheckRecommendation(Menu.GetPanelControl<ControlRequestMap>(MapRequest)!);
        GoHome();
    }

    /// <summary>Complains if the game recommends a stage that is much too hard, although easier ones are left.</summary>
    void CheckRecommendation(ControlRequestMap offer)
    {
        var place = new Place(offer.typeMap, offer.indexMap, offer.stageId);
        if (place.Difficulty > TypeLevelMap.Normal && Hub.GetBattlePoint() < MinNewShare * place.Power)
            AddProblem($"{Hero.Name} with {Hub.GetBattlePoint()} is led to {place.Name}, which asks for {place.Power}.");
    }
}
