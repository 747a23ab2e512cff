/*
 * Shows the days of the sale event as sheets on a rope, with a board below for the reward of the
 * selected day. Build has to run first, then SetDays, because ShowDay and Choose look up a sheet
 * by its index. A click on a sheet only raises Picked, so it is up to the subscriber to call
 * Choose, which fills the board. Each sheet paints itself from pictures that it caches until its
 * look changes, while swing and drips are computed from the clock.
 */
using System.Numerics;
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>State of a day in the sale event.</summary>
public enum SaleDayState
{
    Later,
    /// <summary>A purchase today would complete it.</summary>
    Today,
    Ready,
    Claimed,
    /// <summary>The event ends before the player can reach it.</summary>
    TooLate,
}

/// <summary>Page of the sale event: a sheet on a washing line for each day with a purchase, and the reward of the selected one below.</summary>
public sealed class SaleDaysPage : EventPage
{
    const float LineTop = 92, SheetWidth = 128, Gap = 13, BoardTop = 344;

    readonly List<SaleDaySheet> sheets = [];
    Picture progress = null!, arrow = null!;
    Label day = null!, note = null!;
    RewardRow gifts = null!;
    Picture seal = null!;
    SceneObject goat = null!;

    public Button Claim { get; private set; } = null!;
    public Button Shop { get; private set; } = null!;

    /// <summary>Raised with the index of the day that was clicked.</summary>
    public event Action<int>? Picked;

    protected internal override void Build()
    {
        PutText(new(28, 26, Width - 56, 28), "spend_to_receive_prize", align: Align.Centre);
        PutRope("rope", Pigment.Umber);
        // Same shape as the plain rope and placed over it; SetDays fills it as far as the last
        // completed day.
        progress = PutRope("wet", Pigment.Vermilion);
        // Has the colour of the board and overlaps it: the arrow reaches from 330 to 354 and the
        // board starts at 344, so a tip of 14 sticks out.
        arrow = this.Put<Picture>("arrow", new(0, BoardTop - 14, 40, 24), p =>
        {
            p.Sprite = Art("arrow", 40, 24, new Cutout("arrow", weight: 0).FillOnly("#ecd6a8", "0,24! 20,0! 40,24!"));
            p.Fit = PictureFit.Native;
            p.Pivot = default;
        });
        this.Put<Picture>("board", new(28, BoardTop, Width - 56, 224), p =>
        {
            p.Sprite = Paper.Patch(Width - 56, 224, "#ecd6a8", radius: 18);
            p.Fit = PictureFit.Native;
        });
        day = this.Put<Label>("day", new(56, BoardTop + 34, 200, 44), l => l.Style = Name(34, colour: Pigment.Vermilion.Shade()));
        note = this.Put<Label>("note", new(56, BoardTop + 84, 210, 108), l => l.Style = Paragraph(18, Align.TopLeft) with { Wrap = true });
        gifts = this.Put<RewardRow>("gifts", new(286, BoardTop + 32, 510, 160), r =>
        {
            r.CellSize = 112;
            r.HasNames = true;
            r.Gap = 28;
        });
        Claim = this.Put<Button>("claim", new(816, BoardTop + 80, 200, 64), b => b.Colour = Pigment.Gold).SetTextKey("claim");
        // Same place as Claim, and the seal is centred there too (816 + 100 = 916). Choose shows
        // at most one of the three.
        Shop = this.Put<Button>("shop", new(816, BoardTop + 80, 200, 64), b =>
        {
            b.Colour = Pigment.Vermilion;
            b.Icon = "shop";
        }).SetTextKey("to_the_shop");
        seal = this.PutSeal(916, BoardTop + 112, 80);
        goat = new SceneObject("goat", Object) { Position = new Vector2(Width / 2 - 104, BoardTop - 4 - Height / 2), IsFlipped = true };
        goat.Add<Figure>(f =>
        {
            f.Name = "five-leg-goat";
            f.HasAllParts = true;
            f.Size = 0.62f;
        });
    }

    Picture PutRope(string name, Colour colour)
    {
        float w = Width - 24;
        // The dark line is wider and one unit lower, so it frames the coloured one. The rope sags
        // by 15 in the middle, which the height of the sheets in SetDays roughly follows.
        var cut = new Cutout(name, weight: 0)
            .Line(Pigment.Ink, $"0,4 {w * .25f},15 {w / 2},19 {w * .75f},15 {w},4", 8, Taper.Blunt)
            .Line(colour, $"0,3 {w * .25f},14 {w / 2},18 {w * .75f},14 {w},3", 4.6f, Taper.Blunt);
        return this.Put<Picture>(name, new(12, LineTop - 8, w, 26), p => { p.Sprite = Art(name, w, 26, cut); p.Fit = PictureFit.Native; });
    }

