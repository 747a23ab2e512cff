using System.Collections;
using System.Numerics;
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>A potion that falls from above. It affects the character who catches it, and breaks on the ground.</summary>
public sealed class BonusInGame : Pickup, IBonusItem
{
    const int MaxCheckJumpOne = 2;
    const float timeDestroy = 6, timeDestroyBlind = 3, LockSeconds = 0.1f, FadeSeconds = 0.25f;

    static readonly TextStyle messageStyle = new(24, Face.Display, "#fff3b0", Pigment.Ink, OutlineWidth: 3.4f, Align.Centre);

    public TypeBonusInMap typeBonus;
    /// <summary>Poisons the character, whatever the potion looks like.</summary>
    public bool isTrap;
    /// <summary>The potion bounces before it breaks.</summary>
    public bool jumpOne;
    public bool cantShowEffect;
    /// <summary>Text key of the message that is shown when it is taken.</summary>
    public string text = "";
    int checkjumpOne;
    Sprite? open;

    protected override void OnCreate()
    {
        base.OnCreate();
        open = Look.Sprite;
    }


    protected override void OnEnable()
    {
        base.OnEnable();
        checkjumpOne = 0;
        Look.Sprite = open;
    }

    /// <summary>Hides the kind of the potion until it is taken.</summary>
    public void HideKind() => Look.Sprite = Stage.Service<Art>().Get("props/material");

    public void ThrowBonus(TypeBonusInMap typeB)
    {
        typeBonus = typeB;
        ThrowBonus();
    }

    public void ThrowBonus()
    {
        ThrowOut(new(20 * RandNumber.Random(-5f, 5f), RandNumber.Random(400f, 500f)), 20);
    }

    /// <summary>Lets the potion fall straight down.</summary>
    /// <param name="up">Force that throws it up first.</param>
    public void ThrowTraps(float up = 0) => ThrowOut(new(0, up), 0);

    void ThrowOut(Vector2 force, float torque)
    {
        Throw(force, torque);
        this.StartDelayMethod(LockSeconds, CanGetItem);
        this.StartDelayMethod(timeDestroy, WaitDestroyGameObject);
    }

    public void CanGetItem() => isTake = false;

    protected override void OnGround()
    {
        if (isTake || jumpOne && checkjumpOne++ < MaxCheckJumpOne) return;
        // a hero right beside the potion still catches it; not in a duel, where this would be unfair to the rival
        if (!isTrap && !Battle.Instance.IsFightingMode && Match?.mController is { } hero && float.IsFinite(DistanceTo(hero)))
        {
            OnTouched(hero);
            return;
        }
        isTake = true;
        Halt();
        StopSequences();
        Effects.Show("spilled", Object.WorldPosition);
        Run(Vanish());
    }

    /// <summary>If both heroes of a duel can reach the potion, the nearer one gets it.</summary>
    BaseCharacterController NearerHero(BaseCharacterController taker)
    {
        if (Match?.GetEnemy() is not { } rival) return taker;
        BaseCharacterController other = taker == rival ? Match.GetPlayer() : rival;
        return DistanceTo(other) < DistanceTo(taker) ? other : taker;
    }

    protected override void OnTouched(BaseCharacterController taker)
    {
        taker = NearerHero(taker);
        var kind = PotionKind.Of(typeBonus);
        if ((isTrap ? taker.Object.GetInAncestors<PlayerBuffPoison>() : kind.BuffOf(taker.Object)) is not { } buff)
            return;
        isTake = true;
        Halt();
        var row = ObjectDataManager.Instance.GetDataPotion(typeBonus);
        buff.Execute(row.duration, Battle.Instance.IsFightingMode ? row.percent * kind.DuelFactor : row.percent);
        if (taker is PlayerController hero)
        {
            hero.potions++;
            if (kind.IsHealing && !isTrap) hero.healingPotions++;
        }
        MarkTaken();
        StopSequences();
        if (!cantShowEffect && text != "") FloatingNumbers.Show(Object.WorldPosition, Localize.GetLocalizedString(text), messageStyle);
        Run(Vanish());
    }

    /// <summary>Potions only work during the match, so those on the field aren't collected at its end.</summary>
    protected override bool IsKept => false;
    protected override void Collect(PlayerController hero) { }

    IEnumerator Vanish()
    {
        Tween.Fade(Look, 0, FadeSeconds);
        Tween.Scale(Object, 1.3f, FadeSeconds);
        yield return Wait.Seconds(FadeSeconds);
        DestroyGameObject();
    }

    public void DestroyGameObject() => Despawn();

    public void WaitDestroyGameObject()
    {
        StopSequences();
        Run(BlinkOut(timeDestroyBlind, DestroyGameObject));
    }
}
