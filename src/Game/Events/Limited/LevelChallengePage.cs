/*
 * Lays out the page for the level challenge and passes clicks on to its user. Build creates the
 * parts, so it has to run before the Show methods. These push in the state: ShowRules switches
 * between two layers, ShowFace updates one portrait, and ShowHero updates the figure, the level
 * and the start button. The progress of the event isn't read here but comes in as arguments, and a
 * click on a portrait only raises Picked, which leaves the selection to the subscriber.
 */
using System.Numerics;
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>State of a hero in the level challenge event.</summary>
public enum ChallengeState
{
    Open,
    /// <summary>The challenge is running.</summary>
    Running,
    Finished,
    /// <summary>The event ended before the hero had reached the last level.</summary>
    LevelTooLow,
}

/// <summary>Page of the level challenge event: a hero at a door frame with height marks, and the rewards of the levels.</summary>
public sealed class LevelChallengePage : EventPage
{
    /// <summary>
    /// HeroHeight places the mark for the level: 520 - 266 = 254 is the middle of the line, whose
    /// box starts 6 higher and is 12 high.
    /// </summary>
    const float DoorX = 256, Ground = 520, DoorSize = 0.92f, Column = 400, FaceStep = 90, HeroHeight = 266;

    readonly List<HeroFace> faces = [];
    Group chart = null!, rules = null!;
    HeroPreview stage = null!;
    Picture line = null!;
    Label level = null!;

    public GoalList Goals { get; private set; } = null!;
    /// <summary>Starts the challenge for the displayed hero.</summary>
    public Button StartChallenge { get; private set; } = null!;
    /// <summary>Closes the rules permanently.</summary>
    public Button ConfirmRules { get; private set; } = null!;

    /// <summary>Raised with the id of the hero whose portrait was clicked.</summary>
    public event Action<int>? Picked;

    protected internal override void Build()
    {
        // Positions of scene objects count from the middle of the page, the rectangles passed to
        // Put from its top left corner. Half the page size is subtracted to convert.
        var door = new SceneObject("door", Object) { Position = new Vector2(DoorX - Width / 2, Ground - Height / 2), Scale = new(DoorSize) };
        door.Add<StandingThing>(t => t.Drawing = "events/door-frame");
        stage = this.Put<HeroPreview>("hero", new(DoorX - 100, Ground - 350, 200, 362), s =>
        {
            s.Splash = Colour.Clear;
            s.FigureSize = 1.32f;
        });
        line = this.Put<Picture>("line", new(DoorX - 84, Ground - HeroHeight - 6, 210, 12), p =>
        {
            p.Sprite = Stage.Service<Art>().Paint("events/mark", new(210, 12), canvas =>
            new Cutout("mark", weight: 0).Line(Pigment.Vermilion, "0,7 60,5 140,8 210,5", 6, Taper.StartsHeavy).Draw(canvas), margin: 4);
            p.Fit = PictureFit.Native;
            p.Pivot = default;
        });
        level = this.Put<Label>("level", new(DoorX - 80, Ground - HeroHeight - 44, 160, 36), l =>
            l.Style = new(26, Face.Display, Pigment.White, Pigment.Vermilion.Rim(), OutlineWidth: 3.4f, Align.Centre, ShrinkToFit: true));
        chart = this.Put<Group>("chart", new(0, 0, Width, Height));
        // Both groups cover the whole page. What belongs to one view only must go into its group,
        // or ShowRules won't hide it. The door, the hero and the level lie outside both and stay
        // visible.
        rules = this.Put<Group>("rules", new(0, 0, Width, Height));
        for (int i = 0; i < UtilityGame.MAX_HERO; i++)
        {
            // The handler needs its own copy: all handlers would share i, which is MAX_HERO after
            // the loop.
            int hero = i;
            faces.Add(chart.Put<HeroFace>("face" + i, new(40, 64 + i * FaceStep, 74, 74), f => f.Build(hero)));
            faces[i].Clicked += () => Picked?.Invoke(hero);
        }
        StartChallenge = chart.Put<Button>("measure", new(DoorX - 110, Ground + 10, 220, 56),
            b => { b.Colour = Pigment.Vermilion; b.Icon = "growth"; }).SetTextKey("measure_me");
        chart.Put<Label>("about", new(Column, 26, Width - Column - 28, 30), l => l.Style = Paragraph(19)).SetTextKey("event_growth_about");
        Goals = chart.Put<GoalList>("marks", new(Column, 66, Width - Column - 20, Height - 96));
        Goals.Build();
        BuildRules();
    }

