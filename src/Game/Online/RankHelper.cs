using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Online;

/// <summary>Sends the results of this player to the boards, and asks for them.</summary>
public sealed class RankHelper
{
    const string KeyUnsent = "UnheardResults";
    const int MaxUnsent = 30;

    public bool isEnable = true;
    bool isSending;

    /// <summary>Told every result, whether it goes out or stays at home.</summary>
    public event Action<RankType, int, int>? Sent;

    static GameManager Hub => GameManager.Instance;

    /// <summary>The player to whom this game belongs plays it, and honestly. Nobody else's results are sent.</summary>
    public static bool IsOwnGame => Hub.dataPlayerCreated is { isLoggedGoogle: true, isCheated: false } player
        && (player.GetIdAccount() ?? "") == Stage.Current.Service<Settings>().GetText(UtilityGame.KeyIdUser);

    /// <param name="value">Seconds or points.</param>
    /// <param name="mapId">The key of a stage; 0 on the other boards.</param>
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

    /// <summary>Results of which nobody has heard yet, one a line.</summary>
    static string[] Unsent
    {
        get => Stage.Current.Service<Settings>().GetText(KeyUnsent).Split('\n', StringSplitOptions.RemoveEmptyEntries);
        set => Stage.Current.Service<Settings>().SetText(KeyUnsent, string.Join('\n', value));
    }

    /// <summary>Tells them one after the other, as long as somebody is there and open. Where he has another number, those of this one wait until he is back.</summary>
    public void ResendResults()
    {
        if (isSending || Unsent.FirstOrDefault(result => result.Contains(Account.Instance.id)) is not { } result || ServerManager.Instance is not { } server) return;
        isSending = true;
        server.Send<Error>(Config.Instance.RouterUpdateRankingData, () => [("data", result)], reply =>
        {
            isSending = false;
            if (reply == null || reply.er == (int)ErrorCode.Maintain) return;
            Unsent = [.. Unsent.Where(other => other != result)];
            ResendResults();
        });
    }

    /// <summary>Answers with an empty board if there is none.</summary>
    /// <param name="failed">Called in place of that when the far end didn't answer: an older board may still be good.</param>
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
