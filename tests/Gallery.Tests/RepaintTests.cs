using System.Collections.Concurrent;
using System.Numerics;
using System.Reflection;
using System.Runtime.CompilerServices;
using Krelo.Boot;
using Krelo.Engine;

namespace Krelo.Gallery.Tests;

/// <summary>Widgets keep the sprites and texts that they have drawn. A change of a property must discard those that it affects.</summary>
public class RepaintTests
{
    const BindingFlags Any = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
    const string First = "items/materials/approved-stamp", Second = "items/materials/beetle-shell";          // valid as texts and as names of drawings

    /// <summary>Properties that are set only while their widget is created, or together with a method that discards what was drawn.</summary>
    static readonly string[] fixedOnes =
    [
        "BalanceView.Coin", "CountdownSign.IsOnPaper", "PotionIcon.Picture", "FaceSign.IsFlat", "FlagLanguageObj.Name", "StatusEffectIcon.StatusEffect", "InkStamp.IsRound",
        "PinnedPaper.Icon", "Postcard.Icon", "SourceRow.IsDisabled", "SpeakingFigure.LooksLeft",
    ];

    /// <summary>Lists the names of all sprites, the texts and the colours that are drawn.</summary>
    sealed class Look : IDrawRecorder
    {
        static readonly ConditionalWeakTable<Page, string> names = [];
        readonly List<string> parts = [];

        public static string Of(Stage stage)
        {
            var look = new Look();
            Renderer.Of(stage).Draw(new Painter(null) { Recorder = look });
            return string.Join(", ", look.parts);
        }

        public void BeginComponent(VisibleComponent to) { }
        public void Forget() => parts.Clear();
        public Page PageOf(Sprite sprite) => Named(sprite.Name);
        public Page PageOf(TextBlock text) => Named($"\"{text.Text}\" in {text.Style.Colour}");

        static Page Named(string name)
        {
            var page = new Page(device: null, 1024, 1024);
            names.Add(page, name);
            return page;
        }

        public void Record(Page page, ReadOnlySpan<Vector2> at, ReadOnlySpan<Vector2> uv, Colour tint, float fillAmount, Colour fill) =>
            parts.Add(names.TryGetValue(page, out var name) ? name : $"{tint}");
    }

    [Fact]
    public void Changed_properties_are_visible()
    {
        var faults = new ConcurrentBag<string>();
        Parallel.ForEach(WidgetTypes, type =>
        {
            using var stage = Open();
            foreach (var property in type.GetProperties().Where(one => one.SetMethod is { IsPublic: true } && one.DeclaringType!.IsSubclassOf(typeof(Widget))
                && !fixedOnes.Contains($"{type.Name}.{one.Name}")))
                foreach (var (before, after) in Values(property.PropertyType))
                    if (Draw(stage, type, property, after, after) is { } right && Draw(stage, type, property, before, after) != right)
                    {
                        using Stage one = Open(), other = Open();          // again at the same time, because some widgets are animated
                        right = Draw(one, type, property, after, after);
                        if (Draw(other, type, property, before, after) is { } now && now != right)
                            faults.Add($"{type.Name}.{property.Name}: after a change from {before} to {after}, it still draws {now}, not {right}");
                    }
        });
        Assert.True(faults.IsEmpty, string.Join('\n', faults.Order(StringComparer.Ordinal)));
    }

    internal static IEnumerable<Type> WidgetTypes => new[] { typeof(Widget), typeof(GameParts) }.SelectMany(one => one.Assembly.GetTypes())
        .Where(type => type.IsSubclassOf(typeof(Widget)) && !type.IsAbstract && type.GetConstructor(Any, []) != null);

    internal static Stage Open()
    {
        var stage = new Stage(new() { Seed = 1 });
        GameParts.Register(stage);
        stage.Service<Art>().ShowsPreviews = false;
        return stage;
    }

    static IEnumerable<(object Before, object After)> Values(Type type) =>
        type == typeof(bool) ? [(false, true), (true, false)] : type == typeof(int) ? [(1, 2)] : type == typeof(string) ? [(First, Second)]
            : type.IsEnum && Enum.GetValues(type) is { Length: > 1 } all ? [(all.GetValue(0)!, all.GetValue(1)!)] : [];

    /// <summary>Adds a widget of this type to an empty page, at 400, 200 and with a size of 300 x 120.</summary>
    internal static Widget Put(SceneObject page, Type type)
    {
        page.Add<ScreenRoot>();
        var widget = (Widget)typeof(SceneObject).GetMethods().First(one => one.Name == nameof(SceneObject.Add) && one.GetParameters().Length == 1)
            .MakeGenericMethod(type).Invoke(new SceneObject("widget", page), [null])!;
        widget.Frame = new(400, 200, 300, 120);
        foreach (var field in type.GetFields(Any).Where(one => one.FieldType == typeof(string) && !one.IsInitOnly))
            field.SetValue(widget, First);
        return widget;
    }

    /// <summary>Draws a widget, changes a property, and returns what it draws shortly after. Null if it can't be drawn without its data.</summary>
    static string? Draw(Stage stage, Type type, PropertyInfo property, object before, object after)
    {
        var page = new SceneObject("page", stage: stage);
        try
        {
            var widget = Put(page, type);
            property.SetValue(widget, before);
            stage.Update();
            Look.Of(stage);
            property.SetValue(widget, after);
            for (int i = 0; i < 20; i++) stage.Update();
            return Look.Of(stage);
        }
        catch (Exception) { return null; }
        finally { page.Destroy(); stage.Update(); }
    }
}
