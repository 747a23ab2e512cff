using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>The lever of the theatre. One blow of a hero sets the wheels going; then somebody must put it back.</summary>
public sealed class TheatreLever : Component, ITouched
{
    public const string openAnim = "can_gat_dung_get_hurt", idleOpenAnim = "can_gat_nam_idle", closeAnim = "can_gat_nam_to_dung",
        idleCloseAnim = "can_gat_dung_idle";

    /// <summary>It was struck.</summary>
    public event Action? setupSpin;

    public Figure Figure { get; set; } = null!;
    /// <summary>It can be struck.</summary>
    public bool singleTrigger { get; private set; }

    protected override void OnCreate()
    {
        Figure.Set(0, idleCloseAnim, true);
        SetActive();
    }

    void SetActive() => singleTrigger = Get<BoxShape>()!.Enabled = true;

    /// <summary>Ready for the next round.</summary>
    public void SetupSpin()
    {
        SetActive();
        Figure.Set(0, closeAnim);
        Figure.Add(0, idleCloseAnim, true);
        Stage.Service<Sound>().PlayOnce("lever_pull", Object.WorldPosition);
    }

    /// <summary>Sets the wheels going.</summary>
    public void Pull()
    {
        singleTrigger = false;
        var hero = Battle.Instance.GetPlayer();
        Figure.Object.IsFlipped = hero != null && hero.positionX < Object.WorldPosition.X;
        Figure.Set(0, openAnim);
        Figure.Add(0, idleOpenAnim, true);
        Stage.Service<Sound>().PlayOnce("lever_pull", Object.WorldPosition);
        Stage.Post(() => Get<BoxShape>()!.Enabled = false);
        setupSpin?.Invoke();
    }

    public void OnTouch(in Touch touch)
    {
        if (!singleTrigger || touch.Phase != TouchPhase.Enter || touch.Tag != PlayerController.TagPlayerAttack) return;
        Effects.Show("hit_small", touch.Other.Bounds.Centre);
        Pull();
        if (touch.Other.Object.Get<DamageController>()?.characterController is PlayerController striker)
            Battle.Instance.DropGoldAccessory(striker, Object.WorldPosition);
    }
}
