/*
 * Tests SoundManager together with the engine's Sound service. The constructor starts the music
 * "menu", so each test begins during its fade-in. Tests then request a change, advance a number of
 * frames and read what plays and how loud the channels are: audioBGM and audioSE carry the volumes
 * of music and effects, audioTrans the fades. The last test covers the sounds of buttons.
 */
using Krelo.Core;
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Tests.Core;

public class SoundTests : IDisposable
{
    readonly Stage stage = new();
    static SoundManager Manager => SoundManager.Instance;
    Sound Sound => stage.Service<Sound>();

    public SoundTests()
    {
        CoreParts.Register(stage);
        UiParts.Register(stage);
        // Must be set before Init, which starts the music named here.
        SoundManager.bgmAudio = "menu";
        Manager.Init();
    }

    public void Dispose() => stage.Dispose();

    void Frames(int count)
    {
        for (int i = 0; i < count; i++) stage.Update();
    }

    [Fact]
    public void Music_changes_between_fade_out_and_fade_in()
    {
        Assert.Equal("menu", Sound.NowPlaying);
        // The fade-in is over after 20 frames at the latest; level 0 is full volume and -80
        // silence.
        Frames(20);
        Assert.Equal(0, Sound.GetLevel("audioTrans"), 3);

        Manager.AudioFadeChange("duel");
        // The old music plays on during the fade-out. The switch comes in frame 80 or 81, and the
        // fade-in is complete 21 frames later.
        Frames(79);
        Assert.Equal("menu", Sound.NowPlaying);
        Frames(2);
        Assert.Equal("duel", Sound.NowPlaying);
        Frames(21);
        Assert.Equal(0, Sound.GetLevel("audioTrans"), 3);
        Assert.False(Manager.isTransition);
    }

    [Fact]
    public void Sound_is_muted_while_the_window_is_in_the_background()
    {
        // Level -40 belongs to the slider value 0.5 and 0 to the value 1. Different volumes show
        // that each channel gets its own one back when the window returns.
        Manager.SetSoundSEUI(0.5f);
        stage.Service<Screen>().RaiseMinimised();
        Assert.Equal((-80, -80), (Sound.GetLevel("audioBGM"), Sound.GetLevel("audioSE")));
        stage.Service<Screen>().RaiseFocusRegained();
        Assert.Equal((0, -40), (Sound.GetLevel("audioBGM"), Sound.GetLevel("audioSE")));
    }

    [Fact]
    public void Scene_change_interrupts_a_fade_in()
    {
        // Stops in the middle of the first fade-in, so that the fade-out has to take over from it.
        Frames(3);
        SoundManager.bgmAudio = "duel";
        Manager.AudioFadeOut();
        Frames(82);
        Assert.Equal("duel", Sound.NowPlaying);
        // AudioFadeOut switches to bgmAudio but stays silent: nothing is heard until AudioFadeIn
        // is called.
        Assert.Equal(-80, Sound.GetLevel("audioTrans"), 3);
        Manager.AudioFadeIn();
        Frames(21);
        Assert.Equal(0, Sound.GetLevel("audioTrans"), 3);
    }

    [Fact]
    public void Scene_change_cancels_a_pending_change_of_music()
    {
        Manager.AudioFadeChange("duel");
        Frames(10);
        // Now two changes compete: "duel" is pending from AudioFadeChange, and the scene wants
        // "title".
        SoundManager.bgmAudio = "title";
        Frames(5);
        Manager.AudioFadeOut();
        // Longer than the 80 or so frames of a change, so a "duel" that was still pending would
        // have replaced "title" by now.
        Frames(100);
        Assert.Equal("title", Sound.NowPlaying);
    }

    [Fact]
    public void Volume_sliders_set_and_store_the_volume()
    {
        Assert.Equal((1f, 1f), (Manager.GetValueSliderBGM(), Manager.GetValueSliderSE()));
        Manager.SetSoundBGMUI(0.5f);
        Assert.Equal(-40, Sound.GetLevel("audioBGM"));
        Assert.Equal(0.5f, Manager.GetValueSliderBGM());
        // The level is stored and not the slider value: -40 for 0.5. The argument 0 would be the
        // level of full volume, so the result can't come from it.
        Assert.Equal(-40, UtilityGame.GetSoundBGM(0));
        // Muting must leave the stored volumes alone, because UnMute restores -40 and 0 from them.
        Manager.Mute();
        Assert.Equal((-80f, -80f), (Sound.GetLevel("audioBGM"), Sound.GetLevel("audioSE")));
        Manager.UnMute();
        Assert.Equal((-40f, 0f), (Sound.GetLevel("audioBGM"), Sound.GetLevel("audioSE")));
    }

    [Fact]
    public void All_sounds_and_music_files_exist()
    {
        // A missing file is noticed only by a line in the log, so the log has to be opened before
        // anything is played.
        using var log = new LogLines();
        UtilityGame.ForEachEnum<TypeSoundSE>(Manager.PlayAudioSE);
        foreach (var scene in SceneManager.Instance.listScene) Sound.Music(scene.bgmAudio);
        Assert.Empty(log);
    }

    [Fact]
    public void Disabled_buttons_play_another_sound()
    {
        var page = new SceneObject("page");
        page.Add<ScreenRoot>();
        var button = page.Put<Button>("button", new(0, 0, 100, 50));
        button.Click();
        Assert.Equal("ClickButton", Sound.RequestedSounds[^1]);
        button.IsDisabled = true;
        // The key reaches the button only if it has the focus.
        stage.Service<WidgetInput>().Focus.Set(button);
        stage.Service<Input>().Tap(Key.Enter);
        Frames(2);
        Assert.Equal("Deined", Sound.RequestedSounds[^1]);
        // The button is still disabled, and yet the sound chosen by this component is the one
        // requested.
        button.Object.Add<PlayAudioOnClickButton>(sound => sound.typeSound = TypeSoundSE.BuyPackage);
        button.Click();
        Assert.Equal("BuyPackage", Sound.RequestedSounds[^1]);
    }
}
