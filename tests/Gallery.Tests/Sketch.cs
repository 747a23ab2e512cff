using System.Numerics;
using System.Runtime.CompilerServices;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Gallery.Tests;

/// <summary>Looks at what everybody on a stage draws: which picture or text, where on the screen, and in which colour. Nothing is painted for it.</summary>
sealed class Sketch : IWitness
{
    /// <summary>Pieces in a line: few enough to find the one that has changed.</summary>
    const int Together = 6;

    readonly ConditionalWeakTable<Page, Thing> known = [];
    readonly List<string> lines = [];
    /// <summary>A number for all that somebody draws, which changes with each corner and colour of it.</summary>
    readonly Dictionary<Drawn, double> sums = [];
    readonly HashSet<Drawn> done = [];
    readonly Painter painter;
    readonly Signs? signs;
    readonly bool isTold;
    readonly Writer line = new();
    Drawn? now;
    int pieces, heard;

    /// <summary>A picture, or a text; an account's number is drawn by lot, and never as wide as another.</summary>
    sealed record Thing(string Name, Vector2 Size, bool IsAccount = false)
    {
        /// <summary>Up to 1, by its name: another picture in the same place makes another sum.</summary>
        public double Weight { get; } = Letters.Number(Name) / (double)0xffffff;
    }

    /// <param name="signs">Who looks at painted pictures, too.</param>
    /// <param name="isTold">Somebody wants to read each line.</param>
    public Sketch(Signs? signs = null, bool isTold = false)
    {
        (this.signs, this.isTold) = (signs, isTold);
        painter = new(null) { Witness = this };
    }

    /// <summary>What is drawn without words: figures, the land, light.</summary>
    public double Rest => sums.Where(one => one.Key is not Widget).Sum(one => one.Value);

    /// <summary>All that is on a stage, from back to front, and at last what nobody sees right now.</summary>
    public List<string> Of(Stage stage)
    {
        lines.Clear();
        done.Clear();
        sums.Clear();
        Renderer.Of(stage).Draw(painter);
        End();
        if (!isTold) return lines;
        foreach (var root in stage.Roots.ToArray()) AddOthers(root);
        if (stage.Service<Hands>().Focus.On is { } widget) lines.Add(line.Add($"The keys speak to {widget.GetType().Name} {widget.Object.Name}").Finish());
        AddSounds(stage.Service<Sound>());
        return [.. lines];
    }

    /// <summary>What somebody would say of the last picture: what each widget says, where it stands, how large it is, and a number for how it is painted; who else is there, and what is heard.</summary>
    public IEnumerable<string> Say(Stage stage)
    {
        foreach (var (part, words) in new Witness(stage, []).Read())
            if (part is Figure figure) yield return $"{words} {string.Join('+', Enumerable.Range(0, 4).Select(track => figure.Playing(track)?.Name).OfType<string>())}";
            else if (part is Widget widget and not Bark && (sums.ContainsKey(widget) || words != ""))
            {
                var (at, size) = (widget.Object.World.Translation, widget.Size);
                yield return $"{(words == "" ? widget.Object.Name : words)} @{Writer.Whole(at.X)},{Writer.Whole(at.Y)} {Writer.Whole(size.X)}x{Writer.Whole(size.Y)} {Writer.Whole(sums.GetValueOrDefault(widget))}";
            }
        foreach (var fighter in stage.FindAll<BaseCharacterController>())
            if (fighter.stat?.health is { } health) yield return $"{fighter.Object.Name.Split('_')[0]} health {(fighter is PlayerController ? $"{Writer.Whole(health.Hp)} of " : "")}{Writer.Whole(health.GetFinal())}";
        foreach (var notice in stage.FindAll<Clips.Notice>()) yield return notice.Text;
        if (stage.Service<Hands>().Focus.On is { } focus) yield return "the keys speak to " + focus.Object.Name;
        foreach (var sound in stage.Service<Sound>().Heard.Distinct()) yield return "heard " + sound;
    }

    /// <summary>Since the last picture.</summary>
    void AddSounds(Sound sound)
    {
        if (sound.Heard.Count < heard) heard = 0;          // it forgets the oldest ones
        if (sound.Heard.Count > heard) lines.Add(line.Add($"Heard: {string.Join(' ', sound.Heard.Skip(heard))}").Finish());
        heard = sound.Heard.Count;
    }

