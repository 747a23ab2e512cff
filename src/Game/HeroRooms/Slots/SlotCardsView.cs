/*
 * Shows the selected hero in large and the slots in pages of five cards, with arrows to the
 * neighbours. Clicks change nothing here: a card or arrow only raises Picked with a slot index,
 * and the display follows when ShowHero is called with the new selection. ShowSlots supplies the
 * list that the cards read, while the index set by ShowHero decides both the page and the
 * highlighted card. OnCreate must have run before the Show methods, as it creates the controls
 * they fill.
 */
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.HeroRooms;

/// <summary>Hero selection for small windows: the selected hero with enlarged stats, and five slots at a time as cards.</summary>
public sealed class SlotCardsView : Component, ISlotsView
{
    const int Cards = 5;
    /// <summary>
    /// A step of 216 leaves 8 between cards. From x = 104, five cards end at 104 + 4 * 216 + 208 =
    /// 1176, which is 12 short of the right arrow at 1188.
    /// </summary>
    const float Step = 216, CardWidth = 208, CardHeight = 160;

    /// <summary>
    /// In order of place on the page, not of slot: cards[2] shows slot 2 on the first page and slot
    /// 7 on the second.
    /// </summary>
    readonly List<(Button Place, Picture Ground, Portrait Face, Label Name, Label Work, Picture Event)> cards = [];
    readonly Cell[] gear = new Cell[4];
    IReadOnlyList<HeroSlot> slots = [];
    HeroNumbers numbers = null!;
    HeroPreview preview = null!;
    Label name = null!, subtitle = null!, count = null!;
    Button before = null!, after = null!;
    /// <summary>
    /// Index into slots, not into cards. Only ShowHero changes it.
    /// </summary>
    int chosen;

    public Button NewHero { get; private set; } = null!;
    public Button Play { get; private set; } = null!;
    public Button Delete { get; private set; } = null!;
    public Button Quit { get; private set; } = null!;

    public event Action<int>? Picked;

    protected override void OnCreate()
    {
        Object.Add<ScreenRoot>();
        Object.Put<Scenery>("land", new(0, 0, Screen.MinWidth, Screen.MinHeight), s => { s.Land = "title"; s.Anchors = Edges.All; });
        preview = Object.PutOnPage<HeroPreview>("hero", new(432, 24, 440, 500), h => h.Anchors = Edges.Bottom);
        PutSheet();
        Quit = Object.PutOnPage<Button>("quit", new(1056, 24, 200, 72), b =>
        {
            b.Colour = Pigment.Indigo;
            b.TextSize = 30;
            b.Anchors = Edges.UpperRight;
        }).SetTextKey("quit");
        Delete = Object.PutOnPage<Button>("delete", new(896, 276, 360, 72), b =>
        {
            b.Colour = Pigment.Indigo;
            b.TextSize = 30;
            b.Anchors = Edges.LowerRight;
        }).SetTextKey("rub_out");
        Play = Object.PutOnPage<Button>("play", new(896, 368, 360, 120),
            b =>
            {
                b.Colour = Pigment.Vermilion;
                b.Icon = "onward";
                b.TextSize = 44;
                b.Anchors = Edges.LowerRight;
            }).SetTextKey("off_we_go");
        for (int i = 0; i < Cards; i++) PutCard(i);
        NewHero = Object.PutOnPage<Button>("new", new(896, 184, 360, 72),
            b =>
            {
                b.Colour = Pigment.Malachite;
                b.Icon = "plus";
                b.TextSize = 30;
                b.Anchors = Edges.LowerRight;
            }).SetTextKey("new_hero");
        before = Object.PutOnPage<Button>("before", new(16, 580, 76, 88), b => { b.Icon = "back"; b.Anchors = Edges.Bottom; });
        after = Object.PutOnPage<Button>("after", new(1188, 580, 76, 88), b => { b.Icon = "onward"; b.Anchors = Edges.Bottom; });
        // No range check here: ShowHero hides an arrow when there is no neighbour on that side.
        before.Clicked += () => Picked?.Invoke(chosen - 1);
        after.Clicked += () => Picked?.Invoke(chosen + 1);
    }

