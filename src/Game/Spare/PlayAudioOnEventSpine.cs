using Krelo.Engine;

namespace Krelo.Spare;

/// <summary>An event of a clip and the sound that goes with it.</summary>
public sealed record AudioEventData(string e_Audio, string? clip);

/// <summary>Plays a sound when a figure's clip passes an event.</summary>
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

/// <summary>Plays a sound again and again.</summary>
public sealed class LoopAudio : Component
{
    public string clip = "";
    public float timeLoop = 5;

    protected override void OnStart() => After(timeLoop, () => SoundManager.Instance.PlayAudioFile(clip), every: timeLoop);
}
