using Krelo.Ui;

namespace Krelo.Charms;

/// <summary>Whether a charm is worn, and by the selected hero or another one.</summary>
public enum Worn { No, Here, ByAnother }

/// <summary>Display data of an item in a cell.</summary>
public sealed record ItemDisplay(Reward Look)
{
    /// <summary>"+3", or the word for the highest level; empty at level 0.</summary>
    public string Level { get; init; } = "";
    public Worn Worn { get; init; }
    /// <summary>The item can be used now: a recipe with all materials, or enough fragments.</summary>
    public bool IsReady { get; init; }
    /// <summary>Added since the inventory was last opened.</summary>
    public bool IsNew { get; init; }
    /// <summary>Why the item can't be selected here; null if it can.</summary>
    public string? WhyNot { get; init; }
}

/// <summary>Display data of an item on a card.</summary>
/// <param name="Kind">Type and rarity: "Fine charm", "Material".</param>
/// <param name="Line">Flavour text.</param>
/// <param name="Effects">Effects, one a line.</param>
public sealed record ItemDetails(ItemDisplay ItemDisplay, string Kind, string Line, string Effects = "")
{
    /// <summary>Requirement for wearing the charm, or a hint.</summary>
    public string Notice { get; init; } = "";
    /// <summary>The requirement in <see cref="Notice"/> is met, so it isn't shown as a warning.</summary>
    public bool IsMet { get; init; }
    /// <summary>Number of items in the stack.</summary>
    public int Count { get; init; } = 1;
}
