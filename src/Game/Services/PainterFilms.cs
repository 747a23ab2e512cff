using Krelo.Engine;

namespace Krelo.Services;

/// <summary>Ad network with the game's own videos, which are always available.</summary>
public sealed class PainterFilms : IFilmHouse
{
    PainterFilm? film;

    /// <summary>Raised when a video has been watched completely, before it is closed.</summary>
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
