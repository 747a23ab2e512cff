namespace Krelo.Engine;

/// <summary>Folders of art on their way to the screen.</summary>
public sealed class ArtLoad : IWaitable
{
    readonly Art art;
    internal int Total, Done;                              // pieces of painting

    internal ArtLoad(Art art) => this.art = art;

    /// <summary>0 to 1.</summary>
    public float Progress => IsDone ? 1 : Total == 0 ? 0 : 0.95f * Done / Total;
    public bool IsDone { get; internal set; }

    /// <summary>Waits until all is ready: for a start without a loading screen.</summary>
    public void Finish()
    {
        while (!IsDone)
        {
            art.PlaceReady(double.MaxValue);
            if (!IsDone) Thread.Sleep(1);
        }
    }
}
