using System.Reflection;
using System.Runtime.CompilerServices;
using Krelo.Engine;
using SkiaSharp;

namespace Krelo.Tests.Core;

/// <summary>Drawings made by code are cached by key and rendered again when the window is resized. By then, the widget that first requested one may have
/// changed or been destroyed, so the drawing code must not refer to it.</summary>
public class CachedDrawingTests
{
    [Fact]
    public void Cached_drawings_do_not_capture_widgets()
    {
        var asks = from assembly in new[] { typeof(Art).Assembly, typeof(Ui.AlbumBook).Assembly }
                   from type in assembly.GetTypes()
                   from brush in type.GetMethods(BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
                   where brush.Name.Contains(">b__") && IsBrush(brush) && HoldsComponent(type, [])
                   select $"{Outer(type).Name}: {brush.Name}";
        Assert.True(!asks.Any(), string.Join("\n", asks));
    }

    static bool IsBrush(MethodInfo method) =>
        method.ReturnType == typeof(Cutout) || method.GetParameters() is [{ ParameterType: var only }] && only == typeof(SKCanvas);

    /// <summary>Whether the type is a component, or a closure that has captured one.</summary>
    static bool HoldsComponent(Type type, HashSet<Type> seen) =>
        typeof(Component).IsAssignableFrom(type) || type.IsDefined(typeof(CompilerGeneratedAttribute)) && seen.Add(type)
        && type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic).Any(field => HoldsComponent(field.FieldType, seen));

    static Type Outer(Type type) => type.DeclaringType is { } outer ? Outer(outer) : type;
}
