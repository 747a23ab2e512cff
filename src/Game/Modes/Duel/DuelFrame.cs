using Krelo.Ai;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>Keeps both heroes of a duel, and the cup that falls, in the free part of the picture, between the stick and the buttons: the nearer they are to each other, the closer it looks.</summary>
public sealed class DuelFrame : Component
{
    /// <summary>What the stick and the buttons take of the picture, in units at zoom 1, and the room that a hero needs.</summary>
    const float Stick = 2.2f, Buttons = 2.9f, Shoulders = 0.6f;
    /// <summary>Nobody may be lost from sight, so it steps back sooner than it comes closer again.</summary>
    const float Back = 0.12f, Closer = 0.6f, Nearest = 1.1f, Farthest = 0.55f;

    Camera camera = null!;

    protected override void OnCreate() => camera = Get<Camera>()!;

    /// <summary>Neither the stick nor the buttons hide what is there, nor the edge of the picture.</summary>
    public bool Shows(float x) => x > camera.Object.WorldPosition.X - camera.HalfWidth + (Stick + Shoulders) / camera.Zoom && x < camera.Object.WorldPosition.X + camera.HalfWidth - (Buttons + Shoulders) / camera.Zoom;

    protected override void OnLateUpdate()
    {
        if (Battle.Now.GetPlayer() is not { } mine || Battle.Now.GetEnemy() is not { } theirs || ManagerStateCamera.Instance is not { } view) return;
        float free = 2 * camera.HalfWidth * camera.Zoom - Stick - Buttons;
        var (left, right) = (MathF.Min(mine.positionX, theirs.positionX), MathF.Max(mine.positionX, theirs.positionX));
        if (PlayerAI.HasBonusItem && PlayerAI.itemBonus!.Object.WorldPosition.X is var cup) (left, right) = (MathF.Min(left, cup), MathF.Max(right, cup));
        float wish = Math.Clamp(free / (right - left + 2 * Shoulders), Farthest, Nearest);
        camera.Zoom += (wish - camera.Zoom) * (1 - MathF.Exp(-Time.Delta / (wish < camera.Zoom ? Back : Closer)));
        (view.bounder.Left, view.bounder.Right) = (view.posLeftGate - Shoulders - Stick / camera.Zoom, view.posRightGate + Shoulders + Buttons / camera.Zoom);
    }
}
