using System.Numerics;
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>Shows a hero's name below the feet in duels.</summary>
public sealed class NameTag : VisibleComponent
{
    static readonly TextStyle style = new(20, Face.Display, Pigment.White, Pigment.Ink, OutlineWidth: 3.2f, Align.Centre);

    TextBlock? text;

    public NameTag() => Order = DrawLayers.Effects + 1;

    public override void Draw(Painter painter, in Matrix3x2 transform)
    {
        if (Object.GetInAncestors<PlayerController>() is not { nameChar: not "" } hero) return;
        text ??= Stage.Service<Typesetter>().Set("", style, default);
        text.Set(hero.nameChar);
        var upright = transform.M11 < 0 ? Matrix3x2.CreateScale(-1, 1) * transform : transform;        // keeps the text readable when the hero faces left
        text.Draw(painter, upright, Colour.White);
    }
}
