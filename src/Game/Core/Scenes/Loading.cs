using System.Collections;
using Krelo.Engine;

namespace Krelo.Core;

/// <summary>The loading scene: fades out the music, loads the next scene and shows the progress.</summary>
public sealed class Loading : Component
{
    const int FadeOutFrames = 100, CoverFrames = 8;
    /// <summary>Progress that is shown when the music has faded out, before the next scene loads.</summary>
    const float FadeOutProgress = 0.6f;

    sealed class Target { public NameScene Scene; }

    LoadingView view = null!;

    public static void SetSceneName(NameScene nameScene) => Stage.Current.Service<Target>().Scene = nameScene;

    public string GetSceneName(NameScene nameScene) => nameScene.ToString();

    /// <summary>Waits a few frames, in which the previous scene covers itself with blank paper.</summary>
    public static IEnumerable<float> Cover() => Enumerable.Repeat(0f, CoverFrames);

    public static void Build() => new SceneObject("loading").Add<Loading>();

    protected override void OnCreate()
    {
        var manager = SceneManager.Instance;
        view = Object.Add<LoadingView>(v => v.Destination = manager.Destination ?? Destination.Default(Stage.Service<Target>().Scene));
        manager.Destination = null;
    }

    protected override void OnStart() => Run(ChangeScence());

    IEnumerator ChangeScence()
    {
        SoundManager.Instance.AudioFadeOut();
        for (int frame = 1; frame <= FadeOutFrames; frame++)
        {
            view.Progress = FadeOutProgress * frame / FadeOutFrames;
            yield return null;
        }
        if (Stage.Scenes.Load(GetSceneName(Stage.Service<Target>().Scene)) is not { } load)
            yield break;
        load.MayOpen = false;
        while (!load.IsReady || !view.IsPainted)
        {
            view.Progress = load.IsReady ? 1 : FadeOutProgress + (1 - FadeOutProgress) * load.Progress;
            yield return null;
        }
        if (Stage.HasWindow) GC.Collect();                    // a pause isn't noticeable here, but would be in a match
        load.MayOpen = true;
    }

    protected override void OnDestroy()
    {
        if (Stage.IsQuitting) return;
        SoundManager.Instance.AudioFadeIn();
        SceneManager.Instance.CurrentScene = Stage.Service<Target>().Scene;
    }
}
