using Krelo.Combat;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Quests;

/// <summary>Runs one tutorial at a time. Waits until the place of a step is visible, shows the step, and continues when the player has done it. If the place
/// doesn't appear, the tutorial is cancelled and started again later.</summary>
public sealed class TutorialUiManager : SingletonMonoDontDestroy<TutorialUiManager>
{
    /// <summary>StillSeconds: seconds for which a place must stay still before its step is shown. CancelAfter: seconds until the tutorial is cancelled without
    /// a place. MaxMovement: tolerance of the movement, in pixels.</summary>
    const float StillSeconds = 0.3f, CancelAfter = 6, MaxMovement = 1;
    /// <summary>Seconds until a window that was closed by the last step has disappeared.</summary>
    const float CloseDelay = 0.6f;
    /// <summary>Seconds after which a step of a match ends if the player ignores it.</summary>
    const float IgnoredAfter = 10;
    /// <summary>Number of defeated enemies after which a step of a match counts as ignored, and the enemies attack again.</summary>
    const int EnoughDefeated = 3;
    /// <summary>Basic actions, which are explained until the player has done them.</summary>
    static readonly string[] basics = [InputHandler.MoveRight, InputHandler.MoveLeft, InputHandler.JumpActionName, InputHandler.AttackActionName];

    TutorialOverlayView? view;
    Box place;
    float stillSeconds, waited, shownFor, pausedUntil;
    /// <summary>Seconds without tutorials after the player has dismissed one. Doubled each time.</summary>
    float pause = 30;
    /// <summary>Index of the current step, and the number of enemies defeated during it.</summary>
    int step, defeatedCount;
    /// <summary>Input actions that the player has already used in a match. Their steps are skipped.</summary>
    readonly HashSet<string> usedActions = [];
    /// <summary>The displayed step explains the mouse controls, not the keys.</summary>
    bool isForPointer;
    /// <summary>Tutorial that was cancelled because its place didn't appear. It isn't restarted immediately.</summary>
    TutorialController? cancelledTutorial;
    /// <summary>Interrupted tutorial and its step, at which it continues.</summary>
    (TutorialController? Lesson, int Step) left;
    float cancelledAt;

    /// <summary>Disables all tutorials until the game is closed.</summary>
    public bool isTurnOffTutorial;
    public TutorialController? playingTutorial { get; private set; }
    /// <summary>The displayed step; null if none is displayed.</summary>
    public TutorialPoint? ShownStep { get; private set; }

    /// <summary>A tutorial is running in a menu. Those in a match don't block anything.</summary>
    public bool isPlaying => playingTutorial is { } lesson && !lesson.Points[0].IsFight;

    /// <summary>A tutorial is running or due, so no window should open by itself.</summary>
    public bool IsRunningOrDue => playingTutorial != null || Get<TutorialScheduler>()!.IsWaiting;

    public bool IsUpgradeTutorialDue => Get<TutorialScheduler>()!.IsUpgradeTutorialDue;

    TutorialPoint Point => playingTutorial!.Points[step];

    /// <summary>Analytics name. It differs for each variant of the first tutorial.</summary>
    static string NameOf(TypeTutorials type) => type == TypeTutorials.TUT_START ? $"{type}_{RemoteConfigValue.Instance.IndexMapTutorials}" : type.ToString();

    public void Init() => className = nameof(TutorialUiManager);

    protected override void OnCreate()
    {
        Stage.Scenes.Closing += OnSceneClosing;
        Object.GetOrAdd<TutorialScheduler>();
    }

    protected override void OnDestroy() => Stage.Scenes.Closing -= OnSceneClosing;

    // ---- starting and ending

    /// <summary>Starts a tutorial. Returns false if another one is running, if it is complete, or if tutorials are paused.</summary>
    /// <param name="from">Index of the first step to show.</param>
    public bool StartTutorial(TutorialController lesson, int from = 0)
    {
        if (isTurnOffTutorial || playingTutorial != null || lesson.IsComplete || !lesson.Points[0].IsFight && IsPaused(lesson))
            return false;
        playingTutorial = lesson;
        if (lesson.Points[0].IsFight) CountDefeated();
        if (left.Lesson == lesson && LessonPlace.Of(lesson.Points[left.Step]) != null) from = left.Step;
        StartStep(Math.Min(from, lesson.Points.Count - 1));
        if (lesson.Type != TypeTutorials.NONE) AnalyticManager.Instance.LogBeginTutorial(NameOf(lesson.Type));
        return true;
    }

    void CountDefeated() => EventDispatcher.Instance?.RegisterListener(EventID.KillEnemy, (_, _) =>
    {
        defeatedCount++;
        usedActions.Add(InputHandler.AttackActionName);
    });

    bool IsPaused(TutorialController lesson) => Time.RealNow < pausedUntil || lesson == cancelledTutorial && Time.RealNow < cancelledAt + pause;

    void StartStep(int step)
    {
        this.step = step;
        ShownStep = null;
        stillSeconds = 0;
        waited = 0;
        shownFor = 0;
        defeatedCount = 0;
    }

