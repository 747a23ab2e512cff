using System.Numerics;
using Krelo.Engine;

namespace Krelo.Charms;

/// <summary>Card with the details of an item: picture, name, type, description and effects. The lower end is left free for actions.</summary>
public sealed class ItemCard : Widget
{
    const float Padding = 22, MinPictureSize = 58, MinForTwoCorners = 82, PictureTop = 20, BesideCorners = 38;
    static readonly Colour paper = "#fffaf0";

    Picture splash = null!, picture = null!, overlay = null!, stars = null!;
    Label name = null!, kind = null!, line = null!, notice = null!, price = null!;
    readonly List<(Label Text, Picture Dab)> lines = [];
    Sprite? sheet, tape;

    public ItemCard()
    {
        Pivot = default;
        TakesInput = true;
    }

    /// <summary>Maximum size of the picture. It shrinks if the texts need the space.</summary>
    public float MaxPictureSize { get; set; } = 136;
    /// <summary>Puts the corner buttons on the left, for windows with a close button on the right.</summary>
    public bool CornersLeft { get; set; }
    public ItemDetails? Details { get; private set; }
    /// <summary>Shows where the item can be obtained.</summary>
    public Button Sources { get; private set; } = null!;
    public Button Sell { get; private set; } = null!;
    float TextWidth => Width - 2 * Padding;
    /// <summary>Lower end of the corner buttons. The name must be narrower above it.</summary>
    float CornersEnd => Sell.Object.IsShown ? Sell.Frame.Bottom + 18 : Sources.Object.IsShown ? Sources.Frame.Bottom : 0;

    public void Build()
    {
        splash = this.Put<Picture>("splash", default);
        picture = this.Put<Picture>("picture", default);
        overlay = this.Put<Picture>("makes", default);
        name = Put(27, Face.Display, Pigment.Ink, Align.Centre);
        kind = this.Put<Label>("kind", new(Padding, 0, 400, 22), l => { l.Pivot = default; l.Style = new(16, Colour: Pigment.Umber); });
        stars = this.Put<Picture>("stars", default, p => p.Fit = PictureFit.Native);
        line = Put(17, Face.Body, Pigment.Umber, Align.Top, wraps: true);
        notice = Put(16, Face.Body, Pigment.UnaffordableText, Align.Top, wraps: true);
        Sources = PutCorner(Pigment.Indigo, "scroll-unfurled");
        Sell = PutCorner(Pigment.Plum, "gold");
        price = this.PutText(new(0, 0, 72, 20), 15, Pigment.Umber);
        ShowCorners(hasSources: false, sellsFor: null);
    }

    Button PutCorner(Colour colour, string icon) => this.Put<Button>(icon, default, b =>
    {
        b.Shape = ButtonShape.Round;
        b.Colour = colour;
        b.Icon = icon;
    });

    Label Put(float size, Face face, Colour colour, Align align, bool wraps = false) =>
        this.Put<Label>("text", new(Padding, 0, TextWidth, size * 1.4f), l =>
        {
            l.Pivot = default;
            l.Style = new(size, face, colour, Align: align, Wrap: wraps, ShrinkToFit: !wraps);
        });

    /// <summary>Shows an item and sets the card's height to what its content needs.</summary>
    public void ShowAutoSized(ItemDetails facts, float below = 0)
    {
        ShowDetails(facts);
        Height = MathF.Ceiling((PictureTop + MaxPictureSize + 16 + Write(0) + below) / 8) * 8;
        Show(facts, below);
    }

    void ShowDetails(ItemDetails facts)
    {
        Details = facts;
        var look = facts.ItemDisplay.Look;
        name.Text = look.Name + (facts.ItemDisplay.Level == "" ? "" : "  " + facts.ItemDisplay.Level);
        name.Colour = CharmUi.NameColourOf(look.Rarity);
        kind.Text = facts.Kind;
        line.Text = facts.Line;
        notice.Text = facts.Notice;
        notice.Colour = facts.IsMet ? Pigment.Umber : Pigment.UnaffordableText;
        notice.Object.Show(facts.Notice != "");
    }

    /// <summary>Shows or hides the two corner buttons.</summary>
    /// <param name="sellsFor">Selling price; null hides the button.</param>
    public void ShowCorners(bool hasSources, string? sellsFor)
    {
        Sources.Object.Show(hasSources);
        Sell.Object.Show(sellsFor != null);
        price.Text = sellsFor ?? "";
        Sources.Hint = Localize.GetLocalizedString("where_from");
        Sell.Hint = Localize.GetLocalizedString("sell");
        PlaceCorners(apart: false);
    }

    /// <param name="apart">One button on each side, for small pictures that have no room for two below each other.</param>
    void PlaceCorners(bool apart)
    {
        float x = CornersLeft ? 16 : Width - 60;
        Sources.Frame = new(x, 16, 44, 44);
        Sell.Frame = new(apart ? 16 : x, Sources.Object.IsShown && !apart ? 70 : 16, 44, 44);
        price.Frame = new(Sell.Frame.X - 14, Sell.Frame.Y + 44, 72, 20);
    }

