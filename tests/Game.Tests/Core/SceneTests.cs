/*
 * Tests scene changes through SceneManager. The constructor registers the parts and two scenes and
 * brings the stage to mainMenu; each test then asks for another scene and steps the stage frame by
 * frame. Two places tell the current scene: SceneManager.CurrentScene and stage.Scenes.Current.
 * They may differ during a change, so the tests look at both.
 */
using Krelo.Core;
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Tests.Core;

public class SceneTests : IDisposable
{
    readonly Stage stage = new(new() { Seed = 1 });
    static SceneManager Scenes => SceneManager.Instance;

    public SceneTests()
    {
        CoreParts.Register(stage);
        UiParts.Register(stage);
        stage.Scenes.Register("mainMenu", () => new SceneObject("menu"));
        // The third argument yields 50 rising values, from 0 to 0.98 in steps of 0.02.
        stage.Scenes.Register("gameplayPVPMode", () => new SceneObject("duel"), () => Enumerable.Range(0, 50).Select(i => i / 50f));
        Scenes.LoadScence(NameScene.mainMenu, SysnScene: false);
        stage.Update();
        // Set by hand, so that each test begins with the same value here as in
        // stage.Scenes.Current.
        Scenes.CurrentScene = NameScene.mainMenu;
    }

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Scene_change_goes_through_the_loading_scene()
    {
        // Each entry pairs the opened scene with the CurrentScene at that moment, which shows that
        // CurrentScene is up to date when Opened is raised.
        var seen = new List<(string, NameScene)>();
        stage.Scenes.Opened += name => seen.Add((name, Scenes.CurrentScene));
        Assert.True(Scenes.LoadScence(NameScene.gameplayPVPMode, SysnScene: true));
        Assert.Equal(NameScene.loadingScene, Scenes.CurrentScene);

        int frames = 0;
        // The limit of 600 frames ends the loop if the scene never opens; the range check below
        // then fails with 600.
        while (stage.Scenes.Current != "gameplayPVPMode" && frames < 600) { stage.Update(); frames++; }
        Assert.InRange(frames, 150, 200);
        Assert.Equal([("loadingScene", NameScene.loadingScene), ("gameplayPVPMode", NameScene.gameplayPVPMode)], seen);
        Assert.Equal("duel", SoundManager.bgmAudio);
    }

    [Fact]
    public void Loading_an_unknown_scene_has_no_effect()
    {
        using var log = new LogLines();
        bool left = false;
        Scenes.Leaving += () => left = true;
        Assert.False(Scenes.LoadScence(NameScene.SelectCharacter, SysnScene: true));
        // This name differs from the registered mainMenu only in upper case and is refused as
        // well.
        Assert.False(Scenes.LoadScence("MAINMENU", SysnScene: true));
        Assert.Equal(["Info : Don't have same scence to load!", "Info : Don't have same scence to load!"], log);
        // A few frames give a change that was started in spite of the result false the time to
        // show itself.
        for (int i = 0; i < 5; i++) stage.Update();
        Assert.Equal(("mainMenu", NameScene.mainMenu, "menu", false), (stage.Scenes.Current, Scenes.CurrentScene, SoundManager.bgmAudio, left));
    }
}
