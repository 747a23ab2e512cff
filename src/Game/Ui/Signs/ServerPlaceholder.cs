/*
 * Wait and Fail both lead to Show, which builds the goat and the labels on first use, stores the
 * state and restarts the timer. OnResized places these children, while Paint draws the cup and
 * string itself, from sprites made when first needed. The flag isWaiting links the parts: it
 * selects the taut or the torn string and lets OnUpdate count towards the second text. Until the
 * first Show, layout and painting do nothing.
 */
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>Placeholder for content from the game server, while it loads or if the server can't be reached. It shows a tin-can telephone, whose string is torn
/// after a failure.</summary>
public sealed class ServerPlaceholder : Widget
{
    /// <summary>
    /// High and CupY are measured down from the top of the scene, to the goat's position and to the
    /// line of the string. Reach is the distance sideways from x = 0 to the cup's centre, and
    /// SlowAfter is in seconds.
    /// </summary>
    const float High = 132, CupY = 84, Reach = 150, SlowAfter = 5;

    /// <summary>Minimum height of the widget.</summary>
    public const float MinHeight = High + 50;

    Label text = null!, more = null!;
    SceneObject goat = null!;
    Sprite? cup, taut, torn, crumb;
    bool isWaiting;
    float since;

    void Build()
    {
        goat = new SceneObject("goat", Object) { IsFlipped = true };
        goat.Add<Figure>(f =>
        {
            f.Name = "five-leg-goat";
            f.Size = 0.86f;
            f.HasAllParts = true;
        });
        TextStyle Style(float size, Colour colour) => new(size, Colour: colour, Align: Align.Top, Wrap: true);
        text = this.Put<Label>("text", new(0, 0, 10, 30), l => l.Style = Style(20, Pigment.Ink));
        more = this.Put<Label>("more", new(0, 0, 10, 26), l => l.Style = Style(17, Pigment.Umber));
        // Sizes that arrived before now were ignored for lack of a goat, so the layout is made up
        // for here.
        OnResized();
    }

    /// <summary>Shows that the content is loading. After some seconds, an additional text explains that this may take a while.</summary>
    public void Wait(string words) => Show(words, waiting: true);

    /// <summary>Shows that the server can't be reached, with a text about what to do.</summary>
    public void Fail(string words) => Show(words, waiting: false);

    void Show(string words, bool waiting)
    {
        if (!goat) Build();
        isWaiting = waiting;
        // Each call restarts the count, even if it was already waiting, so the second text is
        // cleared below and can appear again.
        since = 0;
        text.Text = words;
        more.Text = "";
        Object.Show();
        this.FadeIn(waiting ? 0.3f : 0);                   // appears with a delay, so that it isn't visible for quick responses
    }

    protected override void OnResized()
    {
        if (goat == null) return;
        // Centres a block of High + 70; a height of 302 gives top = 50 and puts the goat 182 below
        // Area.Y. Paint repeats this formula, so change both together or the string parts from the
        // goat.
        float top = (Height - High - 70) / 2;
        goat.Position = new(Reach + 8, Area.Y + top + High);
        text.Frame = new(24, top + High + 22, Width - 48, 56);
        more.Frame = new(24, top + High + 52, Width - 48, 30);
    }

    protected override void OnUpdate()
    {
        if (!isWaiting) return;
        float before = since;
        since += Time.RealDelta;
        // True only in the frame that crosses the limit, such as from 4.99 to 5.01, so the text is
        // looked up once per wait.
        if (before < SlowAfter && since >= SlowAfter) more.Text = Localize.GetLocalizedString("far_end_is_far");
    }

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        if (goat == null) return;
        var middle = Matrix3x2.CreateTranslation(0, Area.Y + (Height - High - 70) / 2 + CupY) * transform;
        cup ??= Draw("cup", 84, 72, cut =>
            cut.Fill(Pigment.White, "-36,-30! 26,-20! 30,0 26,20! -36,30! -42,0", shade: 6)
                .Fill(Pigment.Umber.Lighten(), "-36,-30! -30,0 -36,30! -44,0", shade: 3, inner: 0.8f)
                .Line(Pigment.Indigo, "-18,-25 -13,0 -18,25", 5, Taper.Blunt).Line(Pigment.Indigo, "-4,-22 1,0 -4,22", 3, Taper.Blunt));
        painter.Draw(cup, Matrix3x2.CreateTranslation(-Reach - 42, -36) * middle, Tint);
        if (isWaiting)
        {
            taut ??= Draw("taut", 200, 60, cut => cut.Branch(Pigment.Umber, "-94,4 -50,-9 -8,2 40,10 94,-10", 3.4f, Taper.Blunt));
            // A fast sine, let through only while the slow one is positive: the string trembles
            // for about 1.2 seconds, then rests as long.
            float hum = (float)Math.Sin(Stage.Clock.RealNow * 23) * MathF.Max(0, (float)Math.Sin(Stage.Clock.RealNow * 2.6f));
            painter.Draw(taut,
                Matrix3x2.CreateTranslation(-100, -30) * Matrix3x2.CreateScale(1, 0.7f + 0.5f * hum) * Matrix3x2.CreateTranslation(-24, 0) * middle, Tint);
        }
        else
        {
            torn ??= Draw("torn", 100, 100, cut => cut.Branch(Pigment.Umber, "-46,-30 -26,-28 -14,-10 -18,14 -2,28 16,24 12,12", 3.4f, Taper.Blunt));
            crumb ??= Draw("crumb", 50, 70, cut => cut.Branch(Pigment.Umber, "18,-28 4,-22 -4,0 -2,16 -12,28", 3.4f, Taper.Blunt));
            painter.Draw(torn, Matrix3x2.CreateTranslation(-Reach + 26, -20) * middle, Tint);
            painter.Draw(crumb, Matrix3x2.CreateTranslation(Reach - 124, -18) * middle, Tint);
        }
    }

    Sprite Draw(string name, float w, float h, Func<Cutout, Cutout> cut) => Stage.Service<Art>().Paint("far end/" + name, new(w, h), canvas =>
    {
        // Moves the origin to the centre of the canvas, from which the points in the outlines
        // count.
        canvas.Translate(w / 2, h / 2);
        cut(new Cutout(name, weight: 4)).Draw(canvas);
    }, margin: 8);
}