    Sprite Art(string name, float w, float h, Cutout cut) =>
        Stage.Service<Art>().Paint($"events/{name} {w} {h}", new(w, h), canvas => cut.Draw(canvas), margin: 6);

    /// <summary>Sets the number of days and how many of them are completed.</summary>
    public void SetDays(int days, int done)
    {
        // Sheets are only added. Another call with the same number of days just updates the
        // progress.
        while (sheets.Count < days)
        {
            // A copy for the handler, which would otherwise read the final count on a click.
            int index = sheets.Count;
            // The row is centred, and u runs from -1 at the left edge of the page to 1 at the
            // right one. With 7 days the row is 7 * 141 - 13 = 974 wide, and the sheet with index
            // 3 has u = 0, so it hangs lowest, at 92 + 11 = 103.
            float all = days * (SheetWidth + Gap) - Gap, x = (Width - all) / 2 + index * (SheetWidth + Gap), u = (x + SheetWidth / 2) / Width * 2 - 1;
            var sheet = this.Put<SaleDaySheet>("day" + index, new(x, LineTop + 11 * (1 - u * u), SheetWidth, 190), s =>
            {
                s.Pivot = new(0.5f, 0);
                s.Index = index;
            });
            sheet.Clicked += () => Picked?.Invoke(index);
            sheets.Add(sheet);
            goat.BringToFront();                           // in front of the last sheet
        }
        // With no completed day there is no sheet to measure to, and index -1 would throw. The
        // number done must not exceed the number of sheets.
        progress.Filled = done == 0 ? 0 : (sheets[done - 1].Frame.X + SheetWidth / 2) / (Width - 24);
    }

    public void ShowDay(int index, string name, Reward gift, SaleDayState state)
    {
        sheets[index].Show(name, gift, state);
        // hide the figure when the last sheet is completed, so that it doesn't cover the seal
        if (index == sheets.Count - 1) goat.Show(state is not (SaleDayState.Ready or SaleDayState.Claimed));
    }

    /// <summary>Shows the reward of a day below the line.</summary>
    public void Choose(int index, string name, IReadOnlyList<Reward> rewards, SaleDayState state, string about)
    {
        for (int i = 0; i < sheets.Count; i++) sheets[i].IsChosen = i == index;
        // Left edge of the arrow, which is 40 wide, counted from the middle of the page: -20 for a
        // sheet in the middle.
        Tween.MoveX(arrow.Object, sheets[index].Frame.X + SheetWidth / 2 - 20 - Width / 2, 0.12f);
        (day.Text, note.Text) = (name, about);
        gifts.Fill(rewards, state == SaleDayState.Ready ? RewardState.Ready : state == SaleDayState.Claimed ? RewardState.Claimed : RewardState.Plain);
        gifts.HopIn();
        Claim.Object.Show(state == SaleDayState.Ready);
        Shop.Object.Show(state == SaleDayState.Today);
        seal.Object.Show(state == SaleDayState.Claimed);
    }

    protected internal override void PlayEntrance()
    {
        for (int i = 0; i < sheets.Count; i++) sheets[i].SlideIn(new(0, -30), i * 0.04f);
    }
}

/// <summary>The sheet of a day. It swings, and drips until its reward is claimed.</summary>
sealed class SaleDaySheet : Pressable
{
    const float DropSeconds = 1.9f;

    string name = "";
    Reward gift = new("");
    SaleDayState state;
    bool chosen;
    /// <summary>
    /// Filled by Paint when needed. All but drop depend on the look and are cleared in
    /// OnLookChanged; drop is the same in every state.
    /// </summary>
    Sprite? paper, sign, rim, seal, drop;
    PrizePicture? picture;
    TextBlock? text;

    public int Index;
    public bool IsChosen { get => chosen; set { chosen = value; OnLookChanged(); } }

    public void Show(string name, Reward gift, SaleDayState state)
    {
        this.name = name;
        this.gift = gift;
        this.state = state;
        Hint = gift.Name;
        OnLookChanged();
    }

    protected override void OnLookChanged()
    {
        paper = null;
        picture = null;
        sign = null;
        rim = null;
        seal = null;
        text = null;
    }

