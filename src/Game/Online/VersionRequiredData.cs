namespace Krelo.Online;

/// <summary>Which versions the far end wants: below <see cref="fv"/> the game must be renewed, below <see cref="cv"/> it should be.</summary>
public sealed class VersionRequiredData
{
    const int Success = 200;

    public int er, fv, cv;

    /// <summary>The far end took the question, and this is its answer.</summary>
    public bool IsAnswer => er == Success;
}
