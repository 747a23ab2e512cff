using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Charms;

/// <summary>The actions at the bottom of an item card: the main button, the amount of a stack, the progress of fragments, and the choice of a charm to
/// replace.</summary>
public sealed class ItemCardActions : Widget
{
    const float Gap = 12, PriceTagHeight = 14, Row = 52, Cell = 46, Beside = 2 * Cell + 14, Heading = 20;

    readonly InventoryCell[] worn = new InventoryCell[CharmHooks.Hooks];
    readonly string[] losses = new string[CharmHooks.Hooks];
    Group counter = null!, swap = null!, words = null!;
    Picture ground = null!;
    Bar pieces = null!;
    Label count = null!, loss = null!;
    TypeResourcesValue coin;
    Func<int, long>? price;

    public ItemCardActions() => Pivot = default;

    /// <summary>The main action: wear, open or combine; selling if there is no other action.</summary>
    public PriceButton Main { get; private set; } = null!;
    /// <summary>Selects the amount of a stack.</summary>
    public Slider Amount { get; private set; } = null!;
    /// <summary>Hook whose charm would be replaced.</summary>
    public int SwapHook { get; private set; }
    public event Action<int>? SwapChosen;

    public void Build()
    {
        Main = this.Put<PriceButton>("main", new(0, Height - Row, Width, Row));

        counter = this.Put<Group>("counter", new(0, 0, Width, 40), g => g.Pivot = default);
        Amount = counter.Put<Slider>("amount", new(0, 4, Width - 84, 32), s => s.Changed += _ => Count());
        count = counter.Put<Label>("count", new(Width - 78, 4, 78, 32), l => l.Style = new(20, Align: Align.Right, ShrinkToFit: true));

        pieces = this.Put<Bar>("pieces", new(0, 0, Width, 32), b => { b.Colour = Pigment.Gold; b.TextSize = 19; });

        swap = this.Put<Group>("swap", new(0, 0, Width, 0), g => g.Pivot = default);
        ground = swap.Put<Picture>("ground", default);
        for (int i = 0; i < worn.Length; i++)
        {
            int hook = i;
            worn[i] = swap.Put<InventoryCell>("worn" + i, new(i * (Cell + 6), 0, Cell, Cell), c => c.Clicked += () => ChooseSwap(hook));
        }
        words = swap.Put<Group>("words", new(Beside, 0, Width - Beside, 0), g => g.Pivot = default);
        words.Put<Label>("title", new(0, 0, Width - Beside, Heading), l => l.Style = new(15, Colour: Pigment.Umber, ShrinkToFit: true))
            .SetTextKey("you_would_lose");
        loss = words.Put<Label>("loss", new(0, Heading, Width - Beside + 4, 0), l =>
        {
            l.Pivot = default;
            l.Style = new(14, Colour: Pigment.UnaffordableText, Align: Align.TopLeft, Wrap: true);
        });
    }

    /// <summary>Height of the visible actions.</summary>
    public float ActionsHeight { get; private set; }

    /// <summary>The selected amount of the stack.</summary>
    public int SelectedAmount => (int)Amount.Value;
    public event Action<int>? CountChanged;

    /// <param name="main">Text of the main button.</param>
    /// <param name="whyNot">Why the action isn't available; null if it is.</param>
    public void Show(string main, string? whyNot = null, int stack = 1)
    {
        Main.Colour = Pigment.Malachite;
        Main.Caption = "";
        Main.SetMoneyPrice("");
        Main.Text = main;
        SetUp(whyNot, stack, bring: null);
    }

    /// <summary>Shows the main button with the progress of collecting fragments.</summary>
    public void ShowPieces(string main, int has, int needs, string? whyNot)
    {
        Show(main, whyNot);
        pieces.Object.Show();
        pieces.Value = (float)has / needs;
        pieces.Text = $"{has}/{needs}";
        Arrange();
    }

    /// <summary>Shows a sale, whose price depends on the selected amount.</summary>
    /// <param name="bring">Returns the price of an amount.</param>
    /// <param name="least">Smallest amount that can be sold.</param>
    public void ShowSale(TypeResourcesValue coin, Func<int, long> bring, int stack = 1, int least = 1)
    {
        Main.Colour = Pigment.Indigo;
        Main.Caption = Localize.GetLocalizedString("sell");
        this.coin = coin;
        SetUp(whyNot: null, stack, bring, least);
    }

    void SetUp(string? whyNot, int stack, Func<int, long>? bring, int least = 1)
    {
        price = bring;
        (Main.IsDisabled, Main.DisabledReason) = (whyNot != null, whyNot);
        counter.Object.Show(stack > least);
        Amount.Minimum = least;
        Amount.Maximum = stack;
        Amount.Step = 1;
        Amount.Value = least;
        swap.Object.Hide();
        pieces.Object.Hide();
        Count();
        Arrange();
    }

    void Count()
    {
        count.Text = $"{SelectedAmount}/{(int)Amount.Maximum}";
        if (price != null) Main.SetPrice(coin, price(SelectedAmount));
        CountChanged?.Invoke(SelectedAmount);
    }

    /// <summary>Lets the player choose which of the two worn charms is replaced, and shows the effects that would be lost.</summary>
    public void ShowSwap(ItemDetails first, ItemDetails second)
    {
        (losses[0], losses[1]) = (first.Effects, second.Effects);
        worn[0].Show(first.ItemDisplay with { Worn = Worn.No });
        worn[1].Show(second.ItemDisplay with { Worn = Worn.No });
        swap.Object.Show();
        FitSwap();
        ChooseSwap(SwapHook);
        Arrange();
    }

    /// <summary>Sets the height for the longer of the two texts, so that the layout stays the same for both choices.</summary>
    void FitSwap()
    {
        float text = 0;
        foreach (var each in losses)
        {
            loss.Text = each;
            text = MathF.Max(text, Heading + loss.FitHeight());
        }
        loss.Height = text - Heading;
        float high = MathF.Ceiling(MathF.Max(text, Cell + 6) / 8) * 8;
        swap.Frame = swap.Frame with { Height = high };
        words.Frame = words.Frame with { Y = (high - text) / 2 };
        foreach (var cell in worn) cell.Frame = cell.Frame with { Y = (high - Cell) / 2 };
        ground.Sprite = Paper.Patch(Width + 16, high + 8, "#f3e4c3");
        ground.Frame = new(-8, -4, Width + 16, high + 8);
    }

    public void ChooseSwap(int hook)
    {
        SwapHook = hook;
        for (int i = 0; i < worn.Length; i++) worn[i].IsChosen = i == hook;
        loss.Text = losses[hook];
        SwapChosen?.Invoke(hook);
    }

    /// <summary>Stacks the visible actions upwards from the main button.</summary>
    void Arrange()
    {
        float y = Height - Row - (price != null ? PriceTagHeight : 0);            // leave room for the price tag above the button
        if (counter.Object.IsShown) counter.Frame = counter.Frame with { Y = y -= 40 + Gap };
        if (pieces.Object.IsShown) pieces.Frame = pieces.Frame with { Y = y -= 32 + Gap };
        if (swap.Object.IsShown) swap.Frame = swap.Frame with { Y = y -= swap.Height + Gap };
        ActionsHeight = Height - y;
    }
}
