using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>Surrounds who has cast it, and does something to everybody who comes near.</summary>
public abstract class ManagerDebuffSkill : CasterField, ITouched
{
    public float timeEffect = 5;

    public void OnTouch(in Touch touch)
    {
        if (touch.Phase == TouchPhase.Enter) Execute(touch.Other);
    }

    /// <summary>What it does to who has come in.</summary>
    public abstract void Execute(Shape other);
}
