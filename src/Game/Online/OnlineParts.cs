using Krelo.Engine;

namespace Krelo.Online;

/// <summary>Registers the components of this folder.</summary>
public static class OnlineParts
{
    public static void Register(Stage stage) => stage.Templates.Register<SaveCloudService>("Managers/SaveCloudManager");
}
