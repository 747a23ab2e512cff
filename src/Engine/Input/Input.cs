using System.Numerics;

namespace Krelo.Engine;

/// <summary>What the player's hands do in this frame. The window feeds it; tests and replays feed it the same way.</summary>
public sealed class Input : IStageService
{
    readonly HashSet<Key> down = [], pressed = [], released = [], nextPressed = [], nextReleased = [];
    readonly System.Text.StringBuilder nextTyped = new();
    bool nextPointerPressed, nextPointerReleased;
    float nextWheel;

    void IStageService.Join(Stage stage) => stage.Beginning += Advance;

    /// <summary>In units of the screen. A finger is a mouse.</summary>
    public Vector2 Pointer { get; private set; }
    public bool PointerDown { get; private set; }
    public bool PointerPressed { get; private set; }
    public bool PointerReleased { get; private set; }
    /// <summary>Notches turned in this frame; away from the player is positive.</summary>
    public float Wheel { get; private set; }
    /// <summary>Characters typed in this frame.</summary>
    public string Typed { get; private set; } = "";

    public bool IsDown(Key key) => down.Contains(key);
    /// <summary>Went down in this frame, or repeats because it is held.</summary>
    public bool WasPressed(Key key) => pressed.Contains(key);
    public bool WasReleased(Key key) => released.Contains(key);
    public bool AnyKeyPressed => pressed.Count > 0;

    // ---- feeding: all of it shows in the next frame

    public void MovePointer(Vector2 to) => Pointer = to;

    public void PressPointer(bool press = true)
    {
        if (press == PointerDown) return;
        PointerDown = press;
        if (press) nextPointerPressed = true; else nextPointerReleased = true;
    }

    public void TurnWheel(float notches) => nextWheel += notches;

    public void Press(Key key, bool press = true)
    {
        if (press) { down.Add(key); nextPressed.Add(key); }
        else if (down.Remove(key)) nextReleased.Add(key);
    }

    public void Type(string text) => nextTyped.Append(text);

    void Advance()
    {
        (PointerPressed, PointerReleased, Wheel) = (nextPointerPressed, nextPointerReleased, nextWheel);
        (nextPointerPressed, nextPointerReleased, nextWheel) = (false, false, 0);
        Take(pressed, nextPressed);
        Take(released, nextReleased);
        if (Typed.Length + nextTyped.Length > 0) Typed = nextTyped.ToString();
        nextTyped.Clear();

        static void Take(HashSet<Key> now, HashSet<Key> next)
        {
            now.Clear();
            foreach (var key in next) now.Add(key);
            next.Clear();
        }
    }
}

/// <summary>The keys of a keyboard, by what is printed on them. Their numbers are those of the window library.</summary>
public enum Key
{
    None = 0, Backspace = 8, Tab = 9, Enter = 13, Escape = 27, Space = 32, PageUp, PageDown, End, Home, Left, Up, Right, Down, Insert = 45, Delete,
    D0 = 48, D1, D2, D3, D4, D5, D6, D7, D8, D9,
    A = 65, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    F1 = 112, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    LeftShift = 160, RightShift, LeftControl, RightControl, LeftAlt, RightAlt,
}
