namespace Krelo.Ui;

/// <summary>A menu window that decides itself whether and how it opens when its button in the main menu is clicked.</summary>
public interface IChecksFirst
{
    void CheckToOpen();
}
