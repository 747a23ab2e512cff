namespace Krelo.Ui;

/// <summary>The login window, <see cref="TypeWindowInMainMenu.Login"/>.</summary>
public interface ILoginWindow
{
    /// <summary>Action that required the login. It runs after a successful login and is discarded if the window is closed.</summary>
    Action? AfterLogin { get; set; }
}