    /// <summary>Called when a scene is closed: cancels the tutorial and ends the pause.</summary>
    void OnSceneClosing(string scene)
    {
        Reset();
        pausedUntil = 0;
        left = default;
    }

    /// <summary>Cancels the tutorial without marking it as complete.</summary>
    void Reset()
    {
        if (playingTutorial == null) return;
        left = (playingTutorial, step);
        playingTutorial = null;
        ShownStep = null;
        Battle.Instance.IsTruce = false;
        view?.Hide(atOnce: true);
    }

    /// <param name="atOnce">Hides the overlay without fading, because its target disappears.</param>
    void EndTutorial(bool hasLearned, bool atOnce = false)
    {
        playingTutorial!.IsComplete = hasLearned;
        // before the overlay fades out, since it can still be clicked
        playingTutorial = null;
        ShownStep = null;
        Battle.Instance.IsTruce = false;
        view?.Hide(atOnce);
        After(CloseDelay, FocusNextStage);
    }

    /// <summary>Back in the main menu, moves the keyboard focus to the next stage.</summary>
    void FocusNextStage()
    {
        var widgetInput = Stage.Service<WidgetInput>();
        if (playingTutorial == null
            && PanelController.Instance is { currentWindow: TypeWindowInMainMenu.None }
            && widgetInput.FrontWindow == null
            && LessonPlace.Find("onward") is { } next)
            widgetInput.Focus.Set(next);
    }

