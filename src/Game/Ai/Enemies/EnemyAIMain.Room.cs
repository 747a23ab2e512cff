using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>Moves an enemy aside if it stands inside another one or the hero. Otherwise the two would look like one, and nobody could see the attack of the
/// second coming.</summary>
public abstract partial class EnemyAIMain
{
    float stepAsideEnd;                                    // latest end of the current step aside
    int stepAsideDirection;

    protected bool StepsAside()
    {
        // after a step it stands for a while, so that it can attack even if it is followed
        const float inside = 0.45f, clear = 0.9f, steps = 0.6f, stands = 1.2f;
        float now = Time.Now;
        bool isStepping = now < stepAsideEnd;
        if (!isStepping && now < stepAsideEnd + stands || EnemyState != EnemyState.Approach || attackAnimE is not { indexStep: 0 })
            return false;
        int way = controller.DirectionToFreeSpace(isStepping ? clear : inside);
        if (way == 0)
        {
            stepAsideEnd = MathF.Min(stepAsideEnd, now);
            return false;
        }
        if (!isStepping) { stepAsideDirection = way; stepAsideEnd = now + steps; }
        FaceTarget();
        controller.MoveToPos(stepAsideDirection > 0 == controller.flipChar ? WalkValue : -WalkValue, 0);
        return true;
    }
}
