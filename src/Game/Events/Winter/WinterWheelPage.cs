/*
 * Lays out two pages of the winter event, one with a ring of lamps and one with a chest. Build
 * creates the widgets and keeps those that change later or that callers need to reach. The Show
 * methods and SetSpinning then write values passed in by the caller into these widgets, so Build
 * must run first: until then the fields are null. The pages keep no price or key count of their
 * own, so the caller must pass new values after each change.
 */
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>Page of the winter event's wheel, drawn as a ring of lamps.</summary>
public sealed class WinterWheelPage : EventPage
{
    public LampRing Ring { get; private set; } = null!;
    public PriceButton Light { get; private set; } = null!;

    protected internal override void Build()
    {
        this.Put<Snowfall>("snow", new(20, 20, Width - 40, Height - 40), s => s.Flakes = 26);
        // The margin of 60 on both sides puts the ring's centre at Width / 2, the same axis on
        // which the text and the button are centred.
        Ring = this.Put<LampRing>("ring", new(60, 34, Width - 120, Height - 44));
        this.Put<Label>("about", new((Width - 400) / 2, 196, 400, 92),
            l => l.Style = new(19, Colour: Pigment.White, Align: Align.Centre, Wrap: true, ShrinkToFit: true)).SetTextKey("winter_spin_about");
        Light = this.Put<PriceButton>("run", new((Width - 280) / 2, 312, 280, 76), b => b.Colour = Pigment.Vermilion);
    }

    /// <summary>Shows the price, which rises with each spin of the day.</summary>
    public void ShowPrice(long price, long owned)
    {
        Light.Caption = Localize.GetLocalizedString("run_the_light");
        // Owning exactly the price is enough: with a price of 50, 50 coins pass true and 49 pass
        // false.
        Light.SetPrice(TypeResourcesValue.EventCoin, price, owned >= price);
    }

    /// <summary>Disables the button during the animation.</summary>
    public void SetSpinning(bool runs) => Light.IsDisabled = runs;
}

/// <summary>Page of the winter event's chest, which is opened with keys (Warm Breath).</summary>
public sealed class WinterChestPage : EventPage
{
    /// <summary>
    /// Shared anchor of the chest and the ice, measured from the page's top left corner.
    /// </summary>
    const float Middle = 340, Ground = 512;

    Label keys = null!;

    public Button Once { get; private set; } = null!;
    public Button TenTimes { get; private set; } = null!;

    protected internal override void Build()
    {
        PutText(new(60, 58, 560, 30), "crate_snow_chest_text", align: Align.Centre);
        var chest = this.Put<Picture>("chest", new(Middle - 160, Ground - 290, 320, 310), p => p.Name = "items/boxes/snow-chest_closed");
        chest.Breathe(0.015f, 1.1f);
        // Scene objects are positioned from the page's centre, unlike widget frames, so half the
        // page size is subtracted. On a page 1000 wide, Middle becomes -160.
        new SceneObject("ice", Object) { Position = new(Middle - Width / 2, Ground - Height / 2), Scale = new(1.42f) }.Add<StandingThing>(t =>
            t.Drawing = "events/ice-block");
        var yak = new SceneObject("yak", Object) { Position = new(70 - Width / 2, Ground + 16 - Height / 2) };
        yak.Add<Shadow>(s => s.Width = 120);
        yak.Add<Figure>(f =>
        {
            f.Name = "five-leg-goat";
            f.HasAllParts = true;
            f.Size = 0.8f;
        });
        // Left edge and width of the board, which leaves 44 free at the right. The buttons are
        // inset by 26 on both sides, hence wide - 52.
        float x = 668, wide = Width - x - 44;
        this.Put<Picture>("board", new(x, 92, wide, 420), p =>
        {
            p.Sprite = Paper.Patch(wide, 420, "#dbe8f2", radius: 18);
            p.Fit = PictureFit.Native;
        });
        this.Put<Picture>("breath", new(x + 26, 112, 108, 108), p => p.Name = "items/keys/warm-breath");
        keys = this.Put<Label>("keys", new(x + 144, 116, wide - 160, 66), l => l.Style = Name(54, colour: Pigment.Vermilion.Shade()));
        this.Put<Label>("name", new(x + 146, 180, wide - 160, 30), l => l.Style = Paragraph(19)).SetTextKey("key_warm_breath");
        Once = this.Put<Button>("once", new(x + 26, 262, wide - 52, 72), b => b.Colour = Pigment.Vermilion).SetTextKey("breathe_once");
        TenTimes = this.Put<Button>("ten", new(x + 26, 356, wide - 52, 64), b => b.Colour = Pigment.Indigo).SetTextKey("breathe_ten_times");
        this.Put<Label>("where", new(x + 26, 436, wide - 52, 60), l => l.Style = Paragraph(17, Align.Centre) with { Wrap = true })
            .SetTextKey("winter_chest_where");
    }

    /// <param name="whyNot">Explanation for a disabled button.</param>
    public void ShowKeys(long count, string whyNot)
    {
        keys.Text = UtilityGame.FormatNumber(count);
        // Each button needs as many keys as it uses: 9 keys enable only the single opening, 10
        // enable both.
        Once.IsDisabled = count < 1;
        Once.DisabledReason = whyNot;
        TenTimes.IsDisabled = count < 10;
        TenTimes.DisabledReason = whyNot;
    }
}
