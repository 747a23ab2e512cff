using Krelo.Combat;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Quests;

/// <summary>Gives one lesson at a time: waits until the place that a step speaks of can be seen, shows it, and goes on when the player has done it.
/// When the place doesn't come, the lesson ends and comes again another time.</summary>
public sealed class TutorialUiManager : SingletonMonoDontDestroy<TutorialUiManager>
{
    /// <summary>A place must stand still so long before it is shown; after so long without it, the lesson is given up.</summary>
    const float Rest = 0.3f, Patience = 6, Still = 1;
    /// <summary>Until a window that a lesson has closed is gone.</summary>
    const float Homeward = 0.6f;
    /// <summary>Who fights on for so long without it doesn't want it in his picture any longer.</summary>
    const float Ignored = 10;
    /// <summary>Whoever has finished so many Slips in place of listening is spared no longer, and gets on without it.</summary>
    const int Enough = 3;
    /// <summary>How to walk, jump and strike is said until he does it.</summary>
    static readonly string[] basics = [InputHandler.MoveRight, InputHandler.MoveLeft, InputHandler.JumpActionName, InputHandler.AttackActionName];

    TutorialOverlayView? view;
    Box place;
    float still, waited, shownFor, pausedUntil;
    /// <summary>Who would rather do something else is left alone for so long, and each time for longer.</summary>
    float pause = 30;
    /// <summary>The step that is given, and the Slips that have fallen meanwhile.</summary>
    int step, fallen;
    /// <summary>What he has done in fights, told or not: nobody explains that to him any more.</summary>
    readonly HashSet<string> deeds = [];
    /// <summary>The step speaks of what the mouse sees, and not of keys.</summary>
    bool isForPointer;
    /// <summary>Whose place didn't come: it doesn't begin anew at once.</summary>
    TutorialController? givenUp;
    /// <summary>What he left to do something else, and how far it was: it goes on there.</summary>
    (TutorialController? Lesson, int Step) left;
    float givenUpAt;

    /// <summary>No lessons until the game ends.</summary>
    public bool isTurnOffTutorial;
    public TutorialController? playingTutorial { get; private set; }
    /// <summary>The step that the player sees.</summary>
    public TutorialPoint? Shown { get; private set; }

    /// <summary>A lesson is given that others wait for. In a fight nobody waits, and nothing is forbidden.</summary>
    public bool isPlaying => playingTutorial is { } lesson && !lesson.Points[0].IsFight;

    /// <summary>A lesson is given, or about to be: nothing else should open by itself.</summary>
    public bool IsWanted => playingTutorial != null || Get<LessonTeacher>()!.IsWaiting;

    public bool HasNewTrick => Get<LessonTeacher>()!.HasNewTrick;

    TutorialPoint Point => playingTutorial!.Points[step];

    /// <summary>A name of its own for each of the first lessons that players are given.</summary>
    static string NameOf(TypeTutorials type) => type == TypeTutorials.TUT_START ? $"{type}_{RemoteConfigValue.Instance.IndexMapTutorials}" : type.ToString();

    public void Init() => className = nameof(TutorialUiManager);

    protected override void OnCreate()
    {
        Stage.Scenes.Closing += Leave;
        Object.GetOrAdd<LessonTeacher>();
    }

    protected override void OnDestroy() => Stage.Scenes.Closing -= Leave;

    // ---- a lesson

    /// <summary>False while another one is given, and for one that was given before.</summary>
    /// <param name="from">Its first step: he may have gone a part of the way by himself.</param>
    public bool StartTutorial(TutorialController lesson, int from = 0)
    {
        if (isTurnOffTutorial || playingTutorial != null || lesson.IsComplete || !lesson.Points[0].IsFight && IsPaused(lesson)) return false;
        playingTutorial = lesson;
        if (lesson.Points[0].IsFight) WatchFight();
        if (left.Lesson == lesson && LessonPlace.Of(lesson.Points[left.Step]) != null) from = left.Step;
        Begin(Math.Min(from, lesson.Points.Count - 1));
        if (lesson.Type != TypeTutorials.NONE) AnalyticManager.Instance.LogBeginTutorial(NameOf(lesson.Type));
        return true;
    }

    void WatchFight() => EventDispatcher.Instance?.RegisterListener(EventID.KillEnemy, (_, _) =>
    {
        fallen++;
        deeds.Add(InputHandler.AttackActionName);
    });

