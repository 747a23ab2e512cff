using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>What this folder adds to a game: the popups that every scene shares, and the windows that show rewards.</summary>
public static class UiParts
{
    public static void Register(Stage stage)
    {
        stage.AddManager<PopupManager>();
        foreach (var window in new[] { TypeWindowInMainMenu.ShowItems, TypeWindowInMainMenu.ShowTenItems, TypeWindowInMainMenu.ShowOneItem })
            stage.AddWindow<RewardItems>(window);
    }

    /// <summary>Lets the main menu make a window when it is first opened.</summary>
    public static void AddWindow<T>(this Stage stage, TypeWindowInMainMenu type) where T : MainMenuBasePanel, new() =>
        stage.Templates.Register<T>("UI/" + type);
}
