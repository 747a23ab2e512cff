namespace Krelo.Ui;

/// <summary>The album window, <see cref="TypeWindowInMainMenu.Collection"/>.</summary>
public interface IHeroAlbum
{
    /// <summary>Shows the page of a hero.</summary>
    void OnSelectHero(int heroId);
}
