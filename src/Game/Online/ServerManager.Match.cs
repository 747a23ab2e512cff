namespace Krelo.Online;

// Duels, names, versions.
public sealed partial class ServerManager
{
    /// <summary>What a desktop calls itself there; 1 and 2 are phones.</summary>
    const string Platform = "0";

    /// <summary>Asks which versions may still play. Null if there is no answer that can be read.</summary>
    public void SendGetVersion(Action<VersionRequiredData?> callback) => Ask(Config.Instance.RouterGetVersion, [("pf", Platform)], callback);
}
