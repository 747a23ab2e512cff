using Krelo.Engine;

namespace Krelo.Services;

/// <summary>Ad network with the game's own videos, which are always available.</summary>
public sealed class HouseAds : IAdNetwork
{
    HouseAd? video;

    /// <summary>Raised when a video has been watched completely, before it is closed.</summary>
    public event Action? Completed;

    public bool IsReady => video is null or { IsDestroyed: true };

    public void Request(string id) { }

    public void Show(string id, Action<AdResult> ended)
    {
        if (!IsReady)
        {
            ended(AdResult.Failed);
            return;
        }
        video = new SceneObject("film").Add<HouseAd>(f => { f.Ended = ended; f.Completed = () => Completed?.Invoke(); });
    }
}
