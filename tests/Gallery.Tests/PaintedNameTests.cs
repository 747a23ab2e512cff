/*
 * Calls static methods that return a Sprite through reflection, with usual arguments and then with
 * a single one changed, and reports pairs whose names match although their pixels differ. Values
 * supplies two samples for each parameter, and also decides which methods qualify. Call builds
 * each sprite on a stage, and Paint turns it into bytes to compare. Pairs that fail to build or
 * lack a PaintMethod are skipped, so the test also demands at least 100 compared pairs, lest it
 * pass by testing almost nothing.
 */
using System.Reflection;
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Gallery.Tests;

/// <summary>Pictures that code paints are stored by name, so two that differ must not have the same name.</summary>
public class PaintedNameTests
{
    /// <summary>The methods that return a picture and need only numbers, colours and the like.</summary>
    static IEnumerable<MethodInfo> Methods => new[] { typeof(Paper), typeof(SpeechBubble) }.SelectMany(one => one.Assembly.GetTypes())
        .SelectMany(type => type.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
        .Where(method => method.ReturnType == typeof(Sprite) && method.GetParameters() is { Length: > 0 } parameters
            && Array.TrueForAll(parameters, parameter => Values(parameter).Length > 0));

    [Fact]
    public void Pictures_with_the_same_name_are_equal()
    {
        var (faults, count) = (new List<string>(), 0);
        foreach (var method in Methods)
        {
            var parameters = method.GetParameters();
            object?[] usual = Array.ConvertAll(parameters, parameter => Values(parameter)[0]);
            for (int i = 0; i < parameters.Length; i++)
            {
                object?[] other = [.. usual];
                // Just one argument departs from the usual ones, so a fault can name the parameter
                // that the sprite's name leaves out.
                other[i] = Values(parameters[i])[1];
                using Stage one = new(), two = new();
                if (Call(one, method, usual) is not { PaintMethod: not null } before || Call(two, method, other) is not { PaintMethod: not null } after) continue;
                count++;
                // Painting happens only if the names are equal, since sprites with different names
                // may look as they like.
                if (before.Name == after.Name && !Paint(before).SequenceEqual(Paint(after)))
                    faults.Add($"{method.DeclaringType!.Name}.{method.Name}: \"{before.Name}\" must contain {parameters[i].Name}, because the picture depends on it.");
            }
        }
        Assert.Equal([], faults);
        Assert.InRange(count, 100, int.MaxValue);
    }

    /// <summary>Two values; none if the type isn't supported.</summary>
    static object?[] Values(ParameterInfo parameter)
    {
        var type = Nullable.GetUnderlyingType(parameter.ParameterType) ?? parameter.ParameterType;
        var usual = parameter.HasDefaultValue ? parameter.DefaultValue : null;
        // A float default of 10 gives 10 and 16. The added 1 matters for a default of 0, which
        // gives 0 and 1 instead of 0 twice.
        return type == typeof(float) ? usual is float number ? [number, number * 1.5f + 1] : [60f, 90f]
            : type == typeof(int) ? usual is int whole ? [whole, whole + 1] : [1, 2]
            : type == typeof(bool) ? usual is true ? [true, false] : [false, true]
            : type == typeof(Colour) ? [Pigment.Vermilion, Pigment.Malachite]
            : type == typeof(string) ? ["one", "two"]
            : type.IsEnum && Enum.GetValues(type) is { Length: > 1 } all ? [all.GetValue(0), all.GetValue(1)] : [];
    }

    static Sprite? Call(Stage stage, MethodInfo method, object?[] values)
    {
        Sprite? sprite = null;
        stage.Build(() =>
        {
            // Reflection wraps what the called method throws, so its own failure leaves sprite
            // null and the caller skips the pair.
            try { sprite = (Sprite?)method.Invoke(null, values); }
            catch (TargetInvocationException) { }          // it needs data, or other values
        });
        return sprite;
    }

    static byte[] Paint(Sprite sprite) => Raster.Paint(sprite.Frame, 0.5f, sprite.PaintMethod!).Pixels;
}
