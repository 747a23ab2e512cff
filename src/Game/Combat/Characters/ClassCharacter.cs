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
    [PublicApi] public float initBaseHp, initBaseMp, initAgi, initStr, initInt, initLuck, initAttack, initAttackMagic, initDef, initDefMagic;
    /// <summary>Growth of each stat: points of a curve over the level.</summary>
    [PublicApi] public Vector2[] growBaseHP = [], growBaseMP = [], growBaseAgi = [], growBaseStr = [], growBaseInt = [], growBaseLuck = [],
        growBaseAttack = [], growBaseAttackMagic = [], growBaseDef = [], growBaseDefMagic = [];
    [PublicApi] public float powCurve, stepCurve;
    [PublicApi] public List<TraitsCharacters> listTraits = [];
    public List<string> listSkills = [];
}

/// <summary>A line between two points.</summary>
public sealed class Line : Component
{
    [PublicApi] public Vector3 p0, p1;
}
