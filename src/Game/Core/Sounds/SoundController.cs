using Krelo.Engine;

namespace Krelo.Core;

/// <summary>Plays the sounds of a character: two channels with one sound each, and any number of one-shot sounds.</summary>
public class SoundController : Component
{
    Voice? own, common;

    Sound Sound => Stage.Service<Sound>();

    /// <summary>Plays a short sound that no later one interrupts.</summary>
    public void PlayAudioOneShotFile(string? clip)
    {
        if (clip != null) PlayOnce(clip);
    }

    protected void PlayOnce(string clip, float volume = 1) => Sound.PlayOnce(clip, Object.WorldPosition, this, volume, PitchOf(clip));

    /// <summary>Pitch factor of a sound; 2 is an octave higher.</summary>
    protected virtual float PitchOf(string clip) => 1;

    public void PlayAudioFile(string? clip, bool loop = false) => Play(ref own, clip, loop);
    public void PlayAudioCommonFile(string? clip, bool loop = false) => Play(ref common, clip, loop);

    void Play(ref Voice? channel, string? clip, bool loop)
    {
        channel?.Stop();
        channel = clip == null ? null : Sound.Play(clip, at: Object.WorldPosition, loop: loop, owner: this);
    }

    public void FinishAllSound()
    {
        own?.Stop();
        common?.Stop();
        own = common = null;
    }

    protected override void OnDisable() => FinishAllSound();
}
