using System.Collections;
using System.Numerics;
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>A cup that does good to whoever catches it, or a bad one. On the ground it breaks.</summary>
public sealed class BonusInGame : Pickup, IBonusItem
{
    const int MaxCheckJumpOne = 2;
    const float timeDestroy = 6, timeDestroyBlind = 3, LockedFor = 0.1f, Gone = 0.25f;

    static readonly TextStyle said = new(24, Face.Display, "#fff3b0", Pigment.Ink, 3.4f, Align.Centre);

    public TypeBonusInMap typeBonus;
    /// <summary>Poisoned, whatever it looks like.</summary>
    public bool isTrap;
    /// <summary>It bounces before it breaks.</summary>
    public bool jumpOne;
    public bool cantShowEffect;
    /// <summary>The key of what it says when it is taken.</summary>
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
        (checkjumpOne, Look.Sprite) = (0, open);
    }

    /// <summary>Nobody sees what is inside until it is taken.</summary>
    public void Wrap() => Look.Sprite = Stage.Service<Art>().Get("props/material");

    public void ThrowBonus(TypeBonusInMap typeB)
    {
        typeBonus = typeB;
        ThrowBonus();
    }

    public void ThrowBonus()
    {
        Release(new(20 * RandNumber.Random(-5f, 5f), RandNumber.Random(400f, 500f)), 20);
    }

    /// <summary>Lets it fall.</summary>
    public void ThrowTraps() => Release(default, 0);

    void Release(Vector2 force, float torque)
    {
        Throw(force, torque);
        this.StartDelayMethod(LockedFor, CanGetItem);
        this.StartDelayMethod(timeDestroy, WaitDestroyGameObject);
    }

    public void CanGetItem() => isTake = false;

    protected override void OnGround()
    {
        if (isTake || jumpOne && checkjumpOne++ < MaxCheckJumpOne) return;
        // whoever stands right beside it catches it at the last moment; in a duel that would be one's luck and the other's loss
        if (!isTrap && !Battle.Instance.IsFightingMode && Match?.mController is { } hero && float.IsFinite(Away(hero)))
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

    /// <summary>Where both heroes of a duel stand below it, the nearer one gets it.</summary>
    BaseCharacterController Nearer(BaseCharacterController taker)
    {
        if (Match?.GetEnemy() is not { } rival) return taker;
        BaseCharacterController other = taker == rival ? Match.GetPlayer() : rival;
        return Away(other) < Away(taker) ? other : taker;
    }

    protected override void OnTouched(BaseCharacterController taker)
    {
        taker = Nearer(taker);
        var kind = CupKind.Of(typeBonus);
        if ((isTrap ? taker.Object.GetAbove<PlayerBuffPoison>() : kind.BuffOf(taker.Object)) is not { } buff) return;
        isTake = true;
        Halt();
        var row = ObjectDataManager.Instance.GetDataPotion(typeBonus);
        buff.Execute(row.duration, Battle.Instance.IsFightingMode ? row.percent * kind.InDuels : row.percent);
        if (taker is PlayerController hero)
        {
            hero.cups++;
            if (kind.IsHealing && !isTrap) hero.cupsOfHealth++;
        }
        Please();
        StopSequences();
        if (!cantShowEffect && text != "") Numbers.Show(Object.WorldPosition, Localize.GetLocalizedString(text), said);
        Run(Vanish());
    }

    /// <summary>A cup is drunk where it falls.</summary>
    protected override bool IsKept => false;
    protected override void Collect(PlayerController hero) { }

    IEnumerator Vanish()
    {
        Tween.Fade(Look, 0, Gone);
        Tween.Scale(Object, 1.3f, Gone);
        yield return Wait.Seconds(Gone);
        DestroyGameObject();
    }

    public void DestroyGameObject() => Despawn();

    public void WaitDestroyGameObject()
    {
        StopSequences();
        Run(BlinkOut(timeDestroyBlind, DestroyGameObject));
    }
}
