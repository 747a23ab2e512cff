using Krelo.Boot;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Menu;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Gallery;

/// <summary>Creates players with some progress, and opens the main menu for them.</summary>
public static class Menus
{
    /// <summary>Opens the menu for a player who has won a number of stages.</summary>
    public static void Open(int won, int hero = 0)
    {
        CreatePlayer(won, hero);
        Enter();
    }

    public static void Enter()
    {
        Stage.Current.Service<Art>().Load(SceneMainMenu.Drawings).Finish();
        Stage.Current.Scenes.Load(nameof(NameScene.mainMenu));
    }

    /// <summary>Calls an action as soon as the menu is open.</summary>
    public static void WhenOpen(Action act) => new SceneObject("visitor") { OutlivesScenes = true }.Add<Visitor>(v => v.Act = act);

    sealed class Visitor : Component
    {
        public Action Act = null!;

        protected override void OnUpdate()
        {
            if (PanelController.Instance == null) return;
            Act();
            Destroy();
        }
    }

    /// <summary>Creates the profile of a player who has won a number of stages.</summary>
    public static void CreatePlayer(int won, int hero = 0)
    {
        GameParts.Register(Stage.Current);
        LanguageManager.Instance.SetLanguage(LanguageManager.OfDevice);
        RemoteConfig.Instance.Init();
        PopupManager.Instance.Init();
        var hub = GameManager.Instance;
        hub.LoadPlayerCreated();
        hub.CreateHero(hero, "Inka Teastain");
        hub.SelectPlayerStartGame(0);
        for (int i = 0; i < won; i++)
            MapLevelManager.Instance.DoneLevelStateGame(TypeLevelMap.Normal, i / 15, i % 15, star: 3, clearTime: 60, bestTime: 60, gold: 0, exp: 0);
        if (won > 0) hub.UpdateLevelPlayer(won, 100);
        hub.currentDataPlayer!.bonusLevelUp = hub.currentDataPlayer.Level + 1;         // celebrated long ago
        hub.InitUnlockHero();                              // and all who came forward were met
        hub.SaveDataToLocalAllSlot();
        var settings = Stage.Current.Service<Settings>();
        settings.SetInt(UtilityGame.NewVersion + UtilityGame.GetVersion(), UtilityGame.TRUE);
        if (won > 15)
            foreach (var row in ObjectDataManager.Instance.generalGameData.listDataUnlock)
                settings.SetInt(UnlockButtonControl.KeyLocalSave + row.id, UtilityGame.TRUE);
    }
}
