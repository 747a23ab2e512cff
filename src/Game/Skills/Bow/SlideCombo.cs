using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>Area ahead of a sliding hero. It ends the slide at the first enemy that it touches.</summary>
public sealed class SlideCombo : Component, ITouchListener
{
    public ArcherController characterController = null!;
    /// <summary>False once the slide has met an enemy.</summary>
    public bool canGetHurt;

    protected override void OnEnable() => canGetHurt = true;

    public void OnTouch(in Touch touch)
    {
        if (touch.Phase != TouchPhase.Enter || !canGetHurt || CharacterLookup.FindTarget(touch, characterController) == null)
            return;
        canGetHurt = false;
        if (touch.Tag == "Enemy") characterController.CheckOutOfGate();
        PlaySkillSlideComboEnd();
    }

    public void PlaySkillSlideComboEnd() => characterController.PlaySkillSlideComboEnd();
}
