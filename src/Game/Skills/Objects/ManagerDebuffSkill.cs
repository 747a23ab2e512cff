using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>An area around its caster that affects everyone who enters it.</summary>
public abstract class ManagerDebuffSkill : CasterField, ITouchListener
{
    public float timeEffect = 5;

    public void OnTouch(in Touch touch)
    {
        if (touch.Phase == TouchPhase.Enter) Execute(touch.Other);
    }

    /// <summary>Applies the effect to what has entered.</summary>
    public abstract void Execute(Shape other);
}
