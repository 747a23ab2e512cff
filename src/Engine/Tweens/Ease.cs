namespace Krelo.Engine;

/// <summary>Easing functions: Out begins fast and slows down, In accelerates, Back overshoots.</summary>
public enum Ease
{
    Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InQuint, OutQuint, InOutQuint,
    InExpo, OutExpo, InOutExpo, InBack, OutBack, InOutBack, InElastic, OutElastic, InOutElastic, InBounce, OutBounce, InOutBounce,
}

/// <summary>The curves behind <see cref="Ease"/>.</summary>
public static class Eases
{
    /// <summary>The progress of a tween when a share <paramref name="t"/> of its time is over.</summary>
    public static float At(this Ease ease, float t)
    {
        if (ease == Ease.Linear || t <= 0 || t >= 1) return Math.Clamp(t, 0, 1);
        int curve = ((int)ease - 1) / 3;
        return (((int)ease - 1) % 3) switch
        {
            0 => In(curve, t),
            1 => 1 - In(curve, 1 - t),
            _ => t < 0.5f ? In(curve, t * 2) / 2 : 1 - In(curve, 2 - t * 2) / 2,
        };
    }

    static float In(int curve, float t) => curve switch
    {
        0 => 1 - MathF.Cos(t * MathF.PI / 2),
        1 => t * t,
        2 => t * t * t,
        3 => t * t * t * t * t,
        4 => MathF.Pow(2, 10 * (t - 1)),
        5 => t * t * (2.70158f * t - 1.70158f),
        6 => -MathF.Pow(2, 10 * (t - 1)) * MathF.Sin((t - 1.075f) * MathF.Tau / 0.3f),
        _ => 1 - Bounce(1 - t),
    };

    static float Bounce(float t)
    {
        const float high = 7.5625f, step = 1 / 2.75f;
        if (t < step) return high * t * t;
        if (t < 2 * step) return high * (t -= 1.5f * step) * t + 0.75f;
        return t < 2.5f * step ? high * (t -= 2.25f * step) * t + 0.9375f : high * (t -= 2.625f * step) * t + 0.984375f;
    }
}
