using Krelo.Engine;
using Krelo.Skills;

namespace Krelo.Ai;

/// <summary>Special abilities of Murex's companion: it takes over the colours of her costume, and one of its attacks erases the ground ahead.</summary>
public sealed class SkillUltiVoidCreature : Component
{
    const float Reach = 4, SkinDelay = 0.1f;

    public Figure skeletonAnimation = null!;
    public PetController petController = null!;
    /// <summary>Template of the erasing strike.</summary>
    public string effectAtackD = "";
    public string e_EffectAttackD = "";

    protected override void OnStart() => skeletonAnimation.ClipEvent += HandleEvent;
    protected override void OnEnable() => After(SkinDelay, SetSkin);
    protected override void OnDestroy() => skeletonAnimation.ClipEvent -= HandleEvent;

    void SetSkin()
    {
        if (petController.playerController is MageController mage) MageController.SetSkin(Object, mage);
    }

    void HandleEvent(TrackEntry entry, string name)
    {
        if (name != e_EffectAttackD) return;
        var at = Object.ToWorld(new(Reach, 0));
        var erasure = SmartPool.Instance.Spawn(effectAtackD, at);
        erasure.IsFlipped = petController.flipChar;
        erasure.Get<PetStrike>()!.Launch(petController, at);
        if (petController.playerController is MageController mage) MageController.SetSkin(erasure, mage);
    }
}

/// <summary>Gives the companion a golden outline if the hero wears the golden costume.</summary>
public sealed class GoldenOutline : Component, IGoldenLook
{
    public bool IsGolden { set => Get<Figure>()!.OutlineColour = value ? Pigment.Gold : default(Colour?); }
}
