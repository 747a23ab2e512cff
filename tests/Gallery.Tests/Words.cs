/*
 * Turns a stage into lines of text that can be compared. Of walks the tree from its roots, a
 * parent before its children, and Below asks Line for each part worth telling. Line joins type,
 * scale, place, size and health with the properties that Told has picked for the type, while Say
 * drops values that tell nothing and Number rounds the rest.
 */
using System.Globalization;
using System.Numerics;
using System.Reflection;
using System.Text;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Gallery.Tests;

/// <summary>Says what is on a stage: one line for each thing that is drawn, with its place and whatever else it tells about itself.</summary>
static class Words
{
    /// <summary>
    /// Shared by all callers, so it is only touched under the lock in Told.
    /// </summary>
    static readonly Dictionary<Type, PropertyInfo[]> known = [];
    /// <summary>What the pointer and the machine have to do with it.</summary>
    static readonly string[] untold = ["IsHovered", "IsFocused", "Order", "Enabled", "IsGone", "TakesInput", "TakesFocus", "Width", "Height"];

    /// <summary>
    /// The roots are copied at the call, but the walk below them runs only as the lines are read.
    /// </summary>
    public static IEnumerable<string> Of(Stage stage) => stage.Roots.ToArray().SelectMany(Below);

    /// <summary>Without what somebody says: he says something else each time.</summary>
    static IEnumerable<string> Below(SceneObject thing)
    {
        // Something hidden hides all of its children, too.
        if (!thing.IsShown) yield break;
        // The pattern reads as "(Drawn and not Bark) or BaseCharacterController": controllers get
        // a line even if they aren't drawn.
        foreach (var part in thing.Components)
            if (part is Drawn and not Bark or BaseCharacterController) yield return Line(thing, part);
        foreach (var child in thing.Children)
            foreach (var line in Below(child)) yield return line;
    }

    static string Line(SceneObject thing, Component part)
    {
        var line = new StringBuilder(part.GetType().Name);
        var world = thing.World;
        // The second factor is told only if it differs: scales of 1.5 and 2 give "1.5*2", equal
        // ones just "1.5".
        line.Append(part is Widget or not Drawn ? "" : " " + Number(world.M11) + (world.M22 == world.M11 ? "" : "*" + Number(world.M22)));
        line.Append($" {Number(world.M31)},{Number(world.M32)}");
        if (part is Widget widget) line.Append($" {widget.Width:0}x{widget.Height:0}");
        if (part is BaseCharacterController { stat.health: { } health }) line.Append($" {health.Hp:0} of {health.GetFinal():0}");
        if (part is Figure figure) for (int track = 0; track < 4; track++) if (figure.Playing(track) is { } clip) line.Append(' ').Append(clip.Name);
        if (part is not BaseCharacterController)
            foreach (var property in Told(part.GetType()))
                if (Say(property.GetValue(part)) is { } said) line.Append($" {property.Name}:{said}");
        return line.ToString();
    }

    /// <summary>
    /// Reflection runs once for each type. The names are sorted because reflection promises no
    /// order, and the lines must come out alike each time.
    /// </summary>
    static PropertyInfo[] Told(Type type)
    {
        lock (known)
            return known.TryGetValue(type, out var told) ? told : known[type] =
            [
                .. type.GetProperties(BindingFlags.Instance | BindingFlags.Public)
                    .Where(one => one.GetIndexParameters().Length == 0 && one.CanRead && one.CanWrite && !untold.Contains(one.Name)
                        && (one.PropertyType.IsPrimitive || one.PropertyType.IsEnum || one.PropertyType == typeof(string) || one.PropertyType == typeof(Colour)))
                    .OrderBy(one => one.Name, StringComparer.Ordinal),
            ];
    }

    /// <summary>
    /// Null means that the property is left out. Constants match by type, so only an int or a float
    /// is dropped for being 0 or 1; a long of 0 is still told. A colour gets its alpha only if that
    /// isn't 255: half transparent red reads ff000080.
    /// </summary>
    static string? Say(object? value) => value switch
    {
        null or "" or false or 0 or 0f or 1f or 1 => null,
        string text => $"\"{text.ReplaceLineEndings("|")}\"",
        true => "yes",
        Colour colour => colour == Colour.White ? null : $"{colour.R:x2}{colour.G:x2}{colour.B:x2}{(colour.A == 255 ? "" : $"{colour.A:x2}")}",
        float number => Number(number),
        Enum name => Convert.ToInt32(name) == 0 ? null : name.ToString(),
        _ => Convert.ToString(value, CultureInfo.InvariantCulture),
    };

    /// <summary>
    /// One decimal below 20, none from there on: 3.14 gives 3.1 and 123.4 gives 123. Adding 0 turns
    /// a negative zero, such as -0.04 rounds to, into a plain one, which would otherwise print as
    /// "-0".
    /// </summary>
    static string Number(float number) => (MathF.Round(number, MathF.Abs(number) < 20 ? 1 : 0) + 0f).ToString(CultureInfo.InvariantCulture);
}
