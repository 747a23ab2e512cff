using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.MatchUi;

/// <summary>The stars of a stage. Missing ones are drawn empty.</summary>
public sealed class StarWinLose : Widget
{
    const float StarInterval = 0.2f, ThirdPitch = 1.26f, FifthPitch = 1.498f, LargeSize = 112, SmallSize = 92, StarStep = 120, LeanDegrees = 9;

    public readonly Picture[] sprStars = new Picture[3];

    public void Build()
    {
        for (int i = 0; i < sprStars.Length; i++)
        {
            float size = i == 1 ? LargeSize : SmallSize, x = Width / 2 + (i - 1) * StarStep, y = i == 1 ? 56 : 66;
            Picture Put(bool won) => this.Put<Picture>("star", new(x - size / 2, y - size / 2, size, size), p =>
            {
                p.Sprite = Paper.Star(size, won);
                p.Fit = PictureFit.Native;
                p.Object.Angle = (i - 1) * LeanDegrees;
            });
            Put(won: false);
            sprStars[i] = Put(won: true);
        }
    }

    public void UpdateUI(int number)
    {
        for (int i = 0; i < sprStars.Length; i++) sprStars[i].Object.Show(i < number);
    }

    /// <summary>Shows the stars one after the other, after a delay in seconds. Returns the delay of what follows.</summary>
    public float Play(float at)
    {
        var sound = Stage.Service<Sound>();
        for (int i = 0; i < sprStars.Length; i++)
        {
            if (!sprStars[i].Object.IsShown) continue;
            float pitch = i switch { 0 => 1, 1 => ThirdPitch, _ => FifthPitch };         // the sounds of three stars form a chord
            sprStars[i].StampIn(at).Then(() => sound.PlayOnce("star_land", pitch: pitch));
            at += StarInterval;
        }
        return at;
    }
}

/// <summary>The result and the record, as times; derived classes show other values.</summary>
public class TimeWinLose : Widget
{
    protected const float Column = 232, Room = 120, CountTime = 0.4f;

    Label record = null!;
    int shown;

    public Label lbTime = null!, lbBestTime = null!;

    protected virtual (string Now, string Best) LabelKeys => ("time_word", "best_word");
    protected virtual string Format(int value) => HudText.Time(value);

    public void Build()
    {
        lbTime = Put(0, LabelKeys.Now, Pigment.Ink);
        lbBestTime = Put(1, LabelKeys.Best, Pigment.Umber);
        record = this.Put<Label>("record", new(2 * Column + 3, 0, 210, 32), l =>
            l.Style = new(24, Face.Display, Pigment.Vermilion, Align: Align.Centre, ShrinkToFit: true));
        record.SetTextKey("new_best");
    }

    Label Put(int column, string word, Colour colour)
    {
        var name = this.Put<Label>("name", new(column * Column, 1, Room, 32), l =>
        {
            l.Style = new(18, Colour: Pigment.Umber, ShrinkToFit: true);
            l.Text = HudText.Of(word);
        });
        return this.Put<Label>("value", new(column * Column + MathF.Min(Room, name.TextRoom.X) + 10, 0, 100, 32), l => l.Style = new(25, Colour: colour));
    }

    public void UpdateUI(int time, int bestTime)
    {
        shown = time;
        (lbTime.Text, lbBestTime.Text) = (Format(time), bestTime > 0 ? Format(bestTime) : "–");
    }

    /// <summary>Counts up to the result, then marks a new record.</summary>
    public void Play(float at, bool isRecord)
    {
        record.Object.Show(isRecord);
        lbTime.CountUp(0, shown, CountTime, value => Format((int)value)).Delay(at);
        if (isRecord) record.StampIn(at + CountTime).Then(() => Stage.Service<Sound>().PlayOnce("stamp"));
    }
}

/// <summary>The reached round, and the record.</summary>
public sealed class RoundWinLose : TimeWinLose
{
    [PublicApi] public Label lbRound => lbTime;
    [PublicApi] public Label lbBestRound => lbBestTime;

    protected override (string, string) LabelKeys => ("round_word", "best_word");
    protected override string Format(int value) => value.ToString();
}

