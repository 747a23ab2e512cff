using Krelo.Engine;
using Krelo.Modes;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Boot;

/// <summary>Requests that are repeated in the background, most of them until they are answered.</summary>
public static class OnlineJobs
{
    const int RemoteConfigJob = 2, VersionJob = 3, TimeJob = 4, TimeCheckJob = 5, ResultsJob = 6, SaveWarningJob = 7, InvitationJob = 8;

    static CountTimeOnlineGame Ticker => GameCounter.Instance.countTimeInGame!;

    public static void Begin()
    {
        Ticker.RegisterListener(RemoteConfigJob, new(3, FetchDataRemoteConfig));
        Ticker.RegisterListener(VersionJob, new(2, GetVersionGame));
        Ticker.RegisterListener(TimeJob, new(1, FetchServerTime));
        Ticker.RegisterListener(TimeCheckJob, new(60, () => ServerManager.Instance?.SyncTime()));
        Ticker.RegisterListener(ResultsJob, new(15, ReportUnsentResults));
        Ticker.RegisterListener(SaveWarningJob, new(2, new SaveWarning().Check));
        Ticker.RegisterListener(InvitationJob, new(5, new InvitationWarning(() => Ticker.RemoveListener(InvitationJob)).Check));
    }

    static void FetchDataRemoteConfig()
    {
        if (RemoteConfig.Instance.IsHasData) Ticker.RemoveListener(RemoteConfigJob);
        else RemoteConfig.Instance.FetchData();
    }

    static void FetchServerTime()
    {
        if (UtilityGame.haveTimeServer) Ticker.RemoveListener(TimeJob);
        else ServerManager.Instance?.SyncTime();
    }

    /// <summary>Reports results that the server hasn't received yet. Runs as long as the game, because any request may fail.</summary>
    static void ReportUnsentResults()
    {
        if (UnreportedFights.IsOpen) UnreportedFights.Report();
        ServerManager.Instance?.ResendDuel();
        Stage.Current.Service<RankHelper>().ResendResults();
    }

    /// <summary>Stores the versions that the server asks for. The next start compares them with its own.</summary>
    static void GetVersionGame() => ServerManager.Instance?.SendGetVersion(reply =>
    {
        if (reply is not { IsSuccess: true }) return;
        var settings = Stage.Current.Service<Settings>();
        settings.SetInt(VersionRequired.keyVersionForceUpdateData, reply.fv);
        settings.SetInt(VersionRequired.keyVersionShouldUpdateData, reply.cv);
        Ticker.RemoveListener(VersionJob);
    });
}
