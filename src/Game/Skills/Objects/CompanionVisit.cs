using System.Numerics;
using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>What a companion does at a moment of its clips.</summary>
/// <param name="Effect">Is seen at <paramref name="At"/>, and so is what else belongs to it.</param>
/// <param name="Size">Of the area ahead that it hurts; nothing for a mere sight.</param>
/// <param name="Share">Of the damage of the whole visit.</param>
public sealed record CompanionDeed(string Event, string[] Effect, string Sound, Vector2 At, Vector2 Size = default, float Share = 0, bool Throws = false, bool Quakes = false);

/// <summary>A companion looks in: it steps into the picture behind its hero, has its say, and turns edge-on again. All its blows of a stay fall at once.</summary>
public sealed class CompanionVisit : Component
{
    const float Lasts = 0.06f;

    int clip, deed;

    public SkillObjectController skillObject = null!;
    public Figure figure = null!;
    public CompanionBlow blow = null!;
    /// <summary>In the order in which it plays them.</summary>
    public string[] clips = [];
    /// <summary>In the order in which they come.</summary>
    public CompanionDeed[] deeds = [];

    protected override void OnCreate()
    {
        figure.Passed += OnPassed;
        figure.Completed += OnCompleted;
    }

    public void Begin()
    {
        if (skillObject.characterController is not PlayerController hero) return;
        (blow.characterController, blow.Damage) = (hero, Damage(hero));
        (clip, deed) = (0, 0);
        figure.ClearAll();
        figure.Set(0, clips[0], false);
        figure.Advance(0);                                 // nobody sees what it did at its last visit
    }

    /// <summary>A companion strikes with a share of its hero's damage for as long as it may stay.</summary>
    static float Damage(PlayerController hero)
    {
        if (hero.skillController.GetSkill(SkillController.MAX_SKILL - 1) is not { } skill) return 0;
        if (ObjectDataManager.Instance.dataPets.Find(pet => pet.id == hero.id)?.dataLevel.dataState is not [{ dataLevel: { Count: > 0 } levels }, ..]) return 0;
        var row = levels[Math.Min(skill.Level, levels.Count - 1)];
        return row.Attack * row.SpeedAttack * skill.DataLevel.duration * hero.stat.physicalDamage.GetFinal();
    }

    void OnPassed(TrackEntry entry, string name)
    {
        if (deed >= deeds.Length || deeds[deed].Event != name) return;
        var now = deeds[deed++];
        var at = Object.ToWorld(now.At);
        foreach (var effect in now.Effect) Effects.Show(effect, at, flipped: Object.IsFlipped);
        if (now.Sound != "") Stage.Service<Sound>().Play(now.Sound, at: at);
        if (now.Quakes) Battle.Now.EarthQuake();
        if (now.Share > 0) Strike(now);
    }

    void Strike(CompanionDeed now)
    {
        (blow.Share, blow.Throws) = (now.Share, now.Throws);
        blow.Object.Position = now.At;
        blow.Shape.Size = now.Size;
        blow.Shape.Offset = new(0, now.Size.Y / 2);
        blow.Object.Show();
        After(Lasts, Rest);
    }

    void Rest() => blow.Object.Hide();

    void OnCompleted(TrackEntry entry)
    {
        if (++clip < clips.Length) figure.Set(0, clips[clip], false);
        else SmartPool.Instance.Despawn(Object);
    }

    protected override void OnDisable()
    {
        CancelTimers();
        Rest();
    }
}

/// <summary>The blow of a visiting companion, in the name of its hero.</summary>
public sealed class CompanionBlow : DamageControllerBase
{
    readonly DamageAttack hit = new();

    public BoxShape Shape = null!;
    public float Damage, Share;
    public bool Throws;

    public override bool IsWide => true;

    public override DamageAttack? GetDamage()
    {
        if (characterController is not { IsGone: false }) return null;
        (hit.characterController, hit.damage, hit.reduceDamage, hit.crit) = (characterController, Damage * Share, 1, 1);
        (hit.isSkill, hit.canHurt, hit.isFall) = (true, Damage > 0, Throws);
        return hit;
    }
}
