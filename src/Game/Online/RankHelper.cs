using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Online;

/// <summary>Sends results to the leaderboards and requests them.</summary>
public sealed class RankHelper
{
    const string KeyUnsent = "UnheardResults";
    const int MaxUnsent = 30;

    public bool isEnable = true;
    bool isSending;

    /// <summary>Raised for every result, even if it isn't sent.</summary>
    public event Action<RankType, int, int>? Sent;

    static GameManager Hub => GameManager.Instance;

    /// <summary>True if the game belongs to the current account and the account isn't banned. Other results are never sent.</summary>
    public static bool IsOwnGame => Hub.dataPlayerCreated is { isLoggedGoogle: true, isCheated: false } player
        && (player.GetIdAccount() ?? "") == Stage.Current.Service<Settings>().GetText(UtilityGame.KeyIdUser);

    /// <summary>Sends a result.</summary>
    /// <param name="value">Seconds or points.</param>
    /// <param name="mapId">Key of a stage; 0 on other leaderboards.</param>
    public void SentRankPointToServer(RankType type, int value, int mapId)
    {
        Sent?.Invoke(type, value, mapId);
        if (!isEnable || !IsOwnGame || Hub.currentDataPlayer is not { } hero) return;
        SentRankPointToServer(new()
        {
            tr = (int)type,
            id = hero.GetPVPId(),
            hi = Hub.selectedHeroId,
            na = hero.ShownName,
            lv = hero.Level,
            rp = value,
            mp = mapId,
        });
    }

    public void SentRankPointToServer(UserRanking data)
    {
        if (!isEnable) return;
        Unsent = [.. Unsent.TakeLast(MaxUnsent - 1), Record.Write(data)];
        ResendResults();
    }

    /// <summary>Results that no server has received yet, one per line.</summary>
    static string[] Unsent
    {
        get => Stage.Current.Service<Settings>().GetText(KeyUnsent).Split('\n', StringSplitOptions.RemoveEmptyEntries);
        set => Stage.Current.Service<Settings>().SetText(KeyUnsent, string.Join('\n', value));
    }

    /// <summary>Sends stored results, one after the other. Those of another account number wait for the server to which they belong.</summary>
    public void ResendResults()
    {
        if (isSending || Unsent.FirstOrDefault(result => result.Contains(Account.Instance.id)) is not { } result || ServerManager.Instance is not { } server)
            return;
        isSending = true;
        server.Send<Error>(Config.Instance.RouterUpdateRankingData, () => [("data", result)], reply =>
        {
            isSending = false;
            if (reply == null || reply.er == (int)ErrorCode.Maintain) return;
            Unsent = [.. Unsent.Where(other => other != result)];
            ResendResults();
        });
    }

    /// <summary>Requests a leaderboard. The callback gets an empty one if there is none.</summary>
    /// <param name="failed">Called instead if there is no response, so that the caller can keep older data.</param>
    public void GetRankData(RankPostData data, Action<RankResultData> callback, Action? failed = null)
    {
        failed ??= () => callback(new());
        if (!isEnable || Hub.dataPlayerCreated.isCheated) callback(new());
        else if (ServerManager.Instance is not { } server) failed();
        else server.GetRanking((int)data.type, data.limit, data.mapId, board =>
        {
            if (board is { er: (int)ErrorCode.Success, data: { } rows }) callback(rows);
            else failed();
        });
    }
}
