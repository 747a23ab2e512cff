using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>Goes ahead of a slide, and ends it at the first who stands in the way.</summary>
public sealed class SlideCombo : Component, ITouched
{
    public ArcherController characterController = null!;
    /// <summary>One slide meets one.</summary>
    public bool canGetHurt;

    protected override void OnEnable() => canGetHurt = true;

    public void OnTouch(in Touch touch)
    {
        if (touch.Phase != TouchPhase.Enter || !canGetHurt || Bodies.Struck(touch, characterController) == null) return;
        canGetHurt = false;
        if (touch.Tag == "Enemy") characterController.CheckOutOfGate();
        PlaySkillSlideComboEnd();
    }

    public void PlaySkillSlideComboEnd() => characterController.PlaySkillSlideComboEnd();
}
