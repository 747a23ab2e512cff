namespace Krelo.Services;

/// <summary>How a film came to its end.</summary>
public enum FilmEnd { Failed, Skipped, Finished }

/// <summary>Shows films for a present.</summary>
public interface IFilmHouse
{
    /// <summary>One could begin now.</summary>
    bool IsReady { get; }
    /// <summary>Asks for one; it may take a while, or never come.</summary>
    void Request(string id);
    /// <summary>Shows one, and tells how it ended when it has gone.</summary>
    void Show(string id, Action<FilmEnd> ended);
}
