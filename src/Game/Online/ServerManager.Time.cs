using System.Collections;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Online;

// Server time and the duel week.
public sealed partial class ServerManager
{
    const int MaxTimeLeaderBoardRequest = 30;
    internal const string KeySession = "SESSION";
    static readonly TimeSpan MaxDrift = TimeSpan.FromSeconds(5);

    public LeaderBoardData? leaderboardData;
    string? leaderboardOf;
    /// <summary>Seconds for which the cached ranking is used.</summary>
    public int cooldownLeaderBoardRequest;
    public ServerTime? serverTime;

    // ---- time

    /// <summary>Requests the server time.</summary>
    /// <param name="callback">Gets the time as "yyyyMMddHHmmss" in UTC; empty on failure.</param>
    public void GetTime(Action<string>? callback) => Run(IEGetTime(callback));

    /// <summary>Requests the server time, as a coroutine.</summary>
    public IEnumerator IEGetTime(Action<string>? callback) =>
        SendAndWait<TimeData>(Config.Instance.RouterTime, form: null, reply => callback?.Invoke(reply?.ti ?? ""));

    /// <summary>Corrects the game's server time, for instance after the machine was asleep. Small differences are ignored, so that countdowns run
    /// smoothly.</summary>
    public void SyncTime() => GetTime(text =>
    {
        if (text == "") return;
        var told = UtilityGame.ConvertStringTime(text);
        if (UtilityGame.serverNow is not { } known || (told - known).Duration() > MaxDrift)
            UtilityGame.SyncServerTime(told);
        UtilityGame.haveTimeServer = true;
    });

    /// <summary>Remaining seconds of a countdown that is called every second. Corrected by the server time after the machine was asleep.</summary>
    internal static int CountDown(int left, DateTime due) => UtilityGame.serverNow is { } now ? Math.Min(left - 1, (int)(due - now).TotalSeconds) : left - 1;

    // ---- duel week

    /// <summary>Requests the end of the week and starts the countdown.</summary>
    public void GetTimeArena() => GetTimeEnd((er, start, end, now) =>
    {
        if (er != (int)ErrorCode.Success) return;
        serverTime = new(start, end);
        cooldownTime = (int)(UtilityGame.ConvertStringTime(end) - UtilityGame.ConvertStringTime(now)).TotalSeconds;
        if (cooldownTime <= 0) return;
        CancelTimer(nameof(CoolDownTime));
        After(1, CoolDownTime, every: 1);
    });

    /// <summary>Requests the duel week.</summary>
    /// <param name="callback">Gets the result code, start, end and current time.</param>
    public void GetTimeEnd(Action<int, string, string, string>? callback) => Send<TimeArenaData>(Config.Instance.RouterGetTimeArena, form: null, reply =>
    {
        if (reply?.er == (int)ErrorCode.Maintain) isMaintain = true;
        callback?.Invoke(reply?.er ?? Disconnect, reply?.ts ?? "", reply?.te ?? "", reply?.ti ?? "");
    });

    void CoolDownTime()
    {
        cooldownTime = Math.Max(0, CountDown(cooldownTime, UtilityGame.ConvertStringTime(serverTime!.timeEnd)));
        if (cooldownTime == 0) CancelTimer(nameof(CoolDownTime));
    }

    public void GetSession(Action<int, int>? callback) => Send<SessionData>(Config.Instance.RouterGetSession, form: null, reply =>
    {
        callback?.Invoke(HandleCode(reply?.er), reply?.ss ?? 0);
    });

    /// <summary>Compares the current week with the last one that the hero has seen.</summary>
    /// <param name="callbackGetRewarded">Gets the new week if the reward of the last one is due. The caller must store the number with the reward.</param>
    public void GetSessionInPVP(Action? callbackFinishGetSession, Action<int>? callbackGetRewarded)
    {
        var settings = Stage.Service<Settings>();
        var key = KeySession + Hub.selectedSlotId;
        var hero = Hub.currentDataPlayer?.GetPVPId() ?? "";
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

    /// <summary>Requests the duel ranking and the hero's rank. Cached for 30 seconds.</summary>
    public void GetLeaderBoard(string id, Action<int, LeaderBoardData?>? callback)
    {
        if (cooldownLeaderBoardRequest > 0 && leaderboardData != null && leaderboardOf == id)
        {
            callback?.Invoke((int)ErrorCode.Success, leaderboardData);
            return;
        }
        Send<LeaderBoardData>(Config.Instance.RouterLeaderboard, () => [("id", id)], reply =>
        {
            if (reply is { IsSuccess: true } && (reply.l7 == null || reply.t3 is not { t0.Length: > 0, t1.Length: > 0, t2.Length: > 0 }))
                reply = null;
            int er = HandleCode(reply?.er);
            if (reply is { IsSuccess: true })
            {
                leaderboardData = reply;
                leaderboardOf = id;
                cooldownLeaderBoardRequest = MaxTimeLeaderBoardRequest;
                CancelTimer(nameof(CoolDownLeaderBoardRequest));
                After(1, CoolDownLeaderBoardRequest, every: 1);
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
