namespace Krelo.Services;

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

    public virtual void PostScore(string leaderboardId, long score, Action<bool>? done = null) => done?.Invoke(false);
    public virtual void ShowLeaderboard(string leaderboardId = "") { }
    public virtual void ReportProgress(string achievementId, double progress, Action<bool> done) => done(false);
    public virtual void ShowAchievement() { }
}

/// <summary>A desktop has no club: nobody is ever let in.</summary>
public sealed class SocialService : SocialManager;
