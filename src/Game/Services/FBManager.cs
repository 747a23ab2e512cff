using Krelo.Engine;

namespace Krelo.Services;

/// <summary>The presents for friends of the game: who has taken which, and the pages that belong to them.</summary>
public sealed class FBManager : SingletonMonoDontDestroy<FBManager>
{
    public const string KeyLike = "IsLike", KeyJoinGroup = "IsJoinGroup", KeyCanReceive = "IsCanReceive";

    bool isLike, isJoinGroup, isCanReceive;

    Settings Settings => Stage.Service<Settings>();

    protected override void OnCreate() => className = nameof(FBManager);

    public void Init() => (isLike, isJoinGroup, isCanReceive) = (Read(KeyLike), Read(KeyJoinGroup), Read(KeyCanReceive));

    public bool IsLike { get => isLike; set => Write(KeyLike, isLike = value); }
    public bool IsJoinGroup { get => isJoinGroup; set => Write(KeyJoinGroup, isJoinGroup = value); }
    /// <summary>A present waits for the player to come back.</summary>
    public bool IsCanReceive { get => isCanReceive; set => Write(KeyCanReceive, isCanReceive = value); }

    bool Read(string key) => Settings.GetInt(key) != UtilityGame.FALSE;
    void Write(string key, bool value) => Settings.SetInt(key, value ? UtilityGame.TRUE : UtilityGame.FALSE);

    public void OpenFanpageOnApp() => Stage.Service<Links>().Open(RemoteConfig.Instance.GetStringValue("page_fans"));
}
