namespace Krelo.Online;

/// <summary>Somebody on a list of everybody. His place counts from 0.</summary>
public sealed class HighScoreData
{
    public int pl, hi, lv;
    public string id = "", na = "";
    public long po;
}

/// <summary>The lines of a list that were asked for; <see cref="al"/> is how many there are in all, where that is told.</summary>
public sealed class HighScoresData : Error
{
    public int al;
    public List<HighScoreData> dt = [];
}

// The lists of everybody, and whom the player knows.
public sealed partial class ServerManager
{
    /// <summary>Only results of the player to whom this game belongs are sent.</summary>
    /// <param name="board">"score" or "pumpkins".</param>
    public void PostScore(string board, long score, Action<bool>? callback)
    {
        if (!RankHelper.IsOwnGame || Hub.currentDataPlayer is not { } hero)
        {
            callback?.Invoke(false);
            return;
        }
        Send<Error>(Config.Instance.RouterPostScore, () =>
        [
            ("bo", board), ("id", hero.GetPVPId()), ("na", hero.ShownName), ("hi", Number(Hub.selectedHeroId)), ("lv", Number(hero.Level)),
            ("po", score.ToString(System.Globalization.CultureInfo.InvariantCulture)),
        ], reply => callback?.Invoke(reply is { IsSuccess: true }));
    }

    /// <summary>The first of a list, and those around the player. Null if it can't be had.</summary>
    public void GetScores(string board, Action<HighScoresData?> callback) => SendForScores(Config.Instance.RouterGetScores, callback, ("bo", board));

    /// <summary>The others who play on this server, and the neighbours whom the player has met in duels.</summary>
    public void GetFriends(Action<HighScoresData?> callback) => SendForScores(Config.Instance.RouterFriends, callback);

    void SendForScores(string route, Action<HighScoresData?> callback, params (string, string)[] more) =>
        Send<HighScoresData>(route, () => [("id", Hub.currentDataPlayer?.GetPVPId() ?? ""), .. more], reply => callback(reply is { IsSuccess: true } ? reply : null));
}
