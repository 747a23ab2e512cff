using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>What this folder adds to a game: the popups that every scene shares.</summary>
public static class UiParts
{
    public static void Register(Stage stage) => stage.AddManager<PopupManager>();
}
