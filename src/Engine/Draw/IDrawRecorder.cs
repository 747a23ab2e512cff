using System.Numerics;

namespace Krelo.Engine;

/// <summary>Records what a <see cref="Painter"/> draws. Nothing is rendered, so that tests can compare frames quickly and without a graphics card.</summary>
interface IDrawRecorder
{
    /// <summary>Called before a component draws.</summary>
    void BeginComponent(VisibleComponent to);

    /// <summary>The page that stands for a sprite or text; a drawing unit is one pixel on it.</summary>
    Page PageOf(Sprite sprite);
    Page PageOf(TextBlock text);

    /// <summary>Called for each polygon, with its corners in screen units and in texture coordinates.</summary>
    void Record(Page page, ReadOnlySpan<Vector2> at, ReadOnlySpan<Vector2> uv, Colour tint, float fillAmount, Colour fill);

    /// <summary>Discards what was drawn so far, because something will cover the whole screen.</summary>
    void Forget();
}
