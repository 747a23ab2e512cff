/*
 * Builds the exhibits of the hero selection and of the menu windows for skills, costumes,
 * collection and equipment. Window prepares a player with some progress, enters the main menu and
 * opens one popup when the scene has opened. Choose fills the hero slots and loads the selection
 * scene, and Make, called after it, waits for that scene and shows the form for a new hero. Both
 * Window and Make hang their last steps on Scenes.Opened and use Post to run them after the
 * handler.
 */
using Krelo.Core;
using Krelo.Engine;
using Krelo.HeroRooms;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Gallery;

/// <summary>Equipment, skills and costumes, opened from the main menu, and the hero selection.</summary>
public static class HeroRooms
{
    /// <summary>
    /// Choose comes before Make in each pair, since Make works on the scene that Choose loads.
    /// "rooms/asked" stops at the question whether to buy, while "rooms/joined" also finds that
    /// notification and answers yes. The spread range yields one skill exhibit per hero, from
    /// "rooms/skills0" to "rooms/skills4".
    /// </summary>
    public static IEnumerable<Exhibit> All =>
    [
        new("rooms/slots", () => Choose(2)) { PictureTime = 2.5f },
        new("rooms/small", () => Choose(3)) { PictureTime = 2.5f, Size = (720, 540) },
        new("rooms/small-full", () => Choose(8)) { PictureTime = 2.5f, Size = (800, 450) },
        new("rooms/first", () => Choose(0)) { PictureTime = 2.5f },
        new("rooms/sale", () => { Choose(1); Make(1); }) { PictureTime = 2.5f },
        new("rooms/closed", () => { Choose(1); Make(4); }) { PictureTime = 2.5f },
        new("rooms/asked", () => { Choose(1); Make(1, room => room.OnClickBuySoul()); }) { PictureTime = 2.5f },
        new("rooms/joined", () =>
            { Choose(1); Make(1, room => { room.OnClickBuySoul(); Stage.Current.Find<ControlUINotification>()!.ClickBtnYes(); }); }) { PictureTime = 2.5f },
        .. Enumerable.Range(0, 5).Select(hero => new Exhibit($"rooms/skills{hero}", () => Window(TypeWindowInMainMenu.Skill, hero: hero)) { PictureTime = 3 }),
        new("rooms/wardrobe", () => Window(TypeWindowInMainMenu.Costume)) { PictureTime = 3 },
        new("rooms/mine", () => Window(TypeWindowInMainMenu.Costume, tab: 1)) { PictureTime = 3 },
        new("rooms/costumes", () => Window(TypeWindowInMainMenu.Costume, tab: 2)) { PictureTime = 3 },
        new("rooms/costume-from", () => Window(TypeWindowInMainMenu.Costume, tab: 2, then: AskForCostume)) { PictureTime = 3 },
        new("rooms/album", () => Window(TypeWindowInMainMenu.Collection)) { PictureTime = 3 },
        new("rooms/album-slips", () => Window(TypeWindowInMainMenu.Collection, tab: 1)) { PictureTime = 3 },
        new("rooms/album-blunders", () => Window(TypeWindowInMainMenu.Collection, tab: 2)) { PictureTime = 3 },
        new("rooms/album-charms", () => Window(TypeWindowInMainMenu.Collection, tab: 3)) { PictureTime = 3 },
        new("rooms/gear", () => Window(TypeWindowInMainMenu.Update)) { PictureTime = 3 },
    ];

