using Krelo.Engine;
using Krelo.Modes;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Boot;

/// <summary>Requests that are repeated in the background, most of them until they are answered.</summary>
public static class OnlineJobs
{
    const int Switches = 2, Versions = 3, Clock = 4, ClockCheck = 5, LeftFights = 6, Saving = 7, Invitation = 8;

    static CountTimeOnlineGame Ticker => GameCounter.Instance.countTimeInGame!;

    public static void Begin()
    {
        Ticker.RegisterListener(Switches, new(3, FetchDataRemoteConfig));
        Ticker.RegisterListener(Versions, new(2, GetVersionGame));
        Ticker.RegisterListener(Clock, new(1, LearnTime));
        Ticker.RegisterListener(ClockCheck, new(60, () => ServerManager.Instance?.SyncTime()));
        Ticker.RegisterListener(LeftFights, new(15, ReportLeftFights));
        Ticker.RegisterListener(Saving, new(2, new SaveWarning().Check));
        Ticker.RegisterListener(Invitation, new(5, new InvitationWarning(() => Ticker.RemoveListener(Invitation)).Check));
    }

    static void FetchDataRemoteConfig()
    {
        if (RemoteConfig.Instance.IsHasData) Ticker.RemoveListener(Switches);
        else RemoteConfig.Instance.FetchData();
    }

    static void LearnTime()
    {
        if (UtilityGame.haveTimeServer) Ticker.RemoveListener(Clock);
        else ServerManager.Instance?.SyncTime();
    }

    /// <summary>Reports results that the server hasn't received yet. Runs as long as the game, because any request may fail.</summary>
    static void ReportLeftFights()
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
        Ticker.RemoveListener(Versions);
    });
}
