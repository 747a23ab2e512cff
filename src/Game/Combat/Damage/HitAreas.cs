using System.Numerics;
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>Hit area of one attack of a clip, or of one projectile.</summary>
public sealed class HitArea : Component
{
    /// <summary>Seconds of hit stop for both sides.</summary>
    public float Freeze { get; internal set; }
    /// <summary>Strength of the knockback: 1 for an ordinary attack.</summary>
    public float Push { get; internal set; }
    public bool IsHeavy => Push > 0.5f;
    /// <summary>Whether it knocks down enemies, as the last attack of a combo and a landing do.</summary>
    public bool KnocksDown => Push >= 2 && !IsShot;

    readonly List<BaseCharacterController> hitCharacters = [];
    int lastNumber = -1;                                         // kept after the end: a charge that pauses between two strides is still the same attack

    /// <summary>Notes that the attack has hit a character. Returns false if it already had: each attack hits everyone at most once.</summary>
    public bool TryHit(BaseCharacterController whom)
    {
        if (hitCharacters.Contains(whom)) return false;
        hitCharacters.Add(whom);
        return true;
    }

    public bool HasHit(BaseCharacterController whom) => hitCharacters.Contains(whom);

    /// <summary>Whether this is a projectile. It never causes a hit stop for its owner.</summary>
    public bool IsShot { get; private set; }

    /// <summary>Prepares the area for another shot.</summary>
    public void Launch(float freeze, float push)
    {
        hitCharacters.Clear();
        IsShot = true;
        HasCausedHitStop = true;
        Freeze = freeze;
        Push = push;
    }

    internal bool HadNumber(int number) => lastNumber == number;
    internal void Forget() => lastNumber = -1;

    internal void Begin(int number, float freeze, float push)
    {
        if (lastNumber != number) hitCharacters.Clear();
        lastNumber = number;
        Number = number;
        WasSimulated = false;
        HasCausedHitStop = false;
        Freeze = freeze;
        Push = push;
    }

    /// <summary>Whether the attack has already caused a hit stop for its owner.</summary>
    internal bool HasCausedHitStop;
    internal int Number = -1;
    internal bool WasSimulated;                                  // at least one physics step has passed since it began
    internal BoxShape Shape = null!;
}

/// <summary>Turns the hit boxes in a figure's clips into physics areas. Each attack hits every character at most once.</summary>
public sealed class HitAreas : Component
{
    readonly List<HitArea> areas = [];
    Figure figure = null!;
    BaseCharacterController owner = null!;

    /// <summary>Tag of the areas, by which targets recognise the side of the attacker.</summary>
    public string Tag { get; set; } = PlayerController.TagPlayerAttack;

    protected override void OnCreate()
    {
        figure = Get<Figure>()!;
        owner = Get<BaseCharacterController>()!;
    }

    protected override void OnLateUpdate()
    {
        var hits = figure.Hits;
        bool canHit = owner.rootCollider is { IsShown: true } && !owner.isDead;
        foreach (var area in areas)
            if (area.Number >= 0 && area.WasSimulated && !(canHit && IsStillHitting(hits, area.Number)))
                End(area);
        if (!canHit) return;
        for (int i = 0; i < hits.Count; i++)
            if (!figure.IsCovered(hits[i].Entry)) Place(Find(hits[i].Number), hits[i]);            // a knockdown covers the attack clip and ends the attack
    }

    bool IsStillHitting(IReadOnlyList<HitBox> hits, int number)
    {
        for (int i = 0; i < hits.Count; i++)
            if (hits[i].Number == number) return !figure.IsCovered(hits[i].Entry);
        return false;
    }

    static void End(HitArea area)
    {
        area.Number = -1;
        area.Object.Hide();
    }

    HitArea Find(int number)
    {
        HitArea? free = null;
        foreach (var area in areas)
        {
            if (area.Number == number || area.Number < 0 && area.HadNumber(number)) return area;
            if (area.Number < 0) free ??= area;
        }
        return free ?? Make();
    }

    HitArea Make()
    {
        var thing = new SceneObject("blow", owner.rootCollider) { Tag = Tag, Layer = CollisionLayers.Attacks };
        thing.Hide();
        var area = thing.Add<HitArea>();
        area.Shape = thing.Add<BoxShape>(s => s.IsTrigger = true);
        thing.Add<DamageController>(d => { d.typePlayer = owner.typePlayer; d.characterController = owner; });
        areas.Add(area);
        return area;
    }

    void Place(HitArea area, in HitBox hit)
    {
        var thing = area.Object;
        thing.WorldPosition = (hit.A + hit.C) / 2;
        var along = hit.B - hit.A;
        float angle = Angles.Of(along);
        thing.Angle = owner.flipChar ? -angle : angle;     // children of a flipped object are mirrored
        area.Shape.Size = new(along.Length(), Vector2.Distance(hit.B, hit.C));
        if (area.Number == hit.Number) return;
        area.Begin(hit.Number, hit.Entry.Clip.HitStop, hit.HitWindow.Push);
        thing.Show();
    }

    protected override void OnPhysicsStep()
    {
        foreach (var area in areas) area.WasSimulated |= area.Number >= 0;
    }

    protected override void OnDisable()
    {
        foreach (var area in areas)
        {
            End(area);
            area.Forget();
        }
    }
}
