using System.Numerics;

namespace Krelo.Engine;

/// <summary>A running effect. Its object is reused afterwards; <see cref="Turn"/> tells the uses apart.</summary>
sealed class EffectRun
{
    public EffectKind Kind = null!;
    public Colour Pigment;
    public Vector2 At, Start;
    public float Angle, Size, Age;
    public bool IsFlipped, IsRealTime, IsOver;
    public SceneObject? AttachedTo;
    public float[] Due = new float[8];                     // for each emitter, the fraction of a particle that is still to be emitted
    public int Alive, Turn;
}

/// <summary>A particle. Its position is in px of the world, y down.</summary>
struct Particle
{
    public EffectRun Run;
    public Emitter Emitter;
    public Sprite Sprite;
    public Colour Colour;
    public Vector2 At, Velocity;
    public float Age, Life, Size, Turn, Spin, Phase;
}

/// <summary>All effects of a stage. Runs and particles are reused, so that a fight allocates hardly any memory.</summary>
sealed class EffectWorld : IStageService
{
    const int MostBig = 3, MaxParticles = 1500;
    const float FadeOutSeconds = 0.4f;                           // seconds that particles of a stopped endless effect have left
    const float StopSeconds = 0.06f;                              // seconds in which a big effect disappears to make room for the next

    readonly List<EffectRun> runs = [], idle = [];
    readonly Dictionary<string, (EffectKind Kind, Colour Pigment)?> known = [];
    readonly HashSet<string> missing = [];
    readonly Random random = new(1);                       // a separate one, so that effects don't change the random numbers of the game
    Dictionary<string, EffectKind>? kinds;
    Particle[] particles = new Particle[256];
    int count;
    Stage stage = null!;
    SceneObject? layers;

    public ReadOnlySpan<Particle> Particles => particles.AsSpan(0, count);

    public void Initialize(Stage stage)
    {
        this.stage = stage;
        stage.FrameEnding += Advance;
        stage.Scenes.Closing += _ => Clear();
    }

    Dictionary<string, EffectKind> Kinds => kinds ??= EffectKind.ReadAll(Path.Combine(stage.Options.Content, "effects"));

    /// <summary>Paints all marks in advance that effects of this pigment use.</summary>
    public void Prerender(Colour pigment)
    {
        var marks = new HashSet<Sprite>();
        foreach (var kind in Kinds.Values)
            foreach (var emitter in kind.Emitters)
            {
                if (emitter.IsDrawing) continue;
                foreach (var name in emitter.Colours)
                    for (int variant = 0; variant < BrushMarks.Variants; variant++)
                    {
                        var colour = ColourOf(name, pigment);
                        marks.Add(MarkOf(emitter, ref colour, variant));
                    }
            }
        marks.Add(stage.Service<BrushMarks>().Ribbon(pigment, dry: false));
        marks.Add(stage.Service<BrushMarks>().Ribbon(pigment, dry: true));
        stage.Service<Art>().Prerender(marks);
    }

    /// <summary>The effect and the pigment that a name such as "hit_vermilion" stands for; null if there is none.</summary>
    public (EffectKind Kind, Colour Pigment)? Find(string name)
    {
        if (known.TryGetValue(name, out var found)) return found;
        int cut = name.LastIndexOf('_');
        if (Kinds.TryGetValue(name, out var kind)) found = (kind, Pigment.Vermilion);
        else if (cut > 0 && Kinds.TryGetValue(name[..cut], out kind) && Pigment.TryParse(name[(cut + 1)..], out var pigment)) found = (kind, pigment);
        return known[name] = found;
    }

