/*
 * Searches the sprite methods of two assemblies for arguments that change a picture visibly but
 * not its name. FindChanges keeps the first sample of each parameter and walks one parameter at a
 * time through its samples, yielding a Change for each neighbouring pair that Try could build. The
 * test then drops private methods and pairs with different names, and paints the rest for Differ
 * to compare.
 */
using System.Reflection;
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Gallery.Tests;

/// <summary>Checks the methods that paint buttons, cells, frames and the like, with different arguments.</summary>
public class PaintedPictureTests
{
    /// <summary>A parameter with two values in turn, and the pictures for both.</summary>
    sealed record Change(MethodInfo Method, ParameterInfo Parameter, Sprite Before, Sprite After);

    /// <summary>Pictures are stored by name, so two that differ must not have the same name. Private methods may rely on their callers.</summary>
    [Fact]
    public void Pictures_with_the_same_name_are_equal() => Assert.Equal([], FindChanges()
        .Where(change => !change.Method.IsPrivate && change.Before.Name == change.After.Name && Differ(Paint(change.Before), Paint(change.After)))
        .Select(change => $"{change.Method.DeclaringType!.Name}.{change.Method.Name}: \"{change.Before.Name}\" "
            + $"must contain {change.Parameter.Name}, because the picture depends on it."));

    static Raster Paint(Sprite sprite) => Raster.Paint(sprite.Frame, 0.5f, sprite.PaintMethod!);

    static bool Differ(Raster one, Raster other)
    {
        // A byte may deviate by 24 and still count as equal: 100 against 124 passes, 100 against
        // 125 differs.
        const int visible = 24;
        // Sizes are compared first, so the pixel loop runs only on rasters with equally many
        // bytes; each has its own Start offset.
        return (one.Width, one.Height) != (other.Width, other.Height)
            || Enumerable.Range(0, one.Width * one.Height * 4).Any(i => Math.Abs(one.Pixels[one.Start + i] - other.Pixels[other.Start + i]) > visible);
    }

    static IEnumerable<Change> FindChanges()
    {
        foreach (var method in new[] { typeof(Paper), typeof(SpeechBubble) }.SelectMany(one => one.Assembly.GetTypes())
            .SelectMany(type => type.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)))
        {
            var parameters = method.GetParameters();
            // One parameter without samples rules out the whole method, because it couldn't be
            // called.
            if (method.ReturnType != typeof(Sprite) || parameters.Length == 0 || Array.Exists(parameters, parameter => Values(parameter).Length == 0))
                continue;
            object?[] usual = Array.ConvertAll(parameters, parameter => Values(parameter)[0]);
            for (int i = 0; i < parameters.Length; i++)
            {
                var values = Values(parameters[i]);
                // Neighbours are compared, not each value with the first: the six int samples give
                // the five pairs 0 and 1 up to 4 and 5.
                for (int value = 1; value < values.Length; value++)
                {
                    object?[] one = [.. usual], other = [.. usual];
                    (one[i], other[i]) = (values[value - 1], values[value]);
                    // Both calls run inside Try, so if either throws, this pair is dropped and the
                    // loop goes on with the next values.
                    if (Try(() => new(method, parameters[i], Call(method, one), Call(method, other))) is { } change)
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
        // An int parameter ignores its default: while other parameters vary, it stays at 0, the
        // first sample.
        return type == typeof(float) ? usual is float number ? [number, number * 1.5f + 1] : [60f, 90f]
            : type == typeof(int) ? [0, 1, 2, 3, 4, 5]
            : type == typeof(bool) ? usual is true ? [true, false] : [false, true]
            : type == typeof(Colour) ? [Pigment.Vermilion, Pigment.Malachite]
            : type == typeof(string) ? ["one", "two"]
            : type.IsEnum && Enum.GetValues(type) is { Length: > 1 } all ? [.. all.Cast<object>().Take(8)] : [];
    }

    static Sprite Call(MethodInfo method, object?[] values)
    {
        // The stage is disposed on return, before the test paints the sprite, so painting happens
        // without a live stage.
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