    /// <summary>Skips the tutorial for good and pauses the others.</summary>
    public void OnClickSkipButton()
    {
        if (playingTutorial is not { } lesson) return;
        if (lesson.Type != TypeTutorials.NONE) AnalyticManager.Instance.LogSkipTutorial(NameOf(lesson.Type), Point.textBoxContentKey);
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.ClickButton);
        pausedUntil = Time.RealNow + pause;
        EndTutorial(hasLearned: true);
    }

    /// <summary>Handles the back key: skips the tutorial, unless its step asks the player to go back.</summary>
    public void GoBack()
    {
        if (ShownStep == null) return;                     // a window hides the step: the key only closes that
        if (ShownStep.Target == "back") ClickButtonClickHere();
        else OnClickSkipButton();
    }

    // ---- steps

    protected override void OnUpdate()
    {
        if (playingTutorial == null) return;
        if (Point.IsFight && ManagerModeBase.Instance is not { isFinishGame: false })
        {
            Reset();                                       // the match has ended
            return;
        }
        var input = Stage.Service<Input>();
        if (ShownStep is { EndsWhenTyped: true } && (input.Typed != "" || input.Composition != "") && LessonPlace.TextFieldOf(Point) is { } line)
        {
            Stage.Service<WidgetInput>().Focus.Set(line);        // typing fills the text field without a click on it
            line.Insert(input.Typed);
        }
        if (Stage.Service<WidgetInput>().Focus.IsTyping)
        {
            Wait();                                        // don't disturb the player while typing
            return;
        }
        if (Point.IsFight) RecordActions();
        if (CanSkipStep())
        {
            Next();
            return;
        }
        var found = LessonPlace.Of(Point);
        if (Point.IsFight) Battle.Instance.IsTruce = found != null && defeatedCount < EnoughDefeated;
        if (found is not { } now)
        {
            Wait();                                        // the player has opened something else, or no enemy is there yet
            if (!Point.IsFight && (waited += Time.RealDelta) > CancelAfter)
            {
                cancelledTutorial = playingTutorial;
                cancelledAt = Time.RealNow;
                Reset();
            }
            return;
        }
        if (Point.EndsWhenTyped && LessonPlace.TextFieldOf(Point) is { Text: not "" })
        {
            Next();
            return;
        }
        bool isOtherHand = Point.IsFight && ShownStep != null && isForPointer != Stage.Service<Input>().IsByPointer;
        bool moved = isOtherHand
            || !Point.IsFight && MathF.Abs(now.X - place.X) + MathF.Abs(now.Y - place.Y) + MathF.Abs(now.Width - place.Width) > MaxMovement;
        if (moved) { stillSeconds = 0; ShownStep = null; }
        place = now;
        if (ShownStep == null)
        {
            // an attack that has already started can still hit, so wait until it is over
            if ((stillSeconds += Time.RealDelta) >= StillSeconds && !(Point.IsFight && Battle.Instance.listEnemies.Exists(enemy => enemy.isAttack)))
                Show();
        }
        else if (Point.IsFight)
        {
            view!.Follow(now);
            // turn the hero to the enemy, so that the first attack hits
            if (Point.enableActionName == InputHandler.AttackActionName && Battle.Instance.GetPlayer() is { isAttack: false, inputHandler.MoveInput: 0 })
                FaceNearestEnemy();
            if ((shownFor += Time.Delta) > StillSeconds && IsDone()) Next();
        }
    }

    /// <summary>The current step can be skipped: the player has already done it, the hero has no skill, or an upgrade isn't affordable.</summary>
    bool CanSkipStep() => ShownStep == null && usedActions.Contains(Point.enableActionName)
        || Point.IsSkill && Battle.Instance.GetPlayer()?.skillController.GetSkill(0) == null
        || ShownStep == null && step > 0 && LessonPlace.Find(Point.Target) is PriceButton { IsEnough: false };

    void Wait()
    {
        if (ShownStep != null) view!.Hide(atOnce: true);
        ShownStep = null;
        stillSeconds = 0;
    }

    void Show()
    {
        ShownStep = Point;
        isForPointer = Stage.Service<Input>().IsByPointer;
        if (Point.IsSkill) FaceNearestEnemy();
        view ??= MakeView();
        view.Show(LessonLook.Of(ShownStep, place));
    }

    /// <summary>Turns the hero to the nearest enemy.</summary>
    static void FaceNearestEnemy()
    {
        if (Battle.Instance.GetPlayer() is { } hero && LessonPlace.NearestEnemy is { } slip)
            hero.FlipPlayer(slip.positionX < hero.positionX);
    }

    TutorialOverlayView MakeView()
    {
        var overlay = new SceneObject("lesson", Object).Add<TutorialOverlayView>();
        overlay.Target.Clicked += ClickButtonClickHere;
        overlay.Outside.Clicked += ClickOutSiteButton;
        overlay.Skip.Clicked += OnClickSkipButton;
        return overlay;
    }

    /// <summary>Records the actions that the player uses.</summary>
    void RecordActions()
    {
        if (Battle.Instance.GetPlayer() is not { isControl: true } hero) return;
        if (hero.MoveDir.X != 0) usedActions.Add(hero.MoveDir.X > 0 ? InputHandler.MoveRight : InputHandler.MoveLeft);
        if (hero.isSkill) usedActions.Add(InputHandler.SkillFirst);
        var input = Stage.Service<Input>();
        if (input.WasPressed(InputHandler.JumpActionName)) usedActions.Add(InputHandler.JumpActionName);
        if (input.WasPressed(InputHandler.DashActionName)) usedActions.Add(InputHandler.DashActionName);
    }

    bool IsDone() => Point.autoFinishTime > 0
        ? shownFor > Point.autoFinishTime
        : usedActions.Contains(Point.enableActionName) || shownFor > IgnoredAfter && (defeatedCount >= EnoughDefeated || !basics.Contains(Point.enableActionName));

    /// <summary>Handles a click on the highlighted place: passes it on to the widget there and continues.</summary>
    void ClickButtonClickHere()
    {
        if (ShownStep is not { } point) return;
        if (!point.EndsAnywhere)
        {
            try { ClickTarget(point); }
            catch (Exception error) { Log.Error(error); }
            if (playingTutorial == null) return;           // the click has changed the scene
        }
        if (point.EndsWhenTyped) Wait();
        else Next();
    }

    /// <summary>Clicks the widget of a step. In a row of widgets it is the one under the pointer, or the first one for the keyboard.</summary>
    void ClickTarget(TutorialPoint point)
    {
        var input = Stage.Service<Input>();
        if (point.HasSeveral && !input.WasPressed(Key.Enter) && place.Contains(input.Pointer)) ClickBelow();
        else if (LessonPlace.Find(point.Target) is { } target)
            (target as Pressable ?? target.Object.GetInAncestors<Pressable>() ?? target.Object.GetInDescendants<Pressable>())?.Click();
    }

    /// <summary>Clicks the widget that lies below the overlay at the pointer.</summary>
    void ClickBelow()
    {
        view!.Hide(atOnce: true);                                  // otherwise the fading overlay would receive the click
        var widgetInput = Stage.Service<WidgetInput>();
        switch (widgetInput.At(Stage.Service<Input>().Pointer))
        {
            case Pressable button: button.Click(); break;
            case TextInput line: widgetInput.Focus.Set(line); break;
        }
    }

    /// <summary>Handles a click outside the highlighted place. If it doesn't continue the step, it dismisses the tutorial and is passed on to the widget
    /// there.</summary>
    void ClickOutSiteButton()
    {
        if (ShownStep is not { EndsAnywhere: true })
        {
            pausedUntil = Time.RealNow + pause;
            pause *= 2;
            Reset();
            ClickBelow();
            return;
        }
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.TutorialClickOutSide);
        Next();
    }

    void Next()
    {
        var lesson = playingTutorial!;
        if (lesson.Type != TypeTutorials.NONE) AnalyticManager.Instance.LogCompleteTutorial(NameOf(lesson.Type), Point.textBoxContentKey);
        if (step == lesson.Points.Count - 1)
        {
            SoundManager.Instance.PlayAudioSE(TypeSoundSE.TutorialComplete);
            EndTutorial(TutorialScheduler.HasLearned(lesson), !Point.IsFight);
            return;
        }
        view?.Hide(!Point.IsFight);
        StartStep(step + 1);
    }
}