    public EffectPlay Show(string name, Vector2 at, float angle, bool flipped, float size, SceneObject? on, bool real)
    {
        if (Find(name) is not var (kind, pigment))
        {
            if (missing.Add(name)) Journal.Warn($"There is no effect \"{name}\".");
            return default;
        }
        if (kind.Big) LimitBigEffects();
        if (layers is not { IsDestroyed: false }) MakeLayers();
        if (idle.Count == 0) idle.Add(new());
        var run = idle[^1];
        idle.RemoveAt(idle.Count - 1);
        run.Kind = kind;
        run.Pigment = pigment;
        run.Angle = angle;
        run.IsFlipped = flipped;
        run.Size = size;
        run.AttachedTo = on;
        run.IsRealTime = real;
        run.Age = 0;
        run.Alive = 0;
        run.IsOver = false;
        run.At = new Vector2(at.X, -at.Y) * Camera.PixelsPerUnit;
        run.Start = Origin(run);
        Array.Clear(run.Due);
        runs.Add(run);
        EmitDue(run, -1, 0);
        return new(run);
    }

    public void Clear()
    {
        Array.Clear(particles, 0, count);
        count = 0;
        foreach (var run in runs) Free(run);
        runs.Clear();
    }

    void Free(EffectRun run)
    {
        run.Turn++;
        run.AttachedTo = null;
        idle.Add(run);
    }

    void MakeLayers()
    {
        layers = new("effects", stage: stage) { OutlivesScenes = true };
        layers.Add(new EffectLayer { Behind = true, Order = DrawLayers.Shadows + 1 });
        layers.Add(new EffectLayer { Order = DrawLayers.Effects });
    }

    /// <summary>Ends the oldest big effects quickly, so that at most three are visible.</summary>
    void LimitBigEffects()
    {
        int big = 1;
        for (int i = runs.Count - 1; i >= 0; i--)
        {
            if (!runs[i].Kind.Big || runs[i].IsOver && runs[i].Alive == 0 || ++big <= MostBig)
                continue;
            runs[i].IsOver = true;
            foreach (ref var particle in particles.AsSpan(0, count))
                if (particle.Run == runs[i]) particle.Life = MathF.Min(particle.Life, particle.Age + StopSeconds);
        }
    }

    static Vector2 Origin(EffectRun run)
    {
        if (run.AttachedTo is not { } thing) return run.At;
        var place = thing.World.Translation;
        return run.At + new Vector2(place.X, -place.Y) * Camera.PixelsPerUnit;
    }

    // ---- emitting particles

    /// <summary>Emits the particles that are due between two times, in seconds since the effect began.</summary>
    void EmitDue(EffectRun run, float from, float to)
    {
        var emitters = run.Kind.Emitters;
        float length = run.Kind.Length < 0 ? float.MaxValue : run.Kind.Length;
        for (int i = 0; i < emitters.Length && i < run.Due.Length; i++)
        {
            var emitter = emitters[i];
            if (emitter.Delay > from && emitter.Delay <= to)
            {
                int all = emitter.Rate == 0 ? (int)MathF.Round(emitter.Count.Pick(random)) : 0;
                for (int n = 0; n < all; n++) Add(run, emitter, n / (float)all);
            }
            if (emitter.Rate == 0 || to < emitter.Delay || from > length) continue;
            run.Due[i] += emitter.Rate * MathF.Max(0, MathF.Min(to, length) - MathF.Max(from, emitter.Delay));
            for (; run.Due[i] >= 1; run.Due[i]--) Add(run, emitter, random.NextSingle());
        }
    }

    void Add(EffectRun run, Emitter emitter, float phase)
    {
        if (count == MaxParticles) return;
        if (count == particles.Length) Array.Resize(ref particles, count * 2);
        float Side() => random.NextSingle() * 2 - 1;
        float side = run.IsFlipped ? -1 : 1, way = emitter.Way.Pick(random) * Angles.ToRadians;
        var turned = Matrix3x2.CreateScale(side, 1) * Matrix3x2.CreateRotation(-run.Angle * Angles.ToRadians);
        var place = Vector2.TransformNormal(emitter.At + emitter.Spread * new Vector2(Side(), Side()), turned) * run.Size;
        var colour = emitter.IsDrawing ? Colour.White : ColourOf(emitter.Colours[random.Next(emitter.Colours.Length)], run.Pigment);
        var sprite = MarkOf(emitter, ref colour, random.Next(BrushMarks.Variants));
        particles[count++] = new()
        {
            Run = run, Emitter = emitter, Sprite = sprite, Colour = colour, At = place + (emitter.Rides ? default : Origin(run)),
            Velocity = Vector2.TransformNormal(new Vector2(MathF.Cos(way), MathF.Sin(way)) * emitter.Speed.Pick(random), turned) * run.Size,
            Life = emitter.Life.Pick(random), Size = emitter.Size.Pick(random) * run.Size,
            Turn = emitter.Turn.Pick(random), Spin = emitter.Spin.Pick(random), Phase = phase,
        };
        run.Alive++;
    }

