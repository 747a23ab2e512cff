using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Modes;

namespace Krelo.MatchUi;

/// <summary>Appears when the way to the next section is open. A click lets the hero walk until the next fight, or until the player walks in another way.
/// In the first land, players with a mouse see a hint until they have used it once.</summary>
public sealed class OnwardArrow : Pressable
{
    const float Far = 12, SwingSeconds = 0.5f, TouchMargin = 32;
    const string PressedKey = "OnwardPressed";

    HeldAction moveRight = null!;
    Label word = null!;
    float time;

    public OnwardArrow()
    {
        TakesFocus = false;
        IsSilent = true;
    }

    public void Build()
    {
        moveRight = new(Stage.Service<Input>(), InputHandler.MoveRight);
        this.Put<Picture>("arrow", new(0, 0, 148, 100), p => { p.Sprite = HudArt.Onward; p.Fit = PictureFit.Native; });
        word = this.Put<Label>("word", new(-21, 100, 190, 32), l => l.Style = HudText.OutlinedStyle(24, outlineWidth: 3.6f));
        Object.Hide();
    }

    /// <summary>It includes the word below.</summary>
    public override bool Contains(Vector2 point) => Area.Inflate(TouchMargin).Contains(point);

    protected override void OnPress(Vector2 at)
    {
        base.OnPress(at);
        moveRight.Hold(true);
        if (!Stage.Service<Settings>().Has(PressedKey)) Stage.Service<Settings>().SetInt(PressedKey, 1);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        time = 0;
        bool isNew = ManagerModeBase.Instance is ManagerStageMode { mapId: 0, isTryingHero: false } && !Stage.Service<Settings>().Has(PressedKey);
        word?.SetTextKey(isNew && Stage.Service<Input>().IsByPointer ? "onward_press" : "onward_word");
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        moveRight?.Hold(false);
    }

    protected override void OnUpdate()
    {
        time += Time.Delta;
        Offset = new(Far * (0.5f - 0.5f * MathF.Cos(time / SwingSeconds * MathF.PI)), 0);
        var input = Stage.Service<Input>();
        bool walks = input.WasPressed(InputHandler.MoveLeft) || input.WasPressed(InputHandler.MoveRight) && !moveRight.WasPressed;
        if (walks) moveRight.Hold(false);
    }
}
