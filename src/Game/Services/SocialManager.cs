using Krelo.Engine;
using Krelo.Online;

namespace Krelo.Services;

/// <summary>Where the club's lists hang.</summary>
public interface IBoardWall
{
    void Show(string leaderboardId);
}

/// <summary>The players' club of this system: who plays here, and how well.</summary>
public abstract class SocialManager : SingletonMonoDontDestroy<SocialManager>
{
    protected override void OnCreate() => className = nameof(SocialManager);

    public virtual void Init() { }

    public virtual bool IsLogin => false;
    /// <summary>Asks to be let in; the answer tells whether it worked.</summary>
    public virtual void Login(Action<bool> done) => done(false);
    public virtual void Logout() { }
    public virtual string GetEmail() => "";
    /// <summary>Who plays, for the far end and for others. Empty where nobody is known.</summary>
    public virtual string UserId => "";
    public virtual string UserName => "";

    public virtual void PostScore(string leaderboardId, long score, Action<bool>? done = null) => done?.Invoke(false);
    public virtual void ShowLeaderboard(string leaderboardId = "") { }
    public virtual void ReportProgress(string achievementId, double progress, Action<bool> done) => done(false);
    public virtual void ShowAchievement() { }
}

/// <summary>A desktop knows who plays by itself: by a number that was drawn at the first start. Its lists are kept by the game's own
/// server; it has no badges.</summary>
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

    public override void ShowLeaderboard(string leaderboardId) => Stage.Known<IBoardWall>()?.Show(leaderboardId);
}
