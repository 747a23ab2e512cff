/*
 * Shows the charm windows inside the real main menu. Visit prepares a player, an inventory and a
 * clock, loads the menu scene and leaves a Visitor behind. Once the menu exists, the Visitor opens
 * the charms window and runs the exhibit's own action, which clicks through the views like a
 * player. The inventory comes from a fixed random seed, and the actions rely on what it contains.
 */
using Krelo.Charms;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.HeroRooms;
using Krelo.Menu;
using Krelo.Profile;
using Krelo.Ui;
using static Krelo.Ui.TypeWindowInMainMenu;

namespace Krelo.Gallery;

/// <summary>The windows of charms, opened from the main menu with a filled inventory.</summary>
static class CharmsPlayed
{
    public static IEnumerable<Exhibit> All =>
    [
        Visit("bag", () => { }),
        Visit("bag-thousands", () => { }, 2000, Scroll),
        Visit("bag-new", () => { }, 0),
        Visit("materials", () => ChooseList(1)),
        Visit("other", () => ChooseList(2)),
        Visit("sell", Sell),
        Visit("glue", Glue),
        Visit("bench", () => { First<ICharmsWindow>().OnClickTabCraft(); First<WorkbenchView>().Patterns.CellOf(0)!.Click(); }),
        Visit("boxes", () => First<ICharmsWindow>().OnClickTabChest()),
        Visit("album", () => First<CharmsView>().Window.Tabs!.Chosen = 4),
        Visit("album-window", () => { PanelController.Instance!.OpenPopupAndCloseParent(Collection); First<AlbumView>().Window.Tabs!.Chosen = 3; }),
        Visit("snow", () => { GameManager.Instance.isEndNoelEvent = false; First<ICharmsWindow>().OnClickTabChest(); }),
        Visit("market", () => PanelController.Instance!.OpenPopupAndCloseParent(BlackMarket)),
        Visit("sources", () => First<BagView>().Card.Sources.Click()),
        Visit("bigger", () => First<BagView>().BuySlots.Click()),
        Visit("open-ten", OpenTen) with { PictureTime = 6, FrameInterval = 0.4f },
        Visit("full", () => PanelController.Instance!.PostEvent(EventID.ShowFullSlotPopup, new FullSlotOutbound(() => { }, TypeResources.Accessory))),
        Visit("thing", () => PanelController.Instance!.PostEvent(EventID.ShowInfoItem, AccessoriesHelper.GetRecipesData(54))),
    ];

    /// <summary>Opens the inventory, then calls <paramref name="then"/>.</summary>
    /// <param name="charms">Number of charms owned; 0 for a new player.</param>
    /// <param name="everyUpdate">Called in every update with the seconds since then.</param>
    static Exhibit Visit(string name, Action then, int charms = 140, Action<float>? everyUpdate = null) => new("charms-played/" + name, () =>
    {
        // With 0 charms the first number drops from 52 to 8 and Fill is skipped, so the bag holds
        // only what a created player has.
        Menus.CreatePlayer(charms == 0 ? 8 : 52, 2);
        PopupManager.Instance.Init();
        // Provided before the menu scene loads, so that the menu finds this clock and asks no
        // server.
        Stage.Current.Provide<ServerTimeService>(new FakeServerTime());
        if (charms > 0) Fill(charms);
        Stage.Current.Service<Art>().Load(SceneMainMenu.Drawings).Finish();
        Stage.Current.Scenes.Load(nameof(NameScene.mainMenu));
        // Has to outlive scenes: it is created while the change to the main menu is under way and
        // must still be there when the menu is.
        new SceneObject("visitor") { OutlivesScenes = true }.Add<Visitor>(v => { v.Then = then; v.EveryUpdate = everyUpdate; });
    }) { PictureTime = 2.5f };

    /// <summary>Returns the local time, because there is no server.</summary>
    internal sealed class FakeServerTime : ServerTimeService
    {
        /// <summary>
        /// Answers within the call itself, using UtilityGame.serverNow. That value must be set by
        /// then, since null throws here.
        /// </summary>
        protected override void GetTime(Action<string> answer) => answer(UtilityGame.ConvertTimeToString(UtilityGame.serverNow!.Value));
    }

    sealed class Visitor : Component
    {
        /// <summary>
        /// Real time at which the window was opened; below 0 means not yet.
        /// </summary>
        double openedAt = -1;

        public Action Then = null!;
        public Action<float>? EveryUpdate;

        protected override void OnUpdate()
        {
            // The menu may need several updates to appear, and until then nothing is opened or
            // timed.
            if (PanelController.Instance is not { } menu) return;
            if (openedAt < 0)
            {
                // Setting the time also makes this block run only once. EveryUpdate then counts
                // from the opening of the window, not from the start of the exhibit.
                openedAt = Stage.Clock.RealNow;
                menu.OpenPopupAndCloseParent(Accessories);
                Then();
            }
            EveryUpdate?.Invoke((float)(Stage.Clock.RealNow - openedAt));
        }
    }

