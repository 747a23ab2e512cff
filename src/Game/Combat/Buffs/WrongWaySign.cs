/*
 * Animates a child object by its scale alone: it grows to full size after being enabled, while a
 * cosine drives its width and mirrors it when negative.
 */
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>Sign above the head of a confused hero: two arrows that keep swapping places.</summary>
public sealed class WrongWaySign : Component
{
    const float Size = 0.95f, PopSeconds = 0.18f, TurnSpeed = 5;

    SceneObject look = null!;
    float age;

    protected override void OnCreate() =>
        look = new SceneObject("look", Object).Add<Prop>(p =>
        {
            p.Drawing = "props/wrong-way";
            p.Order = DrawLayers.Effects + 1;
            p.IsCentred = true;
        }).Object;

    protected override void OnEnable() => age = 0;

    protected override void OnUpdate()
    {
        age += Time.Delta;
        float size = Size * MathF.Min(1, age / PopSeconds), turn = MathF.Cos(age * TurnSpeed);
        // Keeps the width from shrinking to nothing at the turn: 0.1 is drawn as 0.25, and -0.1 as
        // -0.25.
        look.Scale = new(size * (turn < 0 ? MathF.Min(turn, -0.25f) : MathF.Max(turn, 0.25f)), size);
    }
}
