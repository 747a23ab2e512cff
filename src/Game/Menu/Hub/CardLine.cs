using System.Numerics;
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>A line with cards of gifts and offers, at the upper edge of the main menu.</summary>
public sealed class CardLine : Widget
{
    const float Step = 84, MinStep = 64, Fall = 60, Sag = 16, First = 70, Last = 40;

    readonly List<HungCard> cards = [];
    Sprite? rope;

    public IReadOnlyList<HungCard> Cards => cards;

    /// <param name="picture">Path of a drawing, such as "items/shop/first-coin".</param>
    /// <param name="name">Text key of the name. It is the hint of the card, and its text while there is no other.</param>
    public HungCard AddCard(string picture, string name)
    {
        var card = this.Put<HungCard>(name, new(0, 0, HungCard.Wide, HungCard.High), c => { c.Pivot = new(0.5f, 0); c.Picture = picture; });
        card.Build(name);
        cards.Add(card);
        return card;
    }

    /// <summary>Arranges the cards. Must be called when one was shown or hidden.</summary>
    public void Arrange()
    {
        int count = cards.Count(c => c.Object.IsShown), at = 0;
        // cards move closer and overlap before they shrink
        float room = Width - First - Last, step = MathF.Min(Step, room / Math.Max(1, count)), small = MathF.Min(1, step / MinStep);
        foreach (var card in cards)
        {
            if (!card.Object.IsShown) continue;
            float x = Width - Last - (count - at++ - 0.5f) * step;
            card.RestPosition = new Vector2(x, HeightAt(x) - 7) - Pivot * Size;
            card.Object.Scale = new(small);
        }
    }

    /// <summary>Returns the y position of the line.</summary>
    float HeightAt(float x) => HeightAt(x, Size);

    static float HeightAt(float x, Vector2 size) =>
        (size.Y - Sag) * (1 - 1.2f * MathF.Exp(-x / Fall)) + Sag * MathF.Sin(MathF.PI * Math.Clamp(x / size.X, 0, 1));

    protected override void OnResized()
    {
        rope = null;
        Arrange();
    }

    protected override void Paint(Painter painter, in Matrix3x2 transform) =>
        painter.Draw(rope ??= Rope(Stage.Service<Art>(), Size), Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform, Tint);

    static Sprite Rope(Art art, Vector2 size) => art.Paint($"menu/rope {size}", size, canvas =>
    {
        var points = string.Join(' ', Enumerable.Range(0,
            30).Select(i => (float)Math.Pow(i / 29f, 1.8) * (size.X + 20)).Select(x => FormattableString.Invariant($"{x:0.#},{HeightAt(x, size):0.#}")));
        new Cutout("rope", weight: 2.6f).Branch(Pigment.Bone, points, 3.4f, Taper.Blunt).Draw(canvas);
    }, margin: 60);
}

/// <summary>A card on the line: a picture, and a text such as the time that is left.</summary>
public sealed class HungCard : Pressable, ILocalized
{
    public const float Wide = 74, High = 88;
    const float Strip = 20, TallStrip = 35;

    Sprite? paper, peg, drawing;
    Label words = null!;
    Portrait? face;
    Sprite? strip;
    string name = "";
    string? text;
    float sway;
    bool isTall;

    /// <summary>Path of a drawing, or a hero's face such as "hero1".</summary>
    public string Picture
    {
        get;
        set
        {
            field = value;
            drawing = null;
            bool isFace = value.StartsWith("hero") && value.Length == 5;
            if (isFace) (face ??= this.Put<Portrait>("face", new(Wide / 2 - 22, 18, 44, 44))).Hero = value[^1] - '0';
            face?.Object.Show(isFace);
        }
    } = "";

    internal Vector2 RestPosition { get; set; }
    /// <summary>Whether the gift can be taken now. The text is highlighted then.</summary>
    public bool IsReady { get; set { field = value; strip = null; } }

    internal void Build(string key)
    {
        name = key;
        words = this.Put<Label>("words", new(3, High - 2 - Strip, Wide - 6, Strip), l =>
            l.Style = new(14, Face.Body, Pigment.White, Align: Align.Centre, ShrinkToFit: true));
        UpdateText();
    }

    /// <summary>Updates the text. A long one gets a second line, and the picture becomes smaller.</summary>
    void UpdateText()
    {
        Hint = Localize.GetLocalizedString(name);
        words.Text = text == null ? Hint : IsReady ? text : $"{Hint}\n{text}";
        words.Frame = new(3, 0, Wide - 6, TallStrip);
        bool tall = words.FitHeight() > 24;
        if (tall != isTall) { isTall = tall; strip = null; }
        words.Frame = new(3, High - 2 - StripHigh, Wide - 6, StripHigh);
    }

    float StripHigh => isTall ? TallStrip : Strip;

    void ILocalized.OnLocalize() => UpdateText();

    /// <summary>Sets the text below the name, such as "12:41:07". For a gift that can be taken now, it replaces the name.</summary>
    public void ShowStatus(string? text, bool ready = false)
    {
        this.text = text;
        IsReady = ready;
        UpdateText();
    }

    public void Show(bool show)
    {
        if (Object.IsShown == show) return;
        Object.Show(show);
        Object.Parent!.Get<CardLine>()!.Arrange();
    }

    /// <summary>The card sways in the wind, but not while it is hovered or focused.</summary>
    protected override void OnUpdate()
    {
        float wind = (float)Math.Sin(Stage.Clock.RealNow * 1.3f + RestPosition.X * 0.011f) * 2.2f + (float)Math.Sin(Stage.Clock.RealNow * 0.47f + RestPosition.X * 0.004f)
            * 1.8f;
        // a gift that can be taken sways more
        if (IsReady) wind = wind * 1.6f + 2.5f * (float)Math.Sin(Stage.Clock.RealNow * 6) * MathF.Max(0, (float)Math.Sin(Stage.Clock.RealNow * 0.9f));
        sway += ((IsHovered || IsFocused ? 0 : wind) - sway) * MathF.Min(1, Time.RealDelta * 7);
        (Object.Angle, Object.Position) = (sway, RestPosition);
    }

    protected override Vector2 ExtraOffset => new(0, 3 * HighlightAmount + 2 * PressAmount);

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        var corner = Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform;
        painter.Draw(paper ??= Paper.Plate(Wide, High - 8, Pigment.White, radius: 9, shade: 4, weight: 3.4f), Matrix3x2.CreateTranslation(0, 8) * corner,
            HighlightAmount > 0 ? Tint * Colour.Mix(Pigment.White, Pigment.Gold, 0.35f * HighlightAmount) : Tint);
        painter.Draw(strip ??= Paper.Patch(Wide - 6, StripHigh, IsReady ? Pigment.Vermilion : Pigment.Purse, radius: 6),
            Matrix3x2.CreateTranslation(3, High - 2 - StripHigh) * corner, Tint);
        if (face is not { Object.IsShown: true })
        {
            drawing ??= Stage.Service<Art>().Get(Picture);
            float side = isTall ? 36 : 46, middle = isTall ? 32 : 40, scale = side / MathF.Max(drawing.Size.X, drawing.Size.Y);
            painter.DrawInto(drawing, new(Wide / 2 - drawing.Size.X * scale / 2, middle - drawing.Size.Y * scale / 2, drawing.Size.X * scale, drawing.Size.Y * scale),
                corner, Tint);
        }
        painter.Draw(peg ??= MenuWindow.Peg, Matrix3x2.CreateScale(0.8f) * Matrix3x2.CreateTranslation(Wide / 2 - 6, -6) * corner, Tint);
    }
}
