using System.Numerics;

namespace Krelo.Engine;

/// <summary>The wind over the land of a match, and the grass that figures bend. It has no effect on the game.</summary>
sealed class LandWind : Component
{
    // height in units, speeds in units per second, and speed times width in px, from which a fall raises pollen
    const float Near = 0.15f, Walk = 0.8f, MinFallSpeed = 4, PollenImpact = 1600;

    readonly BentGrass grass = new();
    float wind = WindState.Calm;
    double movedDistance;

    /// <summary>The strength that the wind is approaching, from -1 to 1.</summary>
    public float Wind { get; set; } = WindState.Calm;
    public BentGrass Grass => grass;

    /// <summary>The wind in the frame that is being drawn.</summary>
    public WindState Now
    {
        get
        {
            var clock = Stage.Clock;
            return new(WindState.SecondsOf(clock), wind, movedDistance - (1 - clock.Interpolation) * clock.Delta * wind * WindState.Speed);
        }
    }

    protected internal override void OnLateUpdate()
    {
        float time = Stage.Clock.Delta;
        if (time <= 0) return;
        wind += (Wind - wind) * MathF.Min(time * 1.2f, 1);
        movedDistance += wind * WindState.Speed * time;
        grass.Advance(time);
        var ground = Object.WorldPosition;
        var seen = Renderer.Of(Stage).World;
        for (int i = 0; i < seen.Count; i++)
        {
            if (seen[i] is not Shadow shadow) continue;
            Vector2 feet = shadow.Object.WorldPosition - ground, speed = shadow.Travelled / time;
            if (feet.Y > Near || speed.LengthSquared() > 900) continue;                            // in the air, or moved by other means than walking
            float x = feet.X * Camera.PixelsPerUnit;
            if (speed.Y < -MinFallSpeed && feet.Y - shadow.Travelled.Y > Near)
            {
                grass.Land(x, 1);
                if (-speed.Y * shadow.Width > PollenImpact) Effects.Show("pollen", shadow.Object.WorldPosition with { Y = ground.Y });
            }
            if (MathF.Abs(speed.X) > Walk) grass.Press(x, Math.Clamp(speed.X / 5, -1, 1));
        }
    }

    /// <summary>Null if there is no window.</summary>
    public static LandWind? Make(SceneObject land) => land.Stage.HasWindow ? land.Add<LandWind>() : null;
}
