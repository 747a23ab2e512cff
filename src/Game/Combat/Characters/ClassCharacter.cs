using System.Numerics;
using Krelo.Engine;

namespace Krelo.Combat;

public enum TypesTraits { Fire, Water, Wood, Earth, Metal, Thunder, Position, Light, Dark, Wind, Ice, Luck, Agi, HP, MP, Str, Intel }

/// <summary>A value that a character starts with, and points of the curve along which it grows with his level.</summary>
public sealed record Growth(float Start, params Vector2[] Curve);

/// <summary>Something a character is good or bad at.</summary>
public sealed record TraitsCharacters(TypesTraits idType, float value, bool percent, bool buff);

/// <summary>What a kind of character is born with: notes for who designs one, kept on its template.</summary>
public sealed class ClassCharacter : Component
{
    public string initName = "", initDes = "";
    public Growth? BaseHp, BaseMp, Agi, Str, Int, Luck, Attack, AttackMagic, Def, DefMagic;
    public float powCurve, stepCurve;
    public List<TraitsCharacters> listTraits = [];
    public List<string> listSkills = [];
}

/// <summary>Two places that belong together.</summary>
public sealed class Line : Component
{
    public Vector3 p0, p1;
}
