using System.Collections;
using System.Numerics;
using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>Attacks of boss 4: some of its heads attack at the same time.</summary>
public sealed partial class Boss4Controller
{
    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (canAttack && Time.Delta > 0) Attack();
    }

    public void Attack()
    {
        if (!canAttack || boss4ChildLife.Count == 0 || player is not { isDead: false } hero)
            return;
        currentChildAttack = boss4ChildLife[RandNumber.Random(0, boss4ChildLife.Count)];
        canAttack = false;
        if (hero.positionX >= Object.X + pointRange)
        {
            bool leans = hero.positionX >= Object.X - PushDistance && !isShoving;
            isShoving = leans;
            if (!leans && boss4Arm.Length > 0) Strike(boss4Arm[RandNumber.Random(0, boss4Arm.Length)]);
            StartAttack(leans ? Shove() : MultiAttackBite());
        }
        else if (currentChildAttack == dragonSmoke)
        {
            Smoke(hero.positionX);
            currentChildAttack.AttackSmoke(FinishAttack);
        }
        else StartAttack(MultiAttackRange());
    }

    /// <summary>Distance within which no mouth reaches the hero, so that the hero is pushed away instead; duration of the push in seconds, and its
    /// distance.</summary>
    const float PushDistance = 2.4f, ShoveSeconds = 2.6f, ShoveDistance = 1.4f;
    /// <summary>Animation track of the push. It can't use the track for attacks, because the end of a clip there ends all hits.</summary>
    const int PushTrack = 4;
    bool isShoving;

    /// <summary>Pushes a hero who stands at the belly back into the reach of the heads.</summary>
    IEnumerator Shove()
    {
        isAttack = true;
        skeletonAnimation.Play(PushTrack, "shove", loop: false);
        yield return Wait.Seconds(ShoveSeconds);
        isAttack = false;
        canAttack = boss4ChildLife.Count > 0;
    }

    /// <summary>Distance from the middle of the boss to the front of its belly.</summary>
    float BellyDistance => 1.5f + (skeletonAnimation.Playing(PushTrack) is { Name: "shove", Time: > 0.9f and < 1.2f } ? ShoveDistance : 0);

    static void Strike(Boss4Arm hand) => hand.Attack(() => hand.Idle());

    void StartAttack(IEnumerator volley)
    {
        StopSequences();
        Run(volley);
    }

    /// <summary>Picks some heads for the next attack, but never all of three or more.</summary>
    List<Boss4Child> ChooseHeads(IEnumerable<Boss4Child> who)
    {
        var heads = who.ToList();
        int count = RandNumber.Random(Math.Min(countRandom, heads.Count), Math.Max(countRandom, heads.Count));
        while (heads.Count > count) heads.RemoveAt(RandNumber.Random(0, heads.Count));
        if (heads.Count > 0 && !heads.Contains(currentChildAttack!)) currentChildAttack = heads[0];
        return heads;
    }

    IEnumerator MultiAttackRange()
    {
        foreach (var head in ChooseHeads(boss4ChildLife.Where(h => h != dragonSmoke)))
        {
            Breathe(head);
            head.AttackRangle(() => Rest(head));
        }
        yield return Wait.Seconds(AttackInterval);
        canAttack = boss4ChildLife.Count > 0;
    }

    IEnumerator MultiAttackBite()
    {
        isAttack = true;                                   // lets others see the attack coming
        var heads = ChooseHeads(boss4ChildLife);
        var bumping = FindBumpingPair(heads);
        foreach (var head in heads)
            if (head == bumping.One || head == bumping.Other) head.BumpNeighbour(() => Rest(head)); else head.AttackBite(() => Rest(head));
        yield return Wait.Seconds(BiteSeconds);
        isAttack = false;
        yield return Wait.Seconds(AttackInterval - BiteSeconds);
        canAttack = boss4ChildLife.Count > 0;
    }

    /// <summary>Two neighbouring heads that bump into each other instead of biting; only while at least three are alive.</summary>
    (Boss4Child? One, Boss4Child? Other) FindBumpingPair(List<Boss4Child> heads)
    {
        const float often = 0.4f;
        if (boss4ChildLife.Count < 3 || RandNumber.Random01() > often) return default;
        for (int i = 1; i < heads.Count; i++)
            if (heads[i].typeChild == heads[i - 1].typeChild + 1) return (heads[i - 1], heads[i]);
        return default;
    }

    /// <summary>Shows stars above a head that was bumped.</summary>
    internal void ShowStars(int track)
    {
        const float stars = 1.9f;
        if (Array.IndexOf(tracks, track) is not (>= 0 and var i) || !boss4Child[i].IsAlive)
            return;
        var place = boss4Child[i].colliderGetHurt.Object;
        Effects.Show("hit_small", place.WorldPosition);
        enemySoundController?.PlayAudioFileSpecial("blunt_hit", loop: false);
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
