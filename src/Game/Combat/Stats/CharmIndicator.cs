/*
 * Shows a charm's icon over its wearer by means of a pooled object. CharmIndicator decides whether
 * a sign is due and spawns it; CharmSign then animates itself from its age and returns to the
 * pool. Since signs are reused, Show has to reset the age and the starting height each time.
 */
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>Shows the icon of a charm above its wearer when it takes effect, with a pause of at least 1.6 seconds.</summary>
public sealed class CharmIndicator(PlayerController hero, string picture)
{
    const double MinPause = 1.6;

    double lastShown = double.MinValue;

    public void Show()
    {
        // A refused call leaves lastShown alone, so frequent calls can't prolong the pause: after
        // a sign at 10.0, a call at 11.5 is dropped and one at 11.7 succeeds.
        if (picture == "" || !hero || !hero.isPlaying || Stage.Current.Clock.Now < lastShown + MinPause)
            return;
        lastShown = Stage.Current.Clock.Now;
        SmartPool.Instance.Spawn(CharmSign.Path, (hero.posShowLostHp ?? hero.Object).WorldPosition).Get<CharmSign>()!.Show(picture);
    }
}

/// <summary>The icon of a charm: pops up, rises and fades out.</summary>
public sealed class CharmSign : Component
{
    public const string Path = "Effect/CharmSign";
    const float ShownSeconds = 0.9f, RiseHeight = 0.7f, Size = 0.62f, PopSeconds = 0.14f, FadeSeconds = 0.25f;

    Prop look = null!;
    float age, from;

    protected override void OnCreate() => look = Object.Add<Prop>(p => { p.Order = DrawLayers.Numbers - 1; p.IsCentred = true; });

    public void Show(string picture)
    {
        look.Drawing = picture;
        age = 0;
        from = Object.Y + 0.35f;
        Place();
        Effects.Show("charm", default, on: Object);
    }

    protected override void OnUpdate()
    {
        if ((age += Time.Delta) >= ShownSeconds) SmartPool.Instance.Despawn(Object);
        else Place();
    }

    void Place()
    {
        Object.Y = from + RiseHeight * Ease.OutQuad.At(age / ShownSeconds);
        Object.Scale = new(Size * Ease.OutBack.At(MathF.Min(1, age / PopSeconds)));
        // Stays at 1 until age 0.65, then falls; at 0.8 it is 0.4.
        look.Alpha = Math.Clamp((ShownSeconds - age) / FadeSeconds, 0, 1);
    }
}
