/*
 * Plays each attack clip of a hero on a bare figure, without a match, and measures how far right
 * the weapon trail and the hit boxes get. The two maxima are taken over the whole clip, so they
 * may come from different ticks.
 */
using Krelo.Engine;

namespace Krelo.Tests.Combat;

/// <summary>Checks that everything a blade visibly touches is hit.</summary>
public class ReachTests
{
    [Theory]
    [InlineData("hero0"), InlineData("hero1")]
    public void Hit_boxes_reach_further_than_the_visible_blade(string hero)
    {
        const float stroke = 0.1f;                         // the painted stroke goes a little beyond the tip
        using var stage = new Stage();
        // With root motion ignored, the figure stays in place and the reach isn't mixed up with
        // steps forward.
        var figure = stage.Build(() => new SceneObject(hero).Add<Figure>(f => { f.Name = hero; f.RootMotion = RootMotion.Ignored; }));
        foreach (var clip in figure.Kind!.Clips.Select(name =>
            figure.Kind.Find(name)!).Where(c => c is { Track: 1, Loop: false, HitWindows.Count: > 0, WeaponTrails.Count: > 0 }))
        {
            // Clears what the previous clip left on the tracks, so that its hits and trail don't
            // count for this one.
            figure.ClearAll();
            figure.Play(0, figure.Role("a_idle"));
            figure.Play(1, clip.Name);
            float seen = 0, hit = 0;
            for (float time = 0; time < clip.Length; time += Clock.Tick)
            {
                figure.Advance(Clock.Tick);
                foreach (var point in figure.WeaponTrail) seen = MathF.Max(seen, point.Tip.X);
                for (int i = 0; i < figure.Hits.Count; i++) hit = MathF.Max(hit, figure.Hits[i].Bounds.Right);
            }
            // A clip seen up to 2.00 has to hit beyond 2.10. One whose hit boxes never appear
            // keeps hit at 0 and fails too.
            Assert.True(hit > seen + stroke, $"{clip.Name} is seen up to {seen:0.00} and hits up to {hit:0.00}.");
        }
    }
}
