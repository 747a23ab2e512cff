using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.MatchUi;

/// <summary>Shows an icon for each harmful status effect of the hero.</summary>
public sealed class StatusEffectIcons : Component
{
    StatusEffectIcon[] icons = [];
    Grid row = null!;

    /// <summary>Adds the icons to a row, behind those that it has already.</summary>
    public void Build(Grid row)
    {
        this.row = row;
        icons = [.. Enum.GetValues<StatusEffect>().Select(ill => row.Put<StatusEffectIcon>("ill", new(0, 0, 36, 36), s =>
        {
            s.StatusEffect = ill;
            s.Object.Hide();
        }))];
    }

    protected override void OnUpdate()
    {
        if (Battle.Instance.GetPlayer()?.statusEffects is not { } ills) return;
        bool changed = false;
        foreach (var sign in icons) changed |= sign.UpdateTime(ills.Of(sign.StatusEffect));
        if (changed) row.Arrange();
    }
}

/// <summary>The icon of a status effect. A red ring and a number of seconds show the time that is left.</summary>
public sealed class StatusEffectIcon : Widget
{
    const float IconSize = 24;
    const int MaxShownSeconds = 30;

    static readonly Colour ground = Pigment.Madder.Shade();

    readonly TextBlock?[] numbers = new TextBlock?[MaxShownSeconds];
    CooldownDial? clock;
    Sprite? sign, icon;
    float left, time;

    public StatusEffect StatusEffect { get; set; }

    /// <summary>Updates the time that is left. Returns true if the effect has just begun or ended.</summary>
    public bool UpdateTime((float Left, float Time) now)
    {
        (left, time) = now;
        if (left > 0 == Object.IsShown) return false;
        Object.Show(left > 0);
        if (left > 0) Tween.Punch(Object, 0.3f, 0.2f);
        return true;
    }

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        var corner = Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform;
        painter.Draw(sign ??= Paper.Round(Width, ground), corner, Tint);
        (clock ??= new(Width - 2, Pigment.Vermilion.Lighten())).DrawRing(painter, Matrix3x2.CreateTranslation(Area.Centre) * transform, left / time, Tint);
        icon ??= StatusEffectArt.Of(StatusEffect);
        painter.DrawInto(icon, HudArt.FitInSquare(icon, Area.Centre - Vector2.UnitY, IconSize), transform, Tint);
        int seconds = (int)MathF.Ceiling(left);
        if (time < 1 || seconds >= MaxShownSeconds) return;      // no number for an effect that lasts as long as he stands in it
        (numbers[seconds] ??= Stage.Service<Typesetter>().Set(seconds.ToString(), MenuText.Tag(14, Align.BottomRight),
            new(Width + 4, Height + 5))).Draw(painter, corner, Tint);
    }
}
