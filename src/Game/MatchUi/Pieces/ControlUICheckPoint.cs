using System.Collections;
using System.Numerics;
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.MatchUi;

/// <summary>A stop on the progress bar: its position, and how much of the bar is filled when the hero reaches it.</summary>
public sealed record CheckPoint(Vector2 posPoint, float perPoint);

/// <summary>The stops for stages with the same number of sections.</summary>
public sealed record CheckPointGroup(CheckPoint[] perPoint);

/// <summary>Progress bar of a stage. The hero's portrait moves from stop to stop; the last stop is larger.</summary>
public sealed class ControlUICheckPoint : Widget
{
    const int MaxMarks = 8;
    const float Padding = 8, StopSize = 18, HeadSize = 34;

    static readonly CheckPointGroup[] groups = [.. Enumerable.Range(1, MaxMarks).Select(count =>
        new CheckPointGroup([.. Enumerable.Range(1, count).Select(i => new CheckPoint(new(i / (float)count, 0.5f), i / (float)count))]))];

    readonly Sprite ahead = Paper.Plate(StopSize, StopSize, Pigment.Bone, StopSize / 2, shade: 3),
        behind = Paper.Plate(StopSize, StopSize, Pigment.Malachite.Lighten(), StopSize / 2, shade: 3),
        end = Paper.Plate(StopSize, StopSize, Pigment.Vermilion, radius: 5, shade: 3);

    public CheckPointGroup[] checkPoint = groups;
    public readonly Picture[] objPoint = new Picture[MaxMarks];
    public int typePoint;
    public Bar sdCheckPoint = null!;
    public Portrait iconSpawnPointChar = null!;
    float goal;

    public void Build()
    {
        sdCheckPoint = this.Put<Bar>("road", new(0, 0, Width, Height), b => { b.Colour = Pigment.Malachite; b.FollowSeconds = 0; });
        for (int i = 0; i < MaxMarks; i++) objPoint[i] = this.Put<Picture>("stop", new(0, 0, StopSize, StopSize), p => p.Object.Hide());
        iconSpawnPointChar = this.Put<Portrait>("head", new(0, 0, HeadSize, HeadSize), p => p.Ground = Pigment.Paper);
        Walk();
    }

    /// <summary>Resets the bar. It gets one stop more than <paramref name="typeCheck"/>.</summary>
    public void Init(int typeCheck)
    {
        typePoint = Math.Clamp(typeCheck, 0, checkPoint.Length - 1);
        sdCheckPoint.Jump(goal = 0);
        var stops = checkPoint[typePoint].perPoint;
        for (int i = 0; i < stops.Length; i++)
        {
            bool last = i == stops.Length - 1;
            objPoint[i].Object.Show();
            objPoint[i].Object.Position = At(stops[i].posPoint.X);
            (objPoint[i].Object.Angle, objPoint[i].Object.Scale) = last ? (45, new(1.3f)) : (0, Vector2.One);
        }
        Walk();
    }

    /// <summary>Moves the portrait to a stop.</summary>
    public void SetPoint(int indexPoint)
    {
        StopSequences();
        var stops = checkPoint[typePoint].perPoint;
        goal = stops[Math.Clamp(indexPoint, 0, stops.Length - 1)].perPoint;
        if (IsActive) Run(AnimateProgress(goal));
    }

    /// <summary>The health bar of a boss may have hidden the progress bar meanwhile. It appears again with its final length.</summary>
    protected override void OnEnable()
    {
        base.OnEnable();
        if (sdCheckPoint == null || sdCheckPoint.Value >= goal) return;
        sdCheckPoint.Jump(goal);
        Walk();
    }

    IEnumerator AnimateProgress(float to)
    {
        for (float step = 0.001f; sdCheckPoint.Value < to; step += 0.001f)
        {
            sdCheckPoint.Jump(sdCheckPoint.Value + step * 0.1f);
            Walk();
            yield return null;
        }
    }

    Vector2 At(float share) => new Vector2(Padding + (Width - 2 * Padding) * share, Height / 2) - Pivot * Size;

    /// <summary>Moves the portrait to the end of the filled part, and colours the stops behind it.</summary>
    void Walk()
    {
        float now = sdCheckPoint.Value;
        iconSpawnPointChar.Object.Position = At(MathF.Min(now, 1)) - new Vector2(0, 2);
        var stops = checkPoint[typePoint].perPoint;
        for (int i = 0; i < stops.Length; i++)
            objPoint[i].Sprite = i == stops.Length - 1 ? end : stops[i].posPoint.X <= now ? behind : ahead;
    }
}
