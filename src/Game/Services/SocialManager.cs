using Krelo.Engine;
using Krelo.Online;

namespace Krelo.Services;

/// <summary>Shows leaderboards.</summary>
public interface ILeaderboardView
{
    void Show(string leaderboardId);
}

/// <summary>The platform's game service: sign-in, leaderboards and achievements.</summary>
public abstract class SocialManager : SingletonMonoDontDestroy<SocialManager>
{
    protected override void OnCreate() => className = nameof(SocialManager);

    public virtual void Init() { }

    public virtual bool IsLogin => false;
    /// <summary>Signs in and reports whether it succeeded.</summary>
    public virtual void Login(Action<bool> done) => done(false);
    public virtual void Logout() { }
    public virtual string GetEmail() => "";
    /// <summary>Id of the player for the server and other players; empty if unknown.</summary>
    public virtual string UserId => "";
    public virtual string UserName => "";

    public virtual void PostScore(string leaderboardId, long score, Action<bool>? done = null) => done?.Invoke(false);
    public virtual void ShowLeaderboard(string leaderboardId = "") { }
    public virtual void ReportProgress(string achievementId, double progress, Action<bool> done) => done(false);
    public virtual void ShowAchievement() { }
}

/// <summary>Game service for desktop systems. Players are identified by a random id from the first launch, and the game's own server keeps the leaderboards.
/// There are no achievements.</summary>
public sealed class SocialService : SocialManager
{
    bool isLogin;

    public override bool IsLogin => isLogin;
    public override string UserId => Account.Instance.id;
    public override string UserName => Environment.UserName;

    public override void Login(Action<bool> done)
    {
        isLogin = true;
        done(true);
    }

    public override void Logout() => isLogin = false;

    public override void PostScore(string leaderboardId, long score, Action<bool>? done)
    {
        if (ServerManager.Instance is { } server) server.PostScore(leaderboardId, score, done);
        else base.PostScore(leaderboardId, score, done);
    }

    public override void ShowLeaderboard(string leaderboardId) => Stage.ServiceOrNull<ILeaderboardView>()?.Show(leaderboardId);
}
