/*
 * Paints the live particles of the stage's EffectWorld whose emitter has the same Behind value as
 * this layer, so two layers can share one list. The public Draw runs over the list twice, for ink
 * and then for colour, and the private Draw turns a particle's age into alpha, size, place and
 * angle before it paints a swept ribbon or a sprite. Particles aren't changed here: EffectWorld
 * moves them, and drawing steps back from their latest state to suit the frame.
 */
using System.Numerics;

namespace Krelo.Engine;

/// <summary>Draws the particles in front of the figures, or those behind them.</summary>
sealed class EffectLayer : VisibleComponent
{
    const float DrySeconds = 0.1f;                                // seconds until only the bristles of an attack's stroke are left

    public bool Behind { get; init; }

    public override void Draw(Painter painter, in Matrix3x2 transform)
    {
        var particles = Stage.Service<EffectWorld>().Particles;
        // Particles that touch share an outline: first the ink of all of them, then all colours.
        foreach (ref readonly var particle in particles)
            if (particle.Emitter.Behind == Behind && particle.Emitter.Outline > 0) Draw(painter, transform, particle, particle.Emitter.Outline);
        foreach (ref readonly var particle in particles)
            if (particle.Emitter.Behind == Behind) Draw(painter, transform, particle, 0);
    }

    void Draw(Painter painter, in Matrix3x2 transform, in Particle particle, float outline)
    {
        var emitter = particle.Emitter;
        float age = particle.Age, left = particle.Life - age;
        float alpha = emitter.Alpha * (emitter.Fade > 0 ? MathF.Min(1, left / emitter.Fade) : 1);
        float grow = emitter.Grow.X + (emitter.Grow.Y - emitter.Grow.X) * Ease.OutQuad.At(age / MathF.Max(emitter.Pop, 0.001f));
        float size = particle.Size * grow * (1 + (emitter.End - 1) * age / particle.Life);
        // moves it back to where it is between the last two updates
        float back = (1 - Stage.Clock.Interpolation) * (particle.Run.IsRealTime ? Clock.Tick : Stage.Clock.Delta);
        var at = particle.At - particle.Velocity * back + EffectWorld.OriginOf(particle);
        if (emitter.Orbit != default)
        {
            // Phase and Rounds count in turns, hence Tau. Four particles emitted together have the
            // phases 0, 0.25, 0.5 and 0.75, so they start a quarter turn apart.
            var (sin, cos) = MathF.SinCos((particle.Phase + (age - back) * emitter.Rounds) * MathF.Tau);
            at += new Vector2(cos, sin) * emitter.Orbit * particle.Run.Size;
        }
        float turn = (emitter.Along ? MathF.Atan2(particle.Velocity.Y, particle.Velocity.X) : -particle.Run.Angle * Angles.ToRadians)
            + particle.Turn * Angles.ToRadians;
        // The velocity was already mirrored when the particle was emitted, so a sprite turned
        // along it mustn't be mirrored again.
        var mirror = new Vector2(particle.Run.IsFlipped && !emitter.Along ? -1 : 1, 1);

        if (emitter.Shape == "slash")
        {
            float share = Ease.OutQuad.At(age / MathF.Max(emitter.Wipe, 0.001f));
            var stroke = age < DrySeconds ? particle.Sprite : Stage.Service<BrushMarks>().Ribbon(particle.Colour, dry: true);
            var about = Matrix3x2.CreateScale(mirror) * Matrix3x2.CreateRotation(turn) * Matrix3x2.CreateTranslation(at) * transform;
            Ribbon.Sweep(painter, stroke, size / 2, MathF.Max(share, 0.1f), about, Colour.White.Fade(alpha));
            return;
        }
        var sprite = particle.Sprite;
        var scale = emitter.Stretch * mirror * ((size + outline * 2) / sprite.Size.X);
        // The leftmost matrix acts first: centre, scale, turn, move. The ink copy is shifted left
        // and down, which makes the outline heavier on that side.
        var where = Matrix3x2.CreateTranslation(emitter.IsDrawing ? default : -sprite.Canvas.Centre) * Matrix3x2.CreateScale(scale)
            * Matrix3x2.CreateRotation(turn)
            * Matrix3x2.CreateTranslation(at + (outline > 0 ? new(-outline * 0.2f, outline * 0.4f) : default)) * transform;
        var tint = (outline > 0 ? Pigment.Ink : particle.Colour).Fade(alpha);
        if (emitter.Wipe <= 0 || age >= emitter.Wipe) { painter.Draw(sprite, where, tint); return; }
        // Source and target are the same part, so the sprite is uncovered from its left edge
        // without being stretched: with a Wipe of 0.2 s, a quarter of it shows at 0.05 s.
        var part = sprite.Canvas with { Width = sprite.Canvas.Width * age / emitter.Wipe };
        painter.Draw(sprite, part, part, where, tint);
    }
}