    /// <summary>Shows an item in a card of fixed height.</summary>
    /// <param name="below">Height of the lower end that is reserved for actions. The picture shrinks if the texts need the space.</param>
    public void Show(ItemDetails facts, float below = 0)
    {
        var look = facts.ItemDisplay.Look;
        bool isOther = picture.Name != look.Picture;
        ShowDetails(facts);
        float high = Write(0), side = Math.Clamp(Height - below - high - PictureTop - 26, MinPictureSize, MaxPictureSize);
        PlaceCorners(!CornersLeft && Sources.Object.IsShown && side < MinForTwoCorners);
        Write(PictureTop + side + 4);
        float middle = PictureTop + side / 2, wide = side * 1.3f;
        splash.Sprite = Paper.Splash(50, reach: 82, fingers: 17, Paper.Rarities[look.Rarity].Field, look.Rarity + 3, 84);
        // the picture of a fragment has a white edge that would cut through the splash
        splash.Object.Show(look.Overlay == null || look.OverlaySize < 0.8f);
        splash.Frame = new((Width - wide) / 2, middle - wide / 2, wide, wide);
        picture.Name = look.Picture;
        picture.Frame = new((Width - side) / 2, PictureTop, side, side);
        overlay.Name = look.Overlay ?? "";
        float small = side * look.OverlaySize / 0.76f;
        overlay.Frame = new((Width - small) / 2, middle - small * 0.52f, small, small);
        if (isOther && IsActive) picture.HopIn();
    }

    /// <summary>Lays out all texts from the given position on, and returns where they end.</summary>
    float Write(float y)
    {
        int starred = Details!.ItemDisplay.Look.HasStars ? Details.ItemDisplay.Look.Rarity + 1 : 0;
        Place(name, ref y, 36);
        if (y - 30 < CornersEnd) name.Frame = name.Frame with { X = Padding + BesideCorners, Width = TextWidth - 2 * BesideCorners };
        float wide = MathF.Min(TextWidth, kind.TextRoom.X), all = wide + (starred > 0 ? 8 + starred * 20 : 0);
        kind.Frame = new((Width - all) / 2, y, wide + 1, 22);
        stars.Object.Show(starred > 0);
        if (starred > 0)
        {
            stars.Sprite = Stars(starred);
            stars.Frame = new((Width + all) / 2 - starred * 20, y + 1, starred * 20, 18);
        }
        y += 30;
        Place(line, ref y, 0);
        y += 10;
        ShowLines(Details.Effects, ref y);
        if (Details.Notice != "") Place(notice, ref y, 0);
        return y;
    }

    void Place(Label text, ref float y, float height)
    {
        text.Frame = new(Padding, y, TextWidth, height);
        y += height > 0 ? height : text.FitHeight();
    }

    /// <summary>Lays out the effects, each with a bullet point.</summary>
    void ShowLines(string text, ref float y)
    {
        var each = text.Split('\n', StringSplitOptions.RemoveEmptyEntries);
        for (int i = 0; i < Math.Max(each.Length, lines.Count); i++)
        {
            if (i == lines.Count)
                lines.Add((Put(17, Face.Body, Pigment.Ink, Align.TopLeft, wraps: true),
                    this.Put<Picture>("dab", default, p => p.Sprite = Paper.Splash(4.4f, reach: 8, fingers: 9, Pigment.Malachite))));
            var (label, dab) = lines[i];
            label.Object.Show(i < each.Length);
            dab.Object.Show(i < each.Length);
            if (i >= each.Length) continue;
            label.Text = each[i];
            label.Frame = new(Padding + 24, y, TextWidth - 24, 0);
            dab.Frame = new(Padding, y + 3, 16, 16);
            y += label.FitHeight() + 5;
        }
        if (each.Length > 0) y += 6;
    }

    static Sprite Stars(int count) => Stage.Current.Service<Art>().Paint($"charms/stars {count}", new(count * 20, 18), canvas =>
    {
        for (int i = 0; i < count; i++)
        {
            canvas.Save();
            canvas.Translate(10 + i * 20, 9);
            new Cutout("star", weight: 2.4f).Fill(Pigment.Gold, Brush.Star(8.5f), shade: 2).Draw(canvas);
            canvas.Restore();
        }
    }, margin: 4);

    protected override void OnResized() => sheet = null;

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        var corner = Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform;
        painter.Draw(sheet ??= Sheet(Width, Height), corner, Tint);
        painter.Draw(tape ??= Tape(), Matrix3x2.CreateTranslation(Width / 2 - 46, -13) * corner, Tint);
    }

    internal static Sprite Sheet(float wide, float high) => Paper.Plate(wide, high, paper, radius: 10, shade: 5, weight: 4);

    static Sprite Tape() => Stage.Current.Service<Art>().Paint("charms/tape", new(92, 28), canvas =>
        new Cutout("tape", weight: 1.6f).Fill("#f2dc9c", "0,4! 30,2 92,0! 88,7! 93,13! 88,20! 92,26! 40,28 2,29! 5,21! -1,15! 4,9!", shade: 0).Draw(canvas),
        margin: 4);
}
