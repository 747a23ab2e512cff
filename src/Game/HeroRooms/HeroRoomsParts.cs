using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.HeroRooms;

/// <summary>Registers the scene and the windows of the heroes: hero selection, skills, equipment, costumes and the Album.</summary>
public static class HeroRoomsParts
{
    public static void Register(Stage stage)
    {
        SelectCharacterManager.Register(stage);
        stage.AddWindow<ControlUISKillUpPlayer>(TypeWindowInMainMenu.Skill);
        stage.AddWindow<ControlUIUpdateChar>(TypeWindowInMainMenu.Update);
        stage.AddWindow<ControlCostume>(TypeWindowInMainMenu.Costume);
        stage.AddWindow<PanelEquipController>(TypeWindowInMainMenu.SkinEquip);
        stage.AddWindow<ControlUICollections>(TypeWindowInMainMenu.Collection);
        stage.Service<MenuModules>().Add(new HeroMenuModule());
    }
}
