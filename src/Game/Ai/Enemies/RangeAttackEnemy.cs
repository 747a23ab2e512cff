using System.Numerics;

namespace Krelo.Ai;

/// <summary>One attack of an enemy: a sequence of steps.</summary>
public sealed class RangeAttackEnemy
{
    /// <summary>Nearest and farthest distance at which it begins.</summary>
    public Vector2 rangeAttack;
    public StepAttack[] stepAttack = [];
    public int indexStep;
    /// <summary>Whether it does less damage, and the factor on it.</summary>
    public bool isReduceDamge;
    public float reduceDamge = 1;
    /// <summary>Share of health at which it can be chosen: more than the first, and no more than the second.</summary>
    public float above, below = 1;
    /// <summary>Whether it comes only once per life, and as soon as the health has fallen to <see cref="below"/>.</summary>
    public bool isTurn;
    /// <summary>Whether such an attack has already come.</summary>
    public bool isSpent;

    /// <summary>Clip and sound of its first hit, for playing the attack without its steps.</summary>
    public string nameAnim => First.nameAnim;
    public string? anim_sound => First.anim_sound;

    StepAttack First => Array.Find(stepAttack, s => s.typeStep == TypeStep.Attack) ?? stepAttack[0];

    public StepAttack GetStep() => stepAttack[indexStep];

    /// <summary>Whether it can be chosen at this share of health.</summary>
    public bool Suits(float health) => !isTurn && health > above && health <= below;

    /// <summary>Goes on to the next step. Returns true if the attack is over.</summary>
    public bool FinishStep()
    {
        indexStep = indexStep + 1 < stepAttack.Length ? indexStep + 1 : 0;
        return indexStep == 0;
    }

    /// <summary>Copies the attack for another enemy, because each one keeps its own current step.</summary>
    public RangeAttackEnemy Clone() =>
        new() { rangeAttack = rangeAttack, stepAttack = stepAttack, isReduceDamge = isReduceDamge, reduceDamge = reduceDamge, above = above, below = below,
            isTurn = isTurn };
}

/// <summary>One step of an attack.</summary>
public sealed class StepAttack
{
    public TypeStep typeStep;
    /// <summary>Nearest and farthest distance of a hit. For a run, x is how far it goes past the hero.</summary>
    public Vector2 rangeAttack;
    /// <summary>Where a retreat leads: horizontal distance from the hero, and height.</summary>
    public Vector2 MoveAway;
    /// <summary>In seconds.</summary>
    public float Wait;
    public float PosZ;
    public string nameAnim = "";
    public string? anim_sound;
    /// <summary>Key of a text that it says meanwhile.</summary>
    public string words = "";
    /// <summary>Name of a part of its drawing that is torn from now on.</summary>
    public string sheds = "";
    public bool loopAudio, loopAnim;
    /// <summary>Whether a flying enemy can do it without coming down.</summary>
    public bool isFlyAttack;
    /// <summary>Whether a clip hurts although the enemy only waits.</summary>
    public bool waitDamage;
    /// <summary>Whether any hit knocks it down, until <see cref="shakyUntil"/>.</summary>
    public bool isShaky;
    /// <summary>In seconds from the start of its clip.</summary>
    public float shakyUntil = float.MaxValue;
    /// <summary>Whether it turns to the hero first.</summary>
    public bool lookPlayer;
    /// <summary>Whether the joined body attacks as well, and the index of its attack.</summary>
    public bool useChild;
    public int indexSkillChild;
    /// <summary>For a change of depth: whether it lasts as long as its clip, and whether that hurts.</summary>
    public bool isAnimFinish, isHaveDamge;
    /// <summary>Whether it stores its position, in order to return there later.</summary>
    public bool isSavePos;
    /// <summary>Whether it creates an object, and its index in <see cref="EnemyController.listObjSkill"/>.</summary>
    public bool isSkillObject;
    public int indexObjectSkill;
}
