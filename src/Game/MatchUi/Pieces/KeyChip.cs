using System.Numerics;
using Krelo.Engine;

namespace Krelo.MatchUi;

/// <summary>Shows the key of a button: for players who use the mouse, one for the left hand, if there is one.</summary>
public sealed class KeyChip : Widget
{
    const string Setting = "isShowKeys";
    const float High = 23, MinWidth = 26;

    static readonly TextStyle style = new(16, Align: Align.Centre);
    static readonly Key[] rightHandKeys = [Key.J, Key.K, Key.L, Key.U, Key.I, Key.O, Key.P, Key.Left, Key.Right, Key.Up];

    IReadOnlyList<Key> keys = [];
    Vector2 middle;
    bool isForMouse;
    Sprite? paper;
    TextBlock? block;

    internal string KeyName { get; private set; } = "";

    /// <summary>Whether keys are shown. Players can change it.</summary>
    public static bool AreShown
    {
        get => Engine.Stage.Current.Service<Settings>().GetInt(Setting, 1) == 1;
        set
        {
            Engine.Stage.Current.Service<Settings>().SetInt(Setting, value ? 1 : 0);
            foreach (var chip in Engine.Stage.Current.FindAll<KeyChip>()) chip.Alpha = value ? 1 : 0;
        }
    }

    /// <summary>Adds the key below a button, or centred at <paramref name="place"/>. Returns null if the action has no key.</summary>
    public static KeyChip? PutOn(Widget button, string action, Vector2? place = null)
    {
        var keys = button.Stage.Service<Input>().KeysOf(action);
        return keys.Count == 0 ? null : button.Put<KeyChip>("key", default, chip =>
        {
            chip.keys = keys;
            chip.middle = place ?? new(button.Width / 2, button.Height + 8);
            chip.Alpha = AreShown ? 1 : 0;
            chip.UpdateKey();
        });
    }

    static bool IsForLeftHand(Key key) => key is Key.Space or Key.X or Key.C or >= Key.D1 and <= Key.D4;

    protected override void OnUpdate()
    {
        var input = Stage.Service<Input>();
        // a resting mouse isn't enough to change back: the left hand may only be walking a long way
        if (input.IsByPointer != isForMouse && (!isForMouse || WasRightHandUsed(input))) UpdateKey();
    }

    static bool WasRightHandUsed(Input input)
    {
        foreach (var key in rightHandKeys)
            if (input.WasPressed(key)) return true;
        return false;
    }

    void UpdateKey()
    {
        var input = Stage.Service<Input>();
        isForMouse = input.IsByPointer;
        KeyName = input.NameOf(isForMouse ? keys.FirstOrDefault(IsForLeftHand, keys[0]) : keys[0]);
        float width = KeyName.Length > 1 ? 14 + KeyName.Length * 9 : MinWidth;
        Frame = new(middle.X - width / 2, middle.Y - High / 2, width, High);
        block = Stage.Service<Typesetter>().Set(KeyName, style, new(width, High));
        paper = null;
    }

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        var corner = Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform;
        painter.Draw(paper ??= Paper.Plate(Width, Height, Pigment.Paper, radius: 6, shade: 3, weight: 2.4f), corner, Tint);
        block?.Draw(painter, corner, Tint);
    }
}
