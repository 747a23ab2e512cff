using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>Keeps both heroes of a duel in the picture: the nearer they are to each other, the closer it looks.</summary>
public sealed class DuelFrame : Component
{
    /// <summary>Units of room beside them, and how long the picture takes to follow.</summary>
    const float Beside = 3.1f, Lag = 0.4f, Nearest = 1.1f, Farthest = 0.76f;

    Camera camera = null!;

    protected override void OnCreate() => camera = Get<Camera>()!;

    protected override void OnLateUpdate()
    {
        if (Battle.Now.GetPlayer() is not { } mine || Battle.Now.GetEnemy() is not { } theirs) return;
        float room = MathF.Abs(mine.positionX - theirs.positionX) + 2 * Beside;
        float wish = Math.Clamp(2 * camera.HalfWidth * camera.Zoom / room, Farthest, Nearest);
        camera.Zoom += (wish - camera.Zoom) * (1 - MathF.Exp(-Time.Delta / Lag));
    }
}
