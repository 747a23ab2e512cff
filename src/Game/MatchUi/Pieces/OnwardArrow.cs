using Krelo.Engine;

namespace Krelo.MatchUi;

/// <summary>The way is free. It swings until the hero goes.</summary>
public sealed class OnwardArrow : Widget
{
    const float Far = 12, Swing = 0.5f;

    float time;

    public void Build()
    {
        this.Put<Picture>("arrow", new(0, 0, 148, 100), p => (p.Sprite, p.Fit) = (HudArt.Onward, PictureFit.Native));
        this.Put<Label>("word", new(-21, 100, 190, 32), l => l.Style = HudText.Word(24, 3.6f)).Says("onward_word");
        Object.Hide();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        time = 0;
    }

    protected override void OnUpdate()
    {
        time += Time.Delta;
        Offset = new(Far * (0.5f - 0.5f * MathF.Cos(time / Swing * MathF.PI)), 0);
    }
}
