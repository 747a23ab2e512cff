using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>Two who stand in one another look like one, and the blow of the second comes from nowhere: before anything else he steps aside.</summary>
public abstract partial class EnemyAIMain
{
    float steppedAside;                                    // until when, at most
    int aside;

    protected bool StepsAside()
    {
        const float inside = 0.45f, clear = 0.9f, steps = 0.6f, stands = 1.2f;               // whoever is followed about strikes all the same
        float now = Time.Now;
        bool isStepping = now < steppedAside;
        if (!isStepping && now < steppedAside + stands || About != About.Place || attackAnimE is not { indexStep: 0 }) return false;
        int way = controller.WayOut(isStepping ? clear : inside);
        if (way == 0)
        {
            steppedAside = MathF.Min(steppedAside, now);
            return false;
        }
        if (!isStepping) (aside, steppedAside) = (way, now + steps);
        FaceTarget();
        controller.MoveToPos(aside > 0 == controller.flipChar ? WalkValue : -WalkValue, 0);
        return true;
    }
}
