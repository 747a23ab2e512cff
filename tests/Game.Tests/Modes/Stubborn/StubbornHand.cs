/*
 * Presses keys at random to bring a match into unusual situations. Play runs once per update: it
 * picks a new behaviour when the old one has run out, works out the walking direction, sets the
 * held keys, and at random intervals adds taps or disturbs the window. Rest is the counterpart for
 * times when a window is open or the match is paused; it lets go of the keys and taps Escape. Both
 * count time in Clock.Tick, so their timers advance by calls.
 */
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Modes;

namespace Krelo.Tests.Modes;

/// <summary>A simulated player with random, unusual input. His behaviour changes every few seconds.</summary>
sealed class StubbornHand(Stage stage, Random mood)
{
    enum Way { Nowhere, Left, Right, ToAndFro, BackAtGates }

    const float Longest = 14, Near = 0.9f, Short = 0.25f;

    static readonly Key[] deeds = [Key.J, Key.K, Key.L, Key.U, Key.I, Key.O, Key.P];
    static readonly (int Width, int Height)[] sizes = [(1280, 720), (1024, 768), (3440, 1440), (900, 600)];

    readonly Input input = stage.Service<Input>();
    Way way;
    Key held;
    Key[] tapped = [];
    float until, next, closes;
    bool looksElsewhere;
    int step;
    (float Left, float Right) gates;

    /// <summary>Description of his current behaviour.</summary>
    public string Whim { get; private set; } = "";

    void Change()
    {
        // A behaviour lasts from 2 to just under 16 seconds.
        until = 2 + mood.NextSingle() * Longest;
        // The bound must match the number of members in Way, or some would never be drawn.
        way = (Way)mood.Next(5);
        held = mood.Next(2) == 0 ? Key.None : deeds[mood.Next(deeds.Length)];
        tapped = [.. deeds.Where(key => key != held && mood.Next(3) == 0)];
        looksElsewhere = mood.Next(4) == 0;
        Whim = $"{way}, holds {held}, taps {string.Join(' ', tapped)}{(looksElsewhere ? ", opens and closes windows" : "")}";
    }

    /// <summary>Called once per update.</summary>
    public void Play()
    {
        if ((until -= Clock.Tick) <= 0) Change();
        var (hero, battle) = (Battle.Instance.GetPlayer()!, Battle.Instance);
        // The comparison needs the gates of the previous update, so it must come before they are
        // overwritten.
        bool moved = gates != (battle.posLeftGate, battle.posRightGate);
        gates = (battle.posLeftGate, battle.posRightGate);
        if (way == Way.ToAndFro && mood.Next(40) == 0) step = -step;
        // Moved gates reverse the direction. Otherwise he turns inwards as soon as he is within
        // 0.9 of a gate.
        if (way == Way.BackAtGates && (moved || hero.positionX > gates.Right - Near || hero.positionX < gates.Left + Near))
            step = moved ? -step : hero.positionX > gates.Right - Near ? -1 : 1;
        if (step == 0) step = 1;
        int now = way switch { Way.Nowhere => 0, Way.Left => -1, Way.Right => 1, _ => step };
        // Setting all keys each time also releases the one held by the previous behaviour; with
        // Key.None, none stays down.
        foreach (var key in deeds) input.Press(key, key == held);
        input.Press(Key.A, now < 0);
        input.Press(Key.D, now > 0);
        if (moved && tapped.Contains(Key.L)) input.Tap(Key.L);                        // at the moment when the gate closes
        // What follows runs at intervals of 0 to 0.5 seconds, 0.25 on average.
        if ((next -= Clock.Tick) > 0) return;
        next = mood.NextSingle() * 2 * Short;
        if (tapped.Length > 0) input.Tap(tapped[mood.Next(tapped.Length)]);
        if (looksElsewhere) LookElsewhere();
    }

    void LookElsewhere()
    {
        var screen = stage.Service<Screen>();
        // Values 4 and 5 both reach the default, so Escape is twice as likely as each other case.
        switch (mood.Next(6))
        {
            case 0: (int width, int height) = sizes[mood.Next(sizes.Length)]; screen.Resize(width, height); break;
            case 1: screen.RaiseMinimised(); break;
            case 2: screen.RaiseFocusRegained(); break;
            case 3: input.ReleaseAll(); break;
            default: input.Tap(Key.Escape); break;
        }
    }

    /// <summary>Releases all keys, and closes open windows.</summary>
    public void Rest()
    {
        input.ReleaseAll();
        // The delay only runs down while a window is open or the match is paused. It starts at 0,
        // so the first Escape comes at once and later ones about a second apart.
        if (IsAsked && (closes -= Clock.Tick) <= 0)
        {
            closes = 1;
            input.Tap(Key.Escape);
        }
    }

    /// <summary>Whether a window is open or the match is paused.</summary>
    public bool IsAsked => Engine.Time.Scale == 0 && !ManagerModeBase.Instance!.isFinishGame || stage.Service<WidgetInput>().FrontWindow != null;
}
