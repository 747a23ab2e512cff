using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>The lever of trick mode. A hit by the hero starts the wheels. It must be reset for the next round.</summary>
public sealed class TheatreLever : Component, ITouchListener
{
    public const string openAnim = "can_gat_dung_get_hurt", idleOpenAnim = "can_gat_nam_idle", closeAnim = "can_gat_nam_to_dung",
        idleCloseAnim = "can_gat_dung_idle";

    /// <summary>Raised when the lever is pulled.</summary>
    public event Action? setupSpin;

    public Figure Figure { get; set; } = null!;
    /// <summary>True while the lever can be pulled.</summary>
    public bool singleTrigger { get; private set; }

    protected override void OnCreate()
    {
        Figure.Play(0, idleCloseAnim, loop: true);
        SetActive();
    }

    void SetActive() => singleTrigger = Get<BoxShape>()!.Enabled = true;

    /// <summary>Resets the lever for the next round.</summary>
    public void SetupSpin()
    {
        SetActive();
        Figure.Play(0, closeAnim);
        Figure.Add(0, idleCloseAnim, loop: true);
        Stage.Service<Sound>().PlayOnce("lever_pull", Object.WorldPosition);
    }

    /// <summary>Pulls the lever, which starts the wheels.</summary>
    public void Pull()
    {
        singleTrigger = false;
        var hero = Battle.Instance.GetPlayer();
        Figure.Object.IsFlipped = hero != null && hero.positionX < Object.WorldPosition.X;
        Figure.Play(0, openAnim);
        Figure.Add(0, idleOpenAnim, loop: true);
        Stage.Service<Sound>().PlayOnce("lever_pull", Object.WorldPosition);
        Stage.Post(() => Get<BoxShape>()!.Enabled = false);
        setupSpin?.Invoke();
    }

    public void OnTouch(in Touch touch)
    {
        if (!singleTrigger || touch.Phase != TouchPhase.Enter || touch.Tag != PlayerController.TagPlayerAttack)
            return;
        Effects.Show("hit_small", touch.Other.Bounds.Centre);
        Pull();
        if (touch.Other.Object.Get<DamageController>()?.characterController is PlayerController striker)
            Battle.Instance.DropGoldAccessory(striker, Object.WorldPosition);
    }
}
