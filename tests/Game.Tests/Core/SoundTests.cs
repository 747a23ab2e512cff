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
        SoundManager.bgmAudio = "menu";
        Manager.Init();
    }

    public void Dispose() => stage.Dispose();

    void Frames(int count)
    {
        for (int i = 0; i < count; i++) stage.Update();
    }

    [Fact]
    public void Music_fades_in_and_changes_while_nobody_hears_it()
    {
        Assert.Equal("menu", Sound.NowPlaying);
        Frames(20);
        Assert.Equal(0, Sound.GetLevel("audioTrans"), 3);

        Manager.AudioFadeChange("duel");
        Frames(79);
        Assert.Equal("menu", Sound.NowPlaying);
        Frames(2);
        Assert.Equal("duel", Sound.NowPlaying);
        Frames(21);
        Assert.Equal(0, Sound.GetLevel("audioTrans"), 3);
        Assert.False(Manager.isTransition);
    }

    [Fact]
    public void A_window_that_is_put_away_is_silent_until_the_player_comes_back()
    {
        Manager.SetSoundSEUI(0.5f);
        stage.Service<Screen>().TellPutAway();
        Assert.Equal((-80, -80), (Sound.GetLevel("audioBGM"), Sound.GetLevel("audioSE")));
        stage.Service<Screen>().TellReturned();
        Assert.Equal((0, -40), (Sound.GetLevel("audioBGM"), Sound.GetLevel("audioSE")));
    }

    [Fact]
    public void A_change_of_scene_wins_over_a_fade_that_has_just_begun()
    {
        Frames(3);
        SoundManager.bgmAudio = "duel";
        Manager.AudioFadeOut();
        Frames(82);
        Assert.Equal("duel", Sound.NowPlaying);
        Assert.Equal(-80, Sound.GetLevel("audioTrans"), 3);
        Manager.AudioFadeIn();
        Frames(21);
        Assert.Equal(0, Sound.GetLevel("audioTrans"), 3);
    }

    [Fact]
    public void A_change_of_scene_wins_over_a_change_of_music()
    {
        Manager.AudioFadeChange("duel");
        Frames(10);
        SoundManager.bgmAudio = "title";
        Frames(5);
        Manager.AudioFadeOut();
        Frames(100);
        Assert.Equal("title", Sound.NowPlaying);
    }

    [Fact]
    public void The_player_sets_how_loud_it_is()
    {
        Assert.Equal((1f, 1f), (Manager.GetValueSliderBGM(), Manager.GetValueSliderSE()));
        Manager.SetSoundBGMUI(0.5f);
        Assert.Equal(-40, Sound.GetLevel("audioBGM"));
        Assert.Equal(0.5f, Manager.GetValueSliderBGM());
        Assert.Equal(-40, UtilityGame.GetSoundBGM(0));
        Manager.Mute();
        Assert.Equal((-80f, -80f), (Sound.GetLevel("audioBGM"), Sound.GetLevel("audioSE")));
        Manager.UnMute();
        Assert.Equal((-40f, 0f), (Sound.GetLevel("audioBGM"), Sound.GetLevel("audioSE")));
    }

    [Fact]
    public void Every_sound_and_every_music_is_there()
    {
        using var log = new LogLines();
        UtilityGame.ForEachEnum<TypeSoundSE>(Manager.PlayAudioSE);
        foreach (var scene in SceneManager.Instance.listScene) Sound.Music(scene.bgmAudio);
        Assert.Empty(log);
    }

    [Fact]
    public void Buttons_click_and_grey_ones_knock()
    {
        var page = new SceneObject("page");
        page.Add<ScreenRoot>();
        var button = page.Put<Button>("button", new(0, 0, 100, 50));
        button.Click();
        Assert.Equal("ClickButton", Sound.Heard[^1]);
        button.IsGrey = true;
        stage.Service<Hands>().Focus.Set(button);
        stage.Service<Input>().Tap(Key.Enter);
        Frames(2);
        Assert.Equal("Deined", Sound.Heard[^1]);
        button.Object.Add<PlayAudioOnClickButton>(sound => sound.typeSound = TypeSoundSE.BuyPackage);
        button.Click();
        Assert.Equal("BuyPackage", Sound.Heard[^1]);
    }
}