/// <summary>The hero and an enemy, beside the result window.</summary>
public sealed class WingWinLose : Component
{
    public enum State { Win, Lose, None }

    const float MatchSize = 0.64f, MaxEnemyWidth = 290;

    public State state = State.None;
    /// <summary>Name of the enemy's figure.</summary>
    public string EnemyName { get; set; } = "";
    public SceneObject panelWin = null!, panelLose = null!;

    public void Build(Widget sheet)
    {
        panelWin = Put(sheet, "win", Pigment.Gold);
        panelLose = Put(sheet, "lose", Pigment.Slate);
        panelWin.Hide();
        panelLose.Hide();
    }

    static SceneObject Put(Widget sheet, string name, Colour colour)
    {
        var wing = sheet.PutOnPage<Group>(name, new(0, 0, 448, 720), g => g.Pivot = default);
        wing.Put<Picture>("splash", new(212 - 226, 400 - 226, 452, 452), p =>
        {
            p.Sprite = Paper.Splash(116, reach: 226, fingers: 21, colour, seed: 6);
            p.Fit = PictureFit.Native;
            p.Tint = Colour.White.Fade(0.94f);
        });
        wing.Put<Group>("beside", default);                // the enemy's area, which a tutorial highlights
        foreach (var who in new[] { "hero", "slip" })
        {
            var place = new SceneObject(who, wing.Object);
            place.Add<Shadow>();
            place.Add<Figure>();
        }
        return wing.Object;
    }

    public void UpdateUI(bool isWin)
    {
        state = isWin ? State.Win : State.Lose;
        panelWin.Show(isWin);
        panelLose.Show(!isWin);
    }

    /// <summary>Hides the hero while a popup shows him, so that he isn't seen twice.</summary>
    protected override void OnUpdate()
    {
        if (state != State.None) (state == State.Win ? panelWin : panelLose).Show(!PopupManager.Instance.HasFigure);
    }

    /// <summary>Shows the hero and the enemy. Their place is set again, because the window may have moved.</summary>
    /// <param name="isBeaten">After a defeat: false if the player has given up, so that the hero still stands.</param>
    public void Play(DataPlayerInGamePlay hero, bool isBeaten)
    {
        bool won = state == State.Win;
        var wing = won ? panelWin : panelLose;
        wing.Get<Widget>()!.PageFrame = new(0, 0, 448, 720);
        var splash = wing.GetInDescendants<Picture>()!;
        splash.Object.Scale = new(0.6f);
        Tween.Scale(splash.Object, 1, 0.16f).Delay(WindowAnimation.OpenTime);

        var place = wing.Find("hero")!;
        place.Position = new Vector2(won ? 156 : 178, 632);
        place.Get<Shadow>()!.Width = 250;
        var figure = place.Get<Figure>()!;
        HeroLook.Dress(figure, hero);
        figure.Size = (won ? 0.98f : 1.02f) / MatchSize;
        if (won)
        {
            figure.Play(0, "win", loop: false);
            figure.Add(0, "idle", loop: true);
        }
        else if (isBeaten) figure.Play(0, "lose", loop: false);
        else figure.Play(0, "idle", loop: true);

        place = wing.Find("slip")!;
        place.Position = new Vector2(won ? 330 : 356, 652);
        place.IsFlipped = !won;
        figure = place.Get<Figure>()!;
        figure.Name = EnemyName;
        figure.HasAllParts = won;
        if (figure.Kind is not { } kind) return;
        figure.Size = MathF.Min(0.68f / MatchSize, MaxEnemyWidth / (kind.Canvas.X * kind.Scale));
        place.Get<Shadow>()!.Width = 150;
        var size = new Vector2(kind.Canvas.X * kind.Scale, kind.Height) * figure.Size;
        wing.Find("beside")!.Get<Widget>()!.Frame = new(place.Position.X - size.X / 2, place.Position.Y - size.Y, size.X, size.Y);
    }
}

/// <summary>Dresses a figure in a window like the hero in the match.</summary>
static class HeroLook
{
    public static void Dress(Figure figure, DataPlayerInGamePlay hero) => figure.Dress(hero.h, hero.sn, SkinPlayer.LookOf(hero.w), SkinPlayer.LookOf(hero.a));
}
