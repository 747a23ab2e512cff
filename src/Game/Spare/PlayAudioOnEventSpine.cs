using Krelo.Engine;

namespace Krelo.Spare;

/// <summary>An animation event and its sound.</summary>
public sealed record AudioEventData(string e_Audio, string? clip);

/// <summary>Plays sounds at the events of a figure's animation.</summary>
public sealed class PlayAudioOnEventSpine : FigureEvents
{
    public AudioEventData[] audioEventData = [];

    protected override void OnPassed(TrackEntry entry, string name)
    {
        foreach (var data in audioEventData)
        {
            if (data.e_Audio != name) continue;
            SoundManager.Instance.PlayAudioFile(data.clip);
            return;
        }
    }
}

/// <summary>Plays a sound at regular intervals.</summary>
public sealed class LoopAudio : Component
{
    public string clip = "";
    public float timeLoop = 5;

    protected override void OnStart() => After(timeLoop, () => SoundManager.Instance.PlayAudioFile(clip), every: timeLoop);
}
