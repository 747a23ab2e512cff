using Krelo.Engine;

namespace Krelo.Server;

/// <summary>Speaks to the far end: rivals, rankings, copies of the game. The first scene brings it along.</summary>
public sealed class ServerManager : Component
{
    sealed class Holder { public ServerManager? Manager; }

    /// <summary>Null until its object was created.</summary>
    public static ServerManager? Instance => Stage.Current.Service<Holder>().Manager;

    protected override void OnCreate()
    {
        var holder = Stage.Service<Holder>();
        if (holder.Manager)
        {
            Object.Destroy();
            return;
        }
        holder.Manager = this;
        Object.OutlivesScenes = true;
    }

    public void Init() { }
}
