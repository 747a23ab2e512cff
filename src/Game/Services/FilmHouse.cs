namespace Krelo.Services;

/// <summary>Result of a rewarded video.</summary>
public enum AdResult { Failed, Skipped, Finished }

/// <summary>An ad network that shows rewarded videos.</summary>
public interface IAdNetwork
{
    /// <summary>Whether a video can be shown immediately.</summary>
    bool IsReady { get; }
    /// <summary>Starts loading a video. This may take a while or fail.</summary>
    void Request(string id);
    /// <summary>Shows a video, and reports the result after it was closed.</summary>
    void Show(string id, Action<AdResult> ended);
}
