using System.Reflection;
using Krelo.Engine;

namespace Krelo.Gallery.Tests;

/// <summary>Widgets cache what they draw. One whose property changes later must look like one that had the value from the start.</summary>
public class WidgetCacheTests
{
    public static TheoryData<string> Kinds =>
    [
        .. typeof(Widget).Assembly.GetTypes()
            .Where(kind => kind.IsPublic && kind.IsSubclassOf(typeof(Widget)) && !kind.IsAbstract && kind.GetConstructor([]) != null)
            .Select(kind => kind.Name).Order(StringComparer.Ordinal),
    ];

    [Theory, MemberData(nameof(Kinds))]
    public void Widget_redraws_when_a_property_changes(string name)
    {
        var kind = typeof(Widget).Assembly.GetType("Krelo.Engine." + name)!;
        foreach (var property in kind.GetProperties().Where(one => one is { CanRead: true, CanWrite: true, SetMethod.IsPublic: true }))
            Assert.True(Draw(kind, property, late: true) == Draw(kind, property, late: false),
                $"{name}: a new value of {property.Name} isn't drawn if it is set after the first frame. The setter must update what the widget has cached.");
    }

    /// <summary>A value that differs from the current one; null if the property isn't tested.</summary>
    static object? DifferentValue(PropertyInfo property, object? now) => property.Name is "Enabled" or "Order" or "Chosen" ? null : property.PropertyType switch
    {
        { IsEnum: true } type => Enum.GetValues(type).Cast<object>().First(value => !value.Equals(now)),
        var type when type == typeof(bool) => !(bool)now!,
        var type when type == typeof(int) => 3,
        var type when type == typeof(string) => "WORD",
        var type when type == typeof(Colour) || type == typeof(Colour?) => new Colour(30, 60, 90),
        var type when type == typeof(float) => 37f,
        var type when type == typeof(System.Numerics.Vector2) => new System.Numerics.Vector2(150, 44),
        _ => null,
    };

    /// <summary>What the widget draws after the property was set, either at once or after a first frame.</summary>
    static string Draw(Type kind, PropertyInfo property, bool late)
    {
        using var stage = new Stage(new() { Seed = 7 });
        var root = new SceneObject("root");
        root.Add<ScreenRoot>();
        var widget = new SceneObject("one", root).Add((Widget)Activator.CreateInstance(kind)!);
        widget.Frame = new(100, 100, 200, 60);
        if (kind.GetProperty("Text") is { CanWrite: true } text && text.PropertyType == typeof(string))
            text.SetValue(widget, "DROW");
        if (DifferentValue(property, property.GetValue(widget)) is not { } other) return "";
        var sketch = new DrawingList();
        if (late) sketch.Of(stage);
        property.SetValue(widget, other);
        stage.Update();
        return string.Join('\n', sketch.Of(stage));
    }
}
