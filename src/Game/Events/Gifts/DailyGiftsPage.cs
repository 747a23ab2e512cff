/*
 * Lays out the daily gift page and draws its calendar. Build makes the fixed parts once and leaves
 * the calendar empty; Day then adds cells as they are asked for, and the caller fills them through
 * DailyGiftCell.Show. A click travels from the cell through Picked as the day's index, and nothing
 * here claims a gift or changes a state. Each cell keeps its painted parts until its look changes,
 * and Paint makes the missing ones again. Build has to run before Day or ShowSpecial, as both use
 * the objects it creates.
 */
using System.Numerics;
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>Page of the daily gifts: a calendar, and the next special gift beside it.</summary>
public sealed class DailyGiftsPage : EventPage
{
    const float Left = 28, PictureWidth = 304, Cell = 108, CellHeight = 96, Gap = 8, Top = 64;
    const int Columns = 6;

    /// <summary>
    /// A cell's position in this list is its day index, which Picked reports too, so cells may only
    /// be appended.
    /// </summary>
    readonly List<DailyGiftCell> days = [];
    Group calendar = null!;
    ScrollView view = null!;
    EventPicture window = null!;
    Picture gift = null!;
    Label name = null!, about = null!;
    Title sign = null!;
    HeroPreview hero = null!;

    /// <summary>The day whose gift can be claimed now; null if there is none.</summary>
    public DailyGiftCell? Today => days.Find(static day => day.IsReady);

    /// <summary>Raised with the index of the day that was clicked.</summary>
    public event Action<int>? Picked;

    protected internal override void Build()
    {
        window = this.Put<EventPicture>("window", new(Left, Left, PictureWidth, Height - 2 * Left));
        window.ShowLand("title", 30, scale: 0.66f, groundHeight: 190);
        var board = this.Put<Picture>("board", new(Left + 22, Height - 216, PictureWidth - 44, 160), p =>
        {
            p.Sprite = Paper.Plate(PictureWidth - 44, 160, Pigment.Paper, radius: 12, shade: 5, weight: 4);
            p.Fit = PictureFit.Native;
        });
        name = board.Put<Label>("name", new(14, 26, PictureWidth - 72, 36), l => l.Style = Name(24, Align.Centre));
        about = board.Put<Label>("about", new(14, 64, PictureWidth - 72, 84), l => l.Style = Paragraph(17, Align.Top) with { Wrap = true });
        var splash = this.Put<Picture>("splash", new(Left + PictureWidth / 2 - 150, 106, 300, 300), p =>
        {
            p.Sprite = Paper.Splash(80, reach: 106, fingers: 19, Pigment.Gold, seed: 6);
            p.Fit = PictureFit.Native;
            p.Tint = Colour.White.Fade(0.9f);
        });
        gift = this.Put<Picture>("gift", new(Left + PictureWidth / 2 - 76, 180, 152, 152));
        gift.Breathe(0.05f, 2.4f);
        // Takes the same place as the gift picture; ShowSpecial makes just one of the two visible.
        hero = this.Put<HeroPreview>("hero", new(Left + PictureWidth / 2 - 110, 110, 220, 250), h => h.Splash = Colour.Clear);
        sign = this.Put<Title>("sign", new(Left + PictureWidth / 2 - 110, Height - 238, 220, 44), t =>
        {
            t.MinWidth = 220;
            t.TextSize = 22;
        });
        // Left edge of the calendar column: 28 + 304 + 24 = 356. The view starts 4 before it and
        // Day insets the cells by 4, so the first column lines up with the text above.
        float x = Left + PictureWidth + 24;
        PutText(new(x, 24, Width - x - Left, 30), "starter_gift_about");
        view = this.Put<ScrollView>("view", new(x - 4, Top, Width - x - Left + 12, Height - Top - Left + 4), v =>
        {
            // Has to equal the row distance used in Day, or snapping would stop between rows.
            v.RowStep = CellHeight + Gap;
            v.Snap = ScrollSnap.Rows;
            v.VisibleMargin = 6;
        });
        // Starts with no height; Day extends it with the rows.
        calendar = view.Put<Group>("days", new(0, 0, view.Width, 0), g => g.Pivot = default);
    }

