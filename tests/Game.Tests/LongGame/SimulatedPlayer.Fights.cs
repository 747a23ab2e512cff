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
    const float Dares = 0.75f, Daring = 0.25f, Easy = 1.2f;
    /// <summary>Factor by which the power must have grown before a lost stage is tried again.</summary>
    const float Stronger = 1.08f;

    readonly Dictionary<int, float> waitFor = [];
    readonly List<(float Share, bool IsWon)> attempts = [];

    static MapLevelManager Maps => MapLevelManager.Instance;
    static DataPlayer Hero => Hub.currentDataPlayer!;
    static long Tea => Owned(TypeResourcesValue.Stamina);

    /// <summary>The farthest stage of the campaign that was won, counted from 0, and the hours of play until then.</summary>
    public (int Stage, double Hours) Farthest { get; private set; } = (0, 1);
    /// <summary>All lands are completed and all heroes are unlocked.</summary>
    public bool HasSeenItAll { get; private set; }

    /// <summary>Plays a match. Returns false if there isn't enough stamina.</summary>
    bool PlaySomething() => treats.Count > 0 && mood.Next(3) == 0 && treats.Dequeue()() || PlayStage();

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
            && (power >= next.Power * (Dares + Daring * mood.NextSingle()) && power >= waitFor.GetValueOrDefault(Hub.selectedSlotId)
                || next is { Map: 0, Number: 0 }))
            return next;
        var open = (from map in Enumerable.Range(0, next.Map + 1)
                    from number in Enumerable.Range(0, UtilityGame.MAX_STAGE_IN_MAP)
                    from level in UtilityGame.listTypeMap
                    let place = new Place(level, map, number)
                    where place.Stars > 0 || level > TypeLevelMap.Normal && Maps.GetMapStar(map, number, level - 1) >= 3
                    where power >= place.Power * Easy
                    select place).ToList();
        if (open.Count == 0) return new(TypeLevelMap.Normal, 0, 0);
        var fresh = open.FindAll(place => place.Stars == 0);
        return (fresh.Count > 0 ? fresh : open).MaxBy(place => place.Power);
    }

    bool PlayStage()
    {
        var place = Choose();
        bool isNew = place.Stars == 0;
        if (Tea < place.Stage.stamina) return false;
        float share = (float)Hub.GetBattlePoint() / place.Power;
        SetOut(place);
        bool isWon = Fight();
        Assert.Equal(place.Name, new Place(DataSceneManager.Instance.typeLevelMap, DataSceneManager.Instance.mapId, DataSceneManager.Instance.stageId).Name);
        seen.Fights++;
        if (isWon) seen.Wins++;
        if (isNew) Diary.Tried(place.Name, isWon);
        if (place.Difficulty == TypeLevelMap.Normal) attempts.Add((share, isWon));
        if (!isWon && isNew) waitFor[Hub.selectedSlotId] = Hub.GetBattlePoint() * Stronger;
        if (isWon && isNew && place.Difficulty == TypeLevelMap.Normal)
            Farthest = (place.Map * UtilityGame.MAX_STAGE_IN_MAP + place.Number, Hours + stage.Clock.RealNow / 3600);
        HasSeenItAll = Missing == null && Maps.IsCompletedMap(TypeLevelMap.Normal, Maps.NumberMap - 1);
        return true;
    }

    void SetOut(Place place)
    {
        Ask(place);
        if (Menu.currentWindow != MapRequest) { GoHome(); Ask(place); }         // a tutorial has opened another window
        stage.Service<Input>().ClickOn(stage.Find<StageRequestView>()!.Fight);
        RunFor(0.3f);
        if (stage.Find<FullBagView>() is not { PlayAnyway.Object.IsShownInScene: true } bag) return;
        bag.PlayAnyway.Click();
        Diary.Did("**no room in the bag**");
    }

    /// <summary>Starts a match without finishing it, as if the game were closed in the middle.</summary>
    void BreakOff()
    {
        var place = Choose();
        if (Tea < place.Stage.stamina) return;
        SetOut(place);
        Until(() => Battle.Instance.GetPlayer() != null, "the fight");
        Battle.Instance.GetPlayer()!.autoController.SetAutoPlayer(true);
        RunFor(mood.Next(40));
    }

    /// <summary>Opens the sheet of a stage through the map.</summary>
    void Ask(Place place)
    {
        stage.Find<MainMenuView>()!.Onward.Click();
        RunFor(1);
        Attend();
        if (Menu.currentWindow == MapRequest)              // the button may open the sheet of another stage directly
        {
            stage.Service<Input>().Tap(Key.Escape);
            RunFor(0.5f);
        }
        var map = Menu.GetPanelControl<ControlMapLevel>(MapSelect)!;
        map.LoadMap(place.Map);
        RunFor(0.3f);
        stage.Service<Input>().ClickOn(map.itemLevel[place.Number].Seal);
        Until(() => Menu.currentWindow == MapRequest, $"the way into {place}");
        Menu.GetPanelControl<ControlRequestMap>(MapRequest)!.ClickLevelMap(place.Difficulty);
        RunFor(0.5f);
        Attend();
    }

    /// <summary>Sweeps the farthest stage with three stars.</summary>
    bool Sweep()
    {
        Maps.SetMapProcess();
        var known = (from map in Enumerable.Range(0, Maps.mapProcessing + 1) from number in Enumerable.Range(0,
            UtilityGame.MAX_STAGE_IN_MAP) select new Place(TypeLevelMap.Normal, map, number)).LastOrDefault(place =>
            place.Stars >= 3);
        if (known.Difficulty == TypeLevelMap.None || Owned(TypeResourcesValue.Skip) < 1 || Tea < known.Stage.stamina) return false;
        Ask(known);
        if (Menu.currentWindow != MapRequest) return true;
        Menu.GetPanelControl<ControlRequestMap>(MapRequest)!.SkipButtonOnClick();
        RunFor(0.5f);
        stage.Find<SweepView>()!.Once.Click();
        RunFor(1);
        Attend();
        Diary.Did("shortcut");
        GoHome();
        return true;
    }

    /// <summary>Share of wins by relative power, to check whether the displayed power predicts the result.</summary>
    public IEnumerable<string> Tries =>
        from attempt in attempts group attempt.IsWon by (int)(attempt.Share
            * 10) into row orderby row.Key select $"{row.Key * 10} % of the power: {row.Count(isWon => isWon)} of {row.Count()} won";

    // ---- matches

    /// <summary>Plays a match that was started, until the main menu is open again. Returns whether it was won.</summary>
    bool Fight(float longest = 1500)
    {
        Until(() => ManagerModeBase.Instance is { } begun && begun && Battle.Instance.GetPlayer() != null, "the fight");
        var match = ManagerModeBase.Instance!;
        if (match is ManagerPVPMode duel)
        {
            Until(() => duel.isStarted, "the duel");
            SecondMind.Wake(match.mController);
        }
        else match.mController.autoController.SetAutoPlayer(true);
        var lever = new SideFighter(stage);
        for (float t = 0; !match.canBackToMenu; t += Clock.Tick)
        {
            if (t > longest) Fail("the fight doesn't end");
            if (match is ManagerTrickMode { isFinishGame: false } && match.listEnemies.Count == 0) lever.Play();
            else if (match is ManagerTrickMode) stage.Service<Input>().ReleaseAll();
            Tick();
        }
        stage.Service<Input>().ReleaseAll();
        bool isWon = match.isWinGame;
        if (match is not (ManagerSurvivalMode or ManagerTrickMode)) Diary.Fought(isWon);
        GoBack();
        return isWon;
    }

    void GoBack()
    {
        for (int tries = 0; stage.Scenes.Current != nameof(NameScene.mainMenu); tries++)
        {
            if (tries > 30) Fail("there is no way out of the fight");
            RunFor(1);
            if (stage.Scenes.Current == nameof(NameScene.loadingScene) || !ManagerModeBase.Instance) continue;
            Attend();
            if (tries == 0 && mood.Next(5) == 0 && PressSign("film"))
            {
                RunFor(1);
                Press("offer/watch");
                Attend();
                stage.Service<Input>().Tap(Key.Enter);
                continue;
            }
            if (Press("let_it_dry") || PressSign("onward") || PressSign("back")) continue;
            stage.Service<Input>().Tap(Key.Enter);
        }
        Until(() => PanelController.Instance != null, "the street");
        RunFor(0.7f);
        Attend();
        if (Menu.currentWindow == MapRequest) Judge(Menu.GetPanelControl<ControlRequestMap>(MapRequest)!);
        GoHome();
    }

    /// <summary>Complains if the game recommends a stage that is much too hard, although easier ones are left.</summary>
    void Judge(ControlRequestMap offer)
    {
        var place = new Place(offer.typeMap, offer.indexMap, offer.stageId);
        if (place.Difficulty > TypeLevelMap.Normal && Hub.GetBattlePoint() < Dares * place.Power)
            Complain($"{Hero.Name} with {Hub.GetBattlePoint()} is led to {place.Name}, which asks for {place.Power}.");
    }
}
