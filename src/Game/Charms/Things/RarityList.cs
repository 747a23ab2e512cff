/*
 * Turns a flat list of items, sorted by rarity, into rows for a recycling list. Show stores the
 * items and Arrange splits them into lines: a heading for each rarity, then rows of as many cells
 * as fit the width. The recycling list asks for the kind and size of a line and calls Fill to put
 * the current data into a row, which may have shown another line before. Build has to run before
 * Show, Choose and ScrollTo, because they use the list it creates.
 */
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Charms;

/// <summary>Scrolling list of items, grouped by rarity. Only visible rows are created.</summary>
public sealed class RarityList : Widget
{
    const float CellSize = 76, Step = 88, Heading = 46, BarWidth = 24;

    /// <summary>A row of the list: a heading if <paramref name="Count"/> is 0, otherwise the items from <paramref name="First"/> on.</summary>
    readonly record struct Line(int Grade, int First, int Count);

    readonly List<Line> lines = [];
    IReadOnlyList<ItemDisplay> things = [];
    RecycledList list = null!;
    /// <summary>
    /// Index into things, not a row or column; -1 means none. Show leaves it unchanged.
    /// </summary>
    int chosen = -1;

    public RarityList() => Pivot = default;

    public event Action<int>? Picked;

    /// <summary>
    /// The last cell needs no gap after it, so one gap of 12 is added to the room before dividing.
    /// At a width of 500 that is 488 / 88, so 5 columns; a sixth would need 516 of the 476
    /// available.
    /// </summary>
    int Columns => Math.Max(1, (int)((Width - BarWidth + Step - CellSize) / Step));

    /// <summary>
    /// Spreads the columns over the leftover width, in whole units: 488 / 5 gives 97 instead of 88
    /// at a width of 500.
    /// </summary>
    float ColumnStep => MathF.Floor((Width - BarWidth + Step - CellSize) / Columns);

    public void Build()
    {
        var room = Frame;
        list = this.Put<RecycledList>("lines", new(0, 0, room.Width - BarWidth, room.Height),
            l =>
            {
                l.VisibleMargin = 6;
                l.Anchors = Edges.All;
                l.RowStep = Step;
            });
        this.Put<ScrollBar>("bar", new(room.Width - 14, 0, 14, room.Height), b =>
        {
            b.View = list;
            b.Anchors = Edges.Right | Edges.FullHeight;
        });
        list.KindOf = line => lines[line].Count == 0 ? 0 : 1;
        list.SizeOf = line => lines[line].Count == 0 ? Heading : Step;
        list.CreateRow = kind => kind == 0
            ? new SceneObject("heading").Add<RarityHeading>(h => h.Pivot = default).Object
            : new SceneObject("row").Add<Group>(g => g.Pivot = default).Object;
        list.Fill = Fill;
        list.Count = 0;
    }

    /// <summary>
    /// The handler is attached once per cell and looks up the item at the time of the click, so a
    /// reused cell reports the item it shows now.
    /// </summary>
    void AddCell(SceneObject row) => row.Put<InventoryCell>("thing", new(0, 0, CellSize, CellSize), cell => cell.Clicked += () => Picked?.Invoke(places[cell]));

    readonly Dictionary<InventoryCell, int> places = [];

    void Fill(SceneObject row, int index)
    {
        var line = lines[index];
        if (line.Count == 0)
        {
            var heading = row.Get<RarityHeading>()!;
            // Set before Show, which lays out the texts from the heading's height.
            heading.Size = new(list.Width, Heading);
            heading.Show(line.Grade, things.Count(t => t.Look.Rarity == line.Grade));
            return;
        }
        row.Get<Group>()!.Size = new(list.Width, CellSize);
        while (row.Children.Count < line.Count) AddCell(row);
        // Goes through all cells of the row, not just those needed, so that cells left from a
        // fuller line get hidden.
        for (int i = 0; i < row.Children.Count; i++)
        {
            var cell = row.Children[i].Get<InventoryCell>()!;
            row.Children[i].Show(i < line.Count);
            if (i >= line.Count) continue;
            cell.Frame = new(i * ColumnStep, 0, CellSize, CellSize);
            places[cell] = line.First + i;
            cell.Show(things[line.First + i]);
            cell.IsChosen = line.First + i == chosen;
        }
    }

    /// <param name="all">Items, sorted by rarity.</param>
    public void Show(IReadOnlyList<ItemDisplay> all)
    {
        // Only a list that was empty jumps to the start; replacing items doesn't send the player
        // back to the top.
        bool isFirst = things.Count == 0;
        things = all;
        Arrange();
        if (isFirst) list.ScrollToStart();
    }

    void Arrange()
    {
        lines.Clear();
        for (int i = 0; i < things.Count;)
        {
            int grade = things[i].Look.Rarity, end = i;
            while (end < things.Count && things[end].Look.Rarity == grade) end++;
            lines.Add(new(grade, i, 0));
            // With 5 columns, 7 items of one rarity starting at index 0 give the rows (First 0,
            // Count 5) and (First 5, Count 2).
            for (; i < end; i += Columns) lines.Add(new(grade, i, Math.Min(Columns, end - i)));
            // The row loop steps past the end of the group, to 10 for those 7 items, so the next
            // group would lose its first items without this.
            i = end;
        }
        list.Count = lines.Count;
    }

    public void Choose(int index)
    {
        chosen = index;
        list.Refresh();
    }

    /// <summary>Scrolls to the heading of a rarity.</summary>
    public void ScrollTo(int grade) => list.ScrollTo(Math.Max(0, lines.FindIndex(l => l.Grade == grade)), glide: true);

    protected override void OnResized()
    {
        // The number of columns depends on the width, so the lines are split anew. The list is
        // still null if a resize comes before Build.
        if (list != null && things.Count > 0) Arrange();
    }
}

/// <summary>Heading of a rarity, with the number of its items.</summary>
sealed class RarityHeading : Widget
{
    TextBlock? name, count;
    Sprite? line;
    int grade;

    public void Show(int grade, int many)
    {
        this.grade = grade;
        var setter = Stage.Service<Typesetter>();
        name = setter.Set(UtilityGame.GetLocalizeRarity((RarityType)grade), new(24, Face.Display, CharmUi.NameColourOf(grade), Align: Align.Left), new(0, Height - 8));
        count = setter.Set(many.ToString(), new(18, Colour: Pigment.Umber, Align: Align.Right), new(60, Height - 8));
        // Its colour depends on the rarity and its length on the name, so the next Paint makes it
        // again.
        line = null;
    }

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        if (name == null) return;
        float left = MathF.Ceiling(name.Size.X) + 16;
        // Ends 48 before the right edge, which leaves room for the number, whose right end is 16
        // before it.
        line ??= Paper.Swash(MathF.Round(Width - left - 48), 6, grade == 0 ? "#c9bca4" : Paper.Rarities[grade].Frame, hasContour: false);
        name.Draw(painter, transform, Tint);
        painter.Draw(line, Matrix3x2.CreateTranslation(left, Height / 2 - 6) * transform, Tint.Fade(0.7f));
        count!.Draw(painter, Matrix3x2.CreateTranslation(Width - 76, 0) * transform, Tint);
    }
}
