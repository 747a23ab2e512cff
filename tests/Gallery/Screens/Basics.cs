/*
 * Shows five squares that each turn themselves, seen by a camera that the exhibit creates first.
 */
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Gallery;

/// <summary>Turning squares: a first test of the renderer.</summary>
static class Basics
{
    sealed class Square : VisibleComponent
    {
        public Colour Colour;
        public override void Draw(Painter painter, in Matrix3x2 transform) => painter.Fill(new(-50, -50, 100, 100), transform, Colour);
        /// <summary>
        /// Multiplying by the time since the last update keeps the speed at 90 a second at any
        /// frame rate.
        /// </summary>
        protected override void OnUpdate() => Object.Angle += 90 * Time.Delta;
    }

    public static IEnumerable<Exhibit> All =>
    [
        new("basics/squares", () =>
        {
            new SceneObject("camera").Add<Camera>();
            for (int i = 0; i < 5; i++)
            {
                // Positions run from -4 to 4 and angles from 0 to 48, while the colour goes from
                // wholly the first to wholly the second.
                var thing = new SceneObject("square") { Position = new(i * 2 - 4, 0), Angle = i * 12 };
                thing.Add<Square>(s => s.Colour = Colour.Mix("#d6303a", "#2f55a0", i / 4f));
            }
        }),
    ];
}
