using System.Collections;
using System.Numerics;
using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>How the Committee fights: a few speak at a time, and some of them at once.</summary>
public sealed partial class Boss4Controller
{
    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (canAttack && Time.Delta > 0) Attack();
    }

    public void Attack()
    {
        if (!canAttack || boss4ChildLife.Count == 0 || player is not { isDead: false } hero) return;
        currentChildAttack = boss4ChildLife[RandNumber.Random(0, boss4ChildLife.Count)];
        canAttack = false;
        if (hero.positionX >= Object.X + pointRange)
        {
            bool leans = hero.positionX >= Object.X - Leaning && !isShoving;
            isShoving = leans;
            if (!leans && boss4Arm.Length > 0) Strike(boss4Arm[RandNumber.Random(0, boss4Arm.Length)]);
            Begin(leans ? Shove() : MultiAttackBite());
        }
        else if (currentChildAttack == dragonSmoke)
        {
            Smoke(hero.positionX);
            currentChildAttack.AttackSmoke(FinishAttack);
        }
        else Begin(MultiAttackRange());
    }

    /// <summary>Who stands so near leans on its belly, where no mouth gets to.</summary>
    const float Leaning = 2.4f, ShoveLasts = 2.6f, ShoveThrows = 1.4f;
    /// <summary>Its track. When the one for strikes ends, all its blows do, and the heads have theirs.</summary>
    const int Leans = 4;
    bool isShoving;

    /// <summary>Whoever leans on it is pushed back into the reach of the others; they turn to it by turns.</summary>
    IEnumerator Shove()
    {
        isAttack = true;
        skeletonAnimation.Set(Leans, "shove", false);
        yield return Wait.Seconds(ShoveLasts);
        isAttack = false;
        canAttack = boss4ChildLife.Count > 0;
    }

    /// <summary>How far before its middle its belly ends just now.</summary>
    float Belly => 1.5f + (skeletonAnimation.Playing(Leans) is { Name: "shove", Time: > 0.9f and < 1.2f } ? ShoveThrows : 0);

    static void Strike(Boss4Arm hand) => hand.Attack(() => hand.Idle());

    void Begin(IEnumerator volley)
    {
        StopSequences();
        Run(volley);
    }

    /// <summary>Some of those who may speak, never all of three or more.</summary>
    List<Boss4Child> Speakers(IEnumerable<Boss4Child> who)
    {
        var speakers = who.ToList();
        int count = RandNumber.Random(Math.Min(countRandom, speakers.Count), Math.Max(countRandom, speakers.Count));
        while (speakers.Count > count) speakers.RemoveAt(RandNumber.Random(0, speakers.Count));
        if (speakers.Count > 0 && !speakers.Contains(currentChildAttack!)) currentChildAttack = speakers[0];
        return speakers;
    }

    IEnumerator MultiAttackRange()
    {
        foreach (var head in Speakers(boss4ChildLife.Where(h => h != dragonSmoke)))
        {
            Breathe(head);
            head.AttackRangle(() => Rest(head));
        }
        yield return Wait.Seconds(Between);
        canAttack = boss4ChildLife.Count > 0;
    }

    IEnumerator MultiAttackBite()
    {
        isAttack = true;                                   // it can be seen coming
        var speakers = Speakers(boss4ChildLife);
        var greedy = Greedy(speakers);
        foreach (var head in speakers)
            if (head == greedy.One || head == greedy.Other) head.Knock(() => Rest(head)); else head.AttackBite(() => Rest(head));
        yield return Wait.Seconds(Strikes);
        isAttack = false;
        yield return Wait.Seconds(Between - Strikes);
        canAttack = boss4ChildLife.Count > 0;
    }

    /// <summary>Two neighbours who want the same bite, as long as there is anybody to quarrel with.</summary>
    (Boss4Child? One, Boss4Child? Other) Greedy(List<Boss4Child> speakers)
    {
        const float often = 0.4f;
        if (boss4ChildLife.Count < 3 || RandNumber.Random01() > often) return default;
        for (int i = 1; i < speakers.Count; i++)
            if (speakers[i].typeChild == speakers[i - 1].typeChild + 1) return (speakers[i - 1], speakers[i]);
        return default;
    }

    /// <summary>It sees stars.</summary>
    internal void Dizzy(int track)
    {
        const float stars = 1.9f;
        if (Array.IndexOf(tracks, track) is not (>= 0 and var i) || !boss4Child[i].IsAlive) return;
        var place = boss4Child[i].colliderGetHurt.Object;
        Effects.Show("hit_small", place.WorldPosition);
        enemySoundController?.PlayAudioFileSpecial("blunt_hit", false);
        var mark = Effects.Show("stun", new(0, 0.3f), on: place);
        After(stars, mark.Stop);
    }

    void Rest(Boss4Child head)
    {
        if (!head.IsAlive) return;
        if (boss4ChildLife.Count < 3) head.Crazy(); else head.Idle();
    }

    public void FinishAttack()
    {
        if (currentChildAttack != null) Rest(currentChildAttack);
        canAttack = true;
    }
}
