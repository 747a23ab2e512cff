/*
 * Fades a button while the screen rectangle of a player or an enemy overlaps it. OnUpdate asks
 * Hides for both lists in each update and moves the alpha a step towards pale or opaque.
 */
using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Modes;

namespace Krelo.MatchUi;

/// <summary>Makes a button of the fight pale while somebody fights behind it.</summary>
public sealed class SeeThrough : Component
{
    const float Pale = 0.35f, Fading = 0.2f;

    /// <summary>The room of somebody who stands, seen from his feet.</summary>
    static readonly Vector2 shoulders = new(0.5f, 1.9f);

    Widget button = null!;

    protected override void OnCreate() => button = Get<Widget>()!;

    /// <summary>
    /// Dividing by a negative time lowers the alpha. The way from 1 to 0.35 takes 0.13 seconds.
    /// </summary>
    protected override void OnUpdate() =>
        button.Alpha = Math.Clamp(button.Alpha + Time.Delta / (Hides(Battle.Now.listPlayers) || Hides(Battle.Now.listEnemies) ? -Fading : Fading), Pale, 1);

    bool Hides(List<BaseCharacterController> fighters)
    {
        // Without a camera nobody counts as hidden, so the button turns opaque.
        if (ManagerStateCamera.Instance is not { } view) return false;
        var (middle, reach) = (button.Object.WorldPosition + button.Area.Centre, button.Size / 2);
        for (int i = 0; i < fighters.Count; i++)
        {
            var feet = fighters[i].Object.WorldPosition;
            // Opposite corners of the fighter's rectangle: left at the feet, and right at the top.
            // On the screen Y grows downwards, so high.Y is the smaller one.
            var (low, high) = (view.cameraRig.ToScreen(feet - shoulders with { Y = 0 }), view.cameraRig.ToScreen(feet + shoulders));
            if (low.X < middle.X + reach.X && high.X > middle.X - reach.X && high.Y < middle.Y + reach.Y && low.Y > middle.Y - reach.Y) return true;
        }
        return false;
    }
}
