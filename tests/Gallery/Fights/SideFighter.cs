/*
 * Plays through simulated keys: SimpleFighter does the fighting, and StrikeLever takes over in the
 * trick mode while no enemy is listed. Play needs an existing match and does nothing once it is
 * finished.
 */
using Krelo.Engine;
using Krelo.Modes;

namespace Krelo.Gallery;

/// <summary>A simulated player for all modes. In the trick mode, it pulls the lever between the rounds.</summary>
public sealed class SideFighter(Stage stage)
{
    const float LeverX = 4.35f, Near = 0.75f;

    readonly SimpleFighter fighter = new(stage);
    readonly Input input = stage.Service<Input>();

    public void Play()
    {
        var match = ManagerModeBase.Instance!;
        if (match.isFinishGame) return;
        if (match is not ManagerTrickMode || match.listEnemies.Count > 0) fighter.Play();
        else StrikeLever(match.mController.positionX, match.mController.flipChar);
    }

    void StrikeLever(float x, bool looksLeft)
    {
        // True if the hero faces away from the lever. At x = 4 it is near enough, so it steps
        // right only if it looks left.
        bool mustTurn = looksLeft == x < LeverX;
        input.Press(Key.D, x < LeverX && (mustTurn || x < LeverX - Near));
        input.Press(Key.A, x >= LeverX && (mustTurn || x > LeverX + Near));
        input.Press(Key.J, (int)(Time.Now * 4) % 2 == 0);
    }
}
