using System.Reflection;
using System.Runtime.CompilerServices;
using Krelo.Engine;
using SkiaSharp;

namespace Krelo.Tests.Core;

/// <summary>What code paints is kept by its key, and painted again whenever the window changes: by then the widget that asked for it first has another size,
/// another colour, or is gone.</summary>
public class PaintedLaterTests
{
    [Fact]
    public void No_brush_asks_a_widget()
    {
        var asks = from assembly in new[] { typeof(Art).Assembly, typeof(Ui.AlbumBook).Assembly }
                   from type in assembly.GetTypes()
                   from brush in type.GetMethods(BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
                   where brush.Name.Contains(">b__") && IsBrush(brush) && Knows(type, [])
                   select $"{Outer(type).Name}: {brush.Name}";
        Assert.True(!asks.Any(), string.Join("\n", asks));
    }

    static bool IsBrush(MethodInfo method) =>
        method.ReturnType == typeof(Cutout) || method.GetParameters() is [{ ParameterType: var only }] && only == typeof(SKCanvas);

    /// <summary>It is part of something on the stage, or remembers it.</summary>
    static bool Knows(Type type, HashSet<Type> seen) =>
        typeof(Component).IsAssignableFrom(type) || type.IsDefined(typeof(CompilerGeneratedAttribute)) && seen.Add(type)
        && type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic).Any(field => Knows(field.FieldType, seen));

    static Type Outer(Type type) => type.DeclaringType is { } outer ? Outer(outer) : type;
}