    void BuildRules()
    {
        rules.Put<Label>("title", new(Column + 20, 66, 560, 48), l => l.Style = Name(34, colour: Pigment.Vermilion.Shade())).SetTextKey("event_growth_how");
        for (int i = 0; i < 4; i++)
        {
            // Rows at 146, 228, 310 and 392; the last one ends at 452, above the button at 496.
            // The text keys count from 0, the displayed numbers from 1.
            float y = 146 + i * 82;
            rules.Put<Picture>("blot" + i, new(Column + 16, y, 60, 60),
                p => p.Sprite = Paper.Splash(22, reach: 30, fingers: 11, HeroPreview.ColourOf(i), i + 3)).Put<Label>("number", new(0, 0, 60, 60), l =>
                {
                    l.Style = new(26, Face.Display, Pigment.White, HeroPreview.ColourOf(i).Rim(), OutlineWidth: 3, Align.Centre);
                    l.Text = (i + 1).ToString();
                });
            rules.Put<Label>("rule" + i, new(Column + 96, y, 530, 60), l => l.Style = new(20, Wrap: true)).SetTextKey("event_growth_rule_" + i);
        }
        ConfirmRules = rules.Put<Button>("understood", new(Column + 96, 496, 260, 64), b => b.Colour = Pigment.Vermilion).SetTextKey("event_growth_go");
    }

    /// <summary>Shows the rules in place of the rewards. They are shown until the player has confirmed them.</summary>
    public void ShowRules(bool show)
    {
        rules.Object.Show(show);
        chart.Object.Show(!show);
    }

    public void ShowFace(int hero, ChallengeState state, bool chosen) => faces[hero].Show(state, chosen);

    /// <param name="why">Why the challenge can't be started; null if it can.</param>
    public void ShowHero(int hero, string levelNow, string? why)
    {
        var (own, costume) = SceneManager.Instance.CurrentHero();
        var (weapon, armour) = SceneManager.Instance.HeroGear();
        // Costume and gear are fetched for the current hero only, so any other one is shown
        // without them.
        if (hero == own) stage.Show(hero, costume, weapon, armour);
        else stage.Show(hero);
        level.Text = levelNow;
        Tween.Value(line.Object, 0, 1, 0.3f, t => line.Filled = t);
        (StartChallenge.IsDisabled, StartChallenge.DisabledReason) = (why != null, why);
    }

    protected internal override void PlayEntrance() => Goals.PlayEntrance();
}

/// <summary>Portrait button of a hero, with the state of the challenge.</summary>
sealed class HeroFace : Pressable
{
    Picture ring = null!, sign = null!;
    Portrait face = null!;

    internal void Build(int hero)
    {
        ring = this.Put<Picture>("ring", new(-7, -7, Width + 14, Height + 14), p => p.Sprite = Paper.Round(MathF.Round(Width + 14), Pigment.Gold));
        face = this.Put<Portrait>("face", new(0, 0, Width, Height), p => p.Hero = hero);
        sign = this.Put<Picture>("sign", new(Width - 26, Height - 26, 30, 30));
    }

    internal void Show(ChallengeState state, bool chosen)
    {
        ring.Object.Show(chosen);
        face.IsLocked = state == ChallengeState.LevelTooLow;
        Tween.Scale(Object, chosen ? 1.12f : 1, 0.12f);
        sign.Object.Show(state != ChallengeState.Open);
        // The sign is hidden now, so its old picture can stay. In the switches below, the default
        // case therefore means LevelTooLow.
        if (state == ChallengeState.Open) return;
        sign.Sprite = Paper.Round(30, state switch { ChallengeState.Running => Pigment.Vermilion, ChallengeState.Finished => Pigment.Malachite, _ => Pigment.Slate });
        // Each call adds a new icon; without this, the growth icon would remain under the tick
        // once a challenge is finished.
        foreach (var old in sign.Object.Children) old.Destroy();
        sign.Put<Picture>("icon", new(6, 6, 18, 18), p =>
            p.Sprite = Paper.Icon(state switch { ChallengeState.Running => "growth", ChallengeState.Finished => "tick", _ => "minus" }, 18));
        if (state == ChallengeState.Running) sign.Breathe(0.18f, 0.9f);
    }

    protected override float Radius => Width / 2;
    /// <summary>
    /// Only the round area counts. Squared distances are compared, which saves the root: with a
    /// width of 74 the limit is 37 * 37 = 1369, and a corner of the square, at 2738, is outside.
    /// </summary>
    public override bool Contains(Vector2 point) => Vector2.DistanceSquared(point, Area.Centre) <= Width * Width / 4;
}
