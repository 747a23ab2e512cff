using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;

namespace Krelo.Ai;

/// <summary>A creature as read from its text: values of fields, and attacks. Without a number it only serves as a base for others.</summary>
public sealed class Creature
{
    public required string Name { get; init; }
    public int Id { get; init; } = -1;
    /// <summary>Number of its land, from 1, which is in the name of its file: "map1-almost-village.txt".</summary>
    public int Land => Regex.Match(At.File, @"^map(\d+)") is { Success: true } map ? int.Parse(map.Groups[1].ValueSpan, CultureInfo.InvariantCulture) : 0;
    public required Place At { get; init; }
    /// <summary>Whether this is a projectile; these are written in the same way.</summary>
    public bool IsShot { get; init; }

    public Dictionary<string, (Place At, string Text)> Fields { get; } = [];
    public List<AttackText> Attacks { get; set; } = [];
    /// <summary>Attacks of a touchy enemy after it has taken offence.</summary>
    public List<AttackText> Attacks2 { get; set; } = [];
    /// <summary>Areas where it can be hit, instead of its whole body.</summary>
    public List<HitPlace> Places { get; set; } = [];
    /// <summary>Whether other creatures are based on it.</summary>
    public bool IsBase { get; set; }

    /// <summary>Sets all fields of an object for which the text has a value.</summary>
    public void Fill(object part)
    {
        foreach (var (word, (_, text)) in Fields)
            if (FieldText.Find(part.GetType(), word) is { } field && FieldText.TryRead(field.FieldType, text, out var value))
                field.SetValue(part, value);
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

/// <summary>File and line of a text, for error messages.</summary>
public readonly record struct Place(string File, int Line)
{
    public override string ToString() => $"{File}, line {Line}";
}

/// <summary>An attack, with the lines where it and its steps are written.</summary>
public sealed record AttackText(Place At, RangeAttackEnemy Attack, List<Place> Steps);

/// <summary>An area where a creature can be hit, and whether its damage numbers appear there.</summary>
public sealed record HitPlace(Vector2 Middle, Vector2 Size, bool HasNumbers);

/// <summary>What a creature's text can set besides the fields of its components.</summary>
public sealed class CreatureBody
{
    /// <summary>Name of its drawings and clips; by default its own name.</summary>
    public string figure = "";
    /// <summary>Class of its AI.</summary>
    public string ai = nameof(EnemyAI0);
    /// <summary>Class of its controller.</summary>
    public string controller = nameof(EnemyController);
    /// <summary>Classes of additional components.</summary>
    public string[] parts = [];
    /// <summary>Width and height of the area that can be hit, in units of 100 px.</summary>
    public Vector2 body = new(0.7f, 1.8f);
    /// <summary>Width of its shadow, in px.</summary>
    public float shadow = 110;
    /// <summary>Size of its voice: small, middle or large.</summary>
    public string voice = "middle";
    /// <summary>Name of the creature that rides on it.</summary>
    public string rider = "";
    /// <summary>Width and height of an area that hurts heroes by touch while it fights.</summary>
    public Vector2 harm;
    /// <summary>Name of a second body that is joined to it. Its position is defined in the drawings (rig.json).</summary>
    public string partner = "";
    /// <summary>Name and level of the creatures that arise from what it loses when it is hit.</summary>
    public string child = "";
    public int childLevel;
    /// <summary>Template of an object that accompanies it as long as it lives.</summary>
    public string brings = "";
}
