using System.Numerics;
using Krelo.Engine;

namespace Krelo.MatchUi;

/// <summary>Shows the key of a button.</summary>
public sealed class KeyChip : Widget
{
    const string Setting = "isShowKeys";
    const float High = 23, MinWidth = 26;

    static readonly TextStyle style = new(16, Align: Align.Centre);

    Sprite? paper;
    TextBlock? block;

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
        var middle = place ?? new(button.Width / 2, button.Height + 8);
        var keys = button.Stage.Service<Input>().KeysOf(action);
        if (keys.Count == 0) return null;
        string name = button.Stage.Service<Input>().NameOf(keys[0]);
        float width = name.Length > 1 ? 14 + name.Length * 9 : MinWidth;
        return button.Put<KeyChip>("key", new(middle.X - width / 2, middle.Y - High / 2, width, High), chip =>
        {
            chip.block = chip.Stage.Service<Typesetter>().Set(name, style, new(width, High));
            chip.Alpha = AreShown ? 1 : 0;
        });
    }

    protected override void Paint(Painter painter, in Matrix3x2 place)
    {
        var corner = Matrix3x2.CreateTranslation(Area.X, Area.Y) * place;
        painter.Draw(paper ??= Paper.Plate(Width, Height, Pigment.Paper, radius: 6, shade: 3, weight: 2.4f), corner, Tint);
        block?.Draw(painter, corner, Tint);
    }
}
