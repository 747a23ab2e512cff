/*
 * Drives the hero with random keys, and sometimes disturbs the game window, to reach states that
 * orderly play seldom meets. The caller chooses between two methods: Play while the match runs,
 * and ReleaseInput while IsInterrupted reports a window or a pause. Play keeps its behaviour in
 * fields that ChooseBehaviour refills whenever secondsLeft runs out, and Behaviour describes it in
 * words. The draws come from the generator that is passed in, so their order determines the course
 * of the input.
 */
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Modes;

namespace Krelo.Tests.Modes;

/// <summary>A simulated player with random, unusual input. His behaviour changes every few seconds.</summary>
sealed class StubbornPlayer(Stage stage, Random random)
{
    enum Movement { Nowhere, Left, Right, ToAndFro, BackAtGates }

    const float MaxSeconds = 14, Near = 0.9f, TapInterval = 0.25f;

    static readonly Key[] keys = [Key.J, Key.K, Key.L, Key.U, Key.I, Key.O, Key.P];
    static readonly (int Width, int Height)[] sizes = [(1280, 720), (1024, 768), (3440, 1440), (900, 600)];

    readonly Input input = stage.Service<Input>();
    Movement movement;
    Key held;
    Key[] tapped = [];
    /// <summary>
    /// These start at 0, so the first call of Play chooses a behaviour and may tap a key
    /// immediately.
    /// </summary>
    float secondsLeft, next, closeDelay;
    bool disturbsWindow;
    int step;
    (float Left, float Right) gates;

    /// <summary>Description of his current behaviour.</summary>
    public string Behaviour { get; private set; } = "";

    void ChooseBehaviour()
    {
        secondsLeft = 2 + random.NextSingle() * MaxSeconds;
        movement = (Movement)random.Next(5);
        // Half of the behaviours hold no key; the others hold one of the seven.
        held = random.Next(2) == 0 ? Key.None : keys[random.Next(keys.Length)];
        // Each key that isn't held has a chance of one in three, so the list may be empty.
        tapped = [.. keys.Where(key => key != held && random.Next(3) == 0)];
        disturbsWindow = random.Next(4) == 0;
        Behaviour = $"{movement}, holds {held}, taps {string.Join(' ', tapped)}{(disturbsWindow ? ", opens and closes windows" : "")}";
    }

    /// <summary>Called once per update.</summary>
    public void Play()
    {
        if ((secondsLeft -= Clock.Tick) <= 0) ChooseBehaviour();
        var hero = Battle.Instance.GetPlayer()!;
        var battle = Battle.Instance;
        bool moved = gates != (battle.posLeftGate, battle.posRightGate);
        gates = (battle.posLeftGate, battle.posRightGate);
        // A chance of 1 in 40 per update means that he turns after 40 updates on average.
        if (movement == Movement.ToAndFro && random.Next(40) == 0) step = -step;
        // A moved gate takes precedence over nearness: he reverses even if he stands next to one.
        // Without a move, he heads left near the right gate and right near the left one.
        if (movement == Movement.BackAtGates && (moved || hero.positionX > gates.Right - Near || hero.positionX < gates.Left + Near))
            step = moved ? -step : hero.positionX > gates.Right - Near ? -1 : 1;
        // Negating 0 leaves 0, so without this line he would never start to walk to and fro. The
        // direction is kept when the behaviour changes.
        if (step == 0) step = 1;
        int now = movement switch { Movement.Nowhere => 0, Movement.Left => -1, Movement.Right => 1, _ => step };
        foreach (var key in keys) input.Press(key, key == held);
        input.Press(Key.A, now < 0);
        input.Press(Key.D, now > 0);
        if (moved && tapped.Contains(Key.L)) input.Tap(Key.L);                        // at the moment when the gate closes
        // The walking and held keys above are set on each update; taps and disturbances wait for
        // this timer.
        if ((next -= Clock.Tick) > 0) return;
        next = random.NextSingle() * 2 * TapInterval;
        if (tapped.Length > 0) input.Tap(tapped[random.Next(tapped.Length)]);
        if (disturbsWindow) DisturbWindow();
    }

    void DisturbWindow()
    {
        var screen = stage.Service<Screen>();
        // Resizing, minimising, regaining focus and releasing the keys have a chance of one in six
        // each, Escape two in six.
        switch (random.Next(6))
        {
            case 0: (int width, int height) = sizes[random.Next(sizes.Length)]; screen.Resize(width, height); break;
            case 1: screen.RaiseMinimised(); break;
            case 2: screen.RaiseFocusRegained(); break;
            case 3: input.ReleaseAll(); break;
            default: input.Tap(Key.Escape); break;
        }
    }

    /// <summary>Releases all keys, and closes open windows.</summary>
    public void ReleaseInput()
    {
        input.ReleaseAll();
        // The countdown stands still unless the game is interrupted, because the second condition
        // isn't evaluated then. Resetting it to 1 leaves a window about a second to close before
        // Escape is tapped again.
        if (IsInterrupted && (closeDelay -= Clock.Tick) <= 0)
        {
            closeDelay = 1;
            input.Tap(Key.Escape);
        }
    }

    /// <summary>Whether a window is open or the match is paused.</summary>
    public bool IsInterrupted => Engine.Time.Scale == 0 && !ManagerModeBase.Instance!.isFinishGame || stage.Service<WidgetInput>().FrontWindow != null;
}