    void AddOthers(SceneObject thing)
    {
        if (!thing.IsShown) return;
        foreach (var part in thing.Components)
            if (part is BaseCharacterController || part is Drawn other and not Bark && !done.Contains(other)) lines.Add(Words.Of(line, part).Finish());
        foreach (var child in thing.Children) AddOthers(child);
    }

    void End()
    {
        if (now != null && isTold) lines.Add(line.Finish());
        (now, pieces) = (null, 0);
    }

    /// <summary>Without what somebody says: he says something else each time.</summary>
    public void Turn(Drawn to)
    {
        End();
        if (to is Bark) return;
        now = to;
        done.Add(to);
        if (isTold) Words.Of(line, to);
    }

    public void Forget()
    {
        lines.Clear();
        sums.Clear();
        line.Finish();
        if (now != null && isTold) Words.Of(line, now);
    }

    public Page PageOf(Sprite sprite)
    {
        if (now != null) signs?.Look(sprite);              // a bubble is as wide as what is said just then
        return Make(new(sprite.Name, sprite.Bounds.Size));
    }

    public Page PageOf(TextBlock text)
    {
        var style = text.Style;
        var words = new Writer().Add($"{Words.Quote(text.Text.ToString())} {style.Face}").Add(text.LetterSize).Add(style.Colour);
        if (style.OutlineWidth > 0) words.Add(" in").Add(style.OutlineWidth).Add(style.Outline);
        if (style.Lower is { } lower) words.Add(" on").Add(lower);
        if (text.LineCount != 1) words.Add($" {text.LineCount} lines");
        return Make(new(words.Finish(), text.Size, Words.HasAccount(text.Text)));
    }

    Page Make(Thing thing)
    {
        var page = new Page(null, 1024, 1024);
        known.Add(page, thing);
        return page;
    }

    public void See(Page page, ReadOnlySpan<Vector2> at, ReadOnlySpan<Vector2> uv, Colour tint, float soaked, Colour soakedIn)
    {
        if (now == null) return;
        var (low, high) = (uv[0], uv[0]);
        foreach (var one in uv) (low, high) = (Vector2.Min(low, one), Vector2.Max(high, one));
        (low, high) = (low * 1024 - new Vector2(Page.Reserved), high * 1024 - new Vector2(Page.Reserved));
        var thing = high.X >= 0 && known.TryGetValue(page, out var found) ? found : null;
        if (thing?.IsAccount != true) Add(thing, at, low + high, tint, soaked, soakedIn);
        if (isTold) Write(thing, at, low, high, tint, soaked, soakedIn);
    }

    /// <summary>A widget's pieces count from where it stands, so that it can stand elsewhere.</summary>
    void Add(Thing? thing, ReadOnlySpan<Vector2> at, Vector2 part, Colour tint, float soaked, Colour soakedIn)
    {
        const double share = 1 / 8d;
        var from = now is Widget ? now.Object.World.Translation : default;
        double sum = tint.R + 2 * tint.G + 3 * tint.B + 4 * tint.A + soaked * (100 + soakedIn.R + 2 * soakedIn.G + 3 * soakedIn.B) + part.X + 2 * part.Y;
        for (int i = 0; i < at.Length; i++) sum += (i + 1) * (at[i].X - from.X + 2 * (at[i].Y - from.Y));
        sums[now!] = sums.GetValueOrDefault(now!) + sum * share * (1 + (thing?.Weight ?? 0));
    }

    void Write(Thing? thing, ReadOnlySpan<Vector2> at, Vector2 low, Vector2 high, Colour tint, float soaked, Colour soakedIn)
    {
        if (pieces++ == Together)
        {
            lines.Add(line.Finish());
            pieces = 1;
        }
        line.Add("; ").Add(thing?.Name ?? "colour");
        if (thing?.IsAccount == true) return;
        if (thing != null && (low.Length() > 0.6f || (high - thing.Size).Length() > 0.6f)) line.Add(" part").Add(low).Add(high);
        line.Add(" at");
        bool isBox = at.Length == 4 && at[0].Y == at[1].Y && at[1].X == at[2].X && at[2].Y == at[3].Y;
        if (isBox) line.Add(at[0]).Add(at[2]);
        else foreach (var corner in at) line.Add(corner);
        if (tint != Colour.White) line.Add(tint);
        if (soaked > 0) line.Add(" soaked").Add(soaked * 10).Add(soakedIn);
    }
}
