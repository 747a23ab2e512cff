using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>Shows the icon of a charm above its wearer when it takes effect, with a pause of at least 1.6 seconds.</summary>
public sealed class CharmVoice(PlayerController hero, string picture)
{
    const double Silence = 1.6;

    double spoke = double.MinValue;

    public void Speak()
    {
        if (picture == "" || !hero || !hero.isPlaying || Stage.Current.Clock.Now < spoke + Silence) return;
        spoke = Stage.Current.Clock.Now;
        SmartPool.Instance.Spawn(CharmSign.Path, (hero.posShowLostHp ?? hero.Object).WorldPosition).Get<CharmSign>()!.Show(picture);
    }
}

/// <summary>The icon of a charm: pops up, rises and fades out.</summary>
public sealed class CharmSign : Component
{
    public const string Path = "Effect/CharmSign";
    const float Lasts = 0.9f, Rises = 0.7f, Size = 0.62f, Pops = 0.14f, Fades = 0.25f;

    Prop look = null!;
    float age, from;

    protected override void OnCreate() => look = Object.Add<Prop>(p => (p.Order, p.IsCentred) = (Bands.Numbers - 1, true));

    public void Show(string picture)
    {
        (look.Drawing, age, from) = (picture, 0, Object.Y + 0.35f);
        Place();
        Effects.Show("charm", default, on: Object);
    }

    protected override void OnUpdate()
    {
        if ((age += Time.Delta) >= Lasts) SmartPool.Instance.Despawn(Object);
        else Place();
    }

    void Place()
    {
        Object.Y = from + Rises * Ease.OutQuad.At(age / Lasts);
        Object.Scale = new(Size * Ease.OutBack.At(MathF.Min(1, age / Pops)));
        look.Alpha = Math.Clamp((Lasts - age) / Fades, 0, 1);
    }
}
