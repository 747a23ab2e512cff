/*
 * Plays the game from start to third win without a human, by feeding simulated input to a running
 * stage. Play advances the stage one clock tick at a time, lets UpdateStep notice which tutorial
 * step is on screen, and then lets Act choose the input that fits it: a click, a key, a fight or
 * an idle key press. UpdateStep also checks that completed tutorials do not come back, and may
 * restart the game through Restart. The fields seen, lesson, secondsShown and idle carry the state
 * from one tick to the next, so UpdateStep has to run before Act.
 */
using Krelo.Boot;
using Krelo.Combat;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Gallery;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Quests;
using Krelo.Ui;

namespace Krelo.Tests.Quests;

/// <summary>Simulates a new player who follows the tutorials. Without a tutorial the player presses Enter on the focused widget, and returns to the main menu
/// after the third stage.</summary>
/// <param name="restartsAtSteps">Closes and restarts the game at every step that is shown for the first time.</param>
/// <param name="startTime">Start time of the game's clock; null for the real time.</param>
sealed class TutorialFollower(string folder, bool restartsAtSteps, DateTime? startTime = null) : IDisposable
{
    const float ReadSeconds = 0.6f, ListenSeconds = 1.2f, IdleSeconds = 3, StagesToWin = 3;

    readonly HashSet<string> done = [];
    Stage stage = Begin(folder, startTime);
    SimpleFighter? fighter;
    TutorialPoint? seen;
    TutorialController? lesson;
    float secondsShown, idle;

    /// <summary>Text keys of the steps that were shown, in order.</summary>
    public List<string> Steps { get; } = [];

    static GameManager Hub => GameManager.Instance;
    static int Won => Enumerable.Range(0, 15).Count(number => MapLevelManager.Instance.IsCompletedStage(TypeLevelMap.Normal, 0, number));
    static bool HasUpgrade => Hub.currentDataPlayer is { } hero && hero.itemWeapon.level + hero.itemArmor.level + hero.itemRing.level + hero.itemVong.level > 0;

    static Stage Begin(string folder, DateTime? startTime)
    {
        Stage? stage = null;
        // The lambda captures the local variable, which is still null while the constructor runs.
        // Until it is assigned the calendar returns the start time itself, and afterwards the
        // start time plus the seconds of the stage's clock.
        stage = new(new() { Seed = 1, Data = folder, Calendar = startTime is { } start ? () => start.AddSeconds(stage?.Clock.RealNow ?? 0) : null });
        GameParts.Begin(stage);
        return stage;
    }

    /// <summary>Current time of the game's clock.</summary>
    public DateTime Now => stage.Clock.Calendar();

    public void Dispose() => stage.Dispose();

    /// <summary>Plays until the third stage is won and the first upgrade is bought.</summary>
    public void Play(float maxSeconds)
    {
        for (float t = 0; t < maxSeconds; t += Clock.Tick)
        {
            stage.Update();
            // Ticks spent without a scene or in the loading scene get no input, but still count
            // towards maxSeconds.
            if (stage.Scenes.Current is "" or nameof(NameScene.loadingScene)) continue;
            if (stage.Scenes.Current != nameof(NameScene.loadingMenu))
            {
                UpdateStep();
                if (Won >= StagesToWin && HasUpgrade) return;
            }
            Act();
        }
        Assert.Fail($"After {maxSeconds} s he is in {stage.Scenes.Current}, {PanelController.Instance?.currentWindow}, has won {Won} stages, and was told {string.Join(", ", Steps)}.");
    }

    void UpdateStep()
    {
        var teacher = TutorialUiManager.Instance;
        // Runs before lesson is replaced, so a tutorial that has just completed is recorded under
        // its own name.
        if (lesson is { IsComplete: true }) done.Add(lesson.Name);
        lesson = teacher.playingTutorial;
        secondsShown += Clock.Tick;
        if (teacher.ShownStep == seen) return;
        seen = teacher.ShownStep;
        secondsShown = 0;
        idle = 0;
        stage.Service<Input>().ReleaseAll();
        if (seen == null) return;
        Assert.DoesNotContain(lesson!.Name, done);         // no tutorial is repeated after its completion
        // The comparison binds tighter than the equality: with the hero at 5, a living enemy at 3
        // needs flipChar to be true, and one at 8 needs it to be false.
        if (seen.IsSkill && Battle.Instance.GetPlayer() is { } hero)
            // the hero must face an enemy
            Assert.Contains(Battle.Instance.listEnemies, slip => !slip.isDead && slip.positionX < hero.positionX == hero.flipChar);
        // After a restart the same step can be shown and listed again, but it is no longer new, so
        // it does not cause another restart.
        bool isNew = !Steps.Contains(seen.textBoxContentKey);
        Steps.Add(seen.textBoxContentKey);
        if (restartsAtSteps && isNew) Restart();
    }

    /// <summary>
    /// Keeps done and Steps, and the new stage uses the same folder. The fighter is dropped because
    /// it was built for the disposed stage.
    /// </summary>
    void Restart()
    {
        stage.Dispose();
        stage = Begin(folder, startTime);
        fighter = null;
        seen = null;
        lesson = null;
    }

    void Act()
    {
        var input = stage.Service<Input>();
        bool fights = ManagerModeBase.Instance is { isFinishGame: false } && Battle.Instance.GetPlayer() is { isDead: false };
        if (seen is { IsFight: false })
        {
            if (secondsShown < ReadSeconds) return;
            // If the step stays on screen, the next click follows after another 0.6 seconds.
            secondsShown = 0;
            var overlay = stage.Find<TutorialOverlayView>()!;
            if (seen.EndsAnywhere) input.ClickOn(overlay.Outside);
            else input.Click(overlay.TapPosition);
        }
        else if (fights && seen is { enableActionName: not "" })
        {
            var key = input.KeysOf(seen.enableActionName)[0];
            // Alternates between pressing and releasing on successive ticks, so the game sees
            // repeated key presses instead of one long hold.
            input.Press(key, !input.IsDown(key));
        }
        else if (fights)
        {
            if (lesson == null || secondsShown > ListenSeconds) (fighter ??= new(stage)).Play();
        }
        else if ((idle += Clock.Tick) > IdleSeconds)
        {
            idle = 0;
            fighter = null;
            input.ReleaseAll();
            if (PopupManager.Instance.IsAllPopupClose
                && stage.Find<Krelo.Menu.MainMenuView>() is { } street
                && PanelController.Instance?.currentWindow == TypeWindowInMainMenu.None)
            {
                input.ClickOn(street.NextStage);
                return;
            }
            // With one win, an open map selection gets Enter and leads on to a stage; with three
            // wins it gets Escape. Other windows are left with Escape in both cases, unless a
            // popup is open, which gets Enter.
            bool goesHome = PopupManager.Instance.IsAllPopupClose
                && PanelController.Instance?.currentWindow is { } window
                && window != TypeWindowInMainMenu.None
                && (Won >= StagesToWin || window is not (TypeWindowInMainMenu.MapSelect or TypeWindowInMainMenu.MapRequest));
            input.Tap(goesHome ? Key.Escape : Key.Enter);
        }
        if (fights) idle = 0;
    }
}