    /// <summary>
    /// Returns the cell of a day, first creating any that are missing up to it. The index counts
    /// from 0 and must not be negative.
    /// </summary>
    public DailyGiftCell Day(int index)
    {
        while (days.Count <= index)
        {
            // A fresh local for each pass, so the click handler keeps its own day. Using
            // days.Count inside the handler would report the count at the time of the click.
            int number = days.Count;
            // Fills row by row. Day 7 gets column 7 % 6 = 1 and row 7 / 6 = 1, hence x = 4 + 116 =
            // 120 and y = 4 + 104 = 108.
            var cell = calendar.Put<DailyGiftCell>("day" + number, new(4 + number % Columns * (Cell + Gap), 4 + number / Columns * (CellHeight + Gap), Cell, CellHeight));
            cell.Clicked += () => Picked?.Invoke(number);
            days.Add(cell);
            calendar.Height = (number / Columns + 1) * (CellHeight + Gap);
        }
        return days[index];
    }

    /// <summary>Shows the next special gift. A costume is worn by its hero.</summary>
    public void ShowSpecial(string title, Reward reward, string words, int wearer = -1, int costume = -1)
    {
        sign.Text = title;
        name.Text = Numerals.Of(reward.Name, reward.Amount);
        about.Text = words;
        // Hero 0 is valid, so only a negative wearer selects the plain picture; the costume is
        // then ignored.
        gift.Object.Show(wearer < 0);
        hero.Object.Show(wearer >= 0);
        if (wearer >= 0) hero.Show(wearer, costume);
        else gift.Name = reward.Picture;
    }

    protected internal override void PlayEntrance()
    {
        // The value grows with the index, from 0 for the first cell to 0.12 for the eleventh.
        // Cells must already exist to take part.
        for (int i = 0; i < days.Count; i++) days[i].HopIn(0.012f * i);
    }
}

/// <summary>A day of the calendar. Special days have a golden header; claimed ones are torn off.</summary>
public sealed class DailyGiftCell : Pressable
{
    Reward? gift;
    GoalState state;
    bool isSpecial;
    string day = "", times = "";
    /// <summary>
    /// Made by Paint when first needed and dropped by OnLookChanged. They depend on the fields
    /// above, so changing those without dropping these would leave the old look on screen.
    /// </summary>
    Sprite? paper, seal, tag;
    PrizePicture? picture;
    TextBlock? head, amount, more;

    /// <param name="multiplier">Premium multiplier: "x2"; empty for none.</param>
    public void Show(string name, Reward reward, bool isSpecialDay, GoalState now, string multiplier = "")
    {
        day = name;
        gift = reward;
        isSpecial = isSpecialDay;
        state = now;
        times = multiplier;
        Hint = reward.Name;
        OnLookChanged();
    }

    public bool IsReady => state == GoalState.Ready;
    /// <summary>
    /// Only claimed days are shut out here. A day that isn't ready can still raise Picked, so the
    /// receiver has to check the state.
    /// </summary>
    protected override bool IsInteractive => state != GoalState.Claimed && base.IsInteractive;

    protected override void OnLookChanged()
    {
        paper = null;
        picture = null;
        seal = null;
        tag = null;
        head = null;
        amount = null;
        more = null;
    }

