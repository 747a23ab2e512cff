using System.Numerics;
using Krelo.Engine;

namespace Krelo.Core;

/// <summary>Paints the destination from left to right as loading progresses, with a hero running at the brush.</summary>
public sealed class LoadingView : Component
{
    const int TipCount = 23, MaxTipStep = 3;
    /// <summary>Tips, by number, about characters of a single land. They are shown only on the way there.</summary>
    static readonly Dictionary<int, string> tipLands = new()
    {
        [8] = "almost-village", [10] = "loose-leaf-cliffs", [11] = "the-spill", [12] = "loose-leaf-cliffs", [13] = "sealwax-court", [15] = "pressed-woods",
        [20] = "almost-village", [21] = "almost-village", [22] = "almost-village",
    };

    /// <summary>The level from which a tip is shown, for features that unlock later: resetting skills, charms, glue, the fourth skill.</summary>
    static readonly Dictionary<int, int> tipLevels = new() { [17] = 2, [2] = 6, [14] = 9, [5] = 12 };

    /// <summary>Players below this level first see the last tips, which explain the first enemies.</summary>
    const int BeginnerLevel = 4;

    const float MaxPaintRate = 3, StepTime = 0.34f, BrushFade = 0.3f;

    PaintedLand land = null!;
    Label percent = null!, tip = null!;
    Figure runner = null!;
    Picture dust = null!;
    ArtLoad drawings = null!;
    int lastPercent = -1;
    Voice? brushSound;

    /// <summary>Remembers the last tip from one loading screen to the next, so that tips repeat late.</summary>
    sealed class LastTip { public int Tip = -1; }

    public Destination Destination { get; set; } = null!;

    /// <summary>Loading progress, 0 to 1. The painted part follows smoothly and never shrinks.</summary>
    public float Progress { get; set; }

    /// <summary>Whether the picture is completely painted.</summary>
    public bool IsPainted => land.Painted >= 1;

    protected override void OnCreate()
    {
        Object.Add<ScreenRoot>(root => root.Order = 100);
        Object.Put<PaperGround>("paper", new(0, 0, Screen.MinWidth, Screen.MinHeight), p => p.Anchors = Edges.All);
        var (hero, costume) = Destination.Hero is { } other ? (other, -1) : SceneManager.Instance.CurrentHero();
        string[] sheets = Destination.TimeOfDay != TimeOfDay.Day ? Land.Drawings(Stage, Destination.Land, Destination.TimeOfDay) : ["lands/" + Destination.Land];
        drawings = Stage.Service<Art>().Load([.. Clothes.DrawingsOf(hero, costume), .. sheets]);
        land = Object.PutOnPage<PaintedLand>("land", new(96, 124, 1088, 396), l =>
        {
            l.Land = Destination.Land;
            l.TimeOfDay = Destination.TimeOfDay;
        });

        Put("line", new(96, 38, 700, 26), Destination.Line, new(20, Face.Display, Pigment.Vermilion), Edges.Top);
        Put("name", new(96, 66, 700, 40), Destination.Name, new(34, Face.Display, Pigment.Ink, ShrinkToFit: true), Edges.Top);
        percent = Put("percent", new(1034, 66, 150, 40), "", new(34, Face.Display, Pigment.Umber, Align: Align.Right), Edges.Top);

        dust = land.Put<Picture>("dust", new(0, 0, 64, 40), d => d.Name = "fx/dust");
        var (weapon, armour) = Destination.Hero != null ? default : SceneManager.Instance.HeroGear();
        runner = new SceneObject("runner", land.Object).Add<Figure>(f => f.Dress(hero, costume, weapon, armour));
        runner.Play(0, "run", loop: true);
        runner.Object.Hide();
        dust.Object.Hide();
        if (!Destination.HidesTip) PutTip();
        PlaceRunner();
    }

    Label Put(string name, Box frame, string text, TextStyle style, Edges edges) =>
        Object.PutOnPage<Label>(name, frame, label =>
        {
            label.Text = text;
            label.Style = style;
            label.Anchors = edges;
        });

    void PutTip()
    {
        var sheet = Object.PutOnPage<Panel>("tip", new(96, 576, 1088, 104), p => p.Anchors = Edges.Bottom);
        sheet.Put<Picture>("title", new(32, -20, 128, 38), p =>
        {
            p.Sprite = Paper.Swash(128, 38, Pigment.Malachite, seed: 4);
            p.Anchors = Edges.UpperLeft;
        });
        sheet.Put<Label>("title text", new(40, -20, 100, 38), l =>
        {
            l.Style = new(20, Face.Display, Pigment.White, Pigment.Malachite.Rim(), OutlineWidth: 2, Align.Centre, ShrinkToFit: true);
            l.Anchors = Edges.UpperLeft;
        }).SetTextKey("tip");
        tip = sheet.Put<Label>("text", new(64, 16, 960, 76), l => l.Style = new(22, Align: Align.Centre, Wrap: true, ShrinkToFit: true));
        var next = sheet.Put<Button>("next", new(0, 0, 1088, 104), b => { b.Shape = ButtonShape.Invisible; b.TakesFocus = false; });
        next.Clicked += NextTip;
        NextTip();
    }

    void NextTip()
    {
        var before = Stage.Service<LastTip>();
        int level = SceneManager.Instance.HeroLevel(), number = before.Tip;
        if (number < 0) number = level < BeginnerLevel ? TipCount - MaxTipStep - 1 : RandNumber.Random(0, TipCount);
        do number = (number + RandNumber.Random(1, MaxTipStep + 1)) % TipCount;
        while (tipLands.GetValueOrDefault(number, Destination.Land) != Destination.Land || tipLevels.GetValueOrDefault(number) > level);
        before.Tip = number;
        tip.Text = Localize.GetLocalizedString("tip_" + number);
        tip.Alpha = 0;
        Tween.Fade(tip, 1, 0.2f);
    }

    protected override void OnUpdate()
    {
        if (!drawings.IsDone) return;
        runner.Object.Show();
        dust.Object.Show();
        float before = land.Painted;
        land.Painted = Math.Clamp(Progress, land.Painted, land.Painted + MaxPaintRate * Time.RealDelta);
        FadeBrushSound(land.Painted > before);
        PlaceRunner();
    }

    /// <summary>Fades the sound of the brush in while it paints, and out while it rests.</summary>
    void FadeBrushSound(bool paints)
    {
        brushSound ??= Stage.Service<Sound>().Play("paint_loop", loop: true, volume: 0, owner: this);
        if (brushSound != null) brushSound.Volume = Math.Clamp(brushSound.Volume + (paints ? Time.RealDelta : -Time.RealDelta) / BrushFade, 0, 1);
    }

    void PlaceRunner()
    {
        // The hero runs ahead of the brush. At the end it overtakes him, so that he stands within the picture.
        float ahead = 74 - 170 * MathF.Pow(land.Painted, 6), step = Time.RealNow / StepTime % 1;
        runner.Object.Position = new(land.Area.X + land.WetEdge + ahead, land.Area.Y + PaintedLand.GroundAt + 2);
        dust.Object.Position = runner.Object.Position - new Vector2(44 + 34 * step, 14 + 6 * step);
        dust.Object.Scale = new(0.5f + 0.5f * step);
        dust.Alpha = 1 - step;
        int now = (int)(land.Painted * 100);
        if (now == lastPercent) return;
        lastPercent = now;
        percent.Set(Percent.Write(land.Painted, stackalloc char[8]));
    }
}
