using Krelo.Engine;

namespace Krelo.Services;

/// <summary>One film from its first stroke to the last. The present is there as soon as the picture is complete, however the film is left then.</summary>
public sealed class PainterFilm : Component
{
    const float Length = 12;

    PainterFilmView view = null!;
    Voice? brush;
    double began;
    bool ended;

    /// <summary>Told once, when the film has gone.</summary>
    public Action<FilmEnd>? Ended { get; set; }

    /// <summary>Told once, as soon as the picture is complete: he may look at it for as long as he likes.</summary>
    public Action? Completed { get; set; }

    /// <summary>0 to 1.</summary>
    public float Seen => Math.Clamp((float)(Stage.Clock.RealNow - began) / Length, 0, 1);

    protected override void OnCreate()
    {
        began = Stage.Clock.RealNow;
        view = Object.Add<PainterFilmView>(v => v.Build());
        view.Skip.Clicked += Leave;
        view.Thanks.Clicked += Leave;
        view.Window.Backed += Leave;
        view.Window.Open();
        brush = Stage.Service<Sound>().Play("paint_loop", loop: true, owner: this);
    }

    protected override void OnUpdate()
    {
        view.Show(Seen);
        if (Seen < 1 || brush == null) return;
        brush.Stop();
        brush = null;
        Stage.Service<Sound>().PlayOnce("stamp");
        Completed?.Invoke();
    }

    void Leave() => End(Seen >= 1 ? FilmEnd.Finished : FilmEnd.Skipped);

    void End(FilmEnd how)
    {
        if (ended) return;
        ended = true;
        if (!IsGone)
        {
            view.Window.CloseAtOnce();
            Object.Destroy();
        }
        Ended?.Invoke(how);
    }

    /// <summary>The scene went and took the film along.</summary>
    protected override void OnDestroy()
    {
        if (!Stage.IsQuitting) End(Seen >= 1 ? FilmEnd.Finished : FilmEnd.Failed);
    }
}
