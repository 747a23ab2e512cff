using System.Collections;
using Krelo.Engine;

namespace Krelo.Core;

/// <summary>Plays the background music and sound effects, and stores their volumes.</summary>
public sealed class SoundManager : SingletonMonoDontDestroy<SoundManager>
{
    /// <summary>Range of the volumes, in decibels.</summary>
    public const float minVolume = -80, maxVolume = 0;
    const int FadeInFrames = 20, FadeOutFrames = 80;

    enum Fade { None, In, Out }

    string? music, nextMusic;
    float initCurrBGM, initCurrSE, transition = maxVolume;
    bool muted;
    Fade fade;
    Sequence? fading;

    Sound Sound => Stage.Service<Sound>();

    /// <summary>The music of the current scene, or of the next one during loading.</summary>
    public static string? bgmAudio { get => Instance.music; set { Instance.music = value; Instance.nextMusic = null; } }

    /// <summary>Whether the music is fading in or out.</summary>
    public bool isTransition => fade != Fade.None;

    protected override void OnCreate()
    {
        className = "SoundManager";
        (initCurrBGM, initCurrSE) = (UtilityGame.GetSoundBGM(maxVolume), UtilityGame.GetSoundSE(maxVolume));
        SetLevels();
        var widgetInput = Stage.Service<WidgetInput>();
        widgetInput.Clicked += Click;
        widgetInput.Refused += _ => PlayAudioSE(TypeSoundSE.Deined);
        widgetInput.Focus.Moved += () => PlayAudioFile("focus");
        var screen = Stage.Service<Screen>();
        screen.Minimised += Mute;
        screen.FocusRegained += UnMute;
    }

    /// <summary>Plays the click sound. A toggle sounds higher when it is switched on than when it is switched off.</summary>
    void Click(Pressable pressed) =>
        Sound.PlayOnce((pressed.Get<PlayAudioOnClickButton>()?.typeSound ?? TypeSoundSE.ClickButton).ToString(),
            pitch: pressed is Toggle toggle ? toggle.IsOn ? 1.12f : 0.89f : 1);

    public void Init()
    {
        PlayAudioBGM();
        AudioFadeIn();
    }

    // ---- music

    public void PlayAudioBGM()
    {
        if (music != null) Sound.Music(music, fade: 0.05f);
    }

    /// <summary>Stops the music. The next <see cref="PlayAudioBGM"/> starts it from the beginning.</summary>
    public void StopMusic() => Sound.Music(name: null, fade: 0);

    /// <summary>Starts the scene's music from the beginning.</summary>
    public void RestartMusic()
    {
        StopMusic();
        PlayAudioBGM();
    }

    public void AudioFadeIn()
    {
        if (isTransition) return;
        SetTransition(minVolume);
        BeginFade(Fade.In, FadeIn());
    }

    /// <summary>Fades out the music and cancels a pending change to another one.</summary>
    public void AudioFadeOut()
    {
        nextMusic = null;
        if (fade != Fade.Out) BeginFade(Fade.Out, FadeOut());
    }

    /// <summary>Fades out the music, then fades in another one.</summary>
    public void AudioFadeChange(string clip)
    {
        nextMusic = clip;
        BeginFade(Fade.Out, FadeOut());
    }

    void BeginFade(Fade kind, IEnumerator work)
    {
        fading?.Stop();
        fade = kind;
        fading = Run(work);
    }

    IEnumerator FadeIn()
    {
        for (int step = 1; step <= FadeInFrames; step++)
        {
            SetTransition(minVolume + (maxVolume - minVolume) * step / FadeInFrames);
            yield return null;
        }
        fade = Fade.None;
    }

    IEnumerator FadeOut()
    {
        float start = transition;
        for (int step = 1; step <= FadeOutFrames; step++)
        {
            SetTransition(start + (minVolume - start) * step / FadeOutFrames);
            yield return null;
        }
        var next = nextMusic;
        nextMusic = null;
        music = next ?? music;
        PlayAudioBGM();
        fade = Fade.None;
        if (next != null) AudioFadeIn();
    }

    /// <summary>Plays a short piece, and then the scene's music again.</summary>
    public void PlayJingle(string clip) => Sound.Music(clip, fade: 0.3f, then: music);

    public void SetMinVolume() => Sound.SetLevel("audioBGM", minVolume);
    public void SetCurrentVolume() => SetLevels();

    /// <summary>Restores the volumes, but keeps the music silent until the next fade-in.</summary>
    public void StaySilent()
    {
        SetTransition(minVolume);
        SetLevels();
    }

    public void Mute() => Mute(true);
    public void UnMute() => Mute(false);

    void Mute(bool mute)
    {
        muted = mute;
        SetLevels();
    }

    // ---- sounds

    public void PlayAudioSE(TypeSoundSE type) => Sound.Play(type.ToString());

    /// <summary>Plays a sound by its name.</summary>
    public void PlayAudioFile(string? clip)
    {
        if (clip != null) Sound.Play(clip);
    }

    // ---- volume

    /// <summary>Sets the music volume from a slider value, 0 to 1.</summary>
    public void SetSoundBGMUI(float value)
    {
        initCurrBGM = minVolume * (1 - value) + maxVolume * value;
        SetLevels();
        UtilityGame.SaveSoundBGM(initCurrBGM);
    }

    public void SetSoundSEUI(float value)
    {
        initCurrSE = minVolume * (1 - value) + maxVolume * value;
        SetLevels();
        UtilityGame.SaveSoundSE(initCurrSE);
    }

    public float GetValueSliderBGM() => SliderOf(initCurrBGM);
    public float GetValueSliderSE() => SliderOf(initCurrSE);

    [PublicApi] public float GetAudioBGM() => Sound.GetLevel("audioBGM");
    [PublicApi] public float GetAudioSE() => Sound.GetLevel("audioSE");
    [PublicApi] public float GetAudioTransVal() => Sound.GetLevel("audioTrans");

    static float SliderOf(float level) => 1 - MathF.Abs(level / (maxVolume - minVolume));

    void SetTransition(float level)
    {
        transition = level;
        Sound.SetLevel("audioTrans", level);
    }

    void SetLevels()
    {
        Sound.SetLevel("audioBGM", muted ? minVolume : initCurrBGM);
        Sound.SetLevel("audioSE", muted ? minVolume : initCurrSE);
    }
}
