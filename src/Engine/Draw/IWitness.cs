using System.Numerics;

namespace Krelo.Engine;

/// <summary>Is told all that a <see cref="Painter"/> draws, in place of a screen. Nothing is painted for it: so pictures can be compared quickly, and
/// where there is no graphics card.</summary>
interface IWitness
{
    /// <summary>Whose turn it is to draw.</summary>
    void Turn(Drawn to);

    /// <summary>Stands for a picture or a text; a unit of the drawing is a pixel there.</summary>
    Page PageOf(Sprite sprite);
    Page PageOf(TextBlock text);

    /// <summary>A piece of a page as the screen shows it, corner by corner.</summary>
    void See(Page page, ReadOnlySpan<Vector2> at, ReadOnlySpan<Vector2> uv, Colour tint, float soaked, Colour soakedIn);

    /// <summary>What was drawn so far lies below something that covers the whole screen.</summary>
    void Forget();
}
