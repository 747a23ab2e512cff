namespace Krelo.Online;

/// <summary>The boards on which players compare themselves.</summary>
public enum RankType { Survival, TrickMode, Campaign }

/// <summary>Takes the results of this player. Whoever speaks to the far end listens; as long as there is nobody, they stay at home.</summary>
public sealed class RankHelper
{
    public event Action<RankType, int, int>? Sent;

    /// <param name="value">Seconds or points.</param>
    /// <param name="mapId">The key of a stage; 0 on the other boards.</param>
    public void SentRankPointToServer(RankType type, int value, int mapId) => Sent?.Invoke(type, value, mapId);
}
