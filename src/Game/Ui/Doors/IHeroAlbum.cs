namespace Krelo.Ui;

/// <summary>The book of all that was seen: <see cref="TypeWindowInMainMenu.Collection"/>.</summary>
public interface IHeroAlbum
{
    /// <summary>Turns to the page of a hero.</summary>
    void OnSelectHero(int heroId);
}
