using System.Numerics;
using Krelo.Engine;

namespace Krelo.Combat;

public enum TypesTraits { Fire, Water, Wood, Earth, Metal, Thunder, Position, Light, Dark, Wind, Ice, Luck, Agi, HP, MP, Str, Intel }

/// <summary>A strength or weakness of a character.</summary>
public sealed record TraitsCharacters(TypesTraits idType, float value, bool percent, bool buff);

/// <summary>Design notes on a kind of character, kept on its template: base stats and growth.</summary>
public sealed class ClassCharacter : Component
{
    public string initName = "", initDes = "";
    [Offered] public float initBaseHp, initBaseMp, initAgi, initStr, initInt, initLuck, initAttack, initAttackMagic, initDef, initDefMagic;
    /// <summary>Growth of each stat: points of a curve over the level.</summary>
    [Offered] public Vector2[] growBaseHP = [], growBaseMP = [], growBaseAgi = [], growBaseStr = [], growBaseInt = [], growBaseLuck = [],
        growBaseAttack = [], growBaseAttackMagic = [], growBaseDef = [], growBaseDefMagic = [];
    [Offered] public float powCurve, stepCurve;
    [Offered] public List<TraitsCharacters> listTraits = [];
    public List<string> listSkills = [];
}

/// <summary>A line between two points.</summary>
public sealed class Line : Component
{
    [Offered] public Vector3 p0, p1;
}
