/*
 * Writes a component into a LineWriter as its type, its place and those simple properties that
 * aren't at a usual value. Of begins the line and leaves it open, so that the caller can add to it
 * or finish it. Properties are found by reflection once per type and kept for later calls. The
 * text helpers at the end also serve other summaries, and take out long numbers that would differ
 * from run to run.
 */
using System.Collections.Concurrent;
using System.Globalization;
using System.Reflection;
using System.Text.RegularExpressions;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Gallery.Tests;

/// <summary>Describes a component in one line: its position, and all public properties that differ from their defaults.</summary>
static partial class ComponentText
{
    /// <summary>
    /// Shared by stages that run in parallel, hence concurrent. Two threads may both work out a
    /// type, with the same result.
    /// </summary>
    static readonly ConcurrentDictionary<Type, PropertyInfo[]> propertiesByType = [];
    /// <summary>Properties that aren't listed: they depend on pointer and focus, or are listed otherwise.</summary>
    static readonly string[] ignoredProperties = ["IsHovered", "IsFocused", "Order", "Enabled", "IsDestroyed", "TakesInput", "TakesFocus", "Width", "Height"];

    public static LineWriter Of(LineWriter line, Component part)
    {
        var world = part.Object.World;
        line.Add(part.GetType().Name);
        // World units are written tenfold, while widgets keep their own: a sprite at 1.25 gives
        // 12.5, a widget at 40 gives 40.
        if (part is VisibleComponent and not Widget) line.Add(world.M11 * 10).Add(world.M22 * 10);
        line.Add(world.Translation * (part is Widget ? 1 : 10));
        if (part is Widget widget) line.Add(widget.Size);
        // Fighters end here, with health alone; their other properties never reach the line.
        if (part is BaseCharacterController fighter)
        {
            if (fighter.stat.health is { } health) line.Add(health.Hp).Add(health.GetFinal());
            return line;
        }
        if (part is Figure figure) for (int track = 0; track < 4; track++) if (figure.Playing(track) is { } clip) line.Add($" {clip.Name}");
        foreach (var property in ListedProperties(part.GetType())) AddProperty(line, property.Name, property.GetValue(part));
        return line;
    }

    /// <summary>
    /// Sorted by name, because reflection promises no order. Vectors, objects and nullable values
    /// fail the type test and are left out.
    /// </summary>
    static PropertyInfo[] ListedProperties(Type type) => propertiesByType.GetOrAdd(type, static type =>
    [
        .. type.GetProperties(BindingFlags.Instance | BindingFlags.Public)
            .Where(one => one.GetIndexParameters().Length == 0 && one.CanRead && one.CanWrite && !ignoredProperties.Contains(one.Name)
                && (one.PropertyType.IsPrimitive || one.PropertyType.IsEnum || one.PropertyType == typeof(string) || one.PropertyType == typeof(Colour)))
            .OrderBy(one => one.Name, StringComparer.Ordinal),
    ]);

    static void AddProperty(LineWriter line, string name, object? value)
    {
        // Constants match by type as well: an int or float of 0 or 1 is left out, but a long 0 is
        // written. True is written, false is not.
        if (value is null or "" or false or 0 or 0f or 1f or 1 || value is Colour colour && colour == Colour.White
            || value is Enum sort && Convert.ToInt32(sort) == 0) return;
        line.Add($" {name}:");
        if (value is Colour shade) line.Add(shade);
        else if (value is float number) line.Add(number * 10);
        else line.Add(value is string text ? Quote(text) : Convert.ToString(value, CultureInfo.InvariantCulture)!);
    }

    /// <summary>
    /// Line breaks become "|", so a text of many lines can't split the component's line.
    /// </summary>
    public static string Quote(string text) => $"\"{WithoutAccounts(text.ReplaceLineEndings("|"))}\"";

    /// <summary>The name of an object without its number in a row: "reward" for "reward2".</summary>
    public static string WithoutNumber(string name) => name.TrimEnd('0', '1', '2', '3', '4', '5', '6', '7', '8', '9');

    /// <summary>Whether the text contains an account's number, which is random.</summary>
    public static bool HasAccount(ReadOnlySpan<char> text) => LongNumber().IsMatch(text);
    /// <summary>
    /// Removes runs of twelve digits or more; eleven digits stay.
    /// </summary>
    public static string WithoutAccounts(string text) => LongNumber().Replace(text, "");

    [GeneratedRegex("[0-9]{12,}")]
    private static partial Regex LongNumber();
}
