using System.Collections;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>The wind of maps with windy ground: gusts from a random side, with calm pauses of random length.</summary>
public partial class ManagerMapBase
{
    const float GustSeconds = 6, MinCalmSeconds = 2, MaxCalmSeconds = 4;

    /// <summary>True if the wind comes from the left and blows to the right.</summary>
    public bool isWindLeft;
    public ControlWindInGame? controlRain;

    void MoiTruongBienDoi()
    {
        if (typeGround != TypeGround.Wind)
        {
            mapSpeed = 0;
            return;
        }
        controlRain ??= new SceneObject("wind", Object).Add<ControlWindInGame>();
        isWindLeft = RandNumber.Random(0, 2) == 0;
        Run(RunGusts());
    }

    IEnumerator RunGusts()
    {
        while (true)
        {
            mapSpeed = 0;
            controlRain!.StopWind();
            yield return Wait.Seconds(RandNumber.Random(MinCalmSeconds, MaxCalmSeconds));
            isWindLeft = RandNumber.Random(0, 2) == 0;
            mapSpeed = isWindLeft ? UtilityGame.MAP_4_SPEED : -UtilityGame.MAP_4_SPEED;
            controlRain.ChangeWind(isWindLeft);
            yield return Wait.Seconds(GustSeconds);
        }
    }
}

/// <summary>Particles and sound of the wind. Also moves the scenery.</summary>
public sealed class ControlWindInGame : Component
{
    EffectPlay particles;
    Voice? voice;

    public void ChangeWind(bool isLeft)
    {
        StopWind();
        MoveScenery(isLeft ? 1 : -1);
        if (Renderer.Of(Stage).Camera is { } camera) particles = Effects.Show("wind", default, flipped: !isLeft, on: camera.Object);
        voice = Stage.Service<Sound>().Play("wind_loop", loop: true, owner: this);
    }

    public void StopWind()
    {
        particles.Stop();
        voice?.Stop();
        voice = null;
        MoveScenery(WindState.Calm);
    }

    void MoveScenery(float wind)
    {
        if (Stage.Find<Land>() is { } land) land.Wind = wind;
    }

    protected override void OnDisable() => StopWind();
}
