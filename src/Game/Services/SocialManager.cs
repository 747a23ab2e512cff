namespace Krelo.Services;

/// <summary>The players' club of this system: who plays here, and how well.</summary>
public abstract class SocialManager : SingletonMonoDontDestroy<SocialManager>
{
    protected override void OnCreate() => className = nameof(SocialManager);

    public virtual void Init() { }

    public virtual bool IsLogin => false;
}

/// <summary>A desktop has no club.</summary>
public sealed class SocialService : SocialManager;
