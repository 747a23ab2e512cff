namespace Krelo.Engine;

/// <summary>Art that is being loaded.</summary>
public sealed class ArtLoad : IWaitable
{
    readonly Art art;
    internal int Total, Done;                              // number of painting jobs

    internal ArtLoad(Art art) => this.art = art;

    /// <summary>From 0 to 1.</summary>
    public float Progress => IsDone ? 1 : Total == 0 ? 0 : 0.95f * Done / Total;
    public bool IsDone { get; internal set; }

    /// <summary>Blocks until everything is loaded: for a start without a loading screen.</summary>
    public void Finish()
    {
        while (!IsDone)
        {
            art.PlaceReady(double.MaxValue);
            if (!IsDone) Thread.Sleep(1);
        }
    }
}
