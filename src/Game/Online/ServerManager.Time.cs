using System.Collections;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Online;

// The time that counts for everyone, and the week of duels.
public sealed partial class ServerManager
{
    const int MaxTimeLeaderBoardRequest = 30;
    internal const string KeySession = "SESSION";
    static readonly TimeSpan MaxDrift = TimeSpan.FromSeconds(5);

    public LeaderBoardData? leaderboardData;
    string? leaderboardOf;
    /// <summary>For so many seconds the known list is shown again.</summary>
    public int cooldownLeaderBoardRequest;
    public ServerTime? serverTime;

    // ---- the time

    /// <param name="callback">Told the time as "yyyyMMddHHmmss" in GMT+0; empty if nobody knows it.</param>
    public void GetTime(Action<string>? callback) => Run(IEGetTime(callback));

    /// <summary>The same, for those who want to wait for it.</summary>
    public IEnumerator IEGetTime(Action<string>? callback) => SendAndWait<TimeData>(Config.Instance.RouterTime, null, reply => callback?.Invoke(reply?.ti ?? ""));

    /// <summary>Learns the time, or sets it right: a machine that slept has missed some. It is never moved by a moment, so that no
    /// countdown stumbles.</summary>
    public void SyncTime() => GetTime(text =>
    {
        if (text == "") return;
        var told = UtilityGame.ConvertStringTime(text);
        if (UtilityGame.serverNow is not { } known || (told - known).Duration() > MaxDrift) UtilityGame.SyncServerTime(told);
        UtilityGame.haveTimeServer = true;
    });

    /// <summary>Counts a second down to a moment; more if the machine has slept, and the far end's clock knows of it.</summary>
    internal static int CountDown(int left, DateTime due) => UtilityGame.serverNow is { } now ? Math.Min(left - 1, (int)(due - now).TotalSeconds) : left - 1;

    // ---- the week of duels

    /// <summary>Learns when this week ends, and counts down to it.</summary>
    public void GetTimeArena() => GetTimeEnd((er, start, end, now) =>
    {
        if (er != (int)ErrorCode.Success) return;
        serverTime = new(start, end);
        cooldownTime = (int)(UtilityGame.ConvertStringTime(end) - UtilityGame.ConvertStringTime(now)).TotalSeconds;
        if (cooldownTime <= 0) return;
        CancelTimer(nameof(CoolDownTime));
        After(1, CoolDownTime, 1);
    });

    /// <param name="callback">Told the code, and as texts the start and the end of the week and the time now.</param>
    public void GetTimeEnd(Action<int, string, string, string>? callback) => Send<TimeArenaData>(Config.Instance.RouterGetTimeArena, null, reply =>
    {
        if (reply?.er == (int)ErrorCode.Maintain) isMaintain = true;
        callback?.Invoke(reply?.er ?? Disconnect, reply?.ts ?? "", reply?.te ?? "", reply?.ti ?? "");
    });

    void CoolDownTime()
    {
        cooldownTime = Math.Max(0, CountDown(cooldownTime, UtilityGame.ConvertStringTime(serverTime!.timeEnd)));
        if (cooldownTime == 0) CancelTimer(nameof(CoolDownTime));
    }

    public void GetSession(Action<int, int>? callback) => Send<SessionData>(Config.Instance.RouterGetSession, null, reply =>
    {
        callback?.Invoke(HandleCode(reply?.er), reply?.ss ?? 0);
    });

    /// <summary>Compares the week with the one that this hero saw last.</summary>
    /// <param name="callbackGetRewarded">Told the new week, if there is one: the last one's prize is due, and whoever pays it stores the new number.</param>
    public void GetSessionInPVP(Action? callbackFinishGetSession, Action<int>? callbackGetRewarded)
    {
        var settings = Stage.Service<Settings>();
        var (key, hero) = (KeySession + Hub.selectedSlotId, Hub.currentDataPlayer?.GetPVPId() ?? "");
        session = PaidRewards.PaidUntil(PaidRewards.Week, hero, settings.GetInt(key) is var known and not 0 ? known : settings.GetInt(KeySession));
        GetSession((er, now) =>
        {
            if (er != (int)ErrorCode.Success) return;
            if (now < 1)
            {
                Needs.Notify(Text("disconnect_server"));
                return;
            }
            if (session == 0 || session > now)
            {
                settings.SetInt(key, session = now);
                PaidRewards.SetPaid(PaidRewards.Week, hero, now);
            }
            else if (now > session && ObjectDataManager.Instance.managerPvpData.listPrizeRankWeekData != null) callbackGetRewarded?.Invoke(now);
            callbackFinishGetSession?.Invoke();
        });
    }

    /// <summary>Who leads the duels, and where this hero stands. The answer serves him for half a minute.</summary>
    public void GetLeaderBoard(string id, Action<int, LeaderBoardData?>? callback)
    {
        if (cooldownLeaderBoardRequest > 0 && leaderboardData != null && leaderboardOf == id)
        {
            callback?.Invoke((int)ErrorCode.Success, leaderboardData);
            return;
        }
        Send<LeaderBoardData>(Config.Instance.RouterLeaderboard, () => [("id", id)], reply =>
        {
            if (reply is { IsSuccess: true } && (reply.l7 == null || reply.t3 is not { t0.Length: > 0, t1.Length: > 0, t2.Length: > 0 })) reply = null;
            int er = HandleCode(reply?.er);
            if (reply is { IsSuccess: true })
            {
                (leaderboardData, leaderboardOf, cooldownLeaderBoardRequest) = (reply, id, MaxTimeLeaderBoardRequest);
                CancelTimer(nameof(CoolDownLeaderBoardRequest));
                After(1, CoolDownLeaderBoardRequest, 1);
            }
            callback?.Invoke(er, reply is { IsSuccess: true } ? reply : null);
        });
    }

    void CoolDownLeaderBoardRequest()
    {
        if (--cooldownLeaderBoardRequest >= 1) return;
        cooldownLeaderBoardRequest = 0;
        CancelTimer(nameof(CoolDownLeaderBoardRequest));
    }
}
