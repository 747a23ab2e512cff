using Krelo.Ai;
using Krelo.Charms;
using Krelo.Combat;
using Krelo.Data;
using Krelo.DevTools;
using Krelo.Engine;
using Krelo.Events;
using Krelo.Heroes;
using Krelo.HeroRooms;
using Krelo.MatchUi;
using Krelo.Menu;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Quests;
using Krelo.Online;
using Krelo.Pvp;
using Krelo.Services;
using Krelo.Shop;
using Krelo.Ui;

namespace Krelo.Boot;

/// <summary>Registers the templates, scenes and services of all folders.</summary>
public static class GameParts
{
    public static void Register(Stage stage)
    {
        CoreParts.Register(stage);
        DataTemplates.Register(stage.Templates);
        ProfileParts.Register(stage);
        OnlineParts.Register(stage);
        ServiceParts.Register(stage);
        UiParts.Register(stage);
        CombatParts.Register(stage);
        Creatures.Register(stage);
        HeroParts.Register(stage);
        ModeParts.Register(stage);
        MatchUiParts.Register(stage);
        EventParts.Register(stage);                        // a new day must begin before other features check what it brings
        HeroRoomsParts.Register(stage);
        CharmParts.Register(stage);
        ShopParts.Register(stage);
        QuestParts.Register(stage);
        PvpParts.Register(stage);
        MenuParts.Register(stage);
        StageParts.Register(stage);
        ProvideImplementations(stage);
        stage.Scenes.Register(nameof(NameScene.loadingMenu), BuildLoadingMenu);
    }

    /// <summary>Folders access those above them through small classes of their own. Here they get their implementations.</summary>
    static void ProvideImplementations(Stage stage)
    {
        stage.Provide<ProfileNeeds>(new GameProfileNeeds());
        stage.Provide<PlayerFacts>(new SwitchedFacts());
        stage.Provide<PopupNeeds>(new GamePopupNeeds());
        stage.Provide<LessonNeeds>(new RoomLessonNeeds());
        stage.Provide<OnlineNeeds>(new GameOnlineNeeds());
    }

    /// <summary>Opens the first scene of the game.</summary>
    /// <param name="isDeveloper">Also registers the developer tools.</param>
    public static void Begin(Stage stage, bool isDeveloper = false)
    {
        Register(stage);
        if (isDeveloper) DevToolsParts.Register(stage);
        stage.Scenes.Load(nameof(NameScene.loadingMenu));
    }

    static void BuildLoadingMenu()
    {
        new SceneObject("server").Add<ServerManager>();
        var page = new SceneObject("loading menu");
        var controls = page.Add<ControlUILoadingScene>();
        page.Add<SceneLoadData>(load => { load.requiredUpdate = VersionRequired.Make(page); load.controlUI = controls; });
    }
}
