using System.Reflection;
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Gallery.Tests;

/// <summary>Checks the methods that paint buttons, cells, frames and the like, with different arguments.</summary>
public class PaintedPictureTests
{
    /// <summary>A parameter with two values in turn, and the pictures for both.</summary>
    sealed record Change(MethodInfo Method, int Number, Sprite Before, Sprite After)
    {
        public bool HasSameName => Before.Name == After.Name;

        /// <summary>How much of the picture differs, in percent. If the size differs, everything does.</summary>
        public double Difference { get; } = Compare(Paint(Before), Paint(After));

        static Raster Paint(Sprite sprite) => Raster.Paint(sprite.Frame, 0.5f, sprite.PaintMethod!);

        static double Compare(Raster one, Raster other)
        {
            const int visible = 24;
            if ((one.Width, one.Height) != (other.Width, other.Height)) return 100;
            int different = 0;
            for (int i = 0; i < one.Width * one.Height * 4; i += 4)
                if (Enumerable.Range(i, 4).Any(at => Math.Abs(one.Pixels[one.Start + at] - other.Pixels[other.Start + at]) > visible)) different++;
            return 100.0 * different / (one.Width * one.Height);
        }
    }

    static readonly Lazy<List<Change>> changes = new(() => [.. FindChanges()]);

    /// <summary>Pictures are stored by name, so two that differ must not have the same name. Private methods may rely on their callers.</summary>
    [Fact]
    public void Pictures_with_the_same_name_are_equal() => Assert.Equal([], changes.Value
        .Where(change => change is { Method.IsPrivate: false, HasSameName: true, Difference: > 0 })
        .Select(change => $"{change.Method.DeclaringType!.Name}.{change.Method.Name}: \"{change.Before.Name}\" "
            + $"must contain {change.Method.GetParameters()[change.Number - 1].Name}, because the picture depends on it."));

    /// <summary>Parameters are listed by number, so that they can be renamed.</summary>
    [Fact]
    public void Arguments_change_pictures_as_in_the_summary() => RecordedSummary.Compare("painted.txt",
        "A place is a method that paints a picture. \"argument 2 changes @ 28 33 %\" are the shares of the picture that differ between successive values of it.",
        changes.Value.Where(change => change.Difference < 100).GroupBy(change => $"{change.Method.DeclaringType!.Name}.{change.Method.Name}")
            .ToDictionary(method => method.Key, method => method.GroupBy(change => change.Number)
                .Select(one => $"argument {one.Key} changes @ {string.Join(' ', one.Select(change => $"{change.Difference:0}"))} %").ToList()));

    static IEnumerable<Change> FindChanges()
    {
        foreach (var method in new[] { typeof(Paper), typeof(SpeechBubble) }.SelectMany(one => one.Assembly.GetTypes())
            .SelectMany(type => type.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)))
        {
            var parameters = method.GetParameters();
            if (method.ReturnType != typeof(Sprite) || parameters.Length == 0 || Array.Exists(parameters, parameter => Values(parameter).Length == 0)) continue;
            object?[] usual = Array.ConvertAll(parameters, parameter => Values(parameter)[0]);
            for (int i = 0; i < parameters.Length; i++)
            {
                var values = Values(parameters[i]);
                for (int value = 1; value < values.Length; value++)
                {
                    object?[] one = [.. usual], other = [.. usual];
                    (one[i], other[i]) = (values[value - 1], values[value]);
                    if (Try(() => new(method, i + 1, Call(method, one), Call(method, other))) is { } change)
                        yield return change;
                }
            }
        }
    }

    /// <summary>The values to try, the usual one first; none if the type isn't supported.</summary>
    static object?[] Values(ParameterInfo parameter)
    {
        var type = Nullable.GetUnderlyingType(parameter.ParameterType) ?? parameter.ParameterType;
        var usual = parameter.HasDefaultValue ? parameter.DefaultValue : null;
        return type == typeof(float) ? usual is float number ? [number, number * 1.5f + 1] : [60f, 90f]
            : type == typeof(int) ? [0, 1, 2, 3, 4, 5]
            : type == typeof(bool) ? usual is true ? [true, false] : [false, true]
            : type == typeof(Colour) ? [Pigment.Vermilion, Pigment.Malachite]
            : type == typeof(string) ? ["one", "two"]
            : type.IsEnum && Enum.GetValues(type) is { Length: > 1 } all ? [.. all.Cast<object>().Take(8)] : [];
    }

    static Sprite Call(MethodInfo method, object?[] values)
    {
        using var stage = new Stage();
        Sprite? sprite = null;
        stage.Build(() => sprite = (Sprite?)method.Invoke(null, values));
        return sprite!;
    }

    /// <summary>Null if the picture needs other values, or data.</summary>
    static Change? Try(Func<Change> change)
    {
        try { return change(); }
        catch (Exception) { return null; }
    }
}
