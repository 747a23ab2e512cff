using Krelo.Engine;

namespace Krelo.Online;

/// <summary>Where the far end is, and what it answers to.</summary>
public sealed class Config
{
    public static Config Instance => Stage.Current.Service<Config>();

    /// <summary>Like "http://there:8080". Empty while nobody is there: then nothing is asked.</summary>
    public string RankingHost = "";
    public string RouterGetVersion = "/ranking/getVersion";
}
