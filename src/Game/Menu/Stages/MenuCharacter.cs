using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>A character in a picture of the menu, with the figures that belong to it, such as a rider and his horse.</summary>
public sealed class MenuCharacter : Widget
{
    /// <summary>The enemies that the pictures of each map show: the final boss and the boss in its middle with their sizes, and two ordinary enemies.</summary>
    public static readonly (string Blunder, float Size, string Botch, float BotchSize, string[] Small)[] Lands =
    [
        ("general-backwards-horse", 0.3f, "half-a-mayor", 0.38f, ["five-leg-goat", "half-farmer"]),
        ("the-flat-queen", 0.27f, "jam-jar-of-wasps", 0.33f, ["flat-beetle", "crumb-porter"]),
        ("the-full-inn", 0.27f, "lost-mitten", 0.36f, ["outline-soldier", "off-key-snowman"]),
        ("the-committee", 0.26f, "monday-wash", 0.34f, ["umbrella-aunt", "folded-soldier"]),
        ("final-notice", 0.27f, "filing-cabinet", 0.42f, ["junior-stamp", "burnt-out-clerk"]),
        ("eight-excuses", 0.33f, "thirsty-sponge", 0.42f, ["tongue-tied-toad", "drip"]),
    ];

    readonly List<Figure> attachedFigures = [];
    Shadow shadow = null!;

    public MenuCharacter() => Pivot = default;

    public Figure Figure { get; private set; } = null!;

    void Build()
    {
        shadow = Object.Add<Shadow>();
        Figure = new SceneObject("figure", Object).Add<Figure>();
    }

    /// <summary>Shows a figure. The size is relative to that in a match. It looks to the right unless it is turned.</summary>
    public void Show(string name, float size, bool turned = false, bool hasAllParts = false)
    {
        if (Figure == null) Build();
        foreach (var guest in attachedFigures) guest.Object.Destroy();
        attachedFigures.Clear();
        Figure!.Name = name;
        Figure.Size = size;
        Figure.HasAllParts = hasAllParts;
        Object.IsFlipped = turned;
        if (Figure.Kind is not { } kind) return;
        shadow.Width = MathF.Min(kind.Canvas.X * kind.Scale * 0.5f, 260) * size;
        foreach (var (other, clip) in CompositeFigures.From(name))
        {
            var guest = new SceneObject(other, Object).Add<Figure>(f =>
            {
                f.Name = other;
                f.Size = size;
                f.HasAllParts = hasAllParts;
            });
            guest.AttachTo(Figure);
            guest.Play(0, clip);
            attachedFigures.Add(guest);
        }
    }

    /// <summary>Whether it is drawn complete, as an enemy is after its defeat.</summary>
    public bool HasAllParts
    {
        get => Figure.HasAllParts;
        set
        {
            foreach (var figure in attachedFigures.Append(Figure)) figure.HasAllParts = value;
        }
    }

    /// <summary>Whether it is drawn as a sketch, for something that is locked.</summary>
    public bool IsSketch { set => Paint(value ? 0 : 1); }

    /// <summary>Sets how far it is painted: 0 is a sketch, 1 has all colours.</summary>
    public void Paint(float share)
    {
        foreach (var figure in attachedFigures.Append(Figure))
        {
            figure.Fill = "#ecdab6";
            figure.Rim = "#b08a70";
            figure.FillAmount = 0.8f * (1 - share);
        }
        shadow.Enabled = share > 0;
    }
}