    bool IsPaused(TutorialController lesson) => Time.RealNow < pausedUntil || lesson == givenUp && Time.RealNow < givenUpAt + pause;

    void Begin(int step) => (this.step, Shown, still, waited, shownFor, fallen) = (step, null, 0, 0, 0, 0);

    /// <summary>After a fight he may be spoken to again.</summary>
    void Leave(string scene)
    {
        Reset();
        (pausedUntil, left) = (0, default);
    }

    /// <summary>The scene is left, or the place didn't come: nothing was learned.</summary>
    void Reset()
    {
        if (playingTutorial == null) return;
        left = (playingTutorial, step);
        (playingTutorial, Shown) = (null, null);
        Battle.Instance.IsTruce = false;
        view?.Hide(true);
    }

    void EndTutorial(bool hasLearned)
    {
        playingTutorial!.IsComplete = hasLearned;
        (playingTutorial, Shown) = (null, null);           // it still fades, and may be clicked once more
        Battle.Instance.IsTruce = false;
        view?.Hide(false);
        After(Homeward, LeadOn);
    }

    /// <summary>Back in the street, the keys begin where the next fight is.</summary>
    void LeadOn()
    {
        var hands = Stage.Service<Hands>();
        if (playingTutorial == null
            && PanelController.Instance is { currentWindow: TypeWindowInMainMenu.None }
            && hands.FrontWindow == null
            && LessonPlace.Find("onward") is { } next)
            hands.Focus.Set(next);
    }

