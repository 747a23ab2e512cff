namespace Krelo.Ui;

/// <summary>A window of the menu that decides by itself whether and how it opens when somebody in the street asks for it.</summary>
public interface IChecksFirst
{
    void CheckToOpen();
}
