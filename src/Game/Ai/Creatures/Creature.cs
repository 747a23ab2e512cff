using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;

namespace Krelo.Ai;

/// <summary>A creature as its text tells it: words that set fields, and its attacks. Without a number it is only a kind that others build on.</summary>
public sealed class Creature
{
    public required string Name { get; init; }
    public int Id { get; init; } = -1;
    /// <summary>From 1: that of its file, "map1-almost-village.txt".</summary>
    public int Land => Regex.Match(At.File, @"^map(\d+)") is { Success: true } map ? int.Parse(map.Groups[1].ValueSpan, CultureInfo.InvariantCulture) : 0;
    public required Place At { get; init; }
    /// <summary>Shots are written in the same manner.</summary>
    public bool IsShot { get; init; }

    public Dictionary<string, (Place At, string Text)> Words { get; } = [];
    public List<AttackText> Attacks { get; set; } = [];
    /// <summary>For when it has taken offence.</summary>
    public List<AttackText> Attacks2 { get; set; } = [];
    /// <summary>Where it can be hit, in place of its whole body.</summary>
    public List<HitPlace> Places { get; set; } = [];
    /// <summary>Others build on it.</summary>
    public bool IsKind { get; set; }

    /// <summary>Sets every field of a part that the text speaks of.</summary>
    public void Fill(object part)
    {
        foreach (var (word, (_, text)) in Words)
            if (FieldText.Find(part.GetType(), word) is { } field && FieldText.TryRead(field.FieldType, text, out var value)) field.SetValue(part, value);
    }

    public CreatureBody Body
    {
        get
        {
            var body = new CreatureBody { figure = Name.ToLowerInvariant().Replace(' ', '-') };
            Fill(body);
            return body;
        }
    }
}

/// <summary>Where something stands in the texts.</summary>
public readonly record struct Place(string File, int Line)
{
    public override string ToString() => $"{File}, line {Line}";
}

/// <summary>An attack, with the lines that it stands on.</summary>
public sealed record AttackText(Place At, RangeAttackEnemy Attack, List<Place> Steps);

/// <summary>One place where a creature can be hit: around which point, and how large. Its numbers may leap out there.</summary>
public sealed record HitPlace(Vector2 Middle, Vector2 Size, bool HasNumbers);

/// <summary>What a creature's text says beside the fields of its controllers.</summary>
public sealed class CreatureBody
{
    /// <summary>Its drawings and clips; those of its own name unless the text says otherwise.</summary>
    public string figure = "";
    /// <summary>The class that decides for it.</summary>
    public string ai = nameof(EnemyAI0);
    /// <summary>The class of its body.</summary>
    public string controller = nameof(EnemyController);
    /// <summary>Classes that give it something of its own.</summary>
    public string[] parts = [];
    /// <summary>Width and height of what can be hit, in units of 100 px.</summary>
    public Vector2 body = new(0.7f, 1.8f);
    /// <summary>Width of its shadow, in px.</summary>
    public float shadow = 110;
    /// <summary>small, middle or large.</summary>
    public string voice = "middle";
    /// <summary>Who sits on it.</summary>
    public string rider = "";
    /// <summary>It hurts whoever touches it here, as long as it fights: width and height.</summary>
    public Vector2 harm;
    /// <summary>Its other half. Where that one belongs stands in its drawings (rig.json).</summary>
    public string partner = "";
    /// <summary>Who gets up out of what is knocked out of it, and of which level.</summary>
    public string child = "";
    public int childLevel;
    /// <summary>Template of what stands beside it as long as it lives.</summary>
    public string brings = "";
}
