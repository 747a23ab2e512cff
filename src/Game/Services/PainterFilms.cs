using Krelo.Engine;

namespace Krelo.Services;

/// <summary>Our own films: a word from the Painter, while a land is being painted. There is always one.</summary>
public sealed class PainterFilms : IFilmHouse
{
    PainterFilm? film;

    /// <summary>A film was seen to its end, and still hangs there.</summary>
    public event Action? Completed;

    public bool IsReady => film is null or { IsGone: true };

    public void Request(string id) { }

    public void Show(string id, Action<FilmEnd> ended)
    {
        if (!IsReady)
        {
            ended(FilmEnd.Failed);
            return;
        }
        film = new SceneObject("film").Add<PainterFilm>(f => (f.Ended, f.Completed) = (ended, () => Completed?.Invoke()));
    }
}