    /// <summary>
    /// The remainder is taken before the conversion to float, which would lose the fractions of a
    /// large clock value. Index shifts the phase so that the sheets don't swing in step. A claimed
    /// one swings wider, by 1.6 * 1.6 = 2.56 instead of 1.6.
    /// </summary>
    protected override void OnUpdate() =>
        Object.Angle = 1.6f * MathF.Sin((float)(Stage.Clock.RealNow % 3600) * 1.3f + Index * 0.9f) * (state == SaleDayState.Claimed ? 1.6f : 1);

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        // Moves the origin to the top left corner of the sheet before the given transform applies;
        // the drawing below uses these coordinates.
        var corner = Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform;
        bool dull = state is SaleDayState.Later or SaleDayState.TooLate;
        float now = (float)(Stage.Clock.RealNow % 3600), high = Height - 8;
        if (chosen) painter.Draw(rim ??= Paper.Plate(Width + 12, high + 12, Pigment.Gold, radius: 8, shade: 0, weight: 3),
            Matrix3x2.CreateTranslation(-6, 2) * corner, Tint);
        // Comes before the paper, so that the drops emerge from behind its lower edge.
        if (state != SaleDayState.Claimed && state != SaleDayState.TooLate) Drip(painter, corner, now);
        painter.Draw(paper ??= state == SaleDayState.TooLate ? PaintMissedSheet(Stage.Service<Art>(), Width, high) : Paper.Plate(Width, high,
            state switch { SaleDayState.Ready => "#fff0b4", SaleDayState.Today => Pigment.White, SaleDayState.Claimed => "#dcefdc", _ => "#eadbba" },
            radius: 5, shade: 5, weight: 3.4f), Matrix3x2.CreateTranslation(0, 8) * corner, Tint);
        text ??= Stage.Service<Typesetter>().Set(name,
            new(20, Face.Display, state is SaleDayState.Today or SaleDayState.Ready ? Pigment.Vermilion : Pigment.Umber,
                Align: Align.Centre, ShrinkToFit: true),
            new(Width - 16, 30));
        text.Draw(painter, Matrix3x2.CreateTranslation(8, 24) * corner, Tint);
        (picture ??= new(Stage, gift.Picture)).Draw(painter, new(Width / 2, 104), 88, corner, Tint, dull ? 0.35f : 0, "#eadbba");
        var peg = Stage.Service<Art>().Get("events/peg");
        foreach (float x in (ReadOnlySpan<float>)[20, Width - 20]) painter.DrawInto(peg, new(x - 9, -12, 18, 38), corner, Tint);
        // Only these two states have a seal; whatever has to appear in the others as well must be
        // drawn above.
        if (state is not (SaleDayState.Ready or SaleDayState.Claimed)) return;
        seal ??= Paper.Round(44, state == SaleDayState.Ready ? Pigment.Gold : Pigment.Malachite);
        painter.Draw(seal, Matrix3x2.CreateTranslation(Width / 2 - 22, high - 36) * corner, Tint);
        sign ??= Paper.Icon(state == SaleDayState.Ready ? "present" : "tick", 26);
        painter.Draw(sign, Matrix3x2.CreateTranslation(Width / 2 - 13, high - 27) * corner, Tint);
    }

    /// <summary>Draws a sheet that can't be reached any more: eaten by the goat.</summary>
    static Sprite PaintMissedSheet(Art art, float w, float high) => art.Paint($"events/eaten {w} {high}", new(w, high), canvas =>
    {
        // Height around which the bitten edge runs, from right to left: about 131 for a height of
        // 182, with points between 105 and 147. The offsets need a width above 110, or the points
        // would no longer be in order.
        float y = high * 0.72f;
        new Cutout("eaten", weight: 3.4f)
            .Fill("#d9cbb0", $"2,1! {w / 2},0 {w - 1},2! {w},{y * .6f} {w - 2},{y + 8}! {w - 14},{y + 2} {w - 26},{y + 14}! {w - 40},{y - 12} {w - 58},{y - 4}! {w - 66},{y - 26} {w - 86},{y - 14}! {w - 96},{y - 2} {14},{y + 16}! 1,{y + 10}! 0,{y / 2}", shade: 5).Draw(canvas);
    }, margin: 8);

    void Drip(Painter painter, in Matrix3x2 corner, float now)
    {
        drop ??= Paper.Dot(10);
        for (int i = 0; i < 3; i++)
        {
            // The phase t runs from 0 to 1 every 1.9 seconds, shifted for each drop and sheet. Up
            // to 0.4 the drop only grows; then it falls faster and faster, by 8.1 at t = 0.7 and
            // 32.4 at the end.
            float t = (now / DropSeconds + i * 0.37f + Index * 0.21f) % 1, fall = t < 0.4f ? 0 : (t - 0.4f) * (t - 0.4f) * 90;
            float grow = MathF.Min(1, t / 0.4f);
            // Half the width is subtracted so that the drop grows evenly to both sides. From t =
            // 0.7 on it fades, down to 0.01 at the end, which hides the jump back to the start.
            painter.DrawInto(drop, new(22 + i * 38 + Index * 7 % 9 - 3.5f * grow, Height - 6 + fall, 7 * grow, 10 * grow), corner,
                ((Colour)"#7fb4e0").Fade(1 - MathF.Max(0, t - 0.7f) * 3.3f), 0.9f, Pigment.Woad);
        }
    }
}