    /// <summary>Opens a window of the main menu for a player with some progress.</summary>
    static void Window(TypeWindowInMainMenu type, int tab = -1, int hero = 0, Action? then = null)
    {
        Menus.CreatePlayer(30, hero);
        ResourcesUtil.Instance.AddResource(TypeResources.Resources, (int)TypeResourcesValue.Gold, 900, save: true);
        // The three skills differ on purpose: levels 3, 2 and 1, all equipped, but the last one
        // not selected, so the page shows several states at once.
        GameManager.Instance.currentDataPlayer!.skillData.AddRange([new(indexSkill: 0, level: 3, indexSelect: 1, isEquip: true, isSelect: true),
            new(indexSkill: 1, level: 2, indexSelect: 2, isEquip: true, isSelect: true),
            new(indexSkill: 2, level: 1, indexSelect: 0, isEquip: true, isSelect: false)]);
        // Hero 0 owns skins 3 and 8 and hero 3 owns skin 5; the other costumes stay as
        // CreatePlayer left them.
        foreach (int skin in new[] { 3, 8 }) GameManager.Instance.SetSkinOwned(0, skin);
        GameManager.Instance.SetSkinOwned(3, 5);
        if (type == TypeWindowInMainMenu.Update) GameManager.Instance.currentDataPlayer!.itemWeapon.level = 60;      // looks different from the armour
        else GameManager.Instance.SetEquipSkin(3);
        // Enemies 4 and 6 are left out, so the collection has gaps between the ones seen.
        GameCounter.Instance.allTimeCounterData.sawEnemies.AddRange([0, 1, 2, 3, 5, 7, 8]);
        // The drawings are loaded to the end before the menu is entered, so the wardrobe doesn't
        // have to wait for them. Indices 0 to 12 give skin_0_0 to skin_0_12, and 13 and 14 give
        // skin_1_0 and skin_1_1. The filter drops just skin_0_10, because skin_1_0 ends with "_0"
        // after another underscore.
        if (type == TypeWindowInMainMenu.Costume)          // costume 10, the "Fair Copy", has no drawing of its own
            Stage.Current.Service<Art>()
                .Load([.. Enumerable.Range(0, 15).Select(i => i < 13 ? $"heroes/skin_0_{i}" : $"heroes/skin_1_{i - 13}").Where(name => !name.EndsWith("_10")),
                    "heroes/hero1", "heroes/hero3", "heroes/skin_3_5"])
                .Finish();
        Menus.Enter();
        Stage.Current.Scenes.Opened += _ => Stage.Current.Post(() =>
        {
            PanelController.Instance!.OpenPopupAndKeepParent(type);
            // A tab of -1 keeps the one the window chooses itself. Any other value needs a window
            // that has tabs, or this line throws.
            if (tab >= 0) PanelController.Instance.GetPanelPopup(type)!.Get<MenuWindow>()!.Tabs!.Chosen = tab;
            then?.Invoke();
        });
    }

    /// <summary>Selects the first costume that isn't sold, and asks where it can be found.</summary>
    static void AskForCostume()
    {
        var wardrobe = Stage.Current.Find<WardrobeView>()!;
        while (!wardrobe.Info.Object.IsShown) wardrobe.Next.Click();
        wardrobe.Info.Click();
    }

    /// <summary>Opens the hero selection with some heroes.</summary>
    public static void Choose(int heroes)
    {
        Menus.CreatePlayer(16);
        var hub = GameManager.Instance;
        // CreatePlayer has already made one hero, so zero means removing it, and the loop below
        // starts at 1. With 8 heroes it adds seven, of kinds 1, 2, 3, 4, 0, 1, 2, with the two
        // names in turn.
        if (heroes == 0) hub.RemovePlayer(0);
        string[] names = ["Ot [FF0000FF]Red", "Wren Lowroof"];
        for (int i = 1; i < heroes; i++) hub.CreateHero(i % 5, names[(i - 1) % 2]);
        // Finishes loading the drawings before the scene that shows them is requested.
        Stage.Current.Service<Art>().Load([.. SelectCharacterManager.Drawings]).Finish();
        Stage.Current.Scenes.Load(nameof(NameScene.SelectCharacter));
    }

    /// <summary>Selects a hero in the form for new heroes.</summary>
    static void Make(int hero, Action<ControlUICreateCharacter>? then = null) => Stage.Current.Scenes.Opened += _ =>
    {
        SelectCharacterManager.Instance!.ShowCreate();
        var room = SelectCharacterManager.Instance.createCharacter;
        room.playerDataIndex.Index = hero;
        // Without a further step the form is just shown. The 200 souls are added for the steps
        // that press the buy button, and the step is posted so that it runs after this handler has
        // returned.
        if (then == null) return;
        ResourcesUtil.Instance.AddResource(TypeResources.Resources, (int)TypeResourcesValue.Soul, 200, save: true);
        Stage.Current.Post(() => then(room));
    };
}
