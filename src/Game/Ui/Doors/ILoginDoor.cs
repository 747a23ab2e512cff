namespace Krelo.Ui;

/// <summary>The window in which one logs in: <see cref="TypeWindowInMainMenu.Login"/>.</summary>
public interface ILoginDoor
{
    /// <summary>What the player wanted to do when he was sent here. It is done as soon as he is in, and forgotten when he leaves.</summary>
    Action? Then { get; set; }
}
