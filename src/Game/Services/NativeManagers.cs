/*
 * Gives each platform feature an abstract manager and a concrete service that adds nothing to it,
 * so callers can use the feature's methods where it doesn't exist. Every Instance property goes
 * through Get, which looks for a manager on the current stage before it creates the service. The
 * inherited defaults then answer: "not supported", a line in the journal, or nothing at all.
 */
using Krelo.Engine;

namespace Krelo.Services;

/// <summary>Creates managers for platform features that desktop systems lack. They are created on first access and kept.</summary>
static class NativeManagers
{
    public static T? Get<T, TService>(string name) where T : Component where TService : T, new()
    {
        var stage = Stage.Current;
        // The search is for the base type T, not TService, so another subclass that is already
        // there is used. It also comes before the check for quitting: existing managers can still
        // be reached then, but no new object is created and callers get null.
        if (stage.Find<T>() is { } found) return found;
        return stage.IsQuitting ? null : new SceneObject(name) { OutlivesScenes = true }.Add<TService>();
    }
}

/// <summary>System notifications while the game is closed.</summary>
public abstract class NotificationNativeManager : Component
{
    public static NotificationNativeManager? Instance => NativeManagers.Get<NotificationNativeManager, NotificationNativeService>("NotificationManager");

    /// <summary>Whether the system supports notifications.</summary>
    public virtual bool IsHere => false;
}

public sealed class NotificationNativeService : NotificationNativeManager;

/// <summary>Screen recording.</summary>
public abstract class VideoRecordingManager : Component
{
    [PublicApi] public Action? onStartRecordVideo, onPauseRecordVideo, onResumeRecordVideo, onStopRecordVideo;

    public static VideoRecordingManager? Instance => NativeManagers.Get<VideoRecordingManager, VideoRecordingService>("VideoRecordingManager");

    [PublicApi] public virtual void ShowRecordVideo() => Journal.Info(nameof(VideoRecordingManager));
    [PublicApi] public virtual bool CheckCapabilities() => false;
}

public sealed class VideoRecordingService : VideoRecordingManager;

/// <summary>A second analytics system.</summary>
public abstract class GoogleAnalyticManager : Component
{
    public static GoogleAnalyticManager? Instance => NativeManagers.Get<GoogleAnalyticManager, GoogleAnalyticService>("GoogleAnalyticManager");

    [PublicApi] public virtual void LogScreen(string screen) { }
    public virtual void LogEvent(string category, string action, string campaign, string label, long eventValue) { }
}

public sealed class GoogleAnalyticService : GoogleAnalyticManager;
/// <summary>
/// Instance creates a GoogleAnalyticService, so it returns this type only if one is already on the
/// stage.
/// </summary>
public sealed class GoogleAnalytic : GoogleAnalyticManager;
