using System.Numerics;
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>One blow of a clip, or one shot, as others touch it.</summary>
public sealed class BlowArea : Component
{
    /// <summary>Seconds that both sides stop.</summary>
    public float Freeze { get; internal set; }
    /// <summary>How far it throws: 1 is an ordinary blow.</summary>
    public float Push { get; internal set; }
    public bool IsHeavy => Push > 0.5f;
    /// <summary>The end of a chain, or a landing: whoever can fall is knocked down.</summary>
    public bool Fells => Push >= 2 && !IsShot;

    readonly List<BaseCharacterController> met = [];
    int last = -1;                                         // a charge pauses between two strides, and is the same blow

    /// <summary>False if it has met him before: a blade that swings back through somebody strikes him no second time.</summary>
    public bool Meets(BaseCharacterController whom)
    {
        if (met.Contains(whom)) return false;
        met.Add(whom);
        return true;
    }

    public bool HasMet(BaseCharacterController whom) => met.Contains(whom);

    /// <summary>A shot on its way: it strikes everybody once, and stops nobody but whom it meets.</summary>
    public bool IsShot { get; private set; }

    public void Launch(float freeze, float push)
    {
        met.Clear();
        (IsShot, HasStruck, Freeze, Push) = (true, true, freeze, push);
    }

    internal bool Was(int number) => last == number;
    internal void Forget() => last = -1;

    internal void Begin(int number, float freeze, float push)
    {
        if (last != number) met.Clear();
        (last, Number, IsFelt, HasStruck, Freeze, Push) = (number, number, false, false, freeze, push);
    }

    /// <summary>It has stopped its owner already.</summary>
    internal bool HasStruck;
    internal int Number = -1;
    internal bool IsFelt;                                  // the bodies have moved at least once since it began
    internal BoxShape Shape = null!;
}

/// <summary>Brings the blows that a figure's clips hold into the world, where they can touch somebody. Each lands once on everybody.</summary>
public sealed class BlowAreas : Component
{
    readonly List<BlowArea> areas = [];
    Figure figure = null!;
    BaseCharacterController owner = null!;

    /// <summary>The tag by which others know whose blows these are.</summary>
    public string Tag { get; set; } = PlayerController.TagPlayerAttack;

    protected override void OnCreate()
    {
        figure = Get<Figure>()!;
        owner = Get<BaseCharacterController>()!;
    }

    protected override void OnLateUpdate()
    {
        var hits = figure.Hits;
        bool may = owner.rootCollider is { IsShown: true } && !owner.isDead;
        foreach (var area in areas)
            if (area.Number >= 0 && area.IsFelt && !(may && Goes(hits, area.Number))) End(area);
        if (!may) return;
        for (int i = 0; i < hits.Count; i++)
            if (!figure.IsCovered(hits[i].Entry)) Place(Find(hits[i].Number), hits[i]);            // who is knocked down strikes no more
    }

    bool Goes(IReadOnlyList<HitBox> hits, int number)
    {
        for (int i = 0; i < hits.Count; i++)
            if (hits[i].Number == number) return !figure.IsCovered(hits[i].Entry);
        return false;
    }

    static void End(BlowArea area)
    {
        area.Number = -1;
        area.Object.Hide();
    }

    BlowArea Find(int number)
    {
        BlowArea? free = null;
        foreach (var area in areas)
        {
            if (area.Number == number || area.Number < 0 && area.Was(number)) return area;
            if (area.Number < 0) free ??= area;
        }
        return free ?? Make();
    }

    BlowArea Make()
    {
        var thing = new SceneObject("blow", owner.rootCollider) { Tag = Tag, Layer = Layers.Attacks };
        thing.Hide();
        var area = thing.Add<BlowArea>();
        area.Shape = thing.Add<BoxShape>(s => s.IsTrigger = true);
        thing.Add<DamageController>(d => (d.typePlayer, d.characterController) = (owner.typePlayer, owner));
        areas.Add(area);
        return area;
    }

    void Place(BlowArea area, in HitBox hit)
    {
        var thing = area.Object;
        thing.WorldPosition = (hit.A + hit.C) / 2;
        var along = hit.B - hit.A;
        float angle = MathF.Atan2(along.Y, along.X) * (180 / MathF.PI);
        thing.Angle = owner.flipChar ? -angle : angle;     // below somebody who looks left everything is mirrored
        area.Shape.Size = new(along.Length(), Vector2.Distance(hit.B, hit.C));
        if (area.Number == hit.Number) return;
        area.Begin(hit.Number, hit.Entry.Clip.Freeze, hit.Blow.Push);
        thing.Show();
    }

    protected override void OnPhysicsStep()
    {
        foreach (var area in areas) area.IsFelt |= area.Number >= 0;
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