    /// <summary>Who skips a lesson doesn't want it again, nor another one at once.</summary>
    public void OnClickSkipButton()
    {
        if (playingTutorial is not { } lesson) return;
        if (lesson.Type != TypeTutorials.NONE) AnalyticManager.Instance.LogSkipTutorial(NameOf(lesson.Type), Point.textBoxContentKey);
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.ClickButton);
        pausedUntil = Time.RealNow + pause;
        EndTutorial(true);
    }

    // ---- a step

    protected override void OnUpdate()
    {
        if (playingTutorial == null) return;
        if (Point.IsFight && ManagerModeBase.Instance is not { isFinishGame: false })
        {
            Reset();                                       // over before he knew everything
            return;
        }
        var input = Stage.Service<Input>();
        if (Shown is { EndsWritten: true } && (input.Typed != "" || input.Making != "") && LessonPlace.Line(Point) is { } line)
        {
            Stage.Service<Hands>().Focus.Set(line);        // whoever begins to write needn't find it first
            line.Insert(input.Typed);
        }
        if (Stage.Service<Hands>().Focus.IsTyping)
        {
            Wait();                                        // nobody talks to him while he writes
            return;
        }
        if (Point.IsFight) Notice();
        if (IsNeedless())
        {
            Next();
            return;
        }
        var found = LessonPlace.Of(Point);
        if (Point.IsFight) Battle.Instance.IsTruce = found != null && fallen < Enough;
        if (found is not { } now)
        {
            Wait();                                        // the player went elsewhere; in a fight, nobody is there to hit yet
            if (!Point.IsFight && (waited += Time.RealDelta) > Patience)
            {
                (givenUp, givenUpAt) = (playingTutorial, Time.RealNow);
                Reset();
            }
            return;
        }
        if (Point.EndsWritten && LessonPlace.Line(Point) is { Text: not "" })
        {
            Next();
            return;
        }
        bool isOtherHand = Point.IsFight && Shown != null && isForPointer != Stage.Service<Input>().IsByPointer;
        bool moved = isOtherHand
            || !Point.IsFight && MathF.Abs(now.X - place.X) + MathF.Abs(now.Y - place.Y) + MathF.Abs(now.Width - place.Width) > Still;
        if (moved) (still, Shown) = (0, null);
        place = now;
        if (Shown == null)
        {
            // a blow that has begun still lands
            if ((still += Time.RealDelta) >= Rest && !(Point.IsFight && Battle.Instance.listEnemies.Exists(enemy => enemy.isAttack))) Show();
        }
        else if (Point.IsFight)
        {
            view!.Follow(now);
            // who learns to strike need not turn round as well
            if (Point.enableActionName == InputHandler.AttackActionName && Battle.Instance.GetPlayer() is { isAttack: false, inputHandler.MoveInput: 0 })
                LookAtSlip();
            if ((shownFor += Time.Delta) > Rest && IsDone()) Next();
        }
    }

    /// <summary>He has found out by himself, has learnt no skill yet, or his gold was enough for the step before only.</summary>
    bool IsNeedless() => Shown == null && deeds.Contains(Point.enableActionName)
        || Point.IsSkill && Battle.Instance.GetPlayer()?.skillController.GetSkill(0) == null
        || Shown == null && step > 0 && LessonPlace.Find(Point.Target) is PriceButton { IsEnough: false };

    void Wait()
    {
        if (Shown != null) view!.Hide(true);
        (Shown, still) = (null, 0);
    }

    void Show()
    {
        (Shown, isForPointer) = (Point, Stage.Service<Input>().IsByPointer);
        if (Point.IsSkill) LookAtSlip();
        view ??= MakeView();
        view.Show(LessonLook.Of(Shown, place));
    }

    /// <summary>He hits who stands in front of him.</summary>
    static void LookAtSlip()
    {
        if (Battle.Instance.GetPlayer() is { } hero && LessonPlace.Slip is { } slip) hero.FlipPlayer(slip.positionX < hero.positionX);
    }

    TutorialOverlayView MakeView()
    {
        var overlay = new SceneObject("lesson", Object).Add<TutorialOverlayView>();
        overlay.Target.Clicked += ClickButtonClickHere;
        overlay.Outside.Clicked += ClickOutSiteButton;
        overlay.Skip.Clicked += OnClickSkipButton;
        return overlay;
    }

    /// <summary>What he does now, whatever he is being told.</summary>
    void Notice()
    {
        if (Battle.Instance.GetPlayer() is not { isControl: true } hero) return;
        if (hero.MoveDir.X != 0) deeds.Add(hero.MoveDir.X > 0 ? InputHandler.MoveRight : InputHandler.MoveLeft);
        if (hero.isSkill) deeds.Add(InputHandler.SkillFirst);
        var input = Stage.Service<Input>();
        if (input.WasPressed(InputHandler.JumpActionName)) deeds.Add(InputHandler.JumpActionName);
        if (input.WasPressed(InputHandler.DashActionName)) deeds.Add(InputHandler.DashActionName);
    }

    bool IsDone() => Point.autoFinishTime > 0
        ? shownFor > Point.autoFinishTime
        : deeds.Contains(Point.enableActionName) || shownFor > Ignored && (fallen >= Enough || !basics.Contains(Point.enableActionName));

    /// <summary>The place itself was clicked: it does what it does without a lesson, too.</summary>
    void ClickButtonClickHere()
    {
        if (Shown is not { } point) return;
        if (!point.EndsAnywhere)
        {
            try { Use(point); }
            catch (Exception error) { Log.Error(error); }
            if (playingTutorial == null) return;           // it led to another scene
        }
        if (point.EndsWritten) Wait();
        else Next();
    }

    /// <summary>Of several things, the one under the pointer is meant; with the keys, the first.</summary>
    void Use(TutorialPoint point)
    {
        var input = Stage.Service<Input>();
        if (point.HasSeveral && !input.WasPressed(Key.Enter) && place.Contains(input.Pointer)) ClickBelow();
        else if (LessonPlace.Find(point.Target) is { } target)
            (target as Pressable ?? target.Object.GetAbove<Pressable>() ?? target.Object.GetBelow<Pressable>())?.Click();
    }

    /// <summary>What lies under the pointer behind the lesson.</summary>
    void ClickBelow()
    {
        view!.Hide(true);                                  // a faded lesson may still lie there
        var hands = Stage.Service<Hands>();
        switch (hands.At(Stage.Service<Input>().Pointer))
        {
            case Pressable button: button.Click(); break;
            case TextInput line: hands.Focus.Set(line); break;
        }
    }

    /// <summary>Where a click anywhere doesn't go on, it sends the lesson away for a while, and does what it was meant to do.</summary>
    void ClickOutSiteButton()
    {
        if (Shown is not { EndsAnywhere: true })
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
            EndTutorial(LessonTeacher.HasLearned(lesson));
            return;
        }
        view?.Hide(!Point.IsFight);
        Begin(step + 1);
    }
}