    /// <summary>The sprite of a particle. If it is painted in several colours, the tint becomes white.</summary>
    Sprite MarkOf(Emitter emitter, ref Colour colour, int variant)
    {
        var marks = stage.Service<BrushMarks>();
        if ((emitter.Shape == "slash" ? marks.Ribbon(colour, dry: false) : marks.Get(emitter.Shape, variant)) is { } plain)
            return plain;
        if (stage.Service<PaintedMarks>().Get(emitter.Shape, colour, variant) is not { } painted)
            return stage.Service<Art>().Get(emitter.Shape);
        colour = Colour.White;
        return painted;
    }

    static Colour ColourOf(string name, Colour own) => name switch
    {
        "own" => own, "own lit" => own.Lighten(), "own shade" => own.Shade(),
        _ => Pigment.TryParse(name, out var colour) || Colour.TryParse(name, out colour) ? colour : own,
    };

    // ---- time

    void Advance()
    {
        for (int i = 0; i < runs.Count; i++)
        {
            var run = runs[i];
            float time = run.IsRealTime ? Clock.Tick : stage.Clock.Delta;
            if (time == 0) continue;
            if (run.AttachedTo is { } thing && (thing.IsDestroyed || !thing.IsShownInScene))
                run.IsOver = true;
            if (!run.IsOver) EmitDue(run, run.Age, run.Age + time);
            run.Age += time;
            run.IsOver |= run.Kind.Length >= 0 && run.Age > run.Kind.Length + LatestEnd(run.Kind);
        }
        Move();
        int kept = 0;
        for (int i = 0; i < runs.Count; i++)
        {
            if (runs[i].IsOver && runs[i].Alive == 0) Free(runs[i]);
            else runs[kept++] = runs[i];
        }
        runs.RemoveRange(kept, runs.Count - kept);
    }

    static float LatestEnd(EffectKind kind)
    {
        float latest = 0;
        foreach (var emitter in kind.Emitters) latest = MathF.Max(latest, emitter.Delay);
        return latest;
    }

    void Move()
    {
        int kept = 0;
        for (int i = 0; i < count; i++)
        {
            ref var particle = ref particles[i];
            float time = particle.Run.IsRealTime ? Clock.Tick : stage.Clock.Delta;
            particle.Age += time;
            // particles of endless effects live long: they end soon after the effect was stopped
            if (particle.Run is { IsOver: true, Kind.Length: < 0 }) particle.Life = MathF.Min(particle.Life, particle.Age + FadeOutSeconds);
            if (particle.Age >= particle.Life) { particle.Run.Alive--; continue; }
            var emitter = particle.Emitter;
            particle.Velocity.Y += emitter.Gravity * time;
            particle.Velocity /= 1 + emitter.Drag * time;
            particle.At += particle.Velocity * time;
            particle.Turn += particle.Spin * time;
            if (kept != i) particles[kept] = particle;
            kept++;
        }
        Array.Clear(particles, kept, count - kept);
        count = kept;
    }

    /// <summary>The origin of a particle's position: that of the effect's object if the particle moves along with it, otherwise that of the world.</summary>
    public static Vector2 OriginOf(in Particle particle) => particle.Emitter.Rides ? Origin(particle.Run) : default;
}
