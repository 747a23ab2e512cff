using System.Numerics;

namespace Krelo.Engine;

/// <summary>The player's input: one pointer (mouse or finger), keys and typed text. The window feeds it; tests and scripts do it in the same way.</summary>
/// <remarks>
/// Input takes effect at the start of the next update, in the order it came. A key or the pointer changes at most once per update and further changes wait for
/// the following one, so that even the shortest press is noticed, at the right position.
/// </remarks>
public sealed partial class Input : IStageService
{
    /// <summary>The pointer rests after so many updates in which it wasn't moved or pressed.</summary>
    const int UpdatesToRest = 300;

    enum Kind : byte { Move, Press, Release, KeyPress, KeyRelease, Wheel, Text, Composition }

    /// <summary>An input event that waits for the next update.</summary>
    readonly record struct QueuedInput(Kind Kind, Vector2 Place = default, Key Key = Key.None, string Text = "");

    /// <summary>The state of a key, and the numbers of the updates in which it was last pressed, released and repeated.</summary>
    struct KeyState { public bool Down; public int Pressed, Released, Repeated; }

    readonly List<QueuedInput> queue = new(32);
    readonly KeyState[] keys = new KeyState[256];
    readonly Dictionary<string, Key[]> actions = [];
    readonly List<HeldAction> held = new(4);
    int update = 1, pointerUsed = -UpdatesToRest;

    void IStageService.Initialize(Stage stage) => stage.FrameBeginning += Sample;

    // ---- the pointer

    /// <summary>The position of the pointer, in units of the <see cref="Screen"/>.</summary>
    public Vector2 Pointer { get; private set; }
    public bool PointerDown { get; private set; }
    /// <summary>Pressed since the last update.</summary>
    public bool PointerPressed { get; private set; }
    /// <summary>Released since the last update.</summary>
    public bool PointerReleased { get; private set; }
    /// <summary>Whether the player uses the mouse or the touch screen. Keys end this only while the pointer rests: many players use both.</summary>
    public bool IsByPointer { get; private set; }
    /// <summary>Whether the mouse pointer is visible. A key press hides it if it rests, moving the mouse shows it again.</summary>
    public bool IsPointerVisible { get; private set; } = true;
    /// <summary>Notches by which the mouse wheel was turned since the last update. Up is positive.</summary>
    public float Wheel { get; private set; }

    // ---- the keys

    public bool IsDown(Key key) => keys[(int)key].Down;
    /// <summary>Pressed since the last update.</summary>
    public bool WasPressed(Key key) => keys[(int)key].Pressed == update;
    /// <summary>Released since the last update.</summary>
    public bool WasReleased(Key key) => keys[(int)key].Released == update;
    /// <summary>Pressed since the last update, or repeated by the system because it is held. Used by text fields.</summary>
    public bool WasPressedOrRepeated(Key key) => keys[(int)key].Repeated == update;
    public bool AnyKeyPressed { get; private set; }
    /// <summary>The text typed since the last update; usually empty.</summary>
    public string Typed { get; private set; } = "";

    /// <summary>Assigns keys to an action: <c>Bind("jump", Key.K, Key.Space)</c>.</summary>
    public void Bind(string action, params Key[] with) => actions[action] = with;
    /// <summary>The keys of an action; empty if none are assigned.</summary>
    public IReadOnlyList<Key> KeysOf(string action) => actions.GetValueOrDefault(action, []);

    /// <summary>Whether a key or a button on the screen holds the action.</summary>
    public bool IsDown(string action)
    {
        foreach (var button in held)
            if (button.Action == action) return true;
        foreach (var key in actions.GetValueOrDefault(action, []))
            if (IsDown(key)) return true;
        return false;
    }

    /// <summary>Whether a key or a button on the screen has pressed the action since the last update.</summary>
    public bool WasPressed(string action)
    {
        foreach (var button in held)
            if (button.Action == action && WasPressed(button)) return true;
        foreach (var key in actions.GetValueOrDefault(action, []))
            if (WasPressed(key)) return true;
        return false;
    }

    internal bool IsHeld(HeldAction button) => held.Contains(button);
    internal bool WasPressed(HeldAction button) => button.PressedAt == update;

    internal void Hold(HeldAction button, bool down)
    {
        if (down == IsHeld(button)) return;
        if (down)
        {
            button.PressedAt = update;
            held.Add(button);
        }
        else held.Remove(button);
    }

