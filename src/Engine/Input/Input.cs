using System.Numerics;

namespace Krelo.Engine;

/// <summary>What the player does: one pointer (mouse or finger), keys, typed text. The window and scripts feed it in the same way.</summary>
/// <remarks>
/// What was fed since the last update takes effect at the start of the next one, in the order it came. A key or the pointer changes
/// at most once an update and the rest waits for the following one, so that even the shortest press is seen, where it happened.
/// </remarks>
public sealed partial class Input : IStageService
{
    enum What : byte { Move, Press, Release, KeyPress, KeyRelease, Wheel, Text, Making }

    readonly record struct Deed(What What, Vector2 Place = default, Key Key = Key.None, string Text = "");

    /// <summary>What happened to a key, and in which update.</summary>
    struct KeyState { public bool Down; public int Pressed, Released, Struck; }

    readonly List<Deed> deeds = new(32);
    readonly KeyState[] keys = new KeyState[256];
    readonly Dictionary<string, Key[]> actions = [];
    int update = 1;

    void IStageService.Join(Stage stage) => stage.Beginning += Sample;

    // ---- the pointer

    /// <summary>Where the pointer is, in units of the <see cref="Screen"/>.</summary>
    public Vector2 Pointer { get; private set; }
    public bool PointerDown { get; private set; }
    /// <summary>Pressed since the last update.</summary>
    public bool PointerPressed { get; private set; }
    /// <summary>Let go since the last update.</summary>
    public bool PointerReleased { get; private set; }
    /// <summary>The player's hand was on the mouse last, or on the screen, and not on the keys.</summary>
    public bool IsByPointer { get; private set; }
    /// <summary>Keys send the pointer away, lest it lie on the picture for a whole evening. The mouse brings it back.</summary>
    public bool IsPointerSeen { get; private set; } = true;
    /// <summary>Notches that the wheel turned since the last update; up is positive.</summary>
    public float Wheel { get; private set; }

    // ---- the keys

    public bool IsDown(Key key) => keys[(int)key].Down;
    /// <summary>Pressed since the last update.</summary>
    public bool WasPressed(Key key) => keys[(int)key].Pressed == update;
    /// <summary>Let go since the last update.</summary>
    public bool WasReleased(Key key) => keys[(int)key].Released == update;
    /// <summary>Pressed, or repeated by the system because it is held: for moving and deleting in texts.</summary>
    public bool WasStruck(Key key) => keys[(int)key].Struck == update;
    public bool AnyKeyPressed { get; private set; }
    /// <summary>The text typed since the last update; mostly empty.</summary>
    public string Typed { get; private set; } = "";

    /// <summary>Sets the keys that do something: <c>Bind("jump", Key.K, Key.Space)</c>.</summary>
    public void Bind(string action, params Key[] with) => actions[action] = with;
    /// <summary>The keys of an action; none if nobody set them.</summary>
    public IReadOnlyList<Key> KeysOf(string action) => actions.GetValueOrDefault(action, []);

    public bool IsDown(string action)
    {
        foreach (var key in actions.GetValueOrDefault(action, []))
            if (IsDown(key)) return true;
        return false;
    }

    public bool WasPressed(string action)
    {
        foreach (var key in actions.GetValueOrDefault(action, []))
            if (WasPressed(key)) return true;
        return false;
    }

    public bool WasReleased(string action)
    {
        foreach (var key in actions.GetValueOrDefault(action, []))
            if (WasReleased(key)) return true;
        return false;
    }

    /// <summary>What is printed on a key of this keyboard, if somebody knows.</summary>
    public Func<Key, string?>? Prints { get; set; }

    /// <summary>What a player finds on his keyboard: "Z" on a French one for the key that is W elsewhere.</summary>
    public string NameOf(Key key) => Prints?.Invoke(key) ?? (key is >= Key.D0 and <= Key.D9 ? ((char)key).ToString() : key.ToString());

    /// <summary>The print of a key, by the letter that the keyboard gives it. Where that isn't a Latin one, both are printed, and the
    /// Latin one is shown.</summary>
    public static string? PrintOf(int letter) => letter switch
    {
        'ı' => "I",
        > ' ' and < 0x250 when letter is not (>= '0' and <= '9') => char.ToUpperInvariant((char)letter).ToString(),
        _ => null,
    };

    // ---- feeding

    public void MovePointer(Vector2 to)
    {
        if (deeds.Count > 0 && deeds[^1].What == What.Move) deeds[^1] = new(What.Move, to);
        else deeds.Add(new(What.Move, to));
    }

    public void PressPointer(bool press = true) => deeds.Add(new(press ? What.Press : What.Release));
    /// <summary>Presses and lets go at a place.</summary>
    public void Click(Vector2 at) { MovePointer(at); PressPointer(); PressPointer(false); }
    /// <summary>Clicks on the middle of a widget.</summary>
    public void ClickOn(Widget widget) => Click(widget.Object.ToWorld(widget.Area.Centre));
    /// <summary>A press of a key that is down already repeats it.</summary>
    public void Press(Key key, bool press = true) => deeds.Add(new(press ? What.KeyPress : What.KeyRelease, Key: key));
    /// <summary>Presses a key and lets it go.</summary>
    public void Tap(Key key) { Press(key); Press(key, false); }
    public void Type(string text) => deeds.Add(new(What.Text, Text: text));
    public void TurnWheel(float notches) => deeds.Add(new(What.Wheel, new(0, notches)));

    /// <summary>Lets go of everything, as when the window loses the player's attention.</summary>
    public void ReleaseAll()
    {
        PressPointer(false);
        for (int i = 0; i < keys.Length; i++)
            if (keys[i].Down || deeds.Exists(d => d.What == What.KeyPress && d.Key == (Key)i)) Press((Key)i, false);
    }

    void Sample()
    {
        update++;
        PointerPressed = PointerReleased = AnyKeyPressed = false;
        Wheel = 0;
        Typed = "";
        int done = 0;
        while (done < deeds.Count && Do(deeds[done])) done++;
        if (done > 0) deeds.RemoveRange(0, done);
    }

    /// <summary>False if it has to wait for the next update.</summary>
    bool Do(in Deed deed)
    {
        ref var key = ref keys[(int)deed.Key];
        switch (deed.What)
        {
            case What.Move:
                if (PointerPressed || PointerReleased) return false;
                IsPointerSeen |= deed.Place != Pointer;
                Pointer = deed.Place;
                break;
            case What.Press when !PointerDown:
                if (PointerReleased || Typed != "") return false;          // what was written before goes where it was written
                PointerDown = PointerPressed = IsByPointer = IsPointerSeen = true;
                break;
            case What.Release when PointerDown:
                if (PointerPressed) return false;
                PointerDown = false;
                PointerReleased = true;
                break;
            case What.KeyPress when Making == "":
                if (key.Released == update) return false;
                if (key.Down && key.Struck == update) break;                // a slow machine must not fall behind what it repeats
                if (!key.Down) (key.Pressed, AnyKeyPressed) = (update, true);
                if (!PointerDown && !PointerReleased) IsByPointer = IsPointerSeen = false;         // buttons on the screen press keys, too
                key.Struck = update;
                key.Down = true;
                break;
            case What.KeyRelease when key.Down:
                if (key.Pressed == update) return false;
                key.Down = false;
                key.Released = update;
                break;
            case What.Wheel: Wheel += deed.Place.Y; break;
            case What.Text: Typed += WithoutEcho(deed.Text); break;
            case What.Making: ShowMaking(deed); break;
        }
        return true;
    }
}
