using System.Collections;
using Krelo.Engine;

namespace Krelo.Core;

/// <summary>The music of each scene, the sounds of the game, and how loud the player wants them.</summary>
public sealed class SoundManager : SingletonMonoDontDestroy<SoundManager>
{
    /// <summary>The levels, in decibels.</summary>
    public const float minVolume = -80, maxVolume = 0;
    const int StepsIn = 20, StepsOut = 80;

    enum Fade { None, In, Out }

    string? music, following;
    float initCurrBGM, initCurrSE, transition = maxVolume;
    bool muted;
    Fade fade;
    Sequence? fading;

    Sound Sound => Stage.Service<Sound>();

    /// <summary>The music of this scene, or of the next one while that is loading.</summary>
    public static string? bgmAudio { get => Instance.music; set => (Instance.music, Instance.following) = (value, null); }

    /// <summary>The music changes from one scene to the next.</summary>
    public bool isTransition => fade != Fade.None;

    protected override void OnCreate()
    {
        className = "SoundManager";
        (initCurrBGM, initCurrSE) = (UtilityGame.GetSoundBGM(maxVolume), UtilityGame.GetSoundSE(maxVolume));
        SetLevels();
        var hands = Stage.Service<Hands>();
        hands.Clicked += Click;
        hands.Refused += _ => PlayAudioSE(TypeSoundSE.Deined);
        hands.Focus.Moved += () => PlayAudioFile("focus");
        var screen = Stage.Service<Screen>();
        screen.PutAway += Mute;
        screen.Returned += UnMute;
    }

    /// <summary>What goes on sounds higher than what goes off.</summary>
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

    /// <summary>Silence until the scene's music is asked for again. It begins anew then.</summary>
    public void StopMusic() => Sound.Music(null, fade: 0);

    /// <summary>The scene's music from its first bar, even if it has run unheard until now.</summary>
    public void BeginMusic()
    {
        StopMusic();
        PlayAudioBGM();
    }

    public void AudioFadeIn()
    {
        if (isTransition) return;
        SetTransition(minVolume);
        Begin(Fade.In, FadeIn());
    }

    /// <summary>Leaves the scene's music, whatever else is going on.</summary>
    public void AudioFadeOut()
    {
        following = null;
        if (fade != Fade.Out) Begin(Fade.Out, FadeOut());
    }

    /// <summary>Goes over to another music.</summary>
    public void AudioFadeChange(string clip)
    {
        following = clip;
        Begin(Fade.Out, FadeOut());
    }

    void Begin(Fade kind, IEnumerator work)
    {
        fading?.Stop();
        fade = kind;
        fading = Run(work);
    }

    IEnumerator FadeIn()
    {
        for (int step = 1; step <= StepsIn; step++)
        {
            SetTransition(minVolume + (maxVolume - minVolume) * step / StepsIn);
            yield return null;
        }
        fade = Fade.None;
    }

    IEnumerator FadeOut()
    {
        float start = transition;
        for (int step = 1; step <= StepsOut; step++)
        {
            SetTransition(start + (minVolume - start) * step / StepsOut);
            yield return null;
        }
        var next = following;
        following = null;
        music = next ?? music;
        PlayAudioBGM();
        fade = Fade.None;
        if (next != null) AudioFadeIn();
    }

    /// <summary>A short piece in place of the scene's music, which comes back behind it.</summary>
    public void PlayJingle(string clip) => Sound.Music(clip, fade: 0.3f, then: music);

    public void SetMinVolume() => Sound.SetLevel("audioBGM", minVolume);
    public void SetCurrentVolume() => SetLevels();

    /// <summary>The music that was silenced stays so until the next scene's begins.</summary>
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

    /// <summary>Plays any sound by its name.</summary>
    public void PlayAudioFile(string? clip)
    {
        if (clip != null) Sound.Play(clip);
    }

    // ---- how loud

    /// <summary>Takes a slider's place, 0 to 1.</summary>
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

    [Offered] public float GetAudioBGM() => Sound.GetLevel("audioBGM");
    [Offered] public float GetAudioSE() => Sound.GetLevel("audioSE");
    [Offered] public float GetAudioTransVal() => Sound.GetLevel("audioTrans");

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