    Sprite PaintPaper()
    {
        // captured, because the sprite is rendered later and the state may have changed by then
        var w = Width;
        var h = Height;
        var now = state;
        // Special wins over ready: a special day that is ready keeps its gold header and is told
        // apart by the backing and the lighter sheet.
        var colour = isSpecial ? Pigment.Gold : now == GoalState.Ready ? Pigment.Vermilion : Pigment.Umber;
        // The key names what the drawing depends on: size, header colour and state. Anything new
        // that alters the drawing belongs in it too.
        return Stage.Service<Art>().Paint($"events/leaf {Width} {Height} {colour} {now}", Size, canvas =>
        {
            // The torn edge zigzags between 62% and 80% of the height, about 60 to 77 for a cell
            // 96 high.
            var sheet = now == GoalState.Claimed
                ? Brush.Shape($"0,0! {w},0! {w},{h * .62f}! {w * .86f},{h * .74f}! {w * .7f},{h * .66f}! {w * .5f},{h * .8f}! {w * .3f},{h * .7f}! {w * .14f},{h * .78f}! 0,{h * .68f}!")
                : Brush.Sheet(0, 0, w, h, radius: 7, bend: 0.8f, seed: 4);
            var cut = new Cutout("leaf", weight: 3.4f);
            // Reaches 7 beyond the sheet on each side, which the margin of 16 has to hold.
            if (now == GoalState.Ready) cut.Under(Pigment.Gold, Brush.Sheet(-7, -7, w + 14, h + 14, radius: 13, bend: 0.6f));
            cut.Fill(now switch { GoalState.Ready => "#fff0b4", GoalState.Claimed => "#dccba6", _ => Pigment.White }, sheet, shade: 4)
                .FillOnly(now == GoalState.Claimed ? Colour.Mix(colour, "#dccba6", 0.55f) : colour,
                    Brush.Inside(Brush.Sheet(0, 0, w, 25, radius: 4, bend: 0), sheet));
            foreach (float x in new[] { w * 0.2f, w * 0.8f }) cut.Fill(Pigment.Steel, Brush.Sheet(x - 3, -7, 6, 14, radius: 3, bend: 0), shade: 1, inner: 0.5f);
            cut.Draw(canvas);
        }, margin: 16);
    }

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        if (gift == null) return;
        bool taken = state == GoalState.Claimed;
        // Moves the origin to the cell's corner, so the offsets below are local to the cell.
        var corner = Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform;
        painter.Draw(paper ??= PaintPaper(), corner, Tint);
        head ??= Stage.Service<Typesetter>().Set(day,
            new(15, Face.Display, isSpecial && !taken ? Pigment.Ink : Pigment.White, Align: Align.Centre, ShrinkToFit: true), new(Width - 12, 24));
        head.Draw(painter, Matrix3x2.CreateTranslation(6, 1) * corner, Tint);
        (picture ??= new(Stage, gift.Picture)).Draw(painter, new(Width * 0.36f, 59), 52 + 4 * HighlightAmount, corner, taken ? Tint.Fade(0.35f) : Tint);
        if (!taken && gift.Amount != "")
        {
            amount ??= Stage.Service<Typesetter>()
                .Set(gift.Amount, new(19, Face.Body, Pigment.White, Pigment.Ink, OutlineWidth: 3, Align.Right, ShrinkToFit: true),
                new(58, 28));
            // The box of 58 by 28 ends 6 before the right edge and 4 above the bottom; right
            // alignment keeps amounts of different length flush there.
            amount.Draw(painter, Matrix3x2.CreateTranslation(Width - 64, Height - 32) * corner, Tint);
        }
        // Seal and multiplier share the right side, so a claimed day shows only the seal.
        if (taken) painter.Draw(seal ??= Paper.Stamped(36), Matrix3x2.CreateTranslation(Width - 46, 34) * corner, Tint);
        else if (times != "")
        {
            painter.Draw(tag ??= Paper.Plate(34, 22, Pigment.Vermilion, radius: 8, shade: 3, weight: 2.4f),
                Matrix3x2.CreateTranslation(Width - 38, 30) * corner, Tint);
            more ??= Stage.Service<Typesetter>().Set(times, new(15, Face.Body, Pigment.White, Align: Align.Centre), new(34, 22));
            more.Draw(painter, Matrix3x2.CreateTranslation(Width - 38, 30) * corner, Tint);
        }
    }
}
