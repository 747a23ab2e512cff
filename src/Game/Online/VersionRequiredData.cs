namespace Krelo.Online;

/// <summary>Supported versions: below <see cref="fv"/> an update is required, below <see cref="cv"/> recommended.</summary>
public sealed class VersionRequiredData : Error
{
    public int fv, cv;
}
