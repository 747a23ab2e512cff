/*
 * Builds exhibits of the main menu, most of them through Menus.Open with numbers that set the
 * player's progress. Those that show a window also have a Play action, which gets the running time
 * and lets OpenOnce open the window at two seconds, well before the picture at 3.5.
 * MenuWithAllNews takes a longer way: it creates the player, sets the server time and adds gold
 * before it enters the menu, then puts a dot on each entry once a scene has opened.
 */
using Krelo.Core;
using Krelo.Engine;
using Krelo.Menu;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Gallery;

/// <summary>The real main menu for players with different progress, and the windows opened from it.</summary>
public static class MenuScreens
{
    /// <summary>Windows that need no preparation before they are opened.</summary>
    static readonly TypeWindowInMainMenu[] windows =
    [
        TypeWindowInMainMenu.Accessories, TypeWindowInMainMenu.AdsRewardMain, TypeWindowInMainMenu.ArenaMode, TypeWindowInMainMenu.BlackMarket,
        TypeWindowInMainMenu.Collection,
        TypeWindowInMainMenu.ContactUs, TypeWindowInMainMenu.Costume, TypeWindowInMainMenu.Credit, TypeWindowInMainMenu.DailyQuestAchievement,
        TypeWindowInMainMenu.DescriptionLuckyWheel,
        TypeWindowInMainMenu.Event, TypeWindowInMainMenu.Facebook, TypeWindowInMainMenu.FirstPurchase, TypeWindowInMainMenu.FriendsLeaderboard,
        TypeWindowInMainMenu.GiftCode,
        TypeWindowInMainMenu.GuiAccessory, TypeWindowInMainMenu.InputNamePVP, TypeWindowInMainMenu.Login, TypeWindowInMainMenu.LuckyPrize,
        TypeWindowInMainMenu.LuckyPrizeWheel,
        TypeWindowInMainMenu.MapSelect, TypeWindowInMainMenu.Mode, TypeWindowInMainMenu.NewFeed, TypeWindowInMainMenu.NewPlayerGift,
        TypeWindowInMainMenu.OnlineGift,
        TypeWindowInMainMenu.PersonalRecord, TypeWindowInMainMenu.PopupBuySlotInventory, TypeWindowInMainMenu.PopupEnoughMaterial,
        TypeWindowInMainMenu.PopupRaidInfo,
        TypeWindowInMainMenu.PremiumUser, TypeWindowInMainMenu.Setting, TypeWindowInMainMenu.Shop, TypeWindowInMainMenu.Skill,
        TypeWindowInMainMenu.StarterPackage,
        TypeWindowInMainMenu.Survival, TypeWindowInMainMenu.TrickGame, TypeWindowInMainMenu.Update,
    ];

    /// <summary>
    /// The sizes and players are crossed, which gives four exhibits, such as menu/late-1680x720.
    /// Shop, Event and NewPlayerGift are opened for the new player here and again for the late one
    /// through the windows list, so the prefixes new- and window- keep their names apart.
    /// </summary>
    public static IEnumerable<Exhibit> All =>
    [
        new("menu/new", () => Menus.Open(0)) { PictureTime = 3 },
        new("menu/late", () => Menus.Open(52, 2)) { PictureTime = 3 },
        new("menu/feast", MenuWithAllNews) { PictureTime = 3 },
        .. new[] { (1280, 960), (1680, 720) }.SelectMany(size =>
            new[] { ("new", 0), ("late", 52) }.Select(player =>
                new Exhibit($"menu/{player.Item1}-{size.Item1}x{size.Item2}", () => Menus.Open(player.Item2, 2)) { PictureTime = 3, Size = size })),
        .. new[] { TypeWindowInMainMenu.Shop, TypeWindowInMainMenu.Event, TypeWindowInMainMenu.NewPlayerGift }.Select(type =>
            new Exhibit($"menu/new-{type}", () => Menus.Open(0)) { PictureTime = 3.5f, Play = time => OpenOnce(time, type) }),
        .. windows.Select(type => new Exhibit($"menu/window-{type}", () => Menus.Open(52, 2)) { PictureTime = 3.5f, Play = time => OpenOnce(time, type) }),
    ];

    /// <summary>Every feature has news. Only here a server has told the time, which some of them need.</summary>
    static void MenuWithAllNews()
    {
        // The player comes first, because the gold below is added to the current player. Time and
        // gold are both set before Enter, so that the menu finds them when it starts.
        Menus.CreatePlayer(84, 1);
        UtilityGame.currentTimeServerTimeZoneZero = new(2026, 12, 20, 9, 0, 0);
        UtilityGame.haveTimeServer = true;
        ResourcesUtil.Instance.AddResource(TypeResources.Resources, (int)TypeResourcesValue.Gold, 90_000, save: true);
        Menus.Enter();
        // The handler is attached after Enter and so relies on the scene opening later than that
        // call returns. The dots are posted once more, to be set after the work done during
        // opening, when SceneMainMenu.controls must exist.
        Stage.Current.Scenes.Opened += _ => Stage.Current.Post(() =>
        {
            // Goes through all values of the enum, not only those in the windows list.
            // DailyQuestAchievement alone gets a count of 12.
            foreach (var type in Enum.GetValues<TypeWindowInMainMenu>())
                SceneMainMenu.controls!.controlsUI.Entries.SetDot(type, type is TypeWindowInMainMenu.DailyQuestAchievement ? 12 : -1);
        });
    }

    /// <summary>Opens a window of the menu after two seconds.</summary>
    static void OpenOnce(float time, TypeWindowInMainMenu type)
    {
        // Play is called again and again, but the window must open once. Summed ticks seldom hit 2
        // exactly, so the nearest one is taken: with a tick of 0.02, for example, 2.00 passes
        // while 1.98 and 2.02 don't.
        if (MathF.Abs(time - 2) < Clock.Tick / 2) PanelController.Instance!.OpenPopupAndKeepParent(type);
    }
}
