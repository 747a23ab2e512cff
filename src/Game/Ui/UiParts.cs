using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>Registers the shared popups and the reward windows.</summary>
public static class UiParts
{
    public static void Register(Stage stage)
    {
        stage.AddManager<PopupManager>();
        foreach (var window in new[] { TypeWindowInMainMenu.ShowItems, TypeWindowInMainMenu.ShowTenItems, TypeWindowInMainMenu.ShowOneItem })
            stage.AddWindow<RewardItems>(window);
    }

    /// <summary>Registers the template from which the main menu creates a window on first use.</summary>
    public static void AddWindow<T>(this Stage stage, TypeWindowInMainMenu type) where T : MainMenuBasePanel, new() =>
        stage.Templates.Register<T>("UI/" + type);
}
