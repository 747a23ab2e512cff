using System.Numerics;

namespace Krelo.Ai;

/// <summary>One attack of an enemy: a short script of steps.</summary>
public sealed class RangeAttackEnemy
{
    /// <summary>How near and how far it begins.</summary>
    public Vector2 rangeAttack;
    public StepAttack[] stepAttack = [];
    public int indexStep;
    /// <summary>While it plays, only a share of the damage is dealt.</summary>
    public bool isReduceDamge;
    public float reduceDamge = 1;
    /// <summary>It is used while so large a share of the health is left: more than the first, and no more than the second.</summary>
    public float above, below = 1;
    /// <summary>Once in a life, and as soon as it can be: something changes from now on.</summary>
    public bool isTurn;
    /// <summary>That was it.</summary>
    public bool isSpent;

    /// <summary>Played as a whole, it is its first blow.</summary>
    public string nameAnim => First.nameAnim;
    public string? anim_sound => First.anim_sound;

    StepAttack First => Array.Find(stepAttack, s => s.typeStep == TypeStep.Attack) ?? stepAttack[0];

    public StepAttack GetStep() => stepAttack[indexStep];

    /// <summary>Somebody who has such a share of his health left would do this now.</summary>
    public bool Suits(float health) => !isTurn && health > above && health <= below;

    /// <summary>Goes on to the next step; true if the attack is over.</summary>
    public bool FinishStep()
    {
        indexStep = indexStep + 1 < stepAttack.Length ? indexStep + 1 : 0;
        return indexStep == 0;
    }

    /// <summary>The same attack for another body: each keeps its own place in it.</summary>
    public RangeAttackEnemy Clone() =>
        new() { rangeAttack = rangeAttack, stepAttack = stepAttack, isReduceDamge = isReduceDamge, reduceDamge = reduceDamge, above = above, below = below,
            isTurn = isTurn };
}

/// <summary>One step of an attack.</summary>
public sealed class StepAttack
{
    public TypeStep typeStep;
    /// <summary>How near and how far it strikes; x is how far a run goes past the hero.</summary>
    public Vector2 rangeAttack;
    /// <summary>Where a retreat leads: aside from the hero, and how high.</summary>
    public Vector2 MoveAway;
    /// <summary>Seconds.</summary>
    public float Wait;
    public float PosZ;
    public string nameAnim = "";
    public string? anim_sound;
    /// <summary>The key of a text that it says meanwhile.</summary>
    public string words = "";
    /// <summary>A part of its drawing that is torn from now on.</summary>
    public string sheds = "";
    public bool loopAudio, loopAnim;
    /// <summary>A flyer need not come down for it.</summary>
    public bool isFlyAttack;
    /// <summary>Its clip hurts, though it only waits.</summary>
    public bool waitDamage;
    /// <summary>Until its first deed a hit knocks it over: it stands on one leg, or has its mouth full.</summary>
    public bool isShaky;
    /// <summary>Seconds of its clip.</summary>
    public float shakyUntil = float.MaxValue;
    /// <summary>It turns to the hero first.</summary>
    public bool lookPlayer;
    /// <summary>The other half of the body strikes along, with this attack.</summary>
    public bool useChild;
    public int indexSkillChild;
    /// <summary>A change of depth lasts as long as its clip, and hurts.</summary>
    public bool isAnimFinish, isHaveDamge;
    /// <summary>Remembers where it stood before it leapt.</summary>
    public bool isSavePos;
    /// <summary>Puts one of the enemy's skill objects into the world.</summary>
    public bool isSkillObject;
    public int indexObjectSkill;
}
