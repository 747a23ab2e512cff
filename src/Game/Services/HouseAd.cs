using Krelo.Engine;

namespace Krelo.Services;

/// <summary>The game's own rewarded video. The reward is earned when the picture is complete, no matter how the video is closed then.</summary>
public sealed class HouseAd : Component
{
    const float Length = 12;

    HouseAdView view = null!;
    Voice? brushSound;
    double began;
    bool ended;

    /// <summary>Called once, after the video was closed.</summary>
    public Action<AdResult>? Ended { get; set; }

    /// <summary>Called once, when the picture is complete. The video stays open until the player closes it.</summary>
    public Action? Completed { get; set; }

    /// <summary>Progress, 0 to 1.</summary>
    public float Progress => Math.Clamp((float)(Stage.Clock.RealNow - began) / Length, 0, 1);

    protected override void OnCreate()
    {
        began = Stage.Clock.RealNow;
        view = Object.Add<HouseAdView>(v => v.Build());
        view.Skip.Clicked += Close;
        view.Thanks.Clicked += Close;
        view.Window.BackPressed += Close;
        view.Window.Open();
        brushSound = Stage.Service<Sound>().Play("paint_loop", loop: true, owner: this);
    }

    protected override void OnUpdate()
    {
        view.Show(Progress);
        if (Progress < 1 || brushSound == null) return;
        brushSound.Stop();
        brushSound = null;
        Stage.Service<Sound>().PlayOnce("stamp");
        Completed?.Invoke();
    }

    void Close() => End(Progress >= 1 ? AdResult.Finished : AdResult.Skipped);

    void End(AdResult result)
    {
        if (ended) return;
        ended = true;
        if (!IsDestroyed)
        {
            view.Window.CloseAtOnce();
            Object.Destroy();
        }
        Ended?.Invoke(result);
    }

    /// <summary>Reports the result if the scene is closed during the video.</summary>
    protected override void OnDestroy()
    {
        if (!Stage.IsQuitting) End(Progress >= 1 ? AdResult.Finished : AdResult.Failed);
    }
}