    /// <summary>Returns the letter that the current keyboard layout has on a key, or null if it is unknown.</summary>
    public Func<Key, string?>? LayoutLabel { get; set; }

    /// <summary>The label of a key on the player's keyboard: "Z" on a French one for <see cref="Key.W"/>.</summary>
    public string NameOf(Key key) => LayoutLabel?.Invoke(key) ?? (key is >= Key.D0 and <= Key.D9 ? ((char)key).ToString() : key.ToString());

    /// <summary>The label of a key, given the character that it types. Null for digits and for non-Latin letters: such keys have a Latin letter as well, which
    /// is that of <see cref="Key"/>.</summary>
    public static string? LabelOf(int letter) => letter switch
    {
        'ı' => "I",
        > ' ' and < 0x250 when letter is not (>= '0' and <= '9') => char.ToUpperInvariant((char)letter).ToString(),
        _ => null,
    };

    // ---- input from the window, tests and scripts

    public void MovePointer(Vector2 to)
    {
        if (queue.Count > 0 && queue[^1].Kind == Kind.Move) queue[^1] = new(Kind.Move, to);
        else queue.Add(new(Kind.Move, to));
    }

    public void PressPointer(bool press = true) => queue.Add(new(press ? Kind.Press : Kind.Release));
    /// <summary>Presses and releases the pointer at a position.</summary>
    public void Click(Vector2 at) { MovePointer(at); PressPointer(); PressPointer(false); }
    /// <summary>Clicks on the centre of a widget.</summary>
    public void ClickOn(Widget widget) => Click(widget.Object.ToWorld(widget.Area.Centre));
    /// <summary>Presses or releases a key. Pressing one that is already down repeats it.</summary>
    public void Press(Key key, bool press = true) => queue.Add(new(press ? Kind.KeyPress : Kind.KeyRelease, Key: key));
    /// <summary>Presses and releases a key.</summary>
    public void Tap(Key key) { Press(key); Press(key, false); }
    public void Type(string text) => queue.Add(new(Kind.Text, Text: text));
    public void TurnWheel(float notches) => queue.Add(new(Kind.Wheel, new(0, notches)));

    /// <summary>Releases the pointer, all keys and all held actions, as when the window loses the focus.</summary>
    public void ReleaseAll()
    {
        held.Clear();
        PressPointer(false);
        for (int i = 0; i < keys.Length; i++)
            if (keys[i].Down || queue.Exists(d => d.Kind == Kind.KeyPress && d.Key == (Key)i))
                Press((Key)i, false);
    }

    void Sample()
    {
        update++;
        if (PointerDown) pointerUsed = update;
        PointerPressed = PointerReleased = AnyKeyPressed = false;
        Wheel = 0;
        Typed = "";
        int done = 0;
        while (done < queue.Count && Apply(queue[done])) done++;
        if (done > 0) queue.RemoveRange(0, done);
    }

    /// <summary>Applies an event. Returns false if it has to wait for the next update.</summary>
    bool Apply(in QueuedInput input)
    {
        ref var key = ref keys[(int)input.Key];
        switch (input.Kind)
        {
            case Kind.Move:
                if (PointerPressed || PointerReleased) return false;
                if (input.Place == Pointer) break;
                Pointer = input.Place;
                IsPointerVisible = true;
                pointerUsed = update;
                break;
            case Kind.Press when !PointerDown:
                if (PointerReleased || Typed != "") return false;          // text typed before the click belongs to the field that had the focus
                PointerDown = PointerPressed = IsByPointer = IsPointerVisible = true;
                pointerUsed = update;
                break;
            case Kind.Release when PointerDown:
                if (PointerPressed) return false;
                PointerDown = false;
                PointerReleased = true;
                break;
            case Kind.KeyPress when Composition == "":
                if (key.Released == update) return false;
                if (key.Down && key.Repeated == update) break;                // further repeats are dropped: a slow machine couldn't keep up with them
                if (!key.Down)
                {
                    key.Pressed = update;
                    AnyKeyPressed = true;
                    if (update > pointerUsed + UpdatesToRest) IsByPointer = IsPointerVisible = false;
                }
                key.Repeated = update;
                key.Down = true;
                break;
            case Kind.KeyRelease when key.Down:
                if (key.Pressed == update) return false;
                key.Down = false;
                key.Released = update;
                break;
            case Kind.Wheel: Wheel += input.Place.Y; break;
            case Kind.Text: Typed += WithoutEcho(input.Text); break;
            case Kind.Composition: ShowComposition(input); break;
        }
        return true;
    }
}