    /// <summary>Scrolls up and down through all items at high speed.</summary>
    static void Scroll(float time) => First<BagView>().Items.View.Scroll = new(0, 14_000 * (1 - MathF.Abs(1 - time / 6 % 2)));

    /// <summary>
    /// Throws if there is no such view, so the window that holds it must be opened first.
    /// </summary>
    static T First<T>() where T : class => Stage.Current.FindAll<T>().First();

    static void Fill(int charms)
    {
        var wallet = ResourcesUtil.Instance;
        // The fixed seed gives the same inventory every time. Adding, removing or moving a call to
        // it changes everything drawn after that point.
        var random = new Random(4);
        // The power favours low ids: 0.25 becomes 0.125 and gives id 10, while the highest
        // possible id is 83. Nothing is saved per item; one save follows at the end.
        for (int i = 0; i < charms; i++) wallet.AddResource(TypeResources.Accessory, (int)(Math.Pow(random.NextDouble(), 1.5) * 84), 1, save: false);
        // About one charm in four gets a level from 0 to 10, the others stay at 0.
        foreach (var charm in wallet.GetResourceAccessory()) charm.level = random.Next(4) == 0 ? random.Next(11) : 0;
        for (int i = 0; i < 30; i++) wallet.AddResource(TypeResources.Materials, i, random.Next(3, 160), save: false);
        for (int i = 0; i < 14; i++) wallet.AddResource(TypeResources.Recipes, random.Next(84), 1, save: false);
        for (int i = 0; i < 4; i++)
            wallet.AddResource([new(TypeResources.Crystals, i, 7 - i), new(TypeResources.ChestItem, i, 3 + i),
                new(TypeResources.FragmentRarityAccessory, i, 24)], save: false);
        wallet.AddResource([new(TypeResources.Cards, 0, 4), new(TypeResources.Cards, 1, 2), new(TypeResources.KeyItem, 1, 12),
            new(TypeResources.KeyItem, 4, 1), new(TypeResources.FragmentAccessory, 70, 31),
            new(TypeResources.Resources, 0, 480_000), new(TypeResources.Resources, 1, 900)], save: false);
        // Wears the charms at places 3 and 60, so the inventory must hold at least 61 of them.
        var worn = GameManager.Instance.GetCurrDataPlayerCreated().IdAccessory;
        (worn[0], worn[1]) = (wallet.GetResourceAccessory()[3].idOnInventory, wallet.GetResourceAccessory()[60].idOnInventory);
        GameManager.Instance.SaveDataToLocal();
        // A fixed time, so that whatever is counted from it looks the same in each run.
        UtilityGame.currentTimeServerTimeZoneZero = new(2026, 5, 1, 12, 0, 0);
    }

    static void ChooseList(int list) => First<BagView>().Lists.Chosen = list;

    static void Sell()
    {
        var bag = First<BagView>();
        // Opens the sale first, then sets grade and kind, and picks last, so that the pick works
        // with both choices.
        bag.SellMany.Click();
        bag.Sale.Grades.Choose(1);
        bag.Sale.Object.Find("kind0")!.Get<Toggle>()!.Click();
        bag.Sale.Pick.Click();
    }

    static void Glue()
    {
        First<ICharmsWindow>().OnClickTabCombine();
        var pot = First<GluePotView>();
        // Looks for a kind owned at least twice below level 10, since gluing needs more than one.
        // If there is none, First throws.
        int charm = ResourcesUtil.Instance.GetResourceAccessory().Where(c => c.level < 10).GroupBy(c => c.idItem).First(same => same.Count() > 1).Key;
        // Clicks matching cells until the pot keeps one. The loop has no other end, so the chosen
        // kind must appear in the pot's list, under the same name as in the data.
        for (int i = 0; pot.Kept.Item == null; i++)
            if (pot.Charms.CellOf(i)?.Item is { } thing && thing.Look.Name == AccessoriesHelper.GetAccessoryData(charm).NameLocalize)
                pot.Charms.CellOf(i)!.Click();
        pot.Charms.CellOf(0)!.Click();
        pot.Helpers.CellOf(3)!.Click();
    }

    static void OpenTen()
    {
        First<ICharmsWindow>().OnClickTabChest();
        var box = ObjectDataManager.Instance.accessoriesData.CratesDataDict[4];
        // Posts the result of an opening directly, with ten fixed items. Places 1, 4 and 7 are
        // recipes 53, 62 and 71; the others are materials, such as 2 pieces of material 18 at
        // place 9.
        PanelController.Instance!.PostEvent(EventID.OpenChest, new OpenBoxData(isMultiChest: true, box,
            [.. Enumerable.Range(0, 10).Select(i =>
                i % 3 == 1 ? new Item(TypeResources.Recipes, 50 + i * 3, 1) : new Item(TypeResources.Materials, i * 2, 1 + i % 4))]));
    }
}