    void PutSheet()
    {
        var sheet = Object.PutOnPage<Panel>("what", new(24, 24, 420, 464), p => p.Anchors = Edges.LowerLeft);
        name = HeroUi.PutText(sheet, new(24, 20, 372, 60), MenuText.Heading(44, align: Align.Centre));
        subtitle = HeroUi.PutText(sheet, new(24, 82, 372, 36), MenuText.Line(27, Pigment.Umber, Align.Centre));
        var large = sheet.Put<Group>("numbers", new(24, 138, 0, 0), g => g.Pivot = default);
        // Enlarges the 292 wide numbers to about 374, close to the 372 of the text lines above.
        large.Object.Scale = new(1.28f);
        numbers = large.Put<HeroNumbers>("numbers", new(0, 0, 292, 60));
        // Four cells of 88 with gaps of 6: the last one ends at 26 + 3 * 94 + 88 = 396, level with
        // the right edge of the texts.
        for (int i = 0; i < gear.Length; i++)
            gear[i] = sheet.Put<Cell>("piece" + i, new(26 + i * 94, 244, 88, 88), c => { c.HasStars = false; c.TakesFocus = false; });
        count = HeroUi.PutText(sheet, new(24, 384, 372, 48), MenuText.Heading(32, Pigment.Umber, Align.Centre));
    }

    void PutCard(int index)
    {
        var place = Object.PutOnPage<Button>("card" + index, new(104 + index * Step, 544, CardWidth, CardHeight), b =>
        {
            b.Shape = ButtonShape.Invisible;
            b.Anchors = Edges.Bottom;
        });
        // FirstSlot is read at the click, not when the card is made, so the same card serves every
        // page. With slot 6 chosen, FirstSlot is 5 and card 2 raises 7.
        place.Clicked += () => Picked?.Invoke(FirstSlot + index);
        var ground = place.Put<Picture>("ground", new(0, 0, CardWidth, CardHeight), p => p.Fit = PictureFit.Native);
        cards.Add((place, ground, place.Put<Portrait>("face", new(62, 4, 84, 84)),
            HeroUi.PutText(place, new(10, 94, 188, 34), MenuText.Heading(25, align: Align.Centre)),
            HeroUi.PutText(place, new(10, 129, 188, 24), MenuText.Line(21, Pigment.Umber, Align.Centre)), place.PutBadge(new(8, 8, 44, 44), "trophy-cup")));
    }

    /// <summary>Index of the first slot on the current page of cards.</summary>
    int FirstSlot => chosen / Cards * Cards;

    // ---- displayed content

    public void ShowSlots(IReadOnlyList<HeroSlot> slots, int most)
    {
        // The selection stays as it was. If the list shrinks from six slots to five while slot 5
        // is chosen, the page starts past the end and no card is shown until ShowHero sets a valid
        // index.
        this.slots = slots;
        count.Text = $"{slots.Count}/{most}";
        ShowCards();
    }

    void ShowCards()
    {
        for (int i = 0; i < Cards; i++)
        {
            var card = cards[i];
            // Null for places past the end of the list, whose cards are hidden. With seven slots
            // and slot 6 chosen, cards 0 and 1 show slots 5 and 6, and the other three disappear.
            var slot = FirstSlot + i < slots.Count ? slots[FirstSlot + i] : null;
            card.Place.Object.Show(slot != null);
            if (slot == null) continue;
            card.Ground.Sprite = Paper.Strip(CardWidth, CardHeight, chosen: FirstSlot + i == chosen);
            card.Face.Hero = slot.Hero;
            card.Name.Text = slot.Name;
            card.Work.Text = HeroUi.Level(slot.Level);
            card.Event.Object.Show(slot.IsInEvent);
        }
    }

    public void ShowHero(int index, HeroSlot slot, HeroStrength strength, HeroSlot? before, HeroSlot? after)
    {
        // Must come before ShowCards, which derives the page and the highlight from it.
        chosen = index;
        ShowCards();
        preview.Show(slot.Hero, slot.Costume, slot.Weapon, slot.Armour);
        preview.Celebrate("menu_show");
        name.Text = slot.Name;
        name.Colour = HeroPreview.ColourOf(slot.Hero).Shade();
        subtitle.Text = $"{HeroUi.NameOf(slot.Hero)}, {HeroUi.Level(slot.Level)}";
        numbers.Show(slot.Hero, strength);
        // The parameters hide the button fields of the same names, hence "this". Only whether a
        // neighbour exists matters here, not which hero it is.
        this.before.Object.Show(before != null);
        this.after.Object.Show(after != null);
    }

    /// <summary>
    /// Needs at least four equipment entries, one per cell in the same order; a shorter list would
    /// throw. The level appears as the cell's count, and worn charms are not displayed in this
    /// view.
    /// </summary>
    public void ShowEquipment(IReadOnlyList<(string Picture, int Look, int Level)> equipment, IReadOnlyList<(string Picture, int Rarity, string Name)?> worn)
    {
        for (int i = 0; i < gear.Length; i++)
        {
            gear[i].Picture = equipment[i].Picture;
            gear[i].Rarity = equipment[i].Look;
            gear[i].Count = equipment[i].Level.ToString();
        }
    }
}
