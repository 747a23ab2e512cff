using R3;

namespace Krelo.Engine;

/// <summary>Lets streams follow the frames of a stage instead of the clock of the machine.</summary>
public sealed class StageFrames : FrameProvider, IStageService
{
    readonly List<IFrameRunnerWorkItem> items = [];
    Clock clock = null!;

    void IStageService.Join(Stage stage)
    {
        stage.Service<Input>();                            // so that the streams see this frame's keys
        clock = stage.Clock;
        stage.Beginning += Advance;
    }

    public override long GetFrameCount() => clock.Frame;
    public override void Register(IFrameRunnerWorkItem callback) => items.Add(callback);

    void Advance()
    {
        int count = items.Count, kept = 0;
        for (int i = 0; i < count; i++)
        {
            bool goesOn = false;
            try { goesOn = items[i].MoveNext(clock.Frame); }
            catch (Exception error) { Journal.Error("A stream failed", error); }
            if (goesOn) items[kept++] = items[i];
        }
        items.RemoveRange(kept, count - kept);
    }
}

/// <summary>Streams for components.</summary>
public static class Streams
{
    /// <summary>A value each frame, for as long as the component exists, hidden or not.</summary>
    public static Observable<Unit> EveryUpdate(this Component owner) =>
        Observable.EveryUpdate(owner.Stage.Service<StageFrames>()).TakeWhile(_ => !owner.IsGone);
}
