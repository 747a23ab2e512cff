using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Quests;

/// <summary>Finds the place on the screen that a tutorial step refers to.</summary>
public static class LessonPlace
{
    public const string Stick = "controls/stick";
    const float Wide = 170, High = 220, BelowFeet = 15, NumbersBelow = 16, KeyBelow = 18;

    /// <summary>The widget at a path of object names; null if it isn't visible. If a window is open, only its content is searched.</summary>
    public static Widget? Find(string path)
    {
        if (path == "" || path[0] == '@') return null;
        var names = path.Split('+')[0].Split('/');
        if (Stage.Current.Service<WidgetInput>().FrontWindow is { } front) return FindBelow(front.Object, names)?.Get<Widget>();
        var roots = Renderer.Of(Stage.Current).Roots;
        for (int i = roots.Count - 1; i >= 0; i--)
            if (FindBelow(roots[i].Object, names) is { } thing) return thing.Get<Widget>();
        return null;
    }

    /// <summary>Places of the texts, buttons and text fields that can be seen, without those behind an open window.</summary>
    public static IEnumerable<Box> Readable() =>
        (Stage.Current.Service<WidgetInput>().FrontWindow is { } front ? [front.Object] : Renderer.Of(Stage.Current).Roots.Select(root => root.Object))
            .SelectMany(ReadableBelow);

    static IEnumerable<Box> ReadableBelow(SceneObject thing)
    {
        if (!thing.IsShown || thing.Get<TutorialOverlayView>() != null) yield break;
        if (thing.Get<Widget>() is { Alpha: > 0 } widget)
        {
            if (widget is Label { Text: not "" } label) yield return TutorialOverlayView.PlaceOf(label, label.TextArea);
            else if (widget is Button { Shape: not ButtonShape.Invisible } or TextInput) yield return TutorialOverlayView.PlaceOf(widget, widget.Area);
        }
        foreach (var child in thing.Children)
            foreach (var place in ReadableBelow(child)) yield return place;
    }

    /// <summary>Finds a descendant by a path of names, which may skip levels. Hidden objects of the same name are ignored.</summary>
    static SceneObject? FindBelow(SceneObject at, ReadOnlySpan<string> names)
    {
        if (!at.IsShownInScene) return null;
        bool isNamed = at.Name == names[0];
        if (isNamed && names.Length == 1 && at.Get<Widget>() != null) return at;
        var rest = isNamed && names.Length > 1 ? names[1..] : names;
        foreach (var child in at.Children)
            if (FindBelow(child, rest) is { } found) return found;
        return null;
    }

    /// <summary>Place of a step in screen coordinates; empty if the step has none, null if it isn't visible at the moment.</summary>
    public static Box? Of(TutorialPoint point)
    {
        if (point.IsFight && Stage.Current.Service<WidgetInput>().FrontWindow != null) return null;
        if (point.Target == "") return default(Box);
        if (point.IsSkill && NearestEnemy == null) return null;    // without an enemy the skill would be wasted
        if (point.Target[0] == '@')
            return InWorld(point.Target) is not { } character ? null : ControlOf(point) is { } hand && Find(hand) is { } button ? WithKeyLabel(button) : character;
        if (Find(point.Target) is not { } first) return null;
        if (point.IsSkill) return WithKeyLabel(first);
        var place = TutorialOverlayView.PlaceOf(first);
        var far = point.Target.Split('+') is [_, var end] && first.Object.Parent is { } row && FindLastOf(row, end) is { } last
            ? TutorialOverlayView.PlaceOf(last.Get<Widget>()!)
            : place;
        return Box.FromEdges(MathF.Min(place.X, far.X), MathF.Min(place.Y, far.Y), MathF.Max(place.Right, far.Right),
            MathF.Max(place.Bottom, far.Bottom) + (point.HasNumbersBelow ? NumbersBelow : 0));
    }

    /// <summary>Name of the on-screen control for an action, if the player uses the mouse; null for the keyboard.</summary>
    public static string? ControlOf(TutorialPoint point) => !Stage.Current.Service<Input>().IsByPointer ? null : point.enableActionName switch
    {
        InputHandler.MoveLeft or InputHandler.MoveRight => Stick,
        InputHandler.JumpActionName => "controls/jump",
        InputHandler.AttackActionName => "controls/attack",
        InputHandler.DashActionName => "controls/dash",
        _ => null,
    };

    /// <summary>Place of an on-screen button, including the key label below it.</summary>
    static Box WithKeyLabel(Widget button)
    {
        var place = TutorialOverlayView.PlaceOf(button);
        return new(place.X - KeyBelow / 2, place.Y - 3, place.Width + KeyBelow, place.Height + KeyBelow);
    }

    /// <summary>Finds the last widget of a numbered row, such as "need2", or the last visible one before it.</summary>
    static SceneObject? FindLastOf(SceneObject row, string end)
    {
        var found = FindBelow(row, [end]);
        for (char number = end[^1]; found == null && number is > '0' and <= '9';) found = FindBelow(row, [end[..^1] + --number]);
        return found;
    }

    /// <summary>Text field that belongs to a step.</summary>
    public static TextInput? TextFieldOf(TutorialPoint point) => Find(point.Target)?.Object.Parent?.GetInDescendants<TextInput>();

    /// <summary>The enemy nearest to the hero; null if there is none.</summary>
    internal static BaseCharacterController? NearestEnemy
    {
        get
        {
            float here = Battle.Instance.GetPlayer()?.positionX ?? 0;
            BaseCharacterController? nearest = null;
            foreach (var enemy in Battle.Instance.listEnemies)
                if (!enemy.isDead && (nearest == null || MathF.Abs(enemy.positionX - here) < MathF.Abs(nearest.positionX - here)))
                    nearest = enemy;
            return nearest;
        }
    }

    static Box? InWorld(string target)
    {
        var character = target == "@hero" ? Battle.Instance.GetPlayer()?.Object : NearestEnemy?.Object;
        if (character == null || Renderer.Of(Stage.Current).Camera is not { } camera) return null;
        var feet = camera.ToScreen(character.WorldPosition);
        if (feet.X < Wide / 2 || feet.X > Stage.Current.Service<Screen>().Size.X - Wide / 2) return null;       // not fully in view yet
        return new(feet.X - Wide / 2, feet.Y + BelowFeet - High, Wide, High);
    }
}
