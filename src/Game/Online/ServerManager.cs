using System.Collections;
using Krelo.Engine;

namespace Krelo.Online;

/// <summary>Speaks to the far end: rivals, rankings, copies of the game. The first scene brings it along.</summary>
public sealed class ServerManager : Component
{
    /// <summary>What a desktop calls itself there; 1 and 2 are phones.</summary>
    const string Platform = "0";

    /// <summary>Null until its object was created.</summary>
    public static ServerManager? Instance => Stage.Current.Service<Latest<ServerManager>>().Now;

    protected override void OnCreate()
    {
        if (Instance)
        {
            Object.Destroy();
            return;
        }
        Stage.Service<Latest<ServerManager>>().Now = this;
        Object.OutlivesScenes = true;
    }

    public void Init() { }

    /// <summary>Asks which versions may still play. Null if there is no answer that can be read.</summary>
    public void SendGetVersion(Action<VersionRequiredData?> callback)
    {
        if (Config.Instance.RankingHost != "") Run(GetVersion(callback));
        else callback(null);
    }

    IEnumerator GetVersion(Action<VersionRequiredData?> callback)
    {
        var call = Stage.Service<Web>().PostForm(Config.Instance.RankingHost + Config.Instance.RouterGetVersion, [("pf", Platform)]);
        yield return call;
        callback(call.Text != "" && Record.TryRead<VersionRequiredData>(call.Text, out var reply) ? reply : null);
    }
}
