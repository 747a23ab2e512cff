using System.Numerics;
using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>An offer on a shelf of the shop.</summary>
/// <param name="Title">The amount or name, such as ":soul: 500" or "Small Key".</param>
/// <param name="Note">Additional name of an amount, such as "A Spoonful".</param>
public sealed record ShopOffer(string Picture, string Title, string Note, Price Price)
{
    /// <summary>Bonus on top of the amount, such as "+25".</summary>
    public string Bonus { get; init; } = "";
    /// <summary>Text of the small gold label in front of it, such as "+5%" or "x10".</summary>
    public string Plate { get; init; } = "";
    /// <summary>Text of the red label above it, such as "Most taken". To be used once per category at most.</summary>
    public string Badge { get; init; } = "";
    /// <summary>Tooltip that explains its use.</summary>
    public string? Hint { get; init; }
    /// <summary>Drawing of the charm that a recipe makes.</summary>
    public string? Overlay { get; init; }
    public bool IsSold { get; init; }
}

/// <summary>Shows an offer on its shelf: amount, name and price. It grows slightly under the mouse.</summary>
public sealed class ShopOfferView : Widget
{
    const float ButtonWidth = 144, ButtonHeight = 44, Beside = 13;

    Button pictureButton = null!;
    Picture picture = null!, overlay = null!, badge = null!, plate = null!, tick = null!;
    Label title = null!, name = null!, note = null!, badgeText = null!, plateText = null!;

    public PriceButton Buy { get; private set; } = null!;

    /// <summary>Raised when the offer itself was clicked, not its price.</summary>
    public event Action? PictureClicked;

    /// <param name="side">Size of the drawing.</param>
    public void Build(float side)
    {
        float middle = Width / 2, floor = Height - StallArt.BoardHeight, large = side > 160 ? 1.32f : 1;
        title = Put(floor - side - 64 * large, 38 * large, new(side > 160 ? 38 : 29, Face.Display, Align: Align.Centre, ShrinkToFit: true));
        name = Put(floor - side - 64 * large, 58 * large, new(side > 160 ? 38 : 22, Face.Display, Align: Align.Bottom, Wrap: true, ShrinkToFit: true), 2);
        note = Put(floor - side - 28 * large, 22 * large, new(16 * large, Colour: Pigment.Umber, Align: Align.Centre, ShrinkToFit: true));
        pictureButton = this.Put<Button>("thing", new(middle - side / 2, floor - side + 2, side, side), b =>
        {
            b.Shape = ButtonShape.Invisible;
            b.Pivot = new(0.5f, 1);
            b.Anchors = Edges.Bottom;
        });
        pictureButton.Clicked += ShowDetails;
        picture = pictureButton.Put<Picture>("picture", new(0, 0, side, side));
        overlay = pictureButton.Put<Picture>("makes", new(side * 0.3f, side * 0.28f, side * 0.4f, side * 0.4f));
        (plate, plateText) = PutPlate(new(middle + side * 0.3f, floor - 36, 68, 28), Pigment.Gold, Pigment.Ink, 0);
        (badge,
            badgeText) = PutPlate(side > 160 ? new(middle - side / 2 - 16, floor - side - 8, 88, 46) : new(middle - side / 2 - 78, floor - side + 10, 80, 46),
            Pigment.Vermilion, Pigment.White, -7);
        Buy = this.Put<PriceButton>("buy", new(middle - ButtonWidth / 2, floor + 7, ButtonWidth, ButtonHeight), b => b.Anchors = Edges.Bottom);
        tick = this.Put<Picture>("sold", new(middle - 20, floor + 8, 40, 40), p =>
        {
            p.Sprite = Paper.Stamped(40, Pigment.White);
            p.Anchors = Edges.Bottom;
            p.Object.Angle = -8;
        });
    }

    /// <summary>Opens details. An offer without any moves the focus to its price.</summary>
    void ShowDetails()
    {
        if (pictureButton.Hint != null) { PictureClicked?.Invoke(); return; }
        Stage.Service<WidgetInput>().Focus.Set(Buy);
        Tween.Punch(Buy.Object, 0.08f, 0.2f);
    }

    Label Put(float y, float height, TextStyle style, float beside = Beside) =>
        this.Put<Label>("text", new(beside, y, Width - 2 * beside, height), l =>
        {
            l.Style = style;
            l.Anchors = Edges.Sides | Edges.Bottom;
        });

    (Picture, Label) PutPlate(Box place, Colour ground, Colour ink, float angle)
    {
        var plate = this.Put<Picture>("plate", place, p =>
        {
            p.Sprite = Paper.Plate(place.Width, place.Height, ground, radius: 10, shade: 3, weight: 3);
            p.Anchors = Edges.Bottom;
            p.Object.Angle = angle;
        });
        return (plate, plate.Put<Label>("text", new(4, 2, place.Width - 8, place.Height - 4), l =>
            l.Style = new(15, Colour: ink, Align: Align.Centre, Wrap: true, ShrinkToFit: true)));
    }

    public void Show(ShopOffer ware)
    {
        bool isNamed = ware.Note == "";                    // a name without an amount is close to its drawing and may have two lines
        pictureButton.Hint = ware.Hint;
        picture.Name = ware.Picture;
        picture.IsGrey = ware.IsSold;
        overlay.Object.Show(ware.Overlay != null);
        overlay.Name = ware.Overlay ?? "";
        name.Text = isNamed ? ware.Title : "";
        title.Text = isNamed ? "" : ware.Bonus == "" ? ware.Title : $"{ware.Title} [0F6A60FF]{ware.Bonus}[-]";
        note.Text = ware.Note;
        plate.Object.Show(ware.Plate != "");
        plateText.Text = ware.Plate;
        badge.Object.Show(ware.Badge != "");
        badgeText.Text = ware.Badge;
        Buy.SetPrice(ware.Price);
        Buy.Object.Show(!ware.IsSold);
        tick.Object.Show(ware.IsSold);
    }

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        float up = pictureButton.IsHovered ? 1.06f : 1, now = pictureButton.Object.Scale.X;
        if (now != up) pictureButton.Object.Scale = new(now + (up - now) * 0.3f);
    }
}
