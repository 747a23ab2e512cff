namespace Krelo.Online;

/// <summary>Which versions the far end wants: below <see cref="fv"/> the game must be renewed, below <see cref="cv"/> it should be.</summary>
public sealed class VersionRequiredData : Error
{
    public int fv, cv;
}
